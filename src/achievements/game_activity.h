// Things that happen in play, and what achievements compare of each with their own conditions.
#pragma once
#include <memory>
#include <string>

#include "catalogue/outcome.h"
#include "core/unique_id.h"

namespace quorvel {

struct IAchievementCondition {
  virtual ~IAchievementCondition() = default;
};
struct GameResultCondition : IAchievementCondition {
  explicit GameResultCondition(MatchRecorderPtr result) : record(std::move(result)) {}
  MatchRecorderPtr record;
};
struct ActionEventCondition : IAchievementCondition {
  explicit ActionEventCondition(std::string event) : eventId(std::move(event)) {}
  std::string eventId;
};

class GameActivity {
 public:
  const std::string Id = NewUniqueId();
  virtual ~GameActivity() = default;
  virtual std::unique_ptr<IAchievementCondition> GetCondition() const = 0;
  virtual bool DropWhenUnhandled() const { return false; }  // otherwise it waits for somebody who cares
  virtual bool Counts() const = 0;  // for achievements: the player did it, in a whole song and in earnest
};

// One that tells of a song by its record.
template <class Condition>
class RecordActivity : public GameActivity {
 public:
  explicit RecordActivity(MatchRecorderPtr record) : Recorder(std::move(record)) {}
  std::unique_ptr<IAchievementCondition> GetCondition() const override {
    return std::make_unique<Condition>(Recorder);
  }
  bool Counts() const override { return Recorder->play.Counts() && Recorder->isWhole; }
  const MatchRecorderPtr Recorder;
};

struct FinishedSongActivity : RecordActivity<GameResultCondition> {  // it is won
  using RecordActivity::RecordActivity;
};
struct FailedSongActivity : RecordActivity<GameResultCondition> {
  using RecordActivity::RecordActivity;
  bool DropWhenUnhandled() const override { return true; }
};

// ---- of a song that is sung for a challenge. The rules follow it by themselves: these only tell others, and
// achievements count none of them ----
struct BaseChallenge;

struct ChallengeLiveRecord : IAchievementCondition {
  explicit ChallengeLiveRecord(MatchRecorderPtr soFar) : record(std::move(soFar)) {}
  MatchRecorderPtr record;
};
struct ChallengeResultCondition : IAchievementCondition {
  ChallengeResultCondition(MatchRecorderPtr result, std::shared_ptr<BaseChallenge> of)
      : record(std::move(result)), challenge(std::move(of)) {}
  MatchRecorderPtr record;
  std::shared_ptr<BaseChallenge> challenge;
};

struct ChallengeProgressActivity : RecordActivity<ChallengeLiveRecord> {  // a hit or a miss
  using RecordActivity::RecordActivity;
  bool DropWhenUnhandled() const override { return true; }
  bool Counts() const override { return false; }
};
struct ChallengeFailedActivity : GameActivity {  // it is broken
  ChallengeFailedActivity(std::shared_ptr<BaseChallenge> of, MatchRecorderPtr record)
      : challenge(std::move(of)), Recorder(std::move(record)) {}
  std::unique_ptr<IAchievementCondition> GetCondition() const override {
    return std::make_unique<ChallengeResultCondition>(Recorder, challenge);
  }
  bool DropWhenUnhandled() const override { return true; }
  bool Counts() const override { return false; }
  const std::shared_ptr<BaseChallenge> challenge;
  const MatchRecorderPtr Recorder;
};

// An animation of the stage has come to something that achievements wait for.
struct ActionEventActivity : GameActivity {
  ActionEventActivity(std::string event, const Play& play)
      : eventId(std::move(event)), counts(play.Counts() && !play.IsPart() && !play.customAudioClip) {}
  bool Counts() const override { return counts; }
  std::unique_ptr<IAchievementCondition> GetCondition() const override {
    return std::make_unique<ActionEventCondition>(eventId);
  }
  const std::string eventId;
  const bool counts;
};

}  // namespace quorvel
