/*
 * Keeps the price, reason and callback from SetInfo, and hands them to Buy on each tap.
 */
#include "ui/money/gem_button_ui.h"

#include "engine/draw/label.h"
#include "ui/money/buy.h"

namespace quorvel {

REGISTER(GemButtonUI, OnClick)

void GemButtonUI::SetInfo(const std::string& title, int price, const std::string& what,
                          std::function<bool()> give) {
  gemPrice = price;
  reason = what;
  onClickCallback = std::move(give);
  if (titleText) titleText->SetText(title);
  if (numGemText) numGemText->SetText(std::to_string(price));
}

void GemButtonUI::OnClick() {
  // A copy is called, so the callback may set this button up anew while it runs. Without one, a
  // tap does nothing.
  if (auto give = onClickCallback) Buy({Currency::gem, gemPrice}, reason, give);
}

}  // namespace quorvel
