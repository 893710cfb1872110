// Whole songs shot by a finger, by keys and by a pad.
#include <cmath>
#include <numbers>

#include "modes/shooting/gun_controller.h"
#include "played_song.h"

using namespace quorvel;

namespace {

class ShootingTest : public PlayedSong {
 protected:
  // Somebody who holds on and follows the next notes, no faster than a thumb does.
  void Move(LaneGameController& game, Hands& hands) override {
    if (roll > 0 && game.isPlaying()) return Roll(hands);
    if (!isThumb) return PlayedSong::Move(game, hands);
    if (!game.isPlaying()) return;
    if (swing > 0) return Swing();
    if (!std::exchange(isDown_, true))
      Input::The().Feed({.kind = InputEvent::down, .id = 0, .position = finger_});
    const float way = Wanted(game) - GunController::ins->SightAt().x;
    const float screen = Screen::The().Size().x, sightToScreen = screen / (2 * game.mainCamera->size);
    const float most = fastest * screen * frame;
    finger_.x += std::clamp(way * sightToScreen, -most, most);
    Input::The().Feed({.kind = InputEvent::move, .id = 0, .position = finger_});
  }

  // Or of somebody who swings over all lanes without looking.
  void Swing() {
    if (!std::exchange(isDown_, true))
      Input::The().Feed({.kind = InputEvent::down, .id = 0, .position = finger_});
    swung_ += frame;
    finger_.x = 540 + 150 * std::sin(2 * std::numbers::pi_v<float> * swung_ / swing);
    Input::The().Feed({.kind = InputEvent::move, .id = 0, .position = finger_});
  }

  // Or of somebody who drums on all keys in turn.
  void Roll(Hands& hands) {
    const int before = int(swung_ / roll) % 4;
    swung_ += frame;
    const int now = int(swung_ / roll) % 4;
    if (now == before) return;
    hands.Press(before, false);
    hands.Press(now, true);
  }

  bool isThumb = true;
  float roll = 0;     // seconds for each key
  float swing = 0;    // seconds to and fro
  float fastest = 2;  // widths of the screen in a second

 private:
  // The middle of all that is in reach or held; else where the next note comes.
  static float Wanted(LaneGameController& game) {
    float least = 99, most = -99, soonest = 99;
    for (auto& note : game.notes.Alive()) {
      if (!note || !note->IsForHands() || note->isMissHandled) continue;
      if (note->isTouched && !note->canTouchLong) continue;
      const float away = note->canTouchLong ? 0 : -note->PastLine() / 6.25f;
      if (away > soonest + 0.04f) continue;
      if (away < soonest - 0.04f) least = 99, most = -99;
      soonest = std::min(soonest, away);
      least = std::min(least, note->boxPosition.x);
      most = std::max(most, note->boxPosition.x);
    }
    return least > most ? GunController::ins->SightAt().x : (least + most) / 2;
  }

  bool isDown_ = false;
  float swung_ = 0;
  Vec2 finger_{540, 500};
};

}  // namespace

TEST_F(ShootingTest, OneThumbHitsEveryNoteOfAHardSong) {
  Buttons unused(InputEvent::keyDown, InputEvent::keyUp, {});
  auto& game = Load("count-to-thunder hard FreePlayShottingGame");
  Play(game, &unused);
  EXPECT_EQ(result, GameResultType::WIN);
  EXPECT_EQ(game.scoring.card.missCount, 0);
  EXPECT_GT(game.scoring.card.perfectCount, 240);
}

TEST_F(ShootingTest, KeysAndPadsShootInTheirLanes) {
  isThumb = false;
  Buttons keys(InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275});
  Buttons pad(InputEvent::buttonDown, InputEvent::buttonUp, {13, 12, 11, 14});
  for (Buttons* hands : {&keys, &pad}) {
    result.reset();
    auto& game = Load("salt-and-sparks hard FreePlayShottingGame");
    Play(game, hands);
    EXPECT_EQ(result, GameResultType::WIN);
    EXPECT_EQ(game.scoring.card.missCount, 0);
  }
}

TEST_F(ShootingTest, AThumbThatRestsInTheMiddleLoses) {
  auto& game = Load("salt-and-sparks hard FreePlayShottingGame");
  Input::The().Feed({.kind = InputEvent::down, .position = {540, 500}});
  Play(game, nullptr);
  EXPECT_EQ(game.flow.gameState, GameState::GAME_OVER);
}

TEST_F(ShootingTest, AThumbThatSwingsToAndFroWithoutLookingLoses) {
  Buttons unused(InputEvent::keyDown, InputEvent::keyUp, {});
  for (float seconds : {0.4f, 0.8f, 1.6f}) {
    swing = seconds;
    auto& game = Load("salt-and-sparks normal FreePlayShottingGame");
    Play(game, &unused);
    EXPECT_EQ(game.flow.gameState, GameState::GAME_OVER) << seconds;
  }
}

TEST_F(ShootingTest, WhoeverRollsOverTheKeysWithoutLookingLoses) {
  Buttons keys(InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275});
  for (float seconds : {0.035f, 0.07f, 0.1f, 0.15f}) {
    roll = seconds;
    auto& game = Load("salt-and-sparks normal FreePlayShottingGame");
    Play(game, &keys);
    EXPECT_EQ(game.flow.gameState, GameState::GAME_OVER) << seconds;
  }
}

TEST_F(ShootingTest, ASlowThumbGetsThroughTheFirstWeek) {
  Buttons unused(InputEvent::keyDown, InputEvent::keyUp, {});
  fastest = 0.5f;
  for (std::string song : {"salt-and-sparks", "rope-and-reel", "foghorn-serenade"}) {
    result.reset();
    Play(Load(song + " normal FreePlayShottingGame"), &unused);
    EXPECT_EQ(result, GameResultType::WIN) << song;
  }
}

TEST_F(ShootingTest, APauseLetsGoOfWhatIsHeld) {
  Buttons unused(InputEvent::keyDown, InputEvent::keyUp, {});
  auto& game = Load("salt-and-sparks normal FreePlayShottingGame");
  const auto held = [&] {
    return std::ranges::count_if(game.notes.Alive(),
                                 [](auto& note) { return note && note->IsForHands() && note->canTouchLong; });
  };
  while (held() == 0 && !result) Play(game, &unused, game.GetCurrentTimePlay() + 0.1f);
  EXPECT_EQ(held(), 1);
  game.PauseGame();
  EXPECT_EQ(held(), 0);
}

TEST_F(ShootingTest, WithoutAGunNothingIsHitAndTheSongGoesOn) {
  PlayerData::SetCurrentGunId("lost");
  auto& game = Load("salt-and-sparks normal FreePlayShottingGame");
  isThumb = false;
  Fingers fingers(game);
  Play(game, &fingers, 12);
  EXPECT_EQ(game.scoring.card.perfectCount, 0);
  EXPECT_GT(game.scoring.card.missCount, 0);
}
