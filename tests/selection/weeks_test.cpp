// Arrows, map and list choose the weeks of the story, and always agree.
#include "ads/banner_data.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "catalogue/song_data_loader_controller.h"
#include "content/asset_bundle_center.h"
#include "core/sounds/audio_manager2.h"
#include "engine/assets/bundle_file.h"
#include "engine/objects/scene.h"
#include "selection/weeks/week_select.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"
#include "ui/widgets/line_path.h"

namespace quorvel::config {
// A view keeps no copy, so what is assigned has to outlive its use, as a literal does.
extern std::string_view store;
}

using namespace quorvel;

namespace {

// Two mods: "hill" has the weeks a, b and c, "pier" has d.
class WeeksOfTheStory : public ScreenTest {
 protected:
  // The songs are in place and the first week is open before the scene loads. Tapping "Play"
  // brings up the week screen, and the time played after it lets the screen come in before a test
  // begins.
  WeeksOfTheStory() {
    HaveScene("Game");
    auto catalogue = std::make_shared<SongData>();
    for (const char* week : {"a", "b", "c", "d"}) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = song.weekId = song.singer = week;
      song.songName = std::string("Song of ") + week;
      song.modId = song.modName = *week == 'd' ? "pier" : "hill";
    }
    level = world.Kept().Add<LevelController>();
    level->PrepareListSong(catalogue);
    level->weeks.UnlockFirstWeek();
    GameConfig.IS_CALL_API_REQUEST = 0;
    loader = world.Kept().Add<SongDataLoaderController>();
    Scenes::Load("ModeSelect5");
    Play(0.3f);
    Tap("Play");
    Play(0.5f);
  }

  // The ids of the rows, the chosen one in brackets.
  std::string Rows(const char* part) {
    std::vector<std::pair<float, std::string>> rows;
    for (auto& item : Screen().Find(part)->AllInChildren<WeekProgressionItem>()) {
      const std::string& id = item->weekInfo.weekId;
      const Vec3 place = item->Owner().Parent()->position;
      // One key orders both layouts: on the map x grows to the right, in the list y falls
      // downwards, so x - y grows either way. Rows at (0, -100) and (0, -200) get 100 and 200.
      rows.emplace_back(place.x - place.y, item->isSelected ? "[" + id + "]" : id);
    }
    std::ranges::sort(rows);
    std::string text;
    for (auto& [place, row] : rows) text += row;
    return text;
  }
  Object& Screen() { return world.ActiveScene().InChildren<WeekSelect>()->Owner(); }
  void TapOn(const char* part, const std::string& week) {
    // Calls the click handler itself, so nothing has to be hit on the screen. A week without a row
    // is passed over in silence, and the time is played all the same.
    for (auto& item : Screen().Find(part)->AllInChildren<WeekProgressionItem>())
      if (item->weekInfo.weekId == week) item->OnClickWeekItem();
    Play(0.4f);
  }

  Ref<LevelController> level;
  Ref<SongDataLoaderController> loader;
};

}  // namespace

TEST_F(WeeksOfTheStory, ArrowsMapAndListAgree) {
  EXPECT_EQ(Rows("Map"), "[a]bcd");
  Tap("Previous week");  // goes round
  Play(0.4f);
  EXPECT_EQ(Rows("Map"), "abc[d]");
  Tap("Find");
  Play(0.4f);
  // A closed mod keeps one row, so "hill" is just a here.
  EXPECT_EQ(Rows("All weeks"), "a[d]");

  TapOn("Map", "b");  // opens its mod in the list
  EXPECT_EQ(Rows("Map"), "a[b]cd");
  EXPECT_EQ(Rows("All weeks"), "a[b]cd");
  TapOn("All weeks", "c");
  EXPECT_EQ(Rows("Map"), "ab[c]d");
  EXPECT_TRUE(IsTextShown("Song of c"));
  // Weeks count from 0 across both mods, so c is 2.
  EXPECT_EQ(level->currentWeek(), 2);

  TapOn("All weeks", "a");
  TapOn("All weeks", "a");  // once more closes the mod
  // The first tap only chose a, as "hill" was open already; the second closed it. The map does not
  // fold mods and keeps b and c.
  EXPECT_EQ(Rows("All weeks"), "[a]d");
  EXPECT_EQ(Rows("Map"), "[a]bcd");
}

