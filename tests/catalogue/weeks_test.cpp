#include "catalogue/weeks.h"

#include "ads/banner_data.h"
#include "core/modes.h"
#include "core/values/main_storage.h"
#include "some_songs.h"

using namespace quorvel;
using testing::ElementsAre;
using testing::IsEmpty;

class WeeksTest : public SomeSongs {
 protected:
  void Build(const SongDataPtr& catalogue) {
    play.songData = catalogue;
    songs.PrepareListSong();
    weeks.BuildWeeks();
  }

  PlayState play;
  SongLists& songs = play.songs;
  Weeks weeks{play};
};

TEST_F(WeeksTest, TakeNameAndFaceFromASongThatIsNoTutorial) {
  auto catalogue =
      Catalogue({{"shop", {"tutorial", "spark"}}, {"lone", {"tutorial"}}, {"pier", {"neon_tilt"}}});
  catalogue->listSong[0].singer = "Teacher";
  catalogue->listSong[1].opCharacterIcon.name = "wick";
  Build(catalogue);
  EXPECT_EQ(weeks.weeksInfo[0].weekName, "Singer of shop");
  EXPECT_EQ(weeks.weeksInfo[0].iconOP.name, "wick");
  EXPECT_EQ(weeks.weeksInfo[1].weekName, "Singer of lone");
  EXPECT_EQ(weeks.weeksInfo[2].modId, "neon");
}

TEST_F(WeeksTest, FollowEachOtherUnlessTheCatalogueKnowsBetter) {
  auto catalogue = Catalogue({{"a", {"1"}}, {"b", {"2"}}, {"c", {"3"}}, {"d", {"4"}}});
  WeekRelationship fork;
  fork.weekId = "a";
  fork.nextWeeksId = {"d", "gone", "b"};
  fork.nextWeeksIdCanUnlock = {"gone", "d", "b"};
  catalogue->weeksRelationships = {fork};
  Build(catalogue);

  EXPECT_THAT(weeks.GetNextWeeksId(0), ElementsAre("b", "d"));
  EXPECT_THAT(weeks.GetNextWeeksCanUnlock(0), ElementsAre(3, 1));
  EXPECT_EQ(weeks.GetNextWeek(1), 2);
  EXPECT_THAT(weeks.listWeekRelationships[1].previousWeeksId, ElementsAre("a"));
  EXPECT_FALSE(weeks.GetNextWeekCanUnlock(3));
  EXPECT_EQ(weeks.GetNextWeekId(3), "");
  EXPECT_FALSE(weeks.GetNextWeek(77));

  play.presentPlay.mode = GameMode::StoryMode;
  weeks.CheckAndUnlockNextWeek(0);
  EXPECT_EQ(IdOf(play.GetCurrentSong()), "4");
  EXPECT_TRUE(weeks.IsWeekUnlocked(GameMode::StoryMode, 1));
  EXPECT_FALSE(weeks.IsWeekUnlocked(GameMode::StoryMode, 2));

  songs.ChangeListSongWeek("c:");
  weeks.CheckAndUnlockNextWeek(1);  // opens a week that this list does not have
  EXPECT_EQ(IdOf(play.GetCurrentSong()), "4");
  EXPECT_TRUE(weeks.IsWeekUnlocked(GameMode::StoryMode, 2));
}

TEST_F(WeeksTest, LeadPastSongsThatAreForFreePlayOnly) {
  auto catalogue =
      Catalogue({{"before", {"0"}}, {"a", {"1"}}, {"extra", {"2"}}, {"b", {"3"}}, {"a", {"encore"}}});
  for (int place : {0, 2, 4}) catalogue->listSong[std::size_t(place)].isFreePlayOnly = true;
  catalogue->listSong[1].hasNoteUpMode = false;
  Build(catalogue);
  weeks.UnlockFirstWeek();
  EXPECT_FALSE(weeks.IsWeekUnlocked(GameMode::StoryMode, 0));
  EXPECT_TRUE(weeks.IsWeekUnlocked(GameMode::StoryMode, 1));
  EXPECT_TRUE(weeks.IsWeekUnlocked(GameMode::StoryModeNoteUp, 3)) << "there, the first one has no songs";
  EXPECT_EQ(weeks.GetNextWeekId(1), "b");
  EXPECT_EQ(weeks.GetNextWeekId(3), "") << "the story is over, and does not begin again";
  GameConfig.TWO_VIMMER_MODE_UNLOCK_WEEK = 900;
  EXPECT_EQ(weeks.RequiredWeek(GameMode::TwoVimmer), 3) << "nobody can win a later one";
}

