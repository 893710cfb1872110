#include "play/text_score_bonus_effect.h"

#include <algorithm>

#include "core/values/setting_controller.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(TextScoreBonusEffect)

static constexpr int roundCombo = 50;
static constexpr float pop = 1.3f, roundPop = 2.2f;  // how large a word comes, and a round combo

void ShowDigits(const std::vector<Ref<Sprite>>& places, const std::vector<PicturePtr>& digits,
                std::string_view number) {
  const float step = places.size() > 1 ? places[1]->Owner().position.x - places[0]->Owner().position.x : 0;
  number = number.substr(number.size() - std::min(number.size(), places.size()));
  for (std::size_t i = 0; i < places.size(); ++i) {
    const std::size_t digit = i < number.size() ? std::size_t(number[i] - '0') : digits.size();
    places[i]->SetOn(digit < digits.size());  // a look from a server may lack some
    places[i]->Owner().position.x = (float(i) - (float(number.size()) - 1) / 2) * step;
    if (digit < digits.size()) places[i]->picture = digits[digit];
  }
}

// Looks that name places for three digits may have drawn a fourth one beside them.
void TextScoreBonusEffect::Started() {
  const std::size_t usual = 3;
  if (numSprites.size() != usual) return;
  const auto& places = numSprites[0]->Owner().Parent()->Children();
  if (places.size() > usual)
    if (auto fourth = places[usual]->Get<Sprite>()) numSprites.push_back(fourth);
}

void TextScoreBonusEffect::PlayEffectByState(Judgement judgement, const std::string& comboText,
                                             const std::string& timing, int sortingOrder) {
  const Word word = WordFor(judgement);
  ShowWord(word.picture, sortingOrder);
  mainText->order = sortingOrder;
  if (!container) return PlayShort(word, comboText);
  ratingContainer->SetActive(SettingController::IsShowRatingStatus());
  comboContainer->SetActive(SettingController::IsShowComboStatus());
  mainText->SetOn(SettingController::IsShowHUD);
  mainText->SetText(timing);
  ShowCombo(comboText, sortingOrder);
  const int combo = std::atoi(comboText.c_str());
  WarmUp(combo);
  Rise(combo > 0 && combo % roundCombo == 0 ? roundPop : pop);
}

// A combo glows more the longer it lasts, as lamps do while somebody sings.
void TextScoreBonusEffect::WarmUp(int combo) {
  if (comboColors.empty()) return;
  const auto& color = comboColors[std::min(std::size_t(combo / roundCombo), comboColors.size() - 1)];
  for (auto& digit : numSprites) digit->color = color;
}

TextScoreBonusEffect::Word TextScoreBonusEffect::WordFor(Judgement judgement) const {
  switch (judgement) {
    case Judgement::PERFECT: return {gTextPerfect, colorEffectPerfect};
    case Judgement::GOOD: return {gTextGood, colorEffectGood};
    case Judgement::COOL: return {gTextCool, colorEffectCool};
    case Judgement::BAD: break;
  }
  return {gTextBad, colorEffectBad};
}

void TextScoreBonusEffect::ShowWord(const Ref<Sprite>& word, int order) {
  for (auto& each : {gTextPerfect, gTextGood, gTextCool, gTextBad}) each->SetOn(each == word);
  if (word) word->order = order;
}

void TextScoreBonusEffect::ShowCombo(std::string number, int order) {
  const std::size_t least = 3;  // a combo of 7 shows as 007
  if (number == "0") number.clear();
  if (!number.empty() && number.size() < least) number.insert(0, least - number.size(), '0');
  number.resize(std::min(number.size(), numSprites.size()));
  ShowDigits(numSprites, numSpritesSource, number);
  for (auto& digit : numSprites) digit->order = order;
}

// It is there at once and large, so that the eye need not leave the notes; then it makes room for the next
// one.
void TextScoreBonusEffect::Rise(float comboPop) {
  const float rise = 0.3f, rest = 0.2f;
  Tweens::Stop(this);
  container->opacity = 1;
  for (auto& part : {ratingContainer, comboContainer}) part->position.y = 0;
  ratingContainer->scale = {pop, pop};
  comboContainer->scale = {comboPop, comboPop};
  Sequence(this)
      .Then(ScaleTo(ratingContainer, 1, 0.15f).With(Ease::outBack))
      .And(ScaleTo(comboContainer, 1, 0.2f * comboPop / pop).With(Ease::outBack))
      .And(MoveYTo(ratingContainer, rise, 0.5f))
      .And(MoveYTo(comboContainer, rise, 0.2f))
      .Then(FadeTo(container, 0, 0.5f))
      .And(MoveYTo(ratingContainer, rest, 0.3f))
      .And(MoveYTo(comboContainer, rest, 0.3f))
      .Ended(this, &TextScoreBonusEffect::Return);
}

void TextScoreBonusEffect::PlayShort(const Word& word, const std::string& comboText) {
  mainText->SetText("x" + comboText);
  mainText->color = word.color;
  Tweens::Stop(this);
  mainText->Owner().scale = {0.5f, 0.5f};
  Sequence(this)
      .Then(ScaleTo(mainText, 1, 0.1f))
      .Wait(0.5f)
      .Then(FadeTo(mainText, 0, 0.4f))
      .Ended(this, &TextScoreBonusEffect::Return);
}

void TextScoreBonusEffect::Return() {
  ShowWord(nullptr, 0);  // also where there is no pool
  if (pool) pool->ReturnAndSetActive(Owner(), false);
}

// ---- outside of songs ----

void TextScoreBonusEffect::Preview() {
  const int aboveAll = 200;
  ShowWord(gTextPerfect, aboveAll);
  std::string places;
  for (std::size_t i = 0; i < numSprites.size(); ++i) places += char('0' + i);
  ShowCombo(places, aboveAll);
}

void TextScoreBonusEffect::SetSpriteRendererOrder(int order) {
  gTextPerfect->order = order;
  for (auto& digit : numSprites) digit->order = order;
}

}  // namespace quorvel
