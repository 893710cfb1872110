// Whatever a show has begun, its frames allocate nothing.
#include "counted_memory.h"
#include "play/set_full_screen_effect.h"
#include "play/stage_camera.h"
#include "song_by_hand.h"
#include "stage/music_controller.h"

using namespace quorvel;

TEST_F(SongByHand, ARunningShowAllocatesNothing) {
  game.SetOn(false);  // only its show is asked
  game.background = Object::Make("background");
  game.mapData = Object::Make("stage", game.background.Get()).Add<MapData>();
  Object& kite = Object::Make("kite", game.background.Get());
  game.musicController->ChangeBPM(120);
  game.camera.Fit(6);
  auto& effect = Object::Make("effect").Add<SetFullScreenEffect>([](SetFullScreenEffect& made) {
    made.material =
        std::make_shared<Material>(std::make_shared<Shader>("float amount = 1;\nfloat size = 1;\n---\n"));
  });
  effect.AddEffect();
  effect.SetShaderProperty("amount:10:0.5");
  effect.SetShaderPropertyAutoResetValueToDefaultData("size:0:0.5:1");
  game.FocusObject(kite);
  game.camera.SetCameraZoom(1.2f, 10, Ease::linear);
  game.camera.SetMapZoom(0.1f, 10);
  game.camera.ScreenShake("10,0.1", "10,0.1", true, true, false);

  auto frames = [&](int count) {
    for (int i = 0; i < count; ++i) {
      studio.world.Frame(0.016f);
      game.camera.StartBackgroundZoom();
      game.camera.LateFrame();
    }
  };
  frames(50);
  const std::size_t before = allocations;
  frames(100);
  EXPECT_EQ(allocations - before, 0u);
}
