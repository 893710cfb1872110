// What runs on a stage allocates nothing while nothing happens.
#include "counted_memory.h"
#include "song_on_stage.h"
#include "stage/beat_trigger.h"
#include "stage/music_visuals.h"
#include "stage/placing.h"
#include "stage/time_music_trigger.h"
#include "ui/widgets/ui_collider_detector.h"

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

TEST_F(SongOnStage, DecorationAllocatesNothing) {
  Object& background = *map.Owner().Parent();
  Object& thing = Object::Make("thing", &map.Owner());
  thing.Add<ParallaxBackground>().SetValue(0.5f);
  thing.Add<BeatTrigger>();
  thing.Add<TimeMusicTrigger>().timeTrigger = 100;
  for (int i = 0; i < 2; ++i) thing.Add<ColliderDetector>();
  auto& sound = thing.Add<AudioSource>();
  sound.SetClip(Clicks(10, {0}));
  sound.Play();
  thing.Add<AudioProcessor>().source = sound;
  SetField(ClassInfo::Of(typeid(SpectrumEffects)), &thing.Add<SpectrumEffects>(), "height", 2.0);

  auto frames = [&](int count) {
    for (int i = 0; i < count; ++i) {
      background.position.x += 0.1f;
      studio.world.Frame(0.016f);
    }
  };
  frames(10);
  const std::size_t before = allocations;
  frames(100);
  EXPECT_EQ(allocations - before, 0u);
}
