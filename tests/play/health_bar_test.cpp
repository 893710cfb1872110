#include "play/health_bar.h"

#include "play/game_value_change_event_handler.h"
#include "play/health.h"
#include "play/play_flow.h"
#include "play/player_health2.h"
#include "song_by_hand.h"
#include "stage/map_data.h"

using namespace quorvel;

class HealthBarTest : public SongByHand {
 protected:
  HealthBarTest() { Begin({{15, 0}}); }
};

TEST_F(HealthBarTest, LosesAndGainsWithinItsBounds) {
  int deaths = 0;
  bar.onDie.Clear();
  bar.onDie.Add(game, [&] { ++deaths; });
  struct Case {
    const char* what;
    float before;
    std::function<void(HealthBar&)> change;
    float after;
    int deaths;
  };
  const Case cases[] = {
      {"a miss", 15, [](auto& bar) { bar.Decrease(1, 0); }, 14, 0},
      {"the last miss", 0.5f, [](auto& bar) { bar.Decrease(1, 0); }, 0, 1},
      {"the opponent, who leaves something", 10, [](auto& bar) { bar.Decrease(8, 5); }, 5, 0},
      {"the opponent, when less is left", 3, [](auto& bar) { bar.Decrease(8, 5); }, 3, 0},
      {"a long note", 15, [](auto& bar) { bar.Decrease(-2, 0); }, 17, 0},
      {"a hit at full health", 30, [](auto& bar) { bar.Increase(1); }, 30, 0},
      {"a refill, which hits' worth multiplies", 0,
       [](auto& bar) {
         bar.ChangeHealthIncreaseRatio(1.5f);
         bar.RefillHealth(50);
         bar.ResetHealthIncreaseRatio();
       },
       22.5f, 0},
      {"the end by command", 20, [](auto& bar) { bar.Decrease(999); }, 0, 1},
      {"nothing set by a stage kills", 20, [](auto& bar) { bar.SetPlayerHealth(-5); }, 0, 0},
      {"a smaller bar", 20, [](auto& bar) { bar.SetMaxHealth(12); }, 12, 0}};
  for (auto& [what, before, change, after, dead] : cases) {
    bar.SetMaxHealth(30);
    bar.SetPlayerHealth(before);
    deaths = 0;
    change(bar);
    EXPECT_FLOAT_EQ(bar.currentHealth, after) << what;
    EXPECT_EQ(deaths, dead) << what;
  }
}

TEST_F(HealthBarTest, WithoutMechanismsNothingHurtsMoreThanAMistake) {
  preferences.Set("IsEnableMechanismKey", 0);
  game.health.damageReceivedWhenMissNote = 2;
  game.health.damageReceivedWhenPressWrongNote = 3;
  for (auto [amount, taken] : {std::pair(10.f, 2.f), {3.f, 3.f}, {2.f, 2.f}, {1.f, 1.f}}) {
    bar.SetPlayerHealth(20);
    bar.Decrease(amount, 0);
    EXPECT_EQ(20 - bar.currentHealth, taken) << amount;
  }
}

TEST_F(HealthBarTest, MistakesHurtAsTheStageSaysUnlessThePlayerIsSafe) {
  game.mapData->mapDataConfig.damageReceivedWhenMissNoteHard = 4;
  game.mapData->hpReduceWhenPressWrong = -1;
  game.health.ResetHpReduceWhenMissNote(Difficulty::hard);
  game.health.ResetHPReduceWhenPressWrongNote(Difficulty::hard);
  EXPECT_EQ(game.health.damageReceivedWhenMissNote, 4);
  EXPECT_EQ(game.health.damageReceivedWhenPressWrongNote, 1);

  game.MissNote({.damage = 4});
  EXPECT_EQ(bar.currentHealth, 11);
  game.flow.undyingEndTime = game.GetCurrentTimePlay() + 3;
  game.MissNote({.damage = 4});
  EXPECT_EQ(bar.currentHealth, 11) << "just after a revival";
  game.mapData->enemyDamage = 2;
  game.health.TakeEnemyDamage();
  EXPECT_EQ(bar.currentHealth, 9) << "the opponent does not wait";
  game.health.Heal(3);
  EXPECT_EQ(bar.currentHealth, 12) << "nobody has to be saved from that";
}

TEST_F(HealthBarTest, AHoldHealsUnlessItEndsAfterThePlayerHasDied) {
  bar.SetPlayerHealth(10);
  game.health.HealByLongNote(4);
  EXPECT_EQ(bar.currentHealth, 14);
  bar.SetPlayerHealth(0);
  game.flow.gameState = GameState::GAME_OVER;
  game.health.HealByLongNote(4);
  EXPECT_EQ(bar.currentHealth, 0);
}

TEST(Health, ALongNoteCountsHalfItsLengthRoundedUp) {
  for (auto [pieces, health] :
       {std::pair(1, 1), {3, 2}, {4, 2}, {99, GameConfig.MAX_HEALTH_LONG_NOTE_CHANGE}})
    EXPECT_EQ(Health::OfHold(pieces), health) << pieces;
}

TEST_F(HealthBarTest, StagesActWhenABandIsEntered) {
  auto& handler = Object::Make("alarm", &game.mapData->Owner()).Add<GameHealthChangeEventHandler>();
  int alarms = 0;
  handler.listEvents.resize(2);
  handler.listEvents[0].max = 0.3f;
  handler.listEvents[0].trigger.Add(handler, [&] { ++alarms; });
  handler.listEvents[1].min = 0.3f;
  handler.listEvents[1].max = 1.01f;
  Frame();
  for (float health : {15.f, 8.f, 7.f, 20.f, 5.f}) bar.SetPlayerHealth(health);
  EXPECT_EQ(alarms, 2);
}

TEST_F(HealthBarTest, ASecondHealthCountsOnlyWhileTheSongPlays) {
  auto& boat = Object::Make("boat").Add<PlayerHealth2>();
  boat.Change(-5);
  EXPECT_EQ(boat.currentHealth, 15);
  game.PauseGame();
  boat.Change(-5);
  EXPECT_EQ(boat.currentHealth, 15);
  game.flow.gameState = GameState::PLAYING;
  boat.SetHP(0);
  EXPECT_EQ(State(), GameState::GAME_OVER);
}

TEST_F(HealthBarTest, AStageBringsItsOwn) {
  Object& look = Object::Make("kelp", &World::The().Templates());
  auto& half = look.Add<Image>();
  look.Add<HealthBar>().myHealthImage = half;
  bar.SetPlayerHealth(7);
  bar.Owner().position = {3, 4};
  game.mapData->myPlayer = Object::Make("singer").Add<Character>();
  game.mapData->myPlayer->isCustomHealthBarColor = true;
  game.mapData->myPlayer->healthBarColor = Color(0, 1, 0);
  game.ReplaceHealthBar(look);
  HealthBar& now = *game.healthBar;
  ASSERT_EQ(now.Owner().name, "kelp(Clone)");
  EXPECT_EQ(now.Owner().position.x, 3);
  EXPECT_EQ(now.currentHealth, 7);
  EXPECT_EQ(now.myHealthImage->color.r, 0);
  game.ReplaceHealthBar(Object::Make("something else"));
  EXPECT_EQ(game.healthBar.Get(), &now);
}
