#include "play/scoring.h"

#include "core/debug_log.h"
#include "core/values/main_storage.h"
#include "economy/active_boosts.h"
#include "engine/motion/tween.h"
#include "play/combo_text_effect.h"
#include "play/game_controller.h"
#include "play/game_value_change_event_handler.h"
#include "play/lucky_items.h"
#include "play/scroll_speed.h"
#include "play/song_screen.h"
#include "play/song_view.h"
#include "play/text_score_bonus_effect.h"
#include "stage/echo_fx.h"
#include "stage/map_data.h"

namespace quorvel {

void Scoring::Reset() {
  card = opponentCard = {};
  hits_ = early_ = late_ = 0;
  currentTurnIndex = turnHitCount = passedPlayerNoteCount = skippedNotes = 0;
  turnComboIntact = true;
  ShowPlayerCombo200Effect();
}

// ==== a hit ====

float Scoring::GetJudgementScale() const {
  return JudgementScale(game_.speed.boxSpeed / game_.speed.baseBoxSpeed);
}

// Not where it stands by now: the same press means the same, however late the frame that hears of it.
float Scoring::PlaceWhenPressed(const Hit& hit) const { return hit.late * game_.speed.boxSpeed; }

Judgement Scoring::GetTouchState(const Hit& hit) const {
  return quorvel::Judge(PlaceWhenPressed(hit), GetJudgementScale());
}

void Scoring::Judge(Hit& hit) const {
  hit.late = hit.songTime - (hit.note->start_time + game_.GetNoteTimeOffset());
  hit.judgement = GetTouchState(hit);
}

void Scoring::PlayBoxTouchedEffectText(const Hit& hit) {
  CardOf(hit.isOpponent).Count(hit.judgement);
  if (!hit.isOpponent) CountTiming(hit.late);
  Show(hit, TimingText(hit.late));
  ShowPlayerCombo200Effect();
}

void Scoring::PlayBoxTouchedEffectTextByState(Judgement judgement) {
  card.Count(judgement);
  Show({.judgement = judgement}, "");
}

void Scoring::CountTiming(float late) {
  constexpr float clearly = 0.05f;  // seconds; who hears it right is seldom off by more
  ++hits_;
  early_ += late < -clearly;
  late_ += late > clearly;
}

bool Scoring::IsBeatOff() const {
  constexpr int enough = 20;
  return hits_ >= enough && 4 * std::max(early_, late_) >= 3 * hits_;
}

void Scoring::CountMiss(const Hit& hit) {
  CardOf(hit.isOpponent).CountMiss();
  if (!hit.isOpponent) turnComboIntact = false;
  ShowPlayerCombo200Effect();
  if (game_.gameUI) game_.gameUI->UpdateScoreInfo();
}

int Scoring::CalculateScorePP(const Hit& hit) const {
  const ScoreCard& card = hit.isOpponent ? opponentCard : this->card;
  return (hit.isLong ? hit.held : 1) + card.GetScoreTouchedBonus(hit.judgement) + int(game_.play.difficulty);
}

int Scoring::CalculateScore(const Hit& hit) const { return CalculateScorePP(hit) - (hit.isLong ? 0 : 1); }

void Scoring::Pay(Hit& hit) {
  float boost = ActiveBoosts::GetSpeedRate();  // faster notes are worth more
  if (LuckyItemManager::ins) boost *= LuckyItemManager::ins->GetScoreBoost();
  hit.score = int(boost * float(game_.CalculateScore(hit)));
  game_.updateScore(hit);
}

void Scoring::updateScore(const Hit& hit) {
  if (game_.play.isBotPlay) return;
  int& score = CardOf(hit.isOpponent).score;
  constexpr std::int64_t highest = 1'000'000'000;  // whatever a stage adds
  score = int(std::clamp(std::int64_t(score) + hit.score, std::int64_t(0), highest));
  if (game_.gameUI) game_.gameUI->UpdateScoreInfo();
}

void Scoring::OnUpdateAccuracy() {
  if (game_.mapData) TellHandlers<GameAccuracyHandler>(game_.mapData->Owner(), card.GetAccuracy());
}

// ==== the word that pops up ====

void Scoring::Show(const Hit& hit, const std::string& timing) {
  Ref<Object> word = game_.GetTextScoreBonusEffect(hit);
  if (!word) return;
  const int behindNotes = -1;  // which one still has to sing
  word->Get<TextScoreBonusEffect>()->PlayEffectByState(
      hit.judgement, std::to_string(CardOf(hit.isOpponent).combo), timing, behindNotes);
  shown_ = word;
}

// The note's own, else the stage's, else the usual one. Something that shows no judgement is none of them.
Ref<TextScoreBonusEffect> Scoring::FindJudgement(Ref<Object> look) const {
  const Ref<Object> stages = game_.mapData ? game_.mapData->textScoreBonusEffect : nullptr;
  for (auto& each : {look, stages, game_.defaultTextScoreBonusEffect})
    if (auto effect = each ? each->Get<TextScoreBonusEffect>() : nullptr) return effect;
  return nullptr;
}

void Scoring::PrepareJudgement(Ref<Object> look) {
  if (auto effect = FindJudgement(look)) GetTextScoreBonusEffectPool(*effect);
}

Ref<Object> Scoring::GetTextScoreBonusEffect(Ref<Object> look) {
  auto effect = FindJudgement(look);
  if (!effect) {
    DebugLog::LogWarning("GetTextScoreBonusEffect: there is nothing that shows a judgement");
    return nullptr;
  }
  // Words that pile up hide the notes.
  if (shown_) Tweens::Finish(shown_->Get<TextScoreBonusEffect>());
  const Ref<Object> word = GetTextScoreBonusEffectPool(*effect).Get(true);
  ResetJudgementTextTransform(*word);
  return word;
}

void Scoring::TakeJudgementPlace() {
  textScoreBonusEffectPoolHash.Clear();  // this stage may call its own look by the name of another
  const auto own = FindJudgement(nullptr);
  if (!own) return;
  judgementTextPosition = own->Owner().WorldPlacement().Origin();
  judgementTextScale = own->Owner().scale;
}

void Scoring::ResetJudgementTextTransform(Object& word) const {
  word.position = judgementTextPosition;
  if (game_.view.isBesideLanes) word.position.y = 1.6f;  // nobody hangs there, and lyrics stand above
  word.scale = judgementTextScale;
}

ObjectPool& Scoring::GetTextScoreBonusEffectPool(const TextScoreBonusEffect& look) {
  return textScoreBonusEffectPoolHash.Of(look.id, look.Owner(), &game_.Owner());
}

// ==== long combos ====

static void Celebrate(const Ref<Character>& singer, std::string Character::*animation) {
  if (singer) singer->PlayAnimationByName((*singer).*animation);
}

void Scoring::ShowPlayerCombo200Effect() {
  Ref<Character> player = game_.mapData ? game_.mapData->CurrentMyPlayer() : nullptr;
  const bool isWanted = MainStorage::IsContinuousComboEffect();  // the player may have had enough of it
  if (card.combo < GameConfig.COMBO_EFFECT_THRESHOLD || !isWanted) return HidePlayerCombo200Effect();
  if (!player) return;
  if (game_.playerCombo200EffectPrefab) LightUp(player->Owner());
  if (playerEchoEffect && &playerEchoEffect->Owner() == &player->Owner()) return;
  if (playerEchoEffect) playerEchoEffect->SetOn(false);
  LeaveEchoes(*player);
}

void Scoring::HidePlayerCombo200Effect() {
  if (combo200EffectInstance) combo200EffectInstance->SetActive(false);
  if (playerEchoEffect) playerEchoEffect->SetOn(false);
  playerEchoEffect = nullptr;
}

void Scoring::LightUp(Object& player) {
  const bool burns = combo200EffectInstance && combo200EffectInstance->IsActive();
  if (burns && combo200EffectInstance->Parent() == &player) return;
  const Object& look = *game_.playerCombo200EffectPrefab;
  if (!combo200EffectInstance) combo200EffectInstance = Object::Copy(look);
  combo200EffectInstance->SetParent(&player);  // whoever sings now
  SongView::SetLayerRecursively(*combo200EffectInstance, player.layer, {});
  combo200EffectInstance->position = {0, 1, 0};
  // As large beside every singer.
  const auto own = [](float usual, float singers) { return singers == 0 ? 1 : usual / singers; };
  combo200EffectInstance->scale = {own(look.scale.x, player.scale.x), own(look.scale.y, player.scale.y)};
  combo200EffectInstance->SetActive(true);
  if (burns) return;
  Celebrate(game_.mapData->CurrentGirlFriendPlayer(), &Character::anim200ComboName);
  DebugLog::Log("Showing 200 combo effect at combo: ", card.combo);
}

void Scoring::LeaveEchoes(const Character& player) {
  playerEchoEffect = player.Owner().GetOrAdd<EchoFX>();
  EchoFX& echo = *playerEchoEffect;
  echo.subject = player.Owner().Get<Figure>();
  echo.timeBtwSpawns = 0.15f;
  echo.timeExist = 0.5f;
  echo.scaleTarget = 1;
  echo.timeScale = 0.3f;
  echo.colorChange = Color(1, 1, 1, 31 / 255.f);
  echo.relativePositionTarget = {0, 1};
  echo.material = game_.playerCombo200EffectMaterial;
  echo.SetOn(true);
}

void Scoring::countBoxPass(const BoxBaseData& note, bool isHit) {
  ++passedPlayerNoteCount;
  CheckAndShowComboInTurn(note, isHit);
}

void Scoring::CheckAndShowComboInTurn(const BoxBaseData& note, bool isHit) {
  if (!GameConfig.SHOW_COMBO_IN_TURN_ENABLE || !game_.comboTextEffectEachTurn) return;
  if (note.turnIndex > currentTurnIndex) {
    currentTurnIndex = note.turnIndex;
    turnHitCount = 0;
    turnComboIntact = true;
  }
  if (!turnComboIntact || !isHit) return;
  ++turnHitCount;
  if (!note.isLastNoteOfTurn) return;
  game_.comboTextEffectEachTurn->ShowComboText(turnHitCount);
  if (game_.mapData) Celebrate(game_.mapData->CurrentMyPlayer(), &Character::animComboName);
}

}  // namespace quorvel
