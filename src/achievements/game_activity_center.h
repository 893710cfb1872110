// Where play tells what has happened, for achievements and challenges to take up.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "catalogue/match_recorder.h"
#include "core/singleton.h"
#include "core/unique_id.h"

namespace quorvel {

// What achievements compare with their own conditions.
struct IAchievementCondition {
  virtual ~IAchievementCondition() = default;
};
struct GameResultCondition : IAchievementCondition {
  explicit GameResultCondition(MatchRecorderPtr result) : record(std::move(result)) {}
  MatchRecorderPtr record;
};

struct ActionEventCondition : IAchievementCondition {
  explicit ActionEventCondition(std::string eventId) : eventId(std::move(eventId)) {}
  std::string eventId;
};

class GameActivity {
 public:
  const std::string Id = NewUniqueId();
  virtual ~GameActivity() = default;
  virtual std::unique_ptr<IAchievementCondition> GetCondition() const = 0;
  virtual bool DropWhenUnhandled() const { return false; }
};

// A stage has told that something on it was done: an ActionEvent has this id.
class ActionEventActivity : public GameActivity {
 public:
  explicit ActionEventActivity(std::string eventId) : eventId(std::move(eventId)) {}
  std::unique_ptr<IAchievementCondition> GetCondition() const override {
    return std::make_unique<ActionEventCondition>(eventId);
  }

  const std::string eventId;
};

class FinishedSongActivity : public GameActivity {
 public:
  explicit FinishedSongActivity(MatchRecorderPtr record) : Recorder(std::move(record)) {}
  std::unique_ptr<IAchievementCondition> GetCondition() const override {
    return std::make_unique<GameResultCondition>(Recorder);
  }

  const MatchRecorderPtr Recorder;
};

class FailedSongActivity : public FinishedSongActivity {
 public:
  using FinishedSongActivity::FinishedSongActivity;
  bool DropWhenUnhandled() const override { return true; }
};

class GameActivityCenter : public Singleton<GameActivityCenter> {
 public:
  // Waits until somebody takes it up.
  void PushActivity(std::shared_ptr<GameActivity> activity);
  const std::vector<std::shared_ptr<GameActivity>>& PendingActivities() const { return pendingActivities; }

 private:
  std::vector<std::shared_ptr<GameActivity>> pendingActivities;

  FIELDS(GameActivityCenter, Component)
};

}  // namespace quorvel
