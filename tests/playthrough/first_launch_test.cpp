#include "core/values/player_data.h"
#include "engine/draw/seen_places.h"
#include "engine/driver/script.h"
#include "engine/input/window_input.h"
#include "engine/objects/scene.h"
#include "engine/widgets/shown.h"
#include "lanes/note_field.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "played_song.h"
#include "ui/ui_commands.h"

using namespace quorvel;

class FirstLaunch : public PlayedSong {
 protected:
  void Start() {
    PlayerData::IsAppJustStarted = true;
    AddUiCommands();
    Scenes::Load("Home");
    ASSERT_TRUE(Script::Play("start", "until \"Tap to start\" 2\nwait 0.5\ntap Start\nwait 1"));
  }
  void StartAgain() {
    TearDown();
    SetUp();
    Start();
  }

  // Somebody who taps only where the song waits for it, and reads nothing.
  void PlayByTheHand(LaneGameController& game) {
    Fingers fingers(game);
    for (int frames = 0; !game.flow.IsOver() && frames < 20'000; ++frames) {
      engine->Step(frame);
      if (game.flow.gameState != GameState::PAUSE_TUTORIAL) continue;
      auto isWaiting = [](auto& note) {
        return note && !note->isOpponent && !note->isTouched && note->boxPosition.y < -2.8f;
      };
      auto note = std::ranges::find_if(game.notes.Alive(), isWaiting);
      if (note == game.notes.Alive().end()) continue;
      const int lane = (*note)->lane;
      ++waits;
      fingers.Press(lane, true);
      for (int held = 0; held < 6; ++held) engine->Step(frame);
      fingers.Press(lane, false);
    }
  }
  int waits = 0;
};

TEST_F(FirstLaunch, TeachesWinsAndOpensTheNextWeek) {
  Start();
  ASSERT_TRUE(GameController::THIS);
  LaneGameController& game = *LaneGameController::THIS;
  EXPECT_EQ(game.songID, Song::TutorialId);
  const int before = PlayerData::GetCoin();
  PlayByTheHand(game);
  EXPECT_GT(waits, 40);
  EXPECT_EQ(game.scoring.card.perfectCount, waits) << "whoever follows the hand does everything right";
  EXPECT_EQ(game.scoring.card.missCount, 0);
  const int coins = PlayerData::GetCoin();
  ASSERT_TRUE(Script::Play(
      "goodbye", "until \"+" + std::to_string(coins - before) + "\" 3\nuntil \"Where else is it dark?\" 5"));
  ASSERT_TRUE(Script::Play("on", "tap Skip\nuntil \"Lantern Quay\" 6\ntap \"Play\"\nuntil \"Captain\" 6"));
  EXPECT_EQ(GameController::THIS->songID, "salt-and-sparks") << "one tap leads to the second song";
  StartAgain();
  EXPECT_FALSE(GameController::THIS);
  EXPECT_TRUE(Script::Play("gift", "until \"Post for you\" 1\nwait 0.3\nkey 27\nwait 0.5"));
  EXPECT_TRUE(Script::Play(
      "week", "tap \"Play\"\nuntil \"LANTERN QUAY\" 1\nwait 0.5\ntap \"Play\"\nuntil \"Captain\" 3"));
  EXPECT_TRUE(Script::Play("answer", "wait 3\nkey 13\nuntil \"I like quiet\" 4"));
  EXPECT_FALSE(IsTextShown("Skip")) << "the captain answers while the song begins";

  PlayerData::SetNumberTimePlayGame(1);  // as if it were still the first evening
  ASSERT_TRUE(Script::Play("later", "scene ModeSelect5\nwait 1\nscene Home\nwait 1\ntap 540 900\nwait 2"));
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5") << "only the victory itself leads on to a song";
}

TEST_F(FirstLaunch, KeysLeadFromLineToLineAndTheBackKeyHasHeardEnough) {
  Console::Run("play half-past-dusk normal StoryMode");
  EXPECT_TRUE(Script::Play(
      "keys", "until \"expected you\" 5\nwait 3\nkey 13\nuntil \"this morning\" 3\nkey 27\nwait 0.5"));
  EXPECT_FALSE(IsTextShown("Skip"));
  EXPECT_FALSE(IsTextShown("Paused"));
}

// Whoever taps about is the one who needs the tip. The scene may close under it.
TEST_F(FirstLaunch, WhoeverHasKeysSeesTheWantedOnePulse) {
  WindowInput::isTouched = false;
  Start();
  LaneGameController& game = *LaneGameController::THIS;
  while (game.flow.gameState != GameState::PAUSE_TUTORIAL) engine->Step(frame);
  std::array<float, 4> largest{};
  for (int frames = 0; frames < 60; ++frames) {
    engine->Step(frame);
    for (std::size_t lane = 0; lane < largest.size(); ++lane) {
      const Object& cap = *game.Owner().Find("Screen/Play/Keys")->Children()[lane];
      largest[lane] = std::max(largest[lane], cap.scale.x);
    }
  }
  const auto wanted = std::size_t(std::ranges::max_element(largest) - largest.begin());
  EXPECT_EQ(std::ranges::count(largest, 1), 3);

  const Object& cap = *game.Owner().Find("Screen/Play/Keys")->Children()[0];
  for (const char* shape : {"4:3", "9:16"}) {
    ASSERT_TRUE(Script::Play("window", std::string("turn ") + shape + "\nwait 0.2"));
    const Vec2 target = game.mainCamera->WorldToScreen({game.boards[0]->LaneX(0), game.boards[0]->tapY});
    const Vec2 shown = ToScreen(cap, {0, 0});
    EXPECT_NEAR(shown.x, target.x, 1) << shape;
    EXPECT_LT(shown.y, target.y - 80) << "it covers no target at " << shape;
  }
  Buttons arrows(InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275});
  arrows.Press(int(wanted), true);
  engine->Step(frame);
  EXPECT_EQ(game.flow.gameState, GameState::PLAYING);
  WindowInput::isTouched = true;
}

TEST_F(FirstLaunch, ATipStaysUntilItIsRead) {
  Start();
  LaneGameController& game = *LaneGameController::THIS;
  Fingers fingers(game);
  auto tapFor = [&](float seconds) {
    for (int frames = 0; float(frames) * frame < seconds; ++frames) {
      if (frames % 12 == 0) fingers.Press(2, frames % 24 == 0);
      engine->Step(frame);
      if (seconds > 5 && game.flow.gameState == GameState::PAUSE_TUTORIAL) return;
    }
  };
  tapFor(10);
  tapFor(2);
  EXPECT_TRUE(Script::Play("tip", "expect \"Oops!\""));
  Scenes::Load("Home");
  for (int frames = 0; frames < 60; ++frames) engine->Step(frame);
  EXPECT_FALSE(GameController::THIS);
  PlayerData::IsTutorialPlay = false;  // it was not sung to its end
}
