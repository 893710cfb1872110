// Singers who wait for their notes allocate nothing.
#include "counted_memory.h"
#include "song_on_stage.h"

using namespace quorvel;

TEST_F(SongOnStage, SingersAtRestAllocateNothing) {
  auto rig = std::make_shared<Rig>();
  rig->poses.resize(1);
  Rig::Clip& idle = rig->clips.emplace_back();
  idle.name = "Idle";
  idle.speedBy = "IdleSpeed";
  idle.length = 1;
  idle.keys = {{0, 0, Ease::linear}};
  idle.rig = rig.get();
  for (auto* name : {"pip", "miri", "tock"}) {
    auto& object = Object::Make(name, &map.Owner());
    object.Add<Figure>().rig = rig;
    auto& animator = object.Add<Animator>();
    map.myPlayer = object.Add<Character>([&](Character& it) { it.animator = animator; });
  }
  map.GetSubPlayers({map.myPlayer});

  auto frames = [&](int count) {
    for (int i = 0; i < count; ++i) studio.world.Frame(0.016f);
  };
  frames(10);
  const std::size_t before = allocations;
  frames(100);
  EXPECT_EQ(allocations - before, 0u);
}
