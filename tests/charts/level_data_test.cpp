#include "charts/level_data.h"

#include "core/modes.h"
#include "song.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

class LevelDataTest : public SongTest {
 protected:
  // A chart with one note, by which it is known.
  static std::string ChartWith(int lane) {
    return R"({"song": {"bpm": 100, "speed": 1.2, "notes": [{"mustHitSection": true, "sectionNotes": [[1000, )" +
           std::to_string(lane) + ", 0]]}]}}";
  }
  int LaneOf(const std::string& name) {
    chart.boxes.clear();
    play.song->fileId = name;
    isRead = chart.Init(play, stage);
    return chart.boxes.empty() ? -1 : chart.boxes[0]->note_id;
  }

  Play play{.song = std::make_shared<Song>()};
  bool isRead = false;
  TestStage& stage = Make<TestStage>();
  LevelData& chart = Make<LevelData>();
};

}  // namespace

TEST_F(LevelDataTest, FindsTheChartOfTheStageThenADownloadedOneThenItsOwn) {
  (void)WriteFile(home / "assets/Level/tutorial.json", ChartWith(0));
  EXPECT_EQ(LaneOf("tilt"), 0);
  EXPECT_TRUE(log.Has("Could not find Level tilt"));

  (void)WriteFile(home / "assets/Level/tilt.json", ChartWith(1));
  (void)WriteFile(home / "assets/LevelCharacterTest/tilt.json", ChartWith(2));
  EXPECT_EQ(LaneOf("tilt"), 1);
  play.mode = GameMode::CharacterTest;
  EXPECT_EQ(LaneOf("tilt"), 2);

  (void)WriteFile(home / "tilt.json", ChartWith(3));
  EXPECT_EQ(LaneOf("tilt"), 3);
  (void)WriteFile(home / "songs/tilt.json", ChartWith(7));
  EXPECT_EQ(LaneOf("songs/tilt"), 0) << "a name is no path";

  stage.noteDatas = {MakeText(ChartWith(4)), nullptr, MakeText(ChartWith(6))};
  play.difficulty = Difficulty::hell;
  EXPECT_EQ(LaneOf("tilt"), 6) << "the hardest there is";
  play.difficulty = Difficulty::easy;
  EXPECT_EQ(LaneOf("tilt"), 4);
  play.difficulty = Difficulty::normal;
  EXPECT_EQ(LaneOf("tilt"), 3);
}

TEST_F(LevelDataTest, SaysWhetherThereIsSomethingToPlay) {
  EXPECT_EQ(LaneOf("tilt"), -1);
  EXPECT_FALSE(isRead);
  EXPECT_TRUE(log.Has("Failed to load any data for tilt"));
  for (const std::string& text :
       {std::string("[]"), std::string(R"({"song": 3, "sectionNotes": 1})"), std::string(R"({"bpm": 90})"),
        std::string(R"({"song": {"notes": [{"sectionNotes": []}]}})"), ChartWith(-1)}) {
    stage.noteDatas = {MakeText(ChartWith(1))};
    EXPECT_TRUE(chart.Init(play, stage));
    stage.noteDatas = {MakeText(text)};
    EXPECT_FALSE(chart.Init(play, stage)) << text;
  }
}

TEST_F(LevelDataTest, NamesTheFileThatIsDamaged) {
  std::string whole = ChartWith(2);
  chart.Init(MakeText(whole.substr(0, whole.size() - 5), "Level/tilt-voice"));
  EXPECT_EQ(chart.boxes.size(), 1u);
  EXPECT_TRUE(log.Has("chart Level/tilt-voice: LoadV2: Failed to parse JSON data"));
  EXPECT_TRUE(log.Has("playing the 1 notes that could be read"));
}

TEST_F(LevelDataTest, KnowsTempoAndSpeedOfBothFormats) {
  chart.InitCloudSong({}, ChartWith(0), "", "cloud", nullptr);
  EXPECT_EQ(chart.bpm, 100);
  EXPECT_EQ(chart.numNote, 1);
  EXPECT_FLOAT_EQ(chart.offsetSpeed, 0.2f * 6.25f);
  EXPECT_EQ(chart.level->song.notes.size(), 1u);

  chart.InitCloudSong({}, R"({"bpm": 0, "speed_offset": -100, "g1": [{"o1": [[{"b1": 4, "bpm": 200}]]}]})",
                      "", "cloud", nullptr);
  EXPECT_EQ(chart.bpm, 120) << "the usual one";
  EXPECT_EQ(chart.offsetSpeed, 0) << "notes have to arrive some day";
  EXPECT_EQ(chart.BpmByTime(2), 160);
  EXPECT_EQ(chart.TempoAt(5)->bpm, 200);
  EXPECT_EQ(chart.TimePerBeat(), 0.5f);
}

TEST_F(LevelDataTest, KnowsTheSongThatPlayersShare) {
  struct Files : CloudSongFiles {
    std::string GetInstPath() const override { return "music"; }
    std::string GetVoicesPath() const override { return ""; }
  };
  chart.InitCloudSong({}, R"({"songName": "Two Lamps", "a1": "Miri", "g1": [{"o1": [[{}]]}]})", "", "id",
                      std::make_shared<Files>());
  SongPtr song = chart.GetSong();
  EXPECT_EQ(song->GetFileId(), "id");
  EXPECT_EQ(song->songName, "Two Lamps");
  EXPECT_EQ(song->singer, "Miri");
  EXPECT_EQ(song->audioInstPath, "music");
  EXPECT_FALSE(song->hasVocal);
}

