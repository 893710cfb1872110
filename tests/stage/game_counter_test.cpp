/*
 * Counts crates up to a maximum of three through a GameCounter and checks the bell that rings at
 * that count and the text that is written. A second counter with the same counterID then takes up
 * the saved count.
 */
#include "stage/game_counter.h"

#include "core/new_player.h"
#include "engine/objects/world.h"

using namespace quorvel;

namespace {

struct Bell : DoTrigger {
  void Trigger() override { ++rung; }
  int rung = 0;
  FIELDS(Bell, DoTrigger)
};
REGISTER(Bell)

}  // namespace

class GameCounterTest : public NewPlayer {
 protected:
  GameCounter& Make() {
    auto& crates = Object::Make("crates").Add<GameCounter>();
    crates.counterID = "crates";
    crates.counterText = text;
    crates.afterFixCounterText = " of 3";
    crates.maxCount = 3;
    crates.isSaveCount = true;
    auto& full = crates.listEvents.emplace_back();
    // Both bounds are 3, so the event covers that single count: 2 leaves the bell silent, 3 rings
    // it.
    full.countMin = full.countMax = 3;
    full.trigger = bell;
    return crates;
  }
  World world;
  Bell& bell = Object::Make("bell").Add<Bell>();
  Label& text = Object::Make("text").Add<Label>();
};

TEST_F(GameCounterTest, CountsWithinItsBoundsAndRemembers) {
  GameCounter& crates = Make();
  world.Frame(0.1f);
  crates.Count(2);
  EXPECT_EQ(bell.rung, 0);
  crates.Count(1);
  EXPECT_EQ(bell.rung, 1);
  crates.Count(1);
  EXPECT_EQ(bell.rung, 1) << "nothing is planned for 4";
  EXPECT_EQ(text.text, "3 of 3");
  Make();
  world.Frame(0.1f);
  EXPECT_EQ(text.text, "3 of 3");
}
