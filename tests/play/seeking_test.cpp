#include "play/seeking.h"

#include "song_by_hand.h"
#include "stage/time_music_trigger.h"

using namespace quorvel;

namespace {

struct Lamp : DoTrigger {
  void Trigger() override { lit += Owner().name; }
  static inline std::string lit;
  FIELDS(Lamp, DoTrigger)
};
REGISTER(Lamp)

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