TEST_F(LevelDataTest, NotesBecomeWhatTheStageMakesOfThem) {
  auto& mapping = Make<NoteMappingData>();
  stage.mapping = mapping;
  auto item = [](int id, int to, const char* tag, const char* newTag, int side, int newSide) {
    NoteMappingItem item;
    item.id = id;
    item.mappingId = to;
    item.tag = tag;
    item.mappingTag = newTag;
    item.noteType = side;
    item.mappingNoteType = newSide;
    return item;
  };
  mapping.list = {item(1, 3, "", "Bomb", playerSide, eitherSide),
                  item(-2, -2, "Off", "", eitherSide, dropped),
                  item(2, -2, "", "", playerSide, opponentSide)};
  stage.noteDatas = {MakeText(R"({"song": {"notes": [
    {"mustHitSection": true, "sectionNotes": [[1, 1, 0], [2, 0, 0, "Off"], [3, 2, 0], [4, 5, 0]]},
    {"sectionNotes": [[5, 1, 0], [6, 7, 0]]}]}})")};
  chart.Init(play, stage);
  EXPECT_THAT(Each(chart.boxes, &BoxBaseData::note_id), ElementsAre(3, 0, 2, 5, 1, 7));
  EXPECT_THAT(Each(chart.boxes, &BoxBaseData::note_tag), ElementsAre("Bomb", "", "", "", "", ""));
  EXPECT_THAT(Each(chart.boxes, &BoxBaseData::isSkip), ElementsAre(false, true, false, false, false, false));
  EXPECT_THAT(Each(chart.boxes, &BoxBaseData::mustHitSection),
              ElementsAre(true, true, false, false, false, true))
      << "lanes 4 to 7 belong to the other side";

  mapping.listRuntime = {item(1, 0, "", "", eitherSide, eitherSide)};
  chart.boxes[0]->isGenerate = true;
  chart.ProcessData();
  EXPECT_THAT(Each(chart.boxes, &BoxBaseData::note_id), ElementsAre(3, 0, 2, 5, 0, 7))
      << "not those on their way";
}

TEST_F(LevelDataTest, OnlyEasierPlaysAreSparedDenseGroups) {
  struct Case {
    Difficulty difficulty;
    bool wanted, swapped;
    int skipped;
  };
  for (const Case& c : {Case{Difficulty::easy, true, false, 1}, Case{Difficulty::normal, true, false, 1},
                        Case{Difficulty::hard, true, false, 0}, Case{Difficulty::hell, true, false, 0},
                        Case{Difficulty::easy, false, false, 0}, Case{Difficulty::easy, true, true, 0}}) {
    SettingController::IsCombineNote = c.wanted;
    chart.InitCloudSong({.difficulty = c.difficulty, .isSwapCharacter = c.swapped},
                        R"({"song": {"bpm": 120, "notes": [{"mustHitSection": true,
      "sectionNotes": [[10000, 0, 0], [10050, 1, 0], [10100, 2, 0]]}]}})",
                        "", "song", nullptr);
    auto skipped = Each(chart.boxes, &BoxBaseData::isSkip);
    EXPECT_EQ(std::count(skipped.begin(), skipped.end(), true), c.skipped) << NameOf(c.difficulty);
  }
}

TEST_F(LevelDataTest, HandsOutEachDueNoteOnce) {
  chart.boxes = {MakeNote(1), MakeNote(2), MakeNote(6)};
  EXPECT_THAT(Each(chart.GetNextNote(5), &BoxBaseData::start_time), ElementsAre(1, 2));
  EXPECT_TRUE(chart.GetNextNote(5).empty());
  EXPECT_THAT(Each(chart.GetNextNote(9), &BoxBaseData::start_time), ElementsAre(6));
  EXPECT_TRUE(chart.GetNextNote(99).empty());
  chart.InitCloudSong({}, R"({"song": {"notes": [{"mustHitSection": true, "sectionNotes": [[10, 0, 0]]}]}})",
                      "", "another", nullptr);
  EXPECT_EQ(chart.GetNextNote(99).size(), 1u) << "of the next song";
}

TEST_F(LevelDataTest, VoicesBelongToTheNotesAroundThem) {
  auto voice = [](float time, int midi) {
    auto note = MakeNote(time);
    note->midi = midi;
    return note;
  };
  LevelData& voices = Make<LevelData>();
  for (bool isSwapped : {false, true}) {
    chart.play.isSwapCharacter = isSwapped;
    chart.bpm = 120;  // so near is from 0.1 s before to 0.25 s after
    chart.boxes = {MakeNote(1), MakeNote(2, false)};
    voices.boxes = {voice(0.5f, 50), voice(0.95f, 60), voice(1.2f, 62), voice(2, 40), voice(3, 43)};
    voices.PrepareVoiceData(chart, stage);
    EXPECT_THAT(Each(voices.boxes, &BoxBaseData::isBfVoice),
                ElementsAre(true, !isSwapped, !isSwapped, isSwapped, isSwapped));
    EXPECT_THAT(Each(voices.boxes, &BoxBaseData::isMapped), ElementsAre(false, true, true, true, false));
    EXPECT_EQ(chart.boxes[0]->isBfVoice, !isSwapped);
    EXPECT_EQ(voices.averageBfMidi, isSwapped ? (50 + 40 + 43) / 3 : (50 + 60 + 62) / 3);
    EXPECT_EQ(voices.opMidiCount, 2);
  }
  voices.CaculateMidi();
  EXPECT_THAT(Each(voices.boxes, &BoxBaseData::note_id), ElementsAre(2, 0, 2, 0, 3));
}
