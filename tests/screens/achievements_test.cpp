/*
 * Plays the achievements list and the notices of new achievements against five entries written
 * here. The fixture stores them in the test's folder, fills a catalogue with two songs and marks
 * two entries as collected before a test loads its scene. Two tests reach the list through the
 * mode menu, and the third hands the entries to the notice handler itself. They judge by the texts
 * on the screen, their heights, and the mode and screen that a tap leads to.
 */
#include "achievements/achievement_event_handler.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/values/feature_storages.h"
#include "core/values/game_config.h"
#include "engine/draw/label.h"
#include "engine/objects/scene.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

constexpr const char* own = R"({"allAchievements": [
  {"type": "GeneralAchievement", "id": "many", "title": "Many songs", "rewards": [{"num": 7, "rewardType": "GET_COIN", "title": "Coins"}],
   "filters": [{"type": "NoneVolatineCountableFilter", "count": 10, "targets": [{"type": "MissFilter", "totalMiss": 9}]}]},
  {"type": "GeneralAchievement", "id": "bee", "title": "A bee",
   "filters": [{"type": "SongFilter", "targetSpecificSong": true, "songId": "bee"}]},
  {"type": "HiddenAchievement", "id": "secret", "title": "A secret"},
  {"type": "GeneralAchievement", "id": "week", "title": "A week",
   "filters": [{"type": "StoryModeWeekFilter", "weekFilter": {"week": 1}}]},
  {"type": "GeneralAchievement", "id": "any", "title": "Any song"}]})";

class AchievementScreens : public ScreenTest {
 protected:
  AchievementScreens() {
    WriteFile(home / "achievements/AchievementCollection.json", own);
    HaveScene("GameFood");
    level = world.Kept().Add<LevelController>();
    auto catalogue = std::make_shared<SongData>();
    for (const char* id : {"ant", "bee"}) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = song.songName = song.weekId = id;
    }
    level->PrepareListSong(catalogue);
    // With these two collected, the list holds done and undone entries from the start.
    for (auto id : {"any", "secret"}) AchievementStorage::MarkCollected(id);
  }
  void Open() {
    Scenes::Load("ModeSelect5");
    Play(0.5f);
    Tap("Achievements");
    Play(0.5f);
  }
  // A greater height is further up the list, and a text that is not shown counts as 0.
  float HeightOf(const std::string& text) {
    const auto shown = FindShown(text);
    return shown ? shown->at.y : 0;
  }

  Ref<LevelController> level;
};

}  // namespace

TEST_F(AchievementScreens, ListWhatIsDoneFirstAndHowFarTheRestIs) {
  // Seven of the ten songs that the filter of "many" asks for, hence "7 / 10" below.
  for (int i = 0; i < 7; ++i) AchievementStorage::IncreaseCounter("many");
  Open();
  EXPECT_GT(HeightOf("A secret"), HeightOf("Any song"));
  EXPECT_GT(HeightOf("Any song"), HeightOf("Many songs"));
  EXPECT_TRUE(IsTextShown("7 / 10"));
  // This 7 is the reward's num and has nothing to do with the counter.
  EXPECT_TRUE(IsTextShown("Coins x7"));
}

TEST_F(AchievementScreens, LeadToWhereEachCanBeDone) {
  // A filter that names a song leads to that song, one for a week to the weeks, and one without a
  // particular song to the list with nothing chosen. The collected entry stays where it is, and
  // its StoryMode shows that FreePlay does not linger from the case before.
  const struct {
    const char* tapped;
    GameMode mode;
    const char *screen, *about;
  } cases[] = {{"A bee", GameMode::FreePlay, "songs", "bee"},
               {"A week", GameMode::StoryMode, "weeks", ""},
               {"Many songs", GameMode::FreePlay, "songs", ""},
               {"Any song", GameMode::StoryMode, "achievements", ""}};
  for (auto& [tapped, mode, screen, about] : cases) {
    Open();
    Tap(tapped);
    Play(0.5f);
    EXPECT_EQ(level->gameMode(), mode) << tapped;
    EXPECT_EQ(Screens::GetSeen().screen, screen) << tapped;
    EXPECT_EQ(Screens::GetSeen().about, about) << tapped;
    for (; Screens::IsAnyOpen(); Play(0.5f)) Screens::Close();  // or the next menu begins there
  }
}

TEST_F(AchievementScreens, TellWhatIsNewWhereThereIsRoomForIt) {
  const Achievements all = FromJson<AchievementCollection>(own)->allAchievements;
  Scenes::Load("GameFood");  // no menu
  Play(0.5f);
  Object::Make("handler").Add<AchievementEventHandler>().Run(AchievementEventHandler::Told(all, {}));
  Play(1);
  EXPECT_FALSE(IsTextShown("Many songs"));
  Scenes::Load("ModeSelect5");
  // The first two notices still stand 5.9 seconds after the menu is loaded, and by 6.7 seconds the
  // third has taken their place.
  Play(5.9f);
  EXPECT_TRUE(IsTextShown("Many songs"));
  EXPECT_TRUE(IsTextShown("A bee"));
  EXPECT_FALSE(IsTextShown("A secret")) << "two at a time";
  Play(0.8f);
  EXPECT_FALSE(IsTextShown("Many songs"));
  EXPECT_TRUE(IsTextShown("A secret"));
}
