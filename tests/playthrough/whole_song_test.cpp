// A whole song of ours on its own stage, played by nobody and by hands that know every note.
#include <gtest/gtest.h>

#include "catalogue/level_controller.h"
#include "core/setting_controller.h"
#include "engine/driver/engine.h"
#include "engine/objects/scene.h"
#include "play/health_bar.h"
#include "play/note_object.h"
#include "scratch_folder.h"

using namespace quorvel;

namespace {

struct Device {
  const char* name;
  InputEvent::Kind down, up;
  std::array<int, 4> codes;
};

class WholeSong : public testing::Test {
 protected:
  void SetUp() override {
    if (!std::filesystem::exists("build/content/Level"))
      GTEST_SKIP() << "no songs here: build the content first (cmake --build build/content)";
    SettingController::IsControllerEnabled = true;
    Input::The() = {};
    Input::The().Feed({.kind = InputEvent::padCame, .id = 1, .name = "pad"});
    level = Object::Make("LevelController", &World::The().Kept()).Add<LevelController>();
    level->StartGame(GameMode::FreePlay, "salt-and-sparks", false);
  }
  ~WholeSong() override { GameConfig = {}; }

  void Play(const Device* device) {
    isDown = {};
    Scenes::Load("Game");
    for (int frames = 0; frames < 60 * 200; ++frames) {
      if (device && GameController::THIS) MoveHands(*GameController::THIS, *device);
      engine.Step(1 / 60.f);
      if (GameController::THIS && GameController::THIS->flow.IsOver()) return;
    }
    FAIL() << "the song does not end";
  }

  // They press each note that has come to its line, and hold on to long ones.
  void MoveHands(GameController& game, const Device& device) {
    std::array<bool, 4> presses{}, holds{};
    for (auto& note : game.notes.Alive()) {
      if (!note || note->isOpponent || !note->IsMustTouch()) continue;
      const auto lane = std::size_t(note->lane);
      presses[lane] |= !note->isTouched && game.IsBoxOverLine(*note, 0);
      holds[lane] |= note->isTouched && !note->isTouchEnded;
    }
    for (std::size_t lane = 0; lane < 4; ++lane) {
      const bool wanted = holds[lane] || (presses[lane] && !isDown[lane]);
      if (wanted == isDown[lane]) continue;
      isDown[lane] = wanted;
      Vec3 at = game.lanes.WhereIs(game.defaulBoxPos[lane]);
      Input::The().Feed({.kind = wanted ? device.down : device.up,
                         .id = device.codes[lane],
                         .position = game.mainCamera->WorldToScreen({at.x, -3})});
    }
  }

  ScratchFolder home;
  Engine engine{{.headless = true, .data = home, .seed = 1, .content = {"assets", "build/content"}}};
  Ref<LevelController> level;
  std::array<bool, 4> isDown{};
};

}  // namespace

TEST_F(WholeSong, IsLostWhenNobodyPlays) {
  Play(nullptr);
  const GameController& game = *GameController::THIS;
  EXPECT_EQ(game.flow.gameState, GameState::GAME_OVER);
  EXPECT_EQ(game.scoring.card.GetAccuracy(), 0);
  EXPECT_EQ(game.healthBar->currentHealth, 0);
}

TEST_F(WholeSong, EndsTheSameForAllHandsThatMeetEveryNote) {
  const Device devices[] = {{"fingers", InputEvent::down, InputEvent::up, {0, 1, 2, 19}},
                            {"keys", InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275}},
                            {"a pad", InputEvent::buttonDown, InputEvent::buttonUp, {13, 12, 11, 14}}};
  std::vector<int> scores;
  for (auto& device : devices) {
    Play(&device);
    const GameController& game = *GameController::THIS;
    const ScoreCard& card = game.scoring.card;
    EXPECT_EQ(game.flow.gameState, GameState::PRE_GAME_OVER) << device.name;
    EXPECT_EQ(card.GetRatingFC(), "SFC")
        << device.name << ": " << card.missCount << " missed, " << card.goodCount << " good";
    EXPECT_EQ(card.GetAccuracy(), 100) << device.name;
    EXPECT_GT(card.combo, 50) << device.name;
    EXPECT_EQ(card.combo, card.perfectCount) << device.name;
    EXPECT_EQ(game.healthBar->Share(), 1) << device.name;
    scores.push_back(card.score);
  }
  EXPECT_EQ(scores, std::vector(3, scores[0]));
}
