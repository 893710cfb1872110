// How the foe of a battle sings. Each of their notes that comes to its line asks what becomes of it.
#pragma once
#include <deque>

#include "battle/rules/foe_emoji_picker.h"
#include "online/client/match_making.h"
#include "play/game_play_stats.h"

namespace quorvel {

struct FoeNote {
  int id = 0;  // its place in the chart: recordings know it by that
  int pieces = 1;
};

struct FoeAnswer {
  Judgement judgement = Judgement::PERFECT;
  int points = 0;           // below 1: it was missed
  bool isReplayed = false;  // as somebody has sung it once, who was credited with the hit

  bool IsMiss() const { return points < 1; }
};

class FoeGamePlay : public GamePlayStats {
 public:
  static std::unique_ptr<FoeGamePlay> Of(const UserPtr& foe);  // as they are; none: that is nobody to fight

  virtual FoeAnswer DecideFoeNote(const FoeNote& note) = 0;
  virtual int Count(const FoeNote& note, const FoeAnswer& answer);  // gives what it earned
  // A note of either side has come to its line: what the foe says to that. Empty: nothing.
  virtual std::string PickEmoji(bool /*isFoesNote*/, float /*healthRate*/) { return ""; }

  float Accuracy() const override;
  int UpdateRewardScore(Judgement judgement) override;

 protected:
  void CountPlayed(const FoeNote& note);
  int& Streak() override { return perfectStreak; }
  int Streak() const override { return perfectStreak; }

 private:
  int perfectStreak = 0;
};

// A bot: sings as was recorded, else by chance, steered towards its accuracy.
class FakeFoeGamePlay : public FoeGamePlay {
 public:
  explicit FakeFoeGamePlay(FakeFoe foe) : foe(std::move(foe)) {}

  FoeAnswer DecideFoeNote(const FoeNote& note) override;
  int Count(const FoeNote& note, const FoeAnswer& answer) override;
  std::string PickEmoji(bool isFoesNote, float healthRate) override;

 private:
  const RecordingNote* Recorded(const FoeNote& note) const;
  float GetTargetAccuracy() const;
  Judgement ChooseSmartJudgement(float target) const;

  FakeFoe foe;
  FoeEmojiPicker emojiPicker;
  int noteRun = 0;  // of the player's, since the last one of the foe's
};

// Somebody who sings elsewhere. Their device tells how it goes, and the notes here follow that.
class LiveFoeGamePlay : public FoeGamePlay {
 public:
  void Take(const UpdatingFoeScoreResponse& score);

  FoeAnswer DecideFoeNote(const FoeNote& note) override;
  int Count(const FoeNote& note, const FoeAnswer& answer) override;
  float Accuracy() const override { return pushedAccuracy; }

 private:
  float pushedAccuracy = 100;
  std::deque<FoeAnswer> pendingActions;  // that no note has shown yet
};

}  // namespace quorvel