TEST_F(WeeksTest, TheChosenOneStaysWhenANewerCatalogueCountsOtherwise) {
  Build(Catalogue({{"a", {"1"}}, {"b", {"2"}}}));
  play.ChooseWeek(1);
  Build(Catalogue({{"a", {"1"}}, {"news", {"3"}}, {"b", {"2"}}}));
  EXPECT_EQ(weeks.GetWeekIdByWeek(play.currentWeek()), "b");
}

TEST_F(WeeksTest, AreAnsweredForAllNumbers) {
  Build(Catalogue({{"a", {"1"}}, {"b", {"2"}}, {"c", {"3"}}}));
  listWeekBanner.resize(2);
  play.ChooseWeek(3);
  EXPECT_EQ(weeks.GetMaxWeek(), 4);
  EXPECT_EQ(weeks.GetWeekBannerIndex(), 0);
  listWeekBanner.clear();

  EXPECT_THAT(weeks.GetListWeekName(), ElementsAre("Singer of a", "Singer of b"));
  EXPECT_EQ(weeks.GetWeekByWeekIndex(-1), 0);
  EXPECT_EQ(weeks.GetWeekByWeekIndex(2), 2);
  EXPECT_EQ(weeks.GetWeekIndexByWeek(9), 0);
  EXPECT_EQ(weeks.GetWeekIdByWeek(9), "");
  EXPECT_EQ(weeks.GetWeekName(9), "");
  EXPECT_FALSE(weeks.IsWeekCompleted(GameMode::StoryMode, 9));

  GameConfig.MAX_WEEK_SHOW_IN_GAME = 1;
  weeks.BuildWeeks();
  EXPECT_EQ(weeks.weeksInfo.size(), 2u);
  EXPECT_EQ(weeks.GetMaxWeekLocal(), 1);

  Build(std::make_shared<SongData>());
  EXPECT_THAT(weeks.GetWeekNumbers(), IsEmpty());
  EXPECT_EQ(weeks.GetWeekByWeekIndex(0), 1);
  weeks.UnlockFirstWeek();
}

TEST_F(WeeksTest, OpenTheFirstOfALargeMod) {
  auto catalogue = Catalogue({{"a", {"x_1"}}, {"b", {"y_1"}}, {"c", {"y_2"}}, {"d", {"y_3"}}});
  Build(catalogue);
  auto isOpen = [&](int week) { return weeks.IsWeekUnlocked(GameMode::StoryMode, week); };
  EXPECT_FALSE(isOpen(0));
  EXPECT_TRUE(isOpen(1));
  EXPECT_FALSE(isOpen(2));
  EXPECT_EQ(weeks.GetMaxWeekUnlocked(GameMode::StoryMode), 1);

  weeks.UnlockToWeek(2);
  EXPECT_TRUE(isOpen(0) && isOpen(2) && !isOpen(3));
  EXPECT_EQ(MainStorage::GetCurrentWeekUnlock(), 2);
}

TEST_F(WeeksTest, PayForEachSong) {
  GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR = 10;
  GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HELL = 30;
  GameConfig.REWARD_COIN_BOOST_RATIO = 1.5f;
  auto catalogue = Catalogue({{"a", {"1", "2"}}});
  Build(catalogue);
  EXPECT_EQ(weeks.GetCoinBonusWhenClearWeek(), 30);
  catalogue->listSong[0].numCoinBonusNormal = 1;
  EXPECT_EQ(weeks.GetCoinBonusWhenClearWeek(), 16);
  play.presentPlay.difficulty = Difficulty::hell;
  EXPECT_EQ(weeks.GetCoinBonusWhenClearWeek(), 90);
  GameConfig.IS_COIN_SYSTEM_ENABLED = 0;
  EXPECT_EQ(weeks.GetCoinBonusWhenClearWeek(), 0);
}

static std::string Text(const UnlockWeekCollection& table) {
  std::string text;
  for (auto& row : table.unlockWeeks) text += fmt::format("{}:{}/{} ", row.number, row.trophy, row.coin);
  return text;
}

TEST(UnlockWeeks, GoOnWhereTheServersTableEnds) {
  UnlockWeekCollection table;
  for (auto [number, trophy, coin] : {std::array{1, 0, 0}, {2, 100, 50}, {3, 200, 100}}) {
    UnlockWeek& row = table.unlockWeeks.emplace_back();
    row.number = number;
    row.trophy = trophy;
    row.coin = coin;
  }
  EXPECT_EQ(Text(table.For({0, 1, 2, 3, 4, 5})), "1:0/0 2:100/50 3:200/100 4:300/150 5:400/200 ");
  EXPECT_EQ(Text(table.For({0, 1, 2})), "1:0/0 2:100/50 ");
  EXPECT_EQ(Text(UnlockWeekCollection().For({0, 1})), "1:100/50 ");
  EXPECT_EQ(table.GetCoinForWeek(2), 50);
  EXPECT_THROW(table.GetCoinForWeek(4), std::out_of_range);
}
