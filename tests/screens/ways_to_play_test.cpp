#include "screens/ways_to_play.h"

#include <algorithm>
#include <ranges>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/values/game_config.h"
#include "engine/objects/scene.h"
#include "screens/mode_select_controller.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

const NewWay echo({.mode = GameMode(17),
                   .name = "Echo",
                   .scene = "GameEcho",
                   .title = "Echo",
                   .about = "Whatever you sing comes back."});

// The story has three weeks, of which the first is open.
class Ways : public ScreenTest {
 protected:
  Ways() {
    GameConfig = {};
    for (const char* scene : {"Game", "GameTwoVimmer"}) HaveScene(scene);
    level = world.Kept().Add<LevelController>();
    Tell({"a", "b", "c"});
    level->weeks.UnlockFirstWeek();
    Open();
  }
  ~Ways() override { GameConfig = {}; }

  void Tell(std::initializer_list<std::string> weeks) {
    auto catalogue = std::make_shared<SongData>();
    for (auto& week : weeks) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = song.weekId = week;
      song.modId = week.substr(0, week.find(' '));
      song.singer = "Quay " + week;
    }
    level->PrepareListSong(catalogue);
  }
  void Open() {
    Scenes::Load("ModeSelect5");
    Play(0.5f);
    Tap("Ways to play");
    Play(0.5f);
  }
  static const WayToPlay& ForTwo() { return *FindWay(GameMode::TwoVimmer); }

  Ref<LevelController> level;
};

}  // namespace

TEST_F(Ways, TellWhatOpensThemUntilTheyAreOpen) {
  Tap("Two players");
  Play(0.3f);
  EXPECT_TRUE(IsTextShown("Finish Quay a in the story to unlock this."));
  EXPECT_EQ(level->gameMode(), GameMode::StoryMode);

  level->weeks.UnlockWeek(1, GameMode::StoryMode);
  Open();
  Tap("Two players");
  Play(0.3f);
  EXPECT_TRUE(FindShown("Search"));  // its songs
  EXPECT_EQ(level->gameMode(), GameMode::TwoVimmer);
}

TEST_F(Ways, OneThatStandsBesideItsClassIsOfferedOnceItHasAScene) {
  EXPECT_FALSE(FindWay("Echo")->IsOffered());
  HaveScene("GameEcho");
  Open();
  ModeSelectController::ins->Choose(GameMode(17));
  Play(0.3f);
  EXPECT_TRUE(FindShown("Search"));  // its songs
  EXPECT_EQ(level->gameMode(), GameMode(17));
}

TEST_F(Ways, StayClosedThoughALargeModOpensItsFirstWeek) {
  Tell({"a", "b", "salt 1", "salt 2", "salt 3"});
  ASSERT_TRUE(level->weeks.IsWeekUnlocked(GameMode::StoryMode, 2));
  EXPECT_TRUE(ForTwo().IsLocked());
}

TEST_F(Ways, OpenWithTheWeekThatTheyAreBoundTo) {
  struct {
    int week, opened;
    bool isLastWon, isLocked;
  } cases[] = {
      {-1, 0, false, false}, {0, 0, false, true}, {0, 1, false, false},  {1, 1, false, true},
      {1, 2, false, false},  {2, 2, false, true}, {900, 2, false, true}, {900, 2, true, false},
  };
  for (auto& [week, opened, isLastWon, isLocked] : cases) {
    GameConfig.TWO_VIMMER_MODE_UNLOCK_WEEK = week;
    for (int i = 1; i <= 2; ++i) level->weeks.SetWeekUnlockStatus(GameMode::StoryMode, i, i <= opened);
    level->weeks.SetWeekCompleteStatus(GameMode::StoryMode, 2, isLastWon);
    EXPECT_EQ(ForTwo().IsLocked(), isLocked) << week << " " << opened << " " << isLastWon;
  }
}

// What a row lacks would only be missed once its scene exists.
TEST_F(Ways, HaveAPictureEach) {
  for (auto& way : WaysToPlay() | std::views::drop(1))  // the story shows itself
    if (way.mode != GameMode(17))
      EXPECT_TRUE(Assets::Has("ui/ways/" + std::string(way.picture) + ".plan.json")) << way.title;
}
