/*
 * Shows one text at a time in a bubble that pops up, stays to be read and shrinks away. Every text
 * goes through Say, whether handed in or taken in turn from lines.
 */
#include "screens/shop/shop_keeper.h"

#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(ShopKeeper, Chat)

void ShopKeeper::Started() {
  bubble->SetActive(false);
  Chat();
}

void ShopKeeper::Say(const std::string& text) {
  words->SetText(text);
  bubble->SetActive(true);
  // Without this, the sequence of the text before would go on and hide the new one early.
  Tweens::Stop(bubble);
  bubble->scale = {0.6f, 0.6f};
  const float toRead = 4;
  Sequence(bubble)
      .Then(ScaleTo(bubble, 1, 0.25f).With(Ease::outBack))
      .Wait(toRead)
      .Then(ScaleTo(bubble, 0, 0.15f).With(Ease::inBack))
      .Ended(this, [this] { bubble->SetActive(false); });
}

void ShopKeeper::Cheer(const std::string& text) {
  if (dancer) dancer->Greet();
  Say(text);
}

void ShopKeeper::Chat() {
  if (lines.empty()) return;
  // next is 0 at the start and again after each full round, so the first line comes without a
  // greeting from the dancer.
  if (next > 0 && dancer) dancer->Greet();
  Say(Translated(lines[next]));
  next = (next + 1) % lines.size();
}

}  // namespace quorvel
