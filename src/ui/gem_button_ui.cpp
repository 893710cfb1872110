/*
 * Sells something for gems: SetInfo sets the price and what follows payment, and OnClick takes the
 * gems or says that they are too few.
 */
#include "ui/gem_button_ui.h"

#include "core/player_data.h"
#include "core/text_translator.h"
#include "engine/draw/label.h"
#include "ui/toast_manager.h"

namespace quorvel {

REGISTER(GemButtonUI, OnClick)

void GemButtonUI::SetInfo(const std::string& title, int price, std::function<void()> onPaid) {
  gemPrice = price;
  onClickCallback = std::move(onPaid);
  if (titleText) titleText->SetText(title);
  if (numGemText) numGemText->SetText(std::to_string(price));
}

void GemButtonUI::OnClick() {
  const int gems = PlayerData::GetGem();
  if (gems < gemPrice) return ToastManager::Instance().showToast(Translated("Not enough gem!"));
  PlayerData::SetGem(gems - gemPrice);
  // Called through a copy, since it may call SetInfo and so replace onClickCallback while running.
  if (auto paid = onClickCallback) paid();
}

}  // namespace quorvel
