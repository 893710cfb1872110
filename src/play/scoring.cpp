#include "play/scoring.h"

#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/main_storage.h"
#include "engine/motion/tween.h"
#include "play/combo_text_effect.h"
#include "play/lucky_items.h"
#include "play/note_object.h"
#include "play/song_screen.h"
#include "play/text_score_bonus_effect.h"
#include "stage/map_data.h"

namespace quorvel {

void Scoring::Reset() {
  card = {};
  currentTurnIndex = turnHitCount = 0;
  turnComboIntact = true;
  ShowPlayerCombo200Effect();
}

// ==== a hit ====

float Scoring::GetJudgementScale() const {
  return JudgementScale(game_.notes.speed.boxSpeed / game_.notes.speed.baseBoxSpeed);
}

Judgement Scoring::GetTouchState(const BoxBase& note) const {
  return Judge(note.boxPosition.y, game_.GetPerfectAreaPosition(note.isNoteDownToUp).y, GetJudgementScale());
}

Judgement Scoring::PlayBoxTouchedEffectText(BoxBase& note) {
  const Judgement judgement = game_.GetTouchState(note);
  card.Count(judgement);
  float due = note.noteStartTime + game_.flow.clock.NoteDelay();
  Show(judgement, note.textScoreBonusEffectPrefab, TimingText(game_.notes.SongTime() - due));
  ShowPlayerCombo200Effect();
  return judgement;
}

void Scoring::PlayBoxTouchedEffectTextByState(Judgement judgement) {
  card.Count(judgement);
  Show(judgement, nullptr, "");
}

void Scoring::CountMiss() {
  card.CountMiss();
  turnComboIntact = false;
  ShowPlayerCombo200Effect();
  if (game_.gameUI) game_.gameUI->UpdateScoreInfo();
}

void Scoring::AddScore(int amount, int lane, int combinedNotes, int boxId, Judgement judgement) {
  if (LuckyItems::ins) amount = int(LuckyItems::ins->GetScoreBoost() * float(amount));
  game_.updateScore(card.score + amount, lane, combinedNotes, boxId, judgement);
}

void Scoring::updateScore(int total) {
  if (LevelController::ins && LevelController::ins->isBotPlay) return;
  card.score = std::max(0, total);
  if (game_.gameUI) game_.gameUI->UpdateScoreInfo();
}

int Scoring::UpdateRewardScore(Judgement judgement) {
  int reward = 0;
  if (judgement == Judgement::PERFECT) {
    ++match.perfect;
    reward = GameConfig.SCORE_TOUCHED_PERFECT + game_.PerfectContinueCount() - 1;
  } else if (judgement != Judgement::BAD) {
    card.combo = 0;
    bool isGood = judgement == Judgement::GOOD;
    ++(isGood ? match.good : match.cool);
    reward = isGood ? GameConfig.SCORE_TOUCHED_GOOD : GameConfig.SCORE_TOUCHED_COOL;
  }
  match.rewardScore += reward;
  return reward;
}

// ==== the word that pops up ====

void Scoring::Show(Judgement judgement, Ref<Object> look, const std::string& timing) {
  Ref<Object> word = game_.GetTextScoreBonusEffect(look);
  if (!word) return;
  const int behindNotes = -1;
  word->Get<TextScoreBonusEffect>()->PlayEffectByState(judgement, std::to_string(card.combo), timing,
                                                       behindNotes);
  shown_ = word;
}

Ref<Object> Scoring::GetTextScoreBonusEffect(Ref<Object> look) {
  if (!look && game_.mapData) look = game_.mapData->textScoreBonusEffect;
  if (!look) look = game_.defaultTextScoreBonusEffect;
  auto effect = look ? look->Get<TextScoreBonusEffect>() : nullptr;
  if (!effect) {
    DebugLog::LogWarning("GetTextScoreBonusEffect: there is nothing that shows a judgement");
    return nullptr;
  }
  // Words that pile up hide the notes.
  if (shown_) Tweens::Finish(shown_->Get<TextScoreBonusEffect>());
  return GetTextScoreBonusEffectPool(*look, effect->id).Get(true);
}

ObjectPool& Scoring::GetTextScoreBonusEffectPool(Object& look, const std::string& id) {
  auto& pool = textScoreBonusEffectPoolHash[id];
  if (!pool) {
    pool = std::make_unique<ObjectPool>();
    pool->CreateInstance(look, &game_.Owner());
  }
  return *pool;
}

// ==== long combos ====

void Scoring::ShowPlayerCombo200Effect() {
  Ref<Character> player = game_.mapData ? game_.mapData->CurrentMyPlayer() : nullptr;
  const bool isGreat = card.combo >= GameConfig.COMBO_EFFECT_THRESHOLD;
  if (!isGreat && combo200EffectInstance) combo200EffectInstance->SetActive(false);
  if (!isGreat || !player || !game_.playerCombo200EffectPrefab || !MainStorage::IsContinuousComboEffect())
    return;
  if (!combo200EffectInstance) {
    combo200EffectInstance = Object::Copy(*game_.playerCombo200EffectPrefab, &player->Owner());
    combo200EffectInstance->position = {0, 1, 0};
  }
  // As large beside every singer.
  const Vec2 usual = game_.playerCombo200EffectPrefab->scale, singers = player->Owner().scale;
  combo200EffectInstance->scale = {singers.x == 0 ? 1 : usual.x / singers.x,
                                   singers.y == 0 ? 1 : usual.y / singers.y};
  combo200EffectInstance->SetActive(true);
}

void Scoring::CheckAndShowComboInTurn(const BoxBase& note) {
  if (!GameConfig.SHOW_COMBO_IN_TURN_ENABLE || !game_.comboTextEffectEachTurn || note.isOpponent ||
      !note.boxBaseData)
    return;
  if (note.boxBaseData->turnIndex > currentTurnIndex) {
    currentTurnIndex = note.boxBaseData->turnIndex;
    turnHitCount = 0;
    turnComboIntact = true;
  }
  if (!turnComboIntact || !note.isTouched) return;
  ++turnHitCount;
  if (note.boxBaseData->isLastNoteOfTurn) game_.comboTextEffectEachTurn->ShowComboText(turnHitCount);
}

}  // namespace quorvel
