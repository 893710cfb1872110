// What charts need around them to be read and played: a player with options, a stage.
#pragma once
#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "charts/level_data.h"
#include "charts/song_play.h"
#include "core/values/setting_controller.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"

namespace quorvel {

inline NotePtr MakeNote(float time, bool isPlayers = true, float length = 0, const std::string& tag = "") {
  auto note = std::make_shared<BoxBaseData>();
  note->start_time = time;
  note->mustHitSection = isPlayers;
  note->length = length;
  note->note_tag = tag;
  return note;
}

// One value of each note: EXPECT_THAT(Each(notes, &BoxBaseData::turnIndex), ElementsAre(0, 0, 1))
template <class T>
std::vector<T> Each(const Notes& notes, T BoxBaseData::*value) {
  std::vector<T> values;
  for (auto& note : notes) values.push_back((*note).*value);
  return values;
}

inline TextPtr MakeText(const std::string& text, const std::string& name = "a text") {
  auto asset = std::make_shared<TextAsset>();
  asset->name = name;
  asset->text = text;
  return asset;
}

struct TestStage : Component, ChartStage {
  const std::vector<TextPtr>& NoteDatas() const override { return noteDatas; }
  Ref<NoteMappingData> NoteMapping() const override { return mapping; }
  float VoiceBpmBefore() const override { return 0.2f; }
  float VoiceBpmAfter() const override { return 0.5f; }

  std::vector<TextPtr> noteDatas;
  Ref<NoteMappingData> mapping;
  FIELDS(TestStage, Component, mapping)
};

struct TestSong : Component, SongPlay {
  bool IsPlaying() const override { return isPlaying; }
  float GetCurrentTimePlay() const override { return time; }
  int CurrentStep() const override { return step; }
  int CurrentBeat() const override { return step / 4; }
  void HandleEvent(const JOV::NoteEventItem& item) override;

  bool isPlaying = true;
  float time = 0;
  int step = 0;
  std::vector<std::string> shown;  // names of the items that came
  FIELDS(TestSong, Component)
};

class SongTest : public testing::Test {
 protected:
  SongTest() { Assets::AddRoot(home / "assets"); }
  ~SongTest() override { Assets::Reset(); }
  template <class T>
  T& Make() {
    return Object::Make("song").Add<T>();
  }

  const std::filesystem::path home = DataFolder();
  Preferences preferences{home};
  World world;
  LogCapture log;
};

}  // namespace quorvel
