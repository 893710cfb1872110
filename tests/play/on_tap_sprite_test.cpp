#include "play/on_tap_sprite.h"

#include "song_by_hand.h"

using namespace quorvel;

class OnTapSpriteTest : public SongByHand {
 protected:
  OnTapSpriteTest() {
    Begin({{15, 0}});
    thing.Add<Collider>();
    auto& tap = thing.Add<OnTapSprite>();
    tap.onTap.Add(tap, [this] { told += "down "; });
    tap.onTapUp.Add(tap, [this] { told += "up "; });
  }
  void Finger(InputEvent::Kind kind, Vec2 at, int id = 0) {
    Feed({.kind = kind, .id = id, .position = OnScreen(at)});
    Frame();
  }
  Object& thing = Place("bell", 1, 2);
  std::string told;
};

TEST_F(OnTapSpriteTest, IsHeldByOneFingerUntilThatLiftsOrSlidesOff) {
  Finger(InputEvent::down, {0, 0}, 1);
  Finger(InputEvent::down, {1, 2}, 2);
  Finger(InputEvent::down, {1.2f, 2}, 3);
  Finger(InputEvent::up, {1.2f, 2}, 3);
  EXPECT_EQ(told, "down ");
  Finger(InputEvent::move, {3, 2}, 2);
  EXPECT_EQ(told, "down up ");
  Finger(InputEvent::up, {3, 2}, 2);
  EXPECT_EQ(told, "down up ");
}

TEST_F(OnTapSpriteTest, ATouchThatTheSystemTakesLeavesItPressedUntilNoFingerIsLeft) {
  Finger(InputEvent::down, {0, 0}, 1);
  Finger(InputEvent::down, {1, 2}, 2);
  Finger(InputEvent::cancel, {1, 2}, 2);
  Frame();
  EXPECT_EQ(told, "down ");
  Finger(InputEvent::up, {0, 0}, 1);
  Frame();
  EXPECT_EQ(told, "down up ");
}

TEST_F(OnTapSpriteTest, RestsInAPause) {
  game.PauseGame();
  Finger(InputEvent::down, {1, 2});
  EXPECT_EQ(told, "");
}
