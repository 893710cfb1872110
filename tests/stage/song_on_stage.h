// A song that is played in a studio, where every sound can be found again and time passes as a test wants.
#pragma once
#include <fmt/format.h>

#include "core/new_player.h"
#include "engine/objects/background.h"
#include "engine/sound/studio.h"
#include "engine/store/files.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

struct TestPlay : Component, SongClockOwner {
  Ref<MapData> CurrentMap() const override { return map; }
  void SkipTime(float seconds) override { skipped = seconds; }
  void startGame(int) override { ++starts; }
  void OnDownloadSongFail() override { ++fails; }

  Ref<MapData> map;
  float skipped = 0;
  int starts = 0, fails = 0;
  FIELDS(TestPlay, Component)
};

struct Dancer : Component, BeatTickReceiver {
  void Tick(int bpm) override {
    if (onTick) onTick(bpm);
    ++beats;
  }
  std::function<void(int)> onTick;
  int beats = 0;
  FIELDS(Dancer, Component)
};

class SongOnStage : public NewPlayer {
 protected:
  SongOnStage() {
    Workers::atOnce = true;
    play.map = map;
    song->id = "tilt";
  }
  ~SongOnStage() override { Workers::atOnce = false; }

  // Sections of four beats with these tempos. The first one holds the notes: [milliseconds, lane, length].
  static TextPtr Chart(const std::vector<int>& tempos, std::string notes = "") {
    auto chart = std::make_shared<TextAsset>();
    chart->text = fmt::format(R"({{"song": {{"speed": 1, "bpm": {}, "notes": [)", tempos.front());
    for (int tempo : tempos)
      chart->text += fmt::format(
          R"({{"sectionBeats": 4, "mustHitSection": true, "changeBPM": true, "bpm": {}, "sectionNotes": [{}]}},)",
          tempo, std::exchange(notes, ""));
    chart->text.back() = ']';
    chart->text += "}}";
    return chart;
  }
  void Start() {
    clock.Init(tapped, play);
    clock.LoadMusic();
    Frames(0.1);
  }
  void Frame(
      double seconds, const std::function<void()>& act = [] {}) {
    studio.Frame(seconds, [&] {
      act();
      studio.world.Frame(float(seconds));
    });
  }
  void Frames(double seconds, double rate = 60) {
    for (int i = 0; i < std::lround(seconds * rate); ++i) Frame(1 / rate);
  }

  Studio studio;
  MapData& map = Object::Make("stage").Add<MapData>();
  TestPlay& play = Object::Make("play").Add<TestPlay>();
  MusicController& clock = Object::Make("clock").Add<MusicController>();
  SongPtr song = std::make_shared<Song>();
  Play tapped{.song = song};
};

}  // namespace quorvel