TEST_F(WeeksOfTheStory, LetNamesRunThatAreLongerThanTheirLine) {
  level->songs.GetSong("b")->songName = "A song about everything that happened on the way to the harbour";
  TapOn("Map", "b");
  const auto at = [&] { return Screen().Find("Songs/Song1/Line/Text")->position.x; };
  const float before = at();
  Play(1);
  EXPECT_LT(at(), before - 50);
  TapOn("Map", "c");
  EXPECT_EQ(at(), 0) << "a short one stands";
}

TEST_F(WeeksOfTheStory, AreFoundByTheirSongs) {
  // This is global, so it is reset at the end, or later tests would find it set.
  config::store = "https://store.example";  // where one can ask for others
  Tap("Find");
  Play(0.4f);
  auto search = Screen().Find("All weeks/Search")->Get<InputField>();
  // Letter case does not matter, and the name of a mod finds its weeks too. "song" is in all four
  // song names and shows b and c although their mod was closed; clearing the text brings the
  // closed list back.
  const std::pair<const char*, const char*> cases[] = {
      {"SONG OF C", "c"}, {"pier", "d"}, {"song", "[a]bcd"}, {"whale", ""}, {"", "[a]d"}};
  for (auto& [text, rows] : cases) {
    search->SetText(text);
    Frame();
    EXPECT_EQ(Rows("All weeks"), rows) << text;
    EXPECT_EQ(bool(FindShown("Request")), text == std::string("whale"));
  }
  config::store = {};
}

TEST_F(WeeksOfTheStory, ShowTheStageOfTheLastChoiceOnly) {
  WriteFile(home / "weekselect/b.json", R"({"extends": "weekselect/Default", "name": "Stage of b"})");
  // With four weeks, five steps from a end at (0 + 5) % 4 = 1. No time is played between the taps,
  // so stages asked for on the way must not stay beside the last one.
  for (int i = 0; i < 5; ++i) Tap("Next week");  // round to b
  EXPECT_EQ(level->currentWeek(), 1);
  Play(0.5f);
  auto stages = Screen().Find("Stage")->Children();
  ASSERT_EQ(stages.size(), 1u);
  EXPECT_TRUE(stages[0]->name.starts_with("Stage of b"));
}

TEST_F(WeeksOfTheStory, AreFollowedByPagesForOthers) {
  BannerData banner;
  banner.week = "Winter";
  banner.text = "Soon!";
  listWeekBanner = {banner};
  WeekRelationship start;  // what is open to everybody, behind no week
  start.nextWeeksId = {"b"};
  level->weeks.listWeekRelationships.push_back(start);
  // The screen was built before the banner and the relationship were added, so it has to read them
  // anew.
  world.ActiveScene().InChildren<WeekSelect>()->Reload();
  EXPECT_EQ(Rows("Map"), "[a]bcd");  // nothing stands for it but its picture
  Tap("Previous week");
  Play(0.4f);
  // The banner's page is an item without an id, which adds nothing to Rows unless it is chosen:
  // then "" becomes "[]".
  EXPECT_EQ(Rows("Map"), "abcd[]");
  EXPECT_TRUE(IsTextShown("WINTER"));
  EXPECT_TRUE(IsTextShown("Soon!"));
  for (auto& road : Screen().AllInChildren<LinePath>())
    EXPECT_TRUE(road->points.empty()) << "none leads there";
  EXPECT_FALSE(FindShown("Start"));
  EXPECT_FALSE(FindShown("Closed"));
  Tap("Next week");
  Play(0.4f);
  EXPECT_TRUE(IsTextShown("Song of a"));
  EXPECT_FALSE(IsTextShown("Soon!"));
  listWeekBanner.clear();
}

TEST_F(WeeksOfTheStory, AskBeforeNewerOnesShow) {
  auto publish = [&](const char* week) {
    // Working on a copy leaves the songs on show untouched until the offer is taken. It starts
    // from those that hold at the time, so g comes on top of e and f.
    auto newer = std::make_shared<SongData>(*level->songData);
    Song& song = newer->listSong.emplace_back();
    song.id = song.weekId = song.singer = song.modId = week;
    song.songName = std::string("Song of ") + week;
    loader->Offer(newer);
    Play(0.5f);
  };
  publish("e");
  EXPECT_EQ(Rows("Map"), "[a]bcd");
  Tap("Yes");
  Play(0.5f);
  EXPECT_EQ(Rows("Map"), "[a]bcde");

  Screens::Close();  // one that does not show asks nothing
  Play(0.5f);
  publish("f");
  EXPECT_FALSE(IsTextShown("Yes"));

  Tap("Songs");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("Song of f"));
  publish("g");
  EXPECT_FALSE(IsTextShown("Song of g"));
  Tap("Yes");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("Song of g"));
}

