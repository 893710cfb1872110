#include "catalogue/song_order.h"

#include "some_songs.h"

using namespace quorvel;
using testing::ElementsAre;

template <class T>
static std::vector<T> Each(const SongPtrs& songs, T Song::*value) {
  std::vector<T> values;
  for (auto& song : songs) values.push_back((*song).*value);
  return values;
}

TEST(SongOrder, PutsTheChosenModsFirst) {
  auto songs = SongData::SongsOf(Catalogue({{"w", {"a_1", "b_1", "a_2", "x"}}}));
  songs[3]->modId = "x-mod";
  EXPECT_THAT(Ids(InModOrder(songs, "b,a,b")), ElementsAre("b_1", "a_1", "a_2", "x"));
  EXPECT_THAT(Ids(InModOrder(songs, "x-mod")), ElementsAre("x", "a_1", "b_1", "a_2"));
  EXPECT_THAT(Ids(InModOrder(songs, "")), ElementsAre("a_1", "b_1", "a_2", "x"));
}

TEST(SongOrder, NumbersWeeksAsTheyComeUp) {
  auto songs = SongData::SongsOf(Catalogue({{"", {"a"}}, {"w1", {"b", "c"}}, {"w2", {"d"}}, {"w1", {"e"}}}));
  NumberWeeks(songs);
  EXPECT_THAT(Each(songs, &Song::week), ElementsAre(0, 1, 1, 2, 3));
}

TEST_F(SomeSongs, PricesEveryThirdSongHigher) {
  GameConfig.NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN = 3;
  GameConfig.NUM_COIN_UNLOCK_EACH_SONG = 100;
  GameConfig.NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK = 50;
  auto songs = SongData::SongsOf(Catalogue({{"w", {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9"}}}));

  GameConfig.MAX_COIN_NEED_TO_UNLOCK_SONG = 0;
  SetPrices(songs);
  const std::optional<int> usual;
  EXPECT_THAT(Each(songs, &Song::NumCoinUnlockRuntime),
              ElementsAre(0, usual, usual, 100, usual, usual, 150, usual, usual, 200));
  EXPECT_EQ(songs[3]->unlockType, SongUnlockType::BY_COIN);
  EXPECT_EQ(songs[4]->unlockType, SongUnlockType::BY_ADS);
  EXPECT_EQ(songs[4]->GetCoinToUnlock(), 100);  // the usual price

  GameConfig.MAX_COIN_NEED_TO_UNLOCK_SONG = 120;
  SetPrices(songs);
  EXPECT_EQ(songs[9]->NumCoinUnlockRuntime, 120);

  std::swap(songs[0], songs[3]);
  SetPrices(songs);
  EXPECT_EQ(songs[0]->unlockType, SongUnlockType::BY_ADS) << "whichever comes first has no price";
}

TEST(SongOrder, KnowsTheNewestSongs) {
  auto songs = SongData::SongsOf(Catalogue({{"w", {"old", "new", "undated", "also new"}}}));
  songs[0]->createdDate = "2024-05-01";
  songs[1]->createdDate = songs[3]->createdDate = "2026-05-01";
  EXPECT_THAT(Ids(Newest(songs, 3)), ElementsAre("new", "also new", "old"));
  EXPECT_EQ(Newest(songs, 9).size(), 4u);
}
