#include "play/text_score_bonus_effect.h"

#include <algorithm>

#include "core/setting_controller.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(TextScoreBonusEffect)

void ShowDigits(const std::vector<Ref<Sprite>>& places, const std::vector<PicturePtr>& digits,
                std::string_view number) {
  const float step = places.size() > 1 ? places[1]->Owner().position.x - places[0]->Owner().position.x : 0;
  number = number.substr(number.size() - std::min(number.size(), places.size()));
  for (std::size_t i = 0; i < places.size(); ++i) {
    places[i]->SetOn(i < number.size());
    places[i]->Owner().position.x = (float(i) - float(number.size() - 1) / 2) * step;
    if (i < number.size()) places[i]->picture = digits[std::size_t(number[i] - '0')];
  }
}

void TextScoreBonusEffect::PlayEffectByState(Judgement judgement, const std::string& comboText,
                                             const std::string& timing, int sortingOrder) {
  ratingContainer->SetActive(SettingController::IsShowRatingStatus());
  comboContainer->SetActive(SettingController::IsShowComboStatus());
  mainText->SetOn(SettingController::IsShowHUD);
  Show(judgement, sortingOrder);
  mainText->SetText(timing);
  mainText->order = sortingOrder;

  const std::size_t least = 3;  // a combo of 7 shows as 007
  std::string number = comboText == "0" ? "" : comboText;
  if (!number.empty() && number.size() < least) number.insert(0, least - number.size(), '0');
  ShowDigits(numSprites, numSpritesSource, number);
  for (auto& digit : numSprites) digit->order = sortingOrder;
  Rise();
}

void TextScoreBonusEffect::Show(Judgement judgement, int sortingOrder) {
  const std::pair<Ref<Sprite>*, Judgement> words[] = {{&gTextPerfect, Judgement::PERFECT},
                                                      {&gTextGood, Judgement::GOOD},
                                                      {&gTextCool, Judgement::COOL},
                                                      {&gTextBad, Judgement::BAD}};
  for (auto& [word, meaning] : words) {
    (*word)->SetOn(meaning == judgement);
    (*word)->order = sortingOrder;
  }
}

// It is there at once and large, so that the eye need not leave the notes; then it makes room for the next
// one.
void TextScoreBonusEffect::Rise() {
  const float rise = 0.3f, pop = 1.3f;
  Tweens::Stop(this);
  container->opacity = 1;
  for (auto& part : {ratingContainer, comboContainer}) {
    part->position.y = 0;
    part->scale = {pop, pop};
  }
  Sequence(this)
      .Then(ScaleTo(ratingContainer, 1, 0.15f).With(Ease::outBack))
      .And(ScaleTo(comboContainer, 1, 0.2f).With(Ease::outBack))
      .And(MoveYTo(ratingContainer, rise, 0.5f))
      .And(MoveYTo(comboContainer, rise, 0.2f))
      .Then(FadeTo(container, 0, 0.5f))
      .Ended(this, [this] {
        if (pool) pool->ReturnAndSetActive(Owner(), false);
      });
}

}  // namespace quorvel
