#include "charts/event_handler.h"

#include "song.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

class Lamp : public Component {
 public:
  void Flash() { ++flashes; }
  int flashes = 0;
  FIELDS(Lamp, Component)
};
REGISTER(Lamp, Flash)

class EventHandlerTest : public SongTest {
 protected:
  EventHandlerTest() { SongPlay::Running = song; }

  // An item that flashes the lamp.
  JOV::NoteEventItem Item(const char* name, NoteEventKind kind, int id = -2, const char* tag = "") {
    JOV::NoteEventItem item;
    item.name = name;
    item.eventType = kind;
    item.noteID = id;
    item.noteTag = tag;
    item.mustHitSection = true;
    item.onTrigger.bound.Change().push_back({lamp, ClassInfo::Find("Lamp")->FindOperation("Flash"), {}});
    return item;
  }

  TestSong& song = Make<TestSong>();
  Lamp& lamp = Make<Lamp>();
  JOV::EventHandler& handler = Make<JOV::EventHandler>();
};

}  // namespace

TEST_F(EventHandlerTest, TheFirstItemForANoteAnswers) {
  handler.AppendNoteEventListener(
      {Item("up", NoteEventKind::TOUCHED_NOTE, 2), Item("any", NoteEventKind::TOUCHED_NOTE),
       Item("bomb", NoteEventKind::TOUCHED_NOTE, -2, "Bomb"), Item("miss", NoteEventKind::MISS_NOTE)});
  struct Case {
    NoteEventKind kind;
    JOV::NoteSign note;
    const char* answer;
  };
  for (const Case& c : std::initializer_list<Case>{
           {NoteEventKind::TOUCHED_NOTE, {2, "", true}, "up"},
           {NoteEventKind::TOUCHED_NOTE, {1, "", true}, "any"},
           {NoteEventKind::TOUCHED_NOTE, {2, "Bomb", true}, "bomb"},
           {NoteEventKind::TOUCHED_NOTE, {2, "bomb", true}, ""},
           {NoteEventKind::TOUCHED_NOTE, {2, "", false}, ""},
           {NoteEventKind::MISS_NOTE, {2, "", true}, "miss"},
           {NoteEventKind::GENERATE_NOTE, {2, "", true}, ""},
           {NoteEventKind::NONE, {2, "", true}, ""},
       }) {
    auto* found = handler.GetEvent(c.kind, c.note);
    EXPECT_EQ(found ? found->name : "", c.answer);
  }
}

TEST_F(EventHandlerTest, SaysWhetherItReplacesWhatTheGameDoes) {
  struct Case {
    NoteEventKind kind;
    bool keepsNoteAway, replaces;
    int flashes;
  };
  for (const Case& c :
       {Case{NoteEventKind::GENERATE_NOTE, false, false, 1},
        Case{NoteEventKind::GENERATE_NOTE, true, true, 1}, Case{NoteEventKind::TOUCHED_NOTE, false, true, 1},
        Case{NoteEventKind::MISS_NOTE, false, true, 1},
        Case{NoteEventKind::DATA_MUSIC_TRIGGER, false, true, 0}}) {
    handler.noteEvents = {Item("item", c.kind)};
    handler.noteEvents[0].ignoreGenerateNote = c.keepsNoteAway;
    lamp.flashes = 0;
    EXPECT_EQ(handler.HandleEvent(c.kind, {0, "", true}), c.replaces) << NameOf(c.kind);
    EXPECT_EQ(lamp.flashes, c.flashes) << NameOf(c.kind);
  }
  EXPECT_THAT(song.shown, ElementsAre("item")) << "the song shows planned events";
  EXPECT_FALSE(handler.HandleEvent(NoteEventKind::MISS_NOTE, {0, "other", true}));
}

TEST_F(EventHandlerTest, KeepsWhatStagesAddInTheirOrder) {
  handler.AppendEventListener({Item("dusk", NoteEventKind::NONE), Item("fog", NoteEventKind::NONE)});
  handler.AppendEventListener({Item("dawn", NoteEventKind::NONE)});
  std::string names;
  for (auto& item : handler.events) {
    names += item.name + " ";
    item.onTrigger();
  }
  EXPECT_EQ(names, "dusk fog dawn ");
  EXPECT_EQ(lamp.flashes, 3);
}

TEST_F(EventHandlerTest, WaitsWhenTheItemSaysSo) {
  handler.noteEvents = {Item("late", NoteEventKind::DATA_MUSIC_TRIGGER)};
  handler.noteEvents[0].delayTime = 0.5f;
  EXPECT_TRUE(handler.HandleEvent(NoteEventKind::DATA_MUSIC_TRIGGER, {0, "", true}));
  handler.noteEvents.clear();
  for (int i = 0; i < 4; ++i) world.Frame(0.1f);
  EXPECT_TRUE(song.shown.empty());
  for (int i = 0; i < 2; ++i) world.Frame(0.1f);
  EXPECT_THAT(song.shown, ElementsAre("late"));
}

TEST(NoteEventItem, KnowsItsEffectByTheNameOfTheEvent) {
  for (auto& [name, trigger] : std::initializer_list<std::pair<const char*, NoteTriggerType>>{
           {"Screen Shake", NoteTriggerType::Screen_Shake},
           {"screen shake", NoteTriggerType::None},
           {"Set Cam Zoom", NoteTriggerType::Set_Cam_Zoom},
           {" ChaT ", NoteTriggerType::Minecraft_Chat},
           {"MinecraftChat", NoteTriggerType::Minecraft_Chat},
           {"Hey!", NoteTriggerType::None}}) {
    NoteEventData event;
    event.tag = "a tag";
    event.eventName = name;
    event.eventData2 = " 0.5 ";
    JOV::NoteEventItem item(event, NoteEventKind::DATA_MUSIC_TRIGGER);
    EXPECT_EQ(item.triggerType, trigger) << name;
    EXPECT_EQ(item.mappingEventData2, "0.5");
    EXPECT_EQ(item.name, "a tag");
  }
}

TEST(NoteEventItem, KeepsItsMomentsInOrder) {
  JOV::NoteEventItem item;
  for (float time : {3.f, 0.f, 1.5f, 3.f, -1.f}) item.AddStartTime(time);
  for (int step : {64, 0, 16, 64}) item.AddCurStep(step);
  EXPECT_THAT(item.startTimes, ElementsAre(0, 1.5f, 3));
  EXPECT_THAT(item.curSteps, ElementsAre(16, 64));
}
