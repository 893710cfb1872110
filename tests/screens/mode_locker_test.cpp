/*
 * Tests the locks on the ways to play in the menu, using the one for two players. Tell builds a
 * catalogue from week names, and Open loads the menu. The lock depends on which story weeks are
 * open or won and on the week set in GameConfig, so the tests change these and then tap the button
 * or ask the ModeLocker directly.
 */
#include "screens/mode_locker.h"

#include "catalogue/level_controller.h"
#include "core/values/game_config.h"
#include "engine/objects/scene.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

// The story has three weeks, of which the first is open.
class ModeLockers : public ScreenTest {
 protected:
  ModeLockers() {
    // GameConfig is global. It is put back to its defaults before and after each test, so that a
    // changed unlock week does not leak into the next.
    GameConfig = {};
    for (const char* scene : {"Game", "GameTwoVimmer"}) HaveScene(scene);
    level = world.Kept().Add<LevelController>();
    Tell({"a", "b", "c"});
    level->weeks.UnlockFirstWeek();
    Open();
  }
  ~ModeLockers() override { GameConfig = {}; }

  void Tell(std::initializer_list<std::string> weeks) {
    auto catalogue = std::make_shared<SongData>();
    for (auto& week : weeks) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = song.weekId = week;
      // The mod is the text before the first space, so "salt 1" to "salt 3" share the mod "salt".
      // A name without a space is its own mod.
      song.modId = week.substr(0, week.find(' '));
      song.singer = "Quay " + week;
    }
    level->PrepareListSong(catalogue);
  }
  void Open() {
    Scenes::Load("ModeSelect5");
    Play(0.5f);
  }

  Ref<LevelController> level;
};

}  // namespace

TEST_F(ModeLockers, TellWhatOpensAWayToPlayUntilItIsOpen) {
  Tap("Two players");
  Play(0.3f);
  EXPECT_TRUE(IsTextShown("Finish Quay a in the story to open this."));
  EXPECT_FALSE(Screens::IsAnyOpen());

  // Week 1 is the second one, counted from zero. That it is open stands for week a being finished.
  level->weeks.UnlockWeek(1, GameMode::StoryMode);
  Open();
  Tap("Two players");
  Play(0.3f);
  EXPECT_TRUE(Screens::IsAnyOpen());
  EXPECT_EQ(level->gameMode, GameMode::TwoVimmer);
}

TEST_F(ModeLockers, StayClosedThoughALargeModOpensItsFirstWeek) {
  Tell({"a", "b", "salt 1", "salt 2", "salt 3"});
  // The mod's first week, at index 2, is open although b at index 1 is not. An open week further
  // on must not count as progress in the story.
  ASSERT_TRUE(level->weeks.IsWeekUnlocked(GameMode::StoryMode, 2));
  EXPECT_TRUE(FindShown("Two players")->object->Get<ModeLocker>()->IsLocked());
}

TEST_F(ModeLockers, OpenWithTheWeekThatTheyAreBoundTo) {
  // A lock bound to week n opens with week n + 1: bound to 0, it needs week 1. Week 2 is the last
  // and has no successor, so it must be won instead, and 900, far past the end, is treated like
  // the last. With -1 there is no lock.
  struct {
    int week, opened;
    bool isLastWon, isLocked;
  } cases[] = {
      {-1, 0, false, false}, {0, 0, false, true}, {0, 1, false, false},  {1, 1, false, true},
      {1, 2, false, false},  {2, 2, false, true}, {900, 2, false, true}, {900, 2, true, false},
  };
  auto locker = FindShown("Two players")->object->Get<ModeLocker>();
  for (auto& [week, opened, isLastWon, isLocked] : cases) {
    GameConfig.TWO_VIMMER_MODE_UNLOCK_WEEK = week;
    // Both later weeks are set in every case, so nothing is left over from the case before.
    for (int i = 1; i <= 2; ++i) level->weeks.SetWeekUnlockStatus(GameMode::StoryMode, i, i <= opened);
    level->weeks.SetWeekCompleteStatus(GameMode::StoryMode, 2, isLastWon);
    EXPECT_EQ(locker->IsLocked(), isLocked) << week << " " << opened << " " << isLastWon;
  }
}