TEST_F(WeeksOfTheStory, StayTheSameUntilTheListThatShowsThemCloses) {
  auto newer = std::make_shared<SongData>();
  // An offer that only takes songs away raises no question. The old list of four stays in use
  // while the screen shows it, so d can still be chosen; after "Back" the list of one holds.
  newer->listSong = {level->songData->listSong[1]};  // the others are gone
  loader->Offer(newer);
  Play(0.5f);
  EXPECT_FALSE(IsTextShown("Yes")) << "there is nothing new to see";
  TapOn("Map", "d");
  EXPECT_TRUE(IsTextShown("Song of d"));
  Tap("Back");
  Play(0.5f);
  EXPECT_EQ(level->listSong().size(), 1u);
}

TEST_F(WeeksOfTheStory, AreHeardByThoseWhoRestOnThem) {
  Assets::AddRoot("tests/engine/media/files");
  const std::pair<const char*, const char*> stages[] = {
      {"b", R"({"type": "MapData", "bpm": 130, "musicInst": "@click"})"}, {"c", R"({"type": "MapData"})"}};
  // Each bundle goes where the song looks for its normal map. The one for c names no music.
  for (auto& [week, map] : stages) {
    const auto file = level->songs.GetSong(week)->GetMapPath(Difficulty::normal);
    const std::string stage = std::string(R"({"components": [)") + map + "]}";
    WriteFile(home / file, BundleFile::Pack(week, {{std::string("maps/") + week + ".json", stage}}));
  }
  auto& music = AudioManager2::Instance();
  const auto ofMenus = std::make_shared<Clip>(std::vector<std::int16_t>(10 * Clip::rate));
  const auto ofWeek = Assets::Load<Clip>("click");
  music.PlayBGMusic(ofMenus, false);
  const auto stagesInMemory = [] { return AssetBundleCenter::Instance().GetLoadedAssetBundlePaths().size(); };

  // TapOn plays 0.4 s, too short for the stage to be loaded; the 1.5 s after it are enough.
  TapOn("Map", "b");
  EXPECT_EQ(stagesInMemory(), 0u) << "whoever leafs on needs none";
  Play(1.5f);
  EXPECT_EQ(stagesInMemory(), 1u);
  EXPECT_EQ(music.GetBgmClip(), ofWeek);
  EXPECT_EQ(music.BgmBpm(), 130);

  // A screen on top releases the stage while the music goes on, and closing it loads the stage
  // again.
  Screens::Open("shop");
  Play(1.5f);
  EXPECT_EQ(stagesInMemory(), 0u);
  EXPECT_EQ(music.GetBgmClip(), ofWeek);
  Screens::Close();
  Play(1.5f);
  EXPECT_EQ(stagesInMemory(), 1u);

  TapOn("Map", "c");  // which has no music
  // The stage of b is released soon after the choice changes, and that of c has to wait as b's
  // did.
  EXPECT_EQ(stagesInMemory(), 0u);
  Play(1.5f);
  EXPECT_EQ(music.GetBgmClip(), ofMenus);
  TapOn("Map", "b");
  Play(1.5f);
  EXPECT_EQ(music.GetBgmClip(), ofWeek);
  Screens::Close();
  Play(0.5f);
  EXPECT_EQ(stagesInMemory(), 0u);
  EXPECT_EQ(music.GetBgmClip(), ofMenus);

  Tap("Play");
  Play(0.5f);
  TapOn("Map", "b");
  // Steps of 0.02 s, at most 100 or 2 s in all, stop as soon as the week's music is chosen, so the
  // screen closes early in the fade. The check after the loop catches one that ran out.
  for (int frame = 0; frame < 100 && music.ChosenBgm() == ofMenus; ++frame) Play(0.02f);
  EXPECT_EQ(music.ChosenBgm(), ofWeek);
  Screens::Close();
  Play(0.5f);
  EXPECT_EQ(music.GetBgmClip(), ofMenus) << "also for those who leave while it fades in";
}
