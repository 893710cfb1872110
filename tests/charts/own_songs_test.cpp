// Every song of ours, as the content build made it.
#include <cmath>

#include "charts/data_event_handler.h"
#include "engine/objects/background.h"
#include "engine/objects/template.h"
#include "song.h"

using namespace quorvel;

namespace {

class OwnSongs : public SongTest {
 protected:
  OwnSongs() { Workers::atOnce = true; }
  ~OwnSongs() override { Workers::atOnce = false; }
  void SetUp() override {
    if (!std::filesystem::exists(content / "songs"))
      GTEST_SKIP() << "no songs here: build the content first (cmake --build build/content)";
    for (auto& song : std::filesystem::directory_iterator(content / "songs")) {
      Assets::AddRoot(song);
      for (auto& file : std::filesystem::directory_iterator(song.path() / "Level"))
        if (file.path().extension() == ".json") names.push_back(file.path().stem());
    }
    Assets::AddRoot("assets");
  }
  static std::string Read(const std::string& name) { return Assets::Read("Level/" + name + ".json"); }

  // Where the score puts the second eighth of each beat: half way, unless it swings.
  static float SwingOf(const std::string& chart) {
    for (auto& score : std::filesystem::directory_iterator("assets/songs")) {
      std::string id = score.path().stem().string();  // "31-small-hours"
      if (id.size() < 3 || !chart.starts_with(id.substr(3))) continue;
      std::ifstream in(score.path());
      for (std::string word; in >> word;)
        if (float swing; word == "swing" && in >> swing) return swing;
    }
    return 0.5f;
  }
  // The beat in the score of one that is heard.
  static float Straight(float heard, float swing) {
    float beat = std::floor(heard), rest = heard - beat;
    return beat + (rest < swing ? rest / swing : 1 + (rest - swing) / (1 - swing)) / 2;
  }

  static inline const std::filesystem::path content = "build/content";
  std::vector<std::string> names;
};

}  // namespace

TEST_F(OwnSongs, LoadWholeAndInTime) {
  for (auto& name : names) {
    if (name.ends_with("-events")) continue;
    std::size_t written = 0;
    JsonValue song = ReadJsonTree(Read(name)).root["song"];
    for (auto& section : song["notes"].Items()) written += section["sectionNotes"].Items().size();

    LevelData& chart = Make<LevelData>();
    chart.Init(MakeText(Read(name), name));
    ASSERT_EQ(chart.boxes.size(), written) << name;
    EXPECT_GT(written, 50u) << name;
    EXPECT_EQ(chart.numNote, int(written)) << name;
    float swing = SwingOf(name);
    for (auto& note : chart.boxes) {
      auto tempo = chart.TempoAt(note->start_time).value_or(TempoNow{chart.bpm, 0, 0, 0});
      float beat = float(tempo.beat) + (note->start_time - tempo.since) * float(tempo.bpm) / 60;
      float ticks = Straight(beat, swing) * 12;  // scores know triplets and sixteenths
      EXPECT_NEAR(ticks, std::round(ticks), 0.02) << name << " at " << note->start_time << " s";
    }
  }
  EXPECT_TRUE(log.lines.empty()) << log.lines[0];
}

// From the map's own words to what the song shows.
TEST_F(OwnSongs, ShowEveryEventThatIsPlanned) {
  TestSong& song = Make<TestSong>();
  SongPlay::Running = song;
  int songsWithEvents = 0;
  const auto maps = Assets::List("maps");
  Assets::AddRoot(content);  // pictures of the stages
  for (auto& map : maps) {
    JsonTree tree = ReadJsonTree(Assets::Read(map));
    for (auto& component : tree.root["components"].Items()) {
      if (component["type"].Text() != "DataEventHandler") continue;
      std::size_t planned = 0;
      const std::string id = std::filesystem::path(map).stem();
      JsonTree events = ReadJsonTree(Read(id + "-events"));
      for (auto& moment : events.root["song"]["events"].Items()) planned += moment[1].Items().size();

      std::string stage = "stage" + std::to_string(++songsWithEvents);
      (void)WriteFile(home / "assets" / (stage + ".json"),
                      R"({"extends": "maps/)" + id + R"(", "components": [{"type": "EventHandler"}]})");
      Object& made = Templates::Instantiate(stage);
      auto source = made.Get<DataEventHandler>();
      JOV::EventHandler::ins->AppendNoteEventListener(source->listNoteEvents);
      song.shown.clear();
      song.time = 600;
      world.Frame(0.02f);
      EXPECT_EQ(song.shown.size(), planned) << map;
      made.DestroyNow();
    }
  }
  EXPECT_GT(songsWithEvents, 0);
  EXPECT_TRUE(log.lines.empty()) << log.lines[0];
}
