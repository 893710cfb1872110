// Whom the player meets in a battle: somebody else who sings right now, or a bot.
#pragma once
#include "online/client/online_player.h"

namespace quorvel {

struct Song;

struct FoundFoe : BaseUser {
  std::string id;
  Difficulty difficulty = Difficulty::easy;
  CharacterSide character = CharacterSide::Boyfriend;
  std::string songId;

  std::string Id() const override { return id; }
  std::string Type() const override { return Foe; }

  FIELDS(FoundFoe, BaseUser, id, difficulty, character, songId)
};

// Sings as somebody did before, note by note. Without such a recording it aims at an accuracy.
struct FakeFoe : BaseUser {
  std::string id;
  float touchAccuracy = 0;  // 0 to 1, and above it where no bot gets
  Difficulty difficulty = Difficulty::easy;
  CharacterSide character = CharacterSide::Boyfriend;
  std::vector<NoteMilestone> noteMilestones;  // at which it aims in each ten notes
  std::vector<RecordingNote> recordingNotes;

  std::string Id() const override { return id; }
  std::string Type() const override { return Foe; }

  static std::shared_ptr<FakeFoe> Read(const std::string& json);  // none: that is no bot

  FIELDS(FakeFoe, BaseUser, id, touchAccuracy, difficulty, character, noteMilestones, recordingNotes)
};

// With whom the player trains for a song. Nothing is at stake.
struct TrainerBot : FakeFoe {
  static std::shared_ptr<TrainerBot> Create(const Song& song, Difficulty difficulty, bool playerIsSwapped);
  static float GetTouchAccuracy(const Song& song, Difficulty difficulty);  // another one each time

  FIELDS(TrainerBot, FakeFoe)
};

}  // namespace quorvel
