#include "charts/data_event_handler.h"

#include "song.h"

using namespace quorvel;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class DataEventHandlerTest : public SongTest {
 protected:
  DataEventHandlerTest() { SongPlay::Running = song; }

  static JOV::NoteEventItem Item(const std::string& name) {
    JOV::NoteEventItem item;
    item.name = item.noteTag = item.eventName = name;
    item.noteID = -2;
    item.eventType = NoteEventKind::DATA_MUSIC_TRIGGER;
    item.mustHitSection = true;
    return item;
  }
  // The stage's items are also what answers.
  void Play(const std::vector<JOV::NoteEventItem>& items) {
    events.listNoteEvents = handler.noteEvents = items;
    events.ExportNoteEventData();
  }
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (auto& event : events.listNoteEventsDataRuntime) names.push_back(event.name);
    return names;
  }

  TestSong& song = Make<TestSong>();
  JOV::EventHandler& handler = Make<JOV::EventHandler>();
  DataEventHandler& events = Make<DataEventHandler>();
};

}  // namespace

TEST_F(DataEventHandlerTest, FiresEachEventOnceAtItsTimeStepOrBeat) {
  auto timed = Item("time"), stepped = Item("step"), beaten = Item("beat");
  timed.startTimes = {1.5f, 3};
  stepped.curSteps = {64};
  beaten.curBeats = {2};
  Play({timed, stepped, beaten});
  EXPECT_THAT(Names(), ElementsAre("step", "beat", "1.5 - time", "3 - time"));

  struct Moment {
    float time;
    int step;
    std::vector<std::string> shown;
  };
  for (const Moment& moment : std::initializer_list<Moment>{{1, 7, {}},
                                                            {1, 8, {"beat"}},
                                                            {1.6f, 9, {"time"}},
                                                            {1.6f, 9, {}},
                                                            {60, 64, {"step", "time"}},
                                                            {1, 8, {}}}) {
    song.shown.clear();
    song.time = moment.time;
    song.step = moment.step;
    world.Frame(0.02f);
    EXPECT_EQ(song.shown, moment.shown) << moment.time;
  }
  EXPECT_THAT(Names()[3], "3 - time - Done");
}

TEST_F(DataEventHandlerTest, StandsStillWithoutASongOrItems) {
  world.Frame(0.02f);  // the stage has started
  events.listNoteEventsDataRuntime = {NoteEventData{.tag = "lone", .mustHitSection = true}.AtTime(0)};
  handler.noteEvents = {Item("lone")};
  world.Frame(0.02f);
  EXPECT_TRUE(song.shown.empty()) << "a stage without items of its own plays none";
  events.listNoteEvents = {Item("other")};
  song.isPlaying = false;
  world.Frame(0.02f);
  EXPECT_TRUE(song.shown.empty());
  song.isPlaying = true;
  world.Frame(0.02f);
  EXPECT_THAT(song.shown, ElementsAre("lone"));
}

TEST_F(DataEventHandlerTest, SkippedAndUnwantedEventsNeverCome) {
  auto flash = Item("FlashBang"), lyric = Item("Lyric"), late = Item("late");
  flash.startTimes = {1};
  lyric.startTimes = {2};
  late.startTimes = {3};
  Play({flash, lyric, late});
  SettingController::isFlashLightEnable = false;
  events.TriggerEvent(1);
  SettingController::isFlashLightEnable = true;
  events.testGameConfig.skipEventList = {"Lyric"};
  EXPECT_EQ(events.GetNextEvent()->eventName, "late");
  events.SkipEventToTime(2);
  events.TriggerEvent(9);
  EXPECT_THAT(song.shown, ElementsAre("late"));
  EXPECT_EQ(events.GetNextEvent(), nullptr);
}

TEST_F(DataEventHandlerTest, TurnsStepsAndBeatsIntoTimes) {
  EXPECT_FALSE(events.GetTimeByCurStep(8));
  events.listBPMChanged = {BPMInfo(0, 4, 0, 120), BPMInfo(4, 99, 120, 60)};
  events.listBPMChanged[0].curStepAtEndTime = events.listBPMChanged[1].curStepAtStartTime = 32;
  events.listBPMChanged[0].curBeatAtEndTime = events.listBPMChanged[1].curBeatAtStartTime = 8;
  events.listBPMChanged[1].curStepAtEndTime = events.listBPMChanged[1].curBeatAtEndTime = BPMInfo::openEnd;
  EXPECT_EQ(events.GetTimeByCurStep(8), 1);
  EXPECT_EQ(events.GetTimeByCurStep(36), 5);
  EXPECT_EQ(events.GetTimeByCurBeat(10), 6);
}

TEST_F(DataEventHandlerTest, ReadsTheFilesOfASong) {
  events.asset = MakeText(R"({"song": {"notes": [{"mustHitSection": true, "sectionNotes": [
    [500, -1, "Hey", "bf", 0.6]]}]}})");
  events.eventJsonV2 =
      MakeText(R"({"song": {"events": [[2500, [["Lyric", "a", "b"], 5, ["Zoom", "1", "2", "out"]]],
    [3000], [4000, [["End"]]]]}})",
               "Level/tilt-events");
  events.eventLua =
      MakeText("if curBeat == 8 then\n  hello('you')\nend\nif curStep > 3 and curStep > x then", "a script");
  events.ExportNoteEventDataFromJson();
  EXPECT_THAT(Names(),
              ElementsAre("0.5 - Hey", "2.5 - Lyric-a-b", "2.5 - Zoom-1-2", "4 - End--", "hello('you')"));
  auto& zoom = events.listNoteEventsDataRuntime[2];
  EXPECT_EQ(zoom.eventData3, "\"out\"");
  EXPECT_TRUE(zoom.mustHitSection);
  EXPECT_TRUE(log.Has("Level/tilt-events: no event: 5 (and 1 more)"));
}
