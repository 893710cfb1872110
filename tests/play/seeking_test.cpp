#include "play/seeking.h"

#include "charts/data_event_handler.h"
#include "lanes/note_field.h"
#include "song_by_hand.h"
#include "stage/map_data.h"
#include "stage/time_music_trigger.h"

using namespace quorvel;

namespace {

struct Lamp : DoTrigger {
  void Trigger() override { lit += Owner().name; }
  static inline std::string lit;
  FIELDS(Lamp, DoTrigger)
};
REGISTER(Lamp)

struct Listener : Character {
  void SingLongStart(int) override { ++holds; }
  void SingLongEnd(int) override { --holds; }
  int holds = 0;
  FIELDS(Listener, Character)
};
REGISTER(Listener)

class SeekingTest : public SongByHand {
 protected:
  SeekingTest() { Lamp::lit.clear(); }
  void PlanLamp(const char* name, float time) {
    Object& lamp = Object::Make(name, &game.mapData->Owner());
    auto& trigger = lamp.Add<TimeMusicTrigger>();
    trigger.timeTrigger = time;
    trigger.listTrigger = {lamp.Add<Lamp>()};
  }
};

}  // namespace

TEST_F(SeekingTest, AStageDoesWhatItPlansOnceOnEachWayThere) {
  Begin({{15, 0}});
  PlanLamp("b", 3);
  PlanLamp("a", 2);
  PlayTo(2.5);
  EXPECT_EQ(Lamp::lit, "a");
  game.seeking.SeekToTime(8);
  EXPECT_EQ(Lamp::lit, "ab");
  game.seeking.SeekToTime(2.5f);
  PlayTo(4);
  EXPECT_EQ(Lamp::lit, "abb") << "only what lay ahead happens again";
  Seeking::DebugSkipTimeStatic(3);
  EXPECT_NEAR(game.GetCurrentTimePlay(), 7, 0.1);
}

TEST_F(SeekingTest, NotesThatLieAheadComeAgain) {
  Begin({{5, 0}});
  PlayTo(19.5);  // near the end
  game.seeking.SeekToTime(3);
  PlayTo(4.5);
  EXPECT_EQ(game.notes.Alive().size(), 1);
  game.SkipTime(0.2f);
  Frame();
  EXPECT_EQ(game.notes.Alive().size(), 1);
}

TEST_F(SeekingTest, DevelopersJumpToJustBeforeWhatTheStageDoesNext) {
  Begin({{15, 0}});
  PlanLamp("a", 10);
  game.mapData->Owner().Add<DataEventHandler>().testGameConfig.timeOffsetEventSkip = 1;
  PlayTo(3);
  for (int times = 0; times < 2; ++times) {
    game.seeking.DebugSkipToNextEvent();
    EXPECT_NEAR(game.GetCurrentTimePlay(), 9, 0.1);
  }
}

TEST_F(SeekingTest, NobodySingsOnWhereTheSongHasBeen) {
  Begin({{2, 0, 3, false}});
  Listener& tock = Object::Make("tock", &game.mapData->Owner()).Add<Listener>();
  game.mapData->opPlayer = tock;
  PlayTo(3);
  EXPECT_EQ(tock.holds, 1);
  game.mapData->opPlayer = Object::Make("hush").Add<Listener>();  // called by the chart
  game.seeking.SeekToTime(10);
  EXPECT_EQ(tock.holds, 0);
}
