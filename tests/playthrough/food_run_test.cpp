// Runs from the first cover to the result, by everything that hands can hold.
#include <numeric>

#include "charts/event_handler.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/widgets/canvas.h"
#include "modes/food/food_game_controller.h"
#include "play/health_bar.h"
#include "play/song_screen.h"
#include "played_song.h"

using namespace quorvel;

namespace {

// The three device tests share SingAndEat and differ only in how they press. Begin loads the song
// and waits for the first choice of a plate; after that a test alternates between clicking a plate
// and waiting for the next choice.
class FoodRun : public PlayedSong {
 protected:
  FoodGameController& Begin() {
    result.reset();
    auto& game = dynamic_cast<FoodGameController&>(Load("salt-and-sparks normal Food"));
    UntilChoosing(game, nullptr);
    Step(2);
    return game;
  }
  void Step(int frames) {
    for (int i = 0; i < frames; ++i) engine->Step(frame);
  }
  // Only the kind changes between the two events, so the release has the same id and position as
  // the press. Two frames follow each, so the game sees them apart.
  void Push(InputEvent down, InputEvent::Kind up) {
    Input::The().Feed(down);
    Step(2);
    down.kind = up;
    Input::The().Feed(down);
    Step(2);
  }
  void SingAndEat(FoodGameController& game, Hands& hands, InputEvent tap, InputEvent::Kind lifted);
  // Null hands let the notes pass unsung. Returns without a single frame if the game is already
  // choosing, so a caller that has just clicked must know that the choice has ended. The assertion
  // leaves only this function, not its caller.
  void UntilChoosing(FoodGameController& game, Hands* hands) {
    for (int frames = 0; !game.IsChoosing() && frames < 6'000; ++frames) {
      if (hands) Move(game, *hands);
      engine->Step(frame);
    }
    ASSERT_TRUE(game.IsChoosing());
  }
};

}  // namespace

void FoodRun::SingAndEat(FoodGameController& game, Hands& hands, InputEvent tap, InputEvent::Kind lifted) {
  const auto choose = [&] {
    Step(20);  // keys and pads press what the ring has shown
    Push(tap, lifted);
  };
  EXPECT_EQ(game.healthBar->currentHealth, 30);
  choose();
  // Without this check, a press that did nothing would go unnoticed here, as the wait below would
  // end at once.
  EXPECT_FALSE(game.IsChoosing());
  UntilChoosing(game, &hands);
  EXPECT_EQ(game.scoring.card.missCount, 0);
  EXPECT_GT(game.scoring.card.perfectCount, 10);
  EXPECT_EQ(game.healthBar->currentHealth, 30);  // songs give none
  EXPECT_EQ(DataTransaction::Instance().totalDisk, 0);
  EXPECT_TRUE(game.Disks()[1]->food.foodImage) << "the plate is empty";
  // The same plate takes two presses: the first starts its song, this one eats what the song has
  // put on it. Only then does the strength rise, from 30 to 39, and the plate can be opened again.
  choose();
  UntilChoosing(game, nullptr);
  EXPECT_EQ(game.healthBar->currentHealth, 30 + 9);  // an easy song
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::Food, "disk"), 1);
  EXPECT_TRUE(game.Disks()[1]->canOpen());
}

TEST_F(FoodRun, FingersLiftCoversSingAndEat) {
  auto& game = Begin();
  Fingers hands(game);
  const Vec2 plate = ToScreen(*game.Owner().Find("Screen/Play/Choice/2"), {0, 0});
  SingAndEat(game, hands, {.kind = InputEvent::down, .id = 9, .position = plate}, InputEvent::up);
}

TEST_F(FoodRun, SoDoKeys) {
  Buttons hands(InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275});
  auto& game = Begin();
  // Moves the choice before anything is confirmed, since SingAndEat looks at Disks()[1] and
  // presses only the confirming key.
  Push({.kind = InputEvent::keyDown, .id = 276}, InputEvent::keyUp);
  SingAndEat(game, hands, {.kind = InputEvent::keyDown, .id = 13}, InputEvent::keyUp);
}

