#include "play/animation_tool.h"

#include "achievements/game_activity_center.h"
#include "charts/note_events.h"
#include "core/modes.h"
#include "core/values/main_storage.h"
#include "engine/objects/template.h"
#include "play/health.h"
#include "play/player_health2.h"
#include "play/song_load.h"
#include "song_by_hand.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

using namespace quorvel;

class AnimationToolTest : public SongByHand {
 protected:
  // As a clip of the stage calls it.
  void Do(const std::string& action, const std::string& with = "") {
    const std::string value = with.empty() ? "" : R"(, "with": )" + with;
    Templates::ReadCall("show", "clip", R"({"on": "/", "do": "AnimationTool.)" + action + "\"" + value + "}",
                        tool)();
  }
  void SwapSides() {
    game.play.isSwapCharacter = true;
    game.mapData->SwapCharacter();
  }

  Object& tool = []() -> Object& {
    Object& made = Object::Make("tool");
    made.Add<AnimationTool>();
    return made;
  }();
};

TEST_F(AnimationToolTest, ChangesHealthAsTheSideThatSingsFeelsIt) {
  Begin({{4, 0}});
  game.health.bfDamageReceivedRatio = 0.5f;
  game.mapData->minHPRemainWhenEnemyDamage = 8;
  struct {
    const char *action, *with;
    float before, after, afterSwapped;
  } cases[] = {
      {"ChangeMainPlayerHealth", "-3", 10, 9, 9},  // half of it, cut off
      {"ChangeMainPlayerHealth", "-3.0", 10, 8.5f, 8.5f},
      {"ChangeMainPlayerHealth", "3", 10, 13, 13},
      {"ChangeBfHealth", "-4", 10, 8, 14},
      {"ChangeBfHealth", "4", 10, 14, 8},
      {"ChangeBfHealthHasMinHp", "-10", 10, 8, 20},
      {"ChangeBfHealthPercent", "0.2", 10, 12, 8},
      {"ChangeBfHealthPercentHasMinHp", "0.5", 10, 15, 8},
      {"ChangeMainPlayerHealthPercent", "0.5", 10, 5, 5},
      {"SetPlayerHealth", "900", 10, bar.MAX_HEALTH, bar.MAX_HEALTH},
  };
  for (bool isSwapped : {false, true}) {
    if (isSwapped) SwapSides();
    for (auto& each : cases) {
      bar.SetPlayerHealth(each.before);
      Do(each.action, each.with);
      EXPECT_FLOAT_EQ(bar.currentHealth, isSwapped ? each.afterSwapped : each.after)
          << each.action << " " << each.with << (isSwapped ? ", swapped" : "");
    }
  }

  bar.SetPlayerHealth(10);
  game.play.mode = GameMode::TwoVimmer;  // where stages leave health alone
  for (auto& each : cases) Do(each.action, each.with);
  EXPECT_EQ(bar.currentHealth, bar.MAX_HEALTH) << "only what sets it still works";
}

TEST_F(AnimationToolTest, MakesMistakesHarderOnlyWithMechanisms) {
  Begin({{4, 0}});
  float& damage = game.health.damageReceivedWhenMissNote;
  const float usual = damage;
  MainStorage::SetEnableMechanism(0);
  Do("ChangeHPReduceWhenMissNote", "50");
  EXPECT_EQ(damage, usual);
  Do("ChangeHPReduceWhenMissNote", "0.5");
  EXPECT_EQ(damage, 0.5f);
  MainStorage::SetEnableMechanism(1);
  Do("ChangeHPReduceWhenMissNote", "50");
  EXPECT_EQ(damage, 50);
  Do("ResetHPReduceWhenMissNote");
  EXPECT_EQ(damage, usual);
}

TEST_F(AnimationToolTest, AddsToTheScoreOrMultipliesIt) {
  Begin({{4, 0}});
  Do("AddGameScore", "1000");
  Do("AddGameScore", "1.5");
  EXPECT_EQ(card.score, 1500);
  Do("AddGameScore", "200");
  EXPECT_EQ(card.score, 1700);
}

TEST_F(AnimationToolTest, TurnsNotesIntoOthersOnTheirWay) {
  Begin({{4, 0}, {6, 1}});
  auto& own = Object::Make("own").Add<NoteMappingData>();
  own.listRuntime.push_back({});
  own.listRuntime.back().id = 1;
  game.mapData->noteMappingData = own;
  Object& added = Object::Make("added", &tool);
  auto& item = added.Add<NoteMappingData>().list.emplace_back();
  item.id = 1;
  item.mappingId = 3;
  item.mappingNoteType = playerSide;
  game.load.isUseCustomMap = true;
  Do("MappingNote", "\"/added\"");
  EXPECT_EQ(own.listRuntime[0].mappingId, 0) << "another stage than the song's own maps none";
  game.load.isUseCustomMap = false;
  Do("MappingNote", "\"/added\"");
  ASSERT_EQ(own.listRuntime.size(), 1u);
  EXPECT_EQ(game.musicController->levelData->boxes[1]->note_id, 3);
}

// What cannot be read takes what is usual, or the action is left out and the log says so once.
TEST_F(AnimationToolTest, ReadsTextsWithCare) {
  Begin({{4, 0}});
  tool.position = {7, 7};
  LogCapture log;
  Do("SetMapZoom", "\"nan:1\"");
  Do("SetMapZoom", "\"nan:1\"");
  Do("RandomPosition", "\"1,2,3\"");
  EXPECT_EQ(tool.position, Vec3(7, 7));
  EXPECT_EQ(log.lines.size(), 1u);
  EXPECT_TRUE(log.Has(R"(AnimationTool.SetMapZoom: expected zoom:seconds, found "nan:1")"));

  Do("RandomPosition", "\"1,2,0:3,2,0\"");
  EXPECT_EQ(tool.position.y, 2);
  EXPECT_TRUE(tool.position.x >= 1 && tool.position.x <= 3);

  Do("GoToHme");
  EXPECT_TRUE(log.Has("AnimationTool has no operation GoToHme; did you mean GoToHome?"));
}

TEST_F(AnimationToolTest, DoesWithoutASongWhatNeedsNone) {
  game.Owner().DestroyNow();
  Do("AddGameScore", "5");
  Do("SetCameraZoom", "\"2\"");
  Do("UnlockWeekStoryMode", "\"harbour\"");
  EXPECT_TRUE(PlayerData::IsWeekUnlocked(GameMode::StoryMode, "harbour"));
  Object::Make("event", &tool).Add<ActionEvent>().eventId = "lamp";
  Do("FireActionEvent", "\"/event\"");
  const auto activity = GameActivityCenter::Instance().PendingActivities().back();
  EXPECT_EQ(dynamic_cast<const ActionEventActivity&>(*activity).eventId, "lamp");
}
