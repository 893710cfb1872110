/*
 * The result is fixed before anything moves: PlayGachaAnimation works out which card must stop in
 * the middle, lays out several rounds of cards and slides them there. Frame sizes the cards and
 * plays the passing sound while `spinning` is set. The end of the slide calls Reveal, which shows
 * the winner, releases the held money and lets the player leave.
 */
#include "screens/shop/gacha_animation_popup.h"

#include <algorithm>
#include <cmath>

#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "ui/money/currency_animation_controller.h"
#include "ui/money/purse.h"

namespace quorvel {

REGISTER(GachaAnimationPopup, Leave)

void GachaAnimationPopup::PlayGachaAnimation(const GachaMaster& master, const DrawnReward& drawn,
                                             OnComplete then) {
  result = drawn;
  onComplete = std::move(then);
  if (const auto money = RewardSystem::MoneyIn(drawn.entry.reward)) held = Purse::HoldBack(*money);
  const auto found = std::ranges::find(master.listRewards, drawn.entry.reward.id,
                                       [](auto& entry) { return entry.reward.id; });
  // With 8 rewards, 3 rounds and the third one drawn, this is 2 + 24 = 26. A reward missing from
  // the list gives 8 + 24 = 32, which is still a card, and Reveal puts the drawn entry on it.
  targetIndex =
      int(found - master.listRewards.begin()) + int(master.listRewards.size()) * numRoundsBeforeStop;
  BuildCards(master);
  titleText->SetText(Translated("GACHA!"));
  guideText->SetText("");
  closeButton->SetActive(false);
  gachaRewardEffect->Hide();
  spinning = true;
  lastPassX = 0;
  carouselContent->position.x = -PlaceOf(0);
  Tweens::Stop(carouselContent);
  MoveXTo(carouselContent, -PlaceOf(targetIndex), spinDuration)
      .With(Ease::outQuart)
      .Ended(this, &GachaAnimationPopup::Reveal);
}

void GachaAnimationPopup::Leave() {
  if (!spinning) Close();
}

void GachaAnimationPopup::BuildCards(const GachaMaster& master) {
  for (auto& before : items) before->DestroyNow();
  items.clear();
  // The target lies in the round after those that run past. One more round follows it, so that
  // there are cards beyond the winner.
  for (int round = 0; round < numRoundsBeforeStop + 2; ++round)
    for (auto& entry : master.listRewards) {
      Object& card = Object::Copy(*itemPrefab, carouselContent.Get());
      card.position.x = PlaceOf(int(items.size()));
      card.Get<GachaRewardItem>()->SetData(entry);
      items.push_back(card);
    }
}

// The nearer a card is to the middle, the larger it is, and it lies on its neighbours.
void GachaAnimationPopup::Frame() {
  if (!spinning) return;
  const float x = carouselContent->position.x;
  // One sound for each card's width and gap travelled, 300 units with the default sizes, and no
  // more than one a frame.
  if (std::abs(x - lastPassX) >= itemWidth + itemSpacing) {
    lastPassX = x;
    AudioManager2::Instance().PlaySFX(itemPassSound);
  }
  for (auto& card : items) {
    // 0 in the middle, 1 from two card widths on. By default a neighbour at rest is 300 / 560 =
    // 0.54 away and gets order 1, the middle card 2.
    const float away = std::min(1.f, std::abs(card->position.x + x) / (2 * itemWidth));
    const float size = Between(itemScaleAmount, 1.f, away);
    card->scale = {size, size};
    card->Get<Group>()->order = int(std::lround(2 * (1 - away)));
  }
}

void GachaAnimationPopup::Reveal() {
  // Stops Frame from setting the scale, which would otherwise undo the winner's animation below.
  spinning = false;
  AudioManager2::Instance().PlaySFX(rewardRevealSound);
  for (std::size_t i = 0; i < items.size(); ++i)
    if (int(i) != targetIndex) FadeTo(items[i]->Get<Group>(), 0, 0.5f);
  Object& winner = *items[std::size_t(targetIndex)];
  winner.Get<GachaRewardItem>()->SetData(result->entry);
  Sequence(winner)
      .Then(ScaleTo(winner, 1.5f, 0.3f).With(Ease::outBack))
      .Then(ScaleTo(winner, itemScaleAmount, 0.3f));
  if (!result->received.empty()) guideText->SetText(result->received.front().message);
  gachaRewardEffect->Show(result->entry);
  if (held) {
    // Emptying `held` gives up this popup's hold, and the copy of the amount remains for the
    // animation.
    const Money money = *std::exchange(held, nullptr);
    CurrencyAnimationController::Instance().Play(money, winner);
  }
  closeButton->SetActive(true);
  Group& button = closeButton->GetOrAdd<Group>();
  button.opacity = 0;
  FadeTo(button, 1, 0.5f).After(0.5f);
  if (onComplete) onComplete(*result);
}

}  // namespace quorvel