TEST_F(FoodRun, SoDoPads) {
  Buttons hands(InputEvent::buttonDown, InputEvent::buttonUp, {13, 12, 11, 14});
  auto& game = Begin();
  Push({.kind = InputEvent::buttonDown, .id = 13}, InputEvent::buttonUp);
  SingAndEat(game, hands, {.kind = InputEvent::buttonDown, .id = 0}, InputEvent::buttonUp);
}

TEST_F(FoodRun, ItEndsWithTheLastStrengthAndKeepsTheScoreOfAllSongs) {
  auto& game = Begin();
  Fingers fingers(game);
  game.OnDiskClicked(*game.Disks()[0]);
  game.OnDiskClicked(*game.Disks()[1]);  // one song at a time
  EXPECT_TRUE(game.Disks()[1]->canOpen());
  UntilChoosing(game, &fingers);
  const int first = game.scoring.card.score;
  EXPECT_GT(first, 100);
  game.PauseGame();
  game.ResumeGame();
  EXPECT_TRUE(game.IsChoosing());
  // So little is left that the unsung song below ends in a defeat.
  game.healthBar->SetPlayerHealth(2);
  game.OnDiskClicked(*game.Disks()[1]);
  Play(game, nullptr);
  EXPECT_EQ(game.flow.gameState, GameState::GAME_OVER);
  Step(300);
  game.Revival(true);
  EXPECT_EQ(game.healthBar->currentHealth, 15);
  Play(game, nullptr);
  game.gameOver();
  EXPECT_EQ(result, GameResultType::WIN);
  // The second song was never sung, so the total must still be what the first one brought, through
  // the defeat and the revival.
  EXPECT_EQ(LevelController::ins->scores.currentScore, first);
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::Food, "mode-story"), first);
  Step(60);
  EXPECT_EQ(Scenes::ActiveName(), "GameResultFood");
}

// By somebody who sings nothing.
TEST_F(FoodRun, AMistakeCostsLessInHarderSongsAndMoreInEachRound) {
  auto& game = Begin();
  GameConfig.TIME_FOOD_SONG = 5;
  for (float cost : {1.f, 1 / 3.f, 1 / 9.f, 4.f}) {
    Disk& plate = **std::ranges::find_if(game.Disks(), [](auto& disk) { return disk->canOpen(); });
    // Set anew for each song, so that the loss can be read off directly: at a third per miss, 30
    // misses leave 90. At 4 per miss, 25 would use up everything. The plate is not clicked again,
    // so no meal gives strength back in between.
    game.healthBar->SetPlayerHealth(100);
    game.OnDiskClicked(plate);
    UntilChoosing(game, nullptr);
    EXPECT_GT(game.scoring.card.missCount, 0);
    EXPECT_NEAR(100 - game.healthBar->currentHealth, cost * float(game.scoring.card.missCount), 0.01f);
  }
}

TEST_F(FoodRun, LaterPlatesTakeNoMoreRoom) {
  auto& game = Begin();
  GameConfig.AUTO_PLAY = true;
  GameConfig.TIME_FOOD_SONG = 3;
  std::vector<std::size_t> parts, events;
  for (int plate = 0; plate < 8; ++plate) {
    game.OnDiskClicked(*game.Disks()[std::size_t(plate % 4)]);
    UntilChoosing(game, nullptr);
    // The second click eats, which frees the plate for its next turn: plates 0 to 3 are each used
    // twice in the eight rounds.
    game.OnDiskClicked(*game.Disks()[std::size_t(plate % 4)]);
    UntilChoosing(game, nullptr);
    Step(120);
    parts.push_back(game.Owner().AllInChildren<Component>(true).size());
    events.push_back(JOV::EventHandler::ins->noteEvents.size());
  }
  // Some songs take more than others, so four of them are weighed against four.
  constexpr std::size_t grown = 30;  // pools of notes
  const auto middle = parts.begin() + 4;
  // The sum over rounds 4 to 7 may exceed that over rounds 0 to 3 by 4 * 30 = 120 components. If
  // the first four add up to 2000, then 2120 still passes.
  EXPECT_LE(std::accumulate(middle, parts.end(), 0ul),
            std::accumulate(parts.begin(), middle, 0ul) + 4 * grown)
      << testing::PrintToString(parts);
  EXPECT_LT(events[7], 60u);
}
