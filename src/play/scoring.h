// What hits earn, and how the player sees it.
#pragma once
#include <algorithm>
#include <map>
#include <memory>

#include "core/object_pool.h"
#include "play/game_play_stats.h"
#include "play/score_card.h"

namespace quorvel {

class BoxBase;
class Character;
class EchoFX;
class GameController;
class TextScoreBonusEffect;

class Scoring : public IGamePlayStats {
 public:
  explicit Scoring(GameController& game) : game_(game) {}

  ScoreCard card;
  MatchCounts match;
  void Reset();  // a song begins

  // ---- a hit ----
  float GetJudgementScale() const;
  Judgement GetTouchState(const BoxBase& note) const;
  Judgement PlayBoxTouchedEffectText(BoxBase& note);          // judges, counts and shows it
  void PlayBoxTouchedEffectTextByState(Judgement judgement);  // of something that is no note
  void CountMiss();
  void AddScore(int amount, int lane, int combinedNotes, int boxId, Judgement judgement);
  void updateScore(int total);

  void OnUpdateAccuracy();  // tells the stage

  // ---- what else shows it ----
  Ref<Object> GetTextScoreBonusEffect(Ref<Object> look);  // none: the stage's own
  void PrepareJudgement(Ref<Object> look);                // so that the first hit is not held up by it
  void CheckAndShowComboInTurn(const BoxBase& note);      // as it leaves the screen

  int currentTurnIndex = 0, turnHitCount = 0;
  bool turnComboIntact = true;

  // ---- a match against somebody else ----
  int Perfect() const override { return match.perfect; }
  int Good() const override { return match.good; }
  int Cool() const override { return match.cool; }
  int Miss() const override { return match.miss; }
  int Hit() const override { return match.hit; }
  int TotalNotes() const override { return match.totalNotes; }
  int TotalPlayedNotes() const override { return match.totalPlayedNotes; }
  int TotalPlayedNotesNotCombined() const override { return match.totalPlayedNotesNotCombined; }
  int TotalUncombinedNotes() const override { return match.totalUncombinedNotes; }
  int Score() const override { return card.score; }
  int RewardScore() const override { return match.rewardScore; }
  int PerfectContinueCount() const override;
  float Accuracy() const override;
  float PerfectAccuracy() const override;
  void SetPerfect(int count) override { match.perfect = count; }
  void SetGood(int count) override { match.good = count; }
  void SetCool(int count) override { match.cool = count; }
  void SetMiss(int count) override { match.miss = count; }
  void SetHit(int count) override { match.hit = std::max(0, count); }
  void SetTotalPlayedNotes(int count) override { match.totalPlayedNotes = count; }
  void SetTotalPlayedNotesNotCombined(int count) override { match.totalPlayedNotesNotCombined = count; }
  void SetTotalUncombinedNotes(int count) override { match.totalUncombinedNotes = count; }
  void SetScore(int score) override { card.score = std::max(0, score); }
  void SetRewardScore(int score) override { match.rewardScore = score; }
  void SetPerfectContinueCount(int count) override { card.combo = count; }
  int UpdateRewardScore(Judgement judgement) override;

 private:
  void Show(Judgement judgement, Ref<Object> look, const std::string& timing);
  void ShowPlayerCombo200Effect();
  void HidePlayerCombo200Effect();
  void LightUp(Object& player);
  void LeaveEchoes(const Character& player);
  Ref<TextScoreBonusEffect> FindJudgement(Ref<Object> look) const;
  ObjectPool& GetTextScoreBonusEffectPool(const TextScoreBonusEffect& look);

  GameController& game_;
  std::map<std::string, std::unique_ptr<ObjectPool>> textScoreBonusEffectPoolHash;
  Ref<Object> shown_;  // the latest word; the next one takes its place
  Ref<Object> combo200EffectInstance;
  Ref<EchoFX> playerEchoEffect;  // while the combo holds
};

}  // namespace quorvel
