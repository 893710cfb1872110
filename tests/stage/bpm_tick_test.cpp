/*
 * Drives BPMTick in two ways, by frames of the world and by calling TickAll directly, and counts
 * the beats that reach each Dancer.
 */
#include "stage/bpm_tick.h"

#include "song_on_stage.h"

using namespace quorvel;

namespace {

class BeatsOfAMenu : public testing::Test {
 protected:
  World world;
  BPMTick& beats = Object::Make("beats").Add<BPMTick>([](auto& made) { made.bpm = 120; });
  Dancer& pip = Object::Make("pip").Add<Dancer>();
};

}  // namespace

TEST_F(BeatsOfAMenu, ComeAtTheTempoAndAfterALongFrameOnlyOnce) {
  // At 120 a beat lasts 0.5 seconds. The frames end at 0.01, 0.49, 0.51, 2.01 and 2.49, and the
  // long one passes several beats but gives one.
  beats.Add(pip.Owner());
  world.Frame(0.01f);
  EXPECT_EQ(pip.beats, 1);
  world.Frame(0.48f);
  EXPECT_EQ(pip.beats, 1);
  world.Frame(0.02f);
  EXPECT_EQ(pip.beats, 2);
  world.Frame(1.5f);
  EXPECT_EQ(pip.beats, 3);
  world.Frame(0.48f);
  EXPECT_EQ(pip.beats, 3);
  beats.bpm = 0;
  world.Frame(100);
  EXPECT_EQ(pip.beats, 3);
}

TEST_F(BeatsOfAMenu, ReachWhoeverDancesAndIsShown) {
  Dancer &miri = Object::Make("miri").Add<Dancer>(), &gone = Object::Make("gone").Add<Dancer>();
  beats.AddRange({pip.Owner(), pip.Owner(), beats.Owner(), nullptr, gone.Owner(), miri.Owner()});
  // pip counts once, and the null and the owner without a Dancer are left out.
  EXPECT_EQ(beats.ListTick().size(), 3u);
  pip.Owner().SetActive(false);
  gone.Owner().DestroyNow();
  beats.TickAll(100);
  pip.Owner().SetActive(true);
  // miri leaves the list while it is being gone through, which must not disturb the round.
  miri.onTick = [&](int) { beats.Remove(miri.Owner()); };
  beats.TickAll(100);
  beats.TickAll(100);
  EXPECT_EQ(pip.beats, 2);
  EXPECT_EQ(miri.beats, 2);
}
