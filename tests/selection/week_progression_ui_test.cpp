/*
 * Checks that the map first shows the state before a week was won and then plays the step to the
 * next one. The controller gets its songs, its game and the unlocked weeks before the scene loads
 * and Show is called. The signs change over time, so time is played before they are read again.
 */
#include "selection/weeks/week_progression_ui.h"

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "engine/objects/scene.h"
#include "ui/screen_test.h"

using namespace quorvel;

// The result of a week shows how the next one opens, though it is open already.
TEST_F(ScreenTest, TheMapShowsHowAWeekOpens) {
  auto level = Ref<LevelController>(world.Kept().Add<LevelController>());
  auto catalogue = std::make_shared<SongData>();
  for (const char* week : {"a", "b", "c"}) {
    Song& song = catalogue->listSong.emplace_back();
    song.id = song.weekId = song.singer = week;
  }
  level->PrepareListSong(catalogue);
  level->StartGame(GameMode::StoryMode, "a", false);
  level->weeks.UnlockWeek(0, GameMode::StoryMode);
  // Though b is unlocked here, the map shows it locked until the animation has run; c is not
  // unlocked and keeps its lock to the end.
  level->weeks.UnlockWeek(1, GameMode::StoryMode);
  level->weeks.SetWeekCompleteStatus(GameMode::StoryMode, 0, 1);

  WriteFile(home / "scenes/Map.json",
            R"({"children": [{"extends": "ui/screen", "name": "Screen", "children": [
    {"extends": "hud/week-clear", "name": "Week", "components": [{"type": "JOVWeekClear", "on": false}]}]}]})");
  Assets::AddRoot(home);
  Scenes::Load("Map");
  Frame();
  auto map = world.ActiveScene().InChildren<WeekProgressionUI>(true);
  map->Show(1);
  auto items = map->Owner().AllInChildren<WeekProgressionItem>();
  auto signs = [&] {
    std::string shown;
    for (auto& item : items) {
      if (item->Owner().Find("Stop/Lock")->Get<Image>()->color.a > 0.5f)
        shown += item->weekInfo.weekId + " locked ";
      if (item->Owner().Find("Stop/Done")->Get<Image>()->color.a > 0.5f)
        shown += item->weekInfo.weekId + " done ";
    }
    return shown;
  };
  EXPECT_EQ(signs(), "b locked c locked ");
  map->PlayAnimUnlockNextWeek();
  Play(2);
  EXPECT_EQ(signs(), "a done c locked ");
}
