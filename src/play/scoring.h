// What hits earn, and how the player sees it.
#pragma once
#include "catalogue/score_card.h"
#include "core/object_pool.h"
#include "play/game_play_stats.h"
#include "play/hit.h"

namespace quorvel {

class Character;
class EchoFX;
class GameController;
class TextScoreBonusEffect;

class Scoring {
 public:
  explicit Scoring(GameController& game) : game_(game) {}

  ScoreCard card;
  ScoreCard opponentCard;  // of an opponent who is a person, too
  ScoreCard& CardOf(bool isOpponent) { return isOpponent ? opponentCard : card; }
  MatchStats match{card};  // for a match against somebody else
  void Reset();            // a song begins

  // ---- a hit ----
  float GetJudgementScale() const;
  void Judge(Hit& hit) const;  // by the time between the press and the note
  Judgement GetTouchState(const Hit& hit) const;
  void PlayBoxTouchedEffectText(const Hit& hit);              // counts and shows it
  void PlayBoxTouchedEffectTextByState(Judgement judgement);  // of something that is no note
  int CalculateScore(const Hit& hit) const;                   // a short note has no length that counts
  int CalculateScorePP(const Hit& hit) const;                 // here it is a piece like those of long ones
  void Pay(Hit& hit);
  void updateScore(const Hit& hit);
  void CountMiss(const Hit& hit);

  void OnUpdateAccuracy();  // tells the stage

  // Nearly every hit of the player's came early, or late: that is no hand, but the way of the sound.
  bool IsBeatOff() const;

  // ---- what else shows it ----
  Ref<Object> GetTextScoreBonusEffect(Ref<Object> look);  // a word of this look; none: of the usual one
  void PrepareJudgement(Ref<Object> look);                // so that the first hit is not held up by it
  void TakeJudgementPlace();                              // of this stage: there stand those of every look

  // ---- a note of the player's has gone by ----
  void countBoxPass(const BoxBaseData& note, bool isHit);
  int passedPlayerNoteCount = 0;
  int skippedNotes = 0;  // that nobody heard, since the song went on behind them
  int currentTurnIndex = 0, turnHitCount = 0;
  bool turnComboIntact = true;

 private:
  void CountTiming(float late);
  void CheckAndShowComboInTurn(const BoxBaseData& note, bool isHit);
  float PlaceWhenPressed(const Hit& hit) const;  // beyond its line
  void Show(const Hit& hit, const std::string& timing);
  void ShowPlayerCombo200Effect();
  void HidePlayerCombo200Effect();
  void LightUp(Object& player);
  void LeaveEchoes(const Character& player);
  Ref<TextScoreBonusEffect> FindJudgement(Ref<Object> look) const;
  ObjectPool& GetTextScoreBonusEffectPool(const TextScoreBonusEffect& look);
  void ResetJudgementTextTransform(Object& word) const;

  int hits_ = 0, early_ = 0, late_ = 0;  // the player's; the last two clearly so
  GameController& game_;
  ObjectPools textScoreBonusEffectPoolHash;
  Vec3 judgementTextPosition;
  Vec2 judgementTextScale{1, 1};
  Ref<Object> shown_;  // the latest word; the next one takes its place
  Ref<Object> combo200EffectInstance;
  Ref<EchoFX> playerEchoEffect;  // while the combo holds
};

}  // namespace quorvel
