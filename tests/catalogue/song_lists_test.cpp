#include "catalogue/song_lists.h"

#include "catalogue/song_neighbours.h"
#include "core/modes.h"
#include "some_songs.h"

using namespace quorvel;
using testing::Contains;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

class SongListsTest : public SomeSongs {
 protected:
  SongListsTest() {
    play.songData = Catalogue({{"quay", {"salt", "rope", "fog"}}, {"hill", {"dusk", "clock"}}});
    songs.PrepareListSong();
  }
  Song& Of(Id id) { return *songs.GetSong(id); }

  PlayState play;
  SongLists& songs = play.songs;
};

TEST_F(SongListsTest, GiveEachModeItsSongs) {
  Of("salt").isFreePlayOnly = true;
  Of("rope").hasNoteUpMode = false;
  Of("dusk").gameModeSkip = {GameMode::FreePlay, GameMode::Food};
  play.songDataCharacterTest = Catalogue({{"test", {"scale"}}, {"hill", {"clock"}}});
  songs.PrepareListSong();
  const std::pair<GameMode, std::vector<std::string>> cases[] = {
      {GameMode::StoryMode, {"rope", "fog", "dusk", "clock"}},
      {GameMode::StoryModeNoteUp, {"fog", "dusk", "clock"}},
      {GameMode::FreePlayNoteUp, {"fog", "dusk", "clock"}},
      {GameMode::Food, {"salt", "rope", "fog", "clock"}},
      {GameMode::CharacterTest, {"scale", "clock"}},
      {GameMode::FreePlay, {"salt", "rope", "fog", "clock"}},
      {GameMode::PracticeFreePlay, {"salt", "rope", "fog", "dusk", "clock"}},  // whatever was open before
  };
  for (auto& [mode, ids] : cases) {
    play.Choose({mode});
    EXPECT_EQ(Ids(play.listSong()), ids) << NameOf(mode);
  }
  play.Choose({GameMode::FreePlayShottingGame});
  EXPECT_EQ(songs.GetSongIdKey("salt"), "shotting-salt");
  play.Choose({GameMode::FreePlay});
  EXPECT_EQ(songs.GetSongIdKey("salt"), "salt");
  EXPECT_TRUE(songs.IsSongSkippedInMode(*songs.GetSongOfAnyMode("dusk")));
  EXPECT_FALSE(songs.IsSongSkippedInMode(Of("clock")));
  play.Choose({GameMode::CharacterTest});
  EXPECT_EQ(Of("scale").week, 0) << "which are numbered in each catalogue";
  EXPECT_EQ(Of("clock").week, 1);
  play.songDataCharacterTest = nullptr;
  songs.UpdateListSong();
  EXPECT_TRUE(play.listSong().empty());
}

TEST_F(SongListsTest, StayWithTheSongThatIsSung) {
  play.presentPlay.song = songs.GetSong("rope");
  GameConfig.LIST_MOD_ID_SORTED = "hill";
  songs.PrepareListSong();
  EXPECT_EQ(IdOf(play.GetCurrentSong()), "rope");
  EXPECT_EQ(play.currentSongId(), 3);

  Of("dusk").gameModeSkip = {GameMode::PracticeFreePlay};
  play.Choose({GameMode::PracticeFreePlay});
  EXPECT_EQ(IdOf(play.GetCurrentSong()), "rope");
}

TEST_F(SongListsTest, FindSongs) {
  EXPECT_EQ(songs.GetSong("nothing"), nullptr);
  EXPECT_EQ(songs.GetCurrentSongIndex("o"), 1);
  EXPECT_FALSE(songs.GetCurrentSongIndex("z"));
  EXPECT_EQ(IdOf(songs.GetSongByIndex(6)), "rope");
  EXPECT_EQ(songs.GetSongByIndex(-1), nullptr);
  EXPECT_EQ(songs.GetSongIdByIndex(0, 4), "rope");  // fog, rope, salt
  EXPECT_EQ(songs.GetSongIdByIndex(7, 0), "");
  EXPECT_EQ(songs.GetIndexOfSongId(0, "salt"), 2);
  EXPECT_FALSE(songs.GetIndexOfSongId(1, "salt"));
  EXPECT_THAT(Ids(songs.GetSongsByWeekIndex(1)), ElementsAre("dusk", "clock"));
  EXPECT_THAT(Ids(songs.GetSongsByWeekIndex(2)), ElementsAre("salt", "rope", "fog"));
  Of("dusk").hasVocal = false;
  EXPECT_THAT(Ids(songs.GetWeekSong(1, GameMode::CharacterTestV2)), ElementsAre("clock"));

  songs.ChangeListSongWeek("all:");
  EXPECT_EQ(songs.GetSongByIndex(0), nullptr);
  EXPECT_TRUE(songs.GetSongsByWeekIndex(0).empty());
}

TEST_F(SongListsTest, PutChosenSongsInPlaceOfAWeek) {
  songs.ChangeListSongWeek("quay:clock,nothing,salt");
  EXPECT_THAT(Ids(play.listSong()), ElementsAre("clock", "salt", "dusk", "clock"));
  songs.ChangeListSongWeek("no-week:fog");
  EXPECT_EQ(IdOf(play.listSong().back()), "fog");
  songs.ChangeListSongWeek("all:rope");
  EXPECT_THAT(Ids(play.listSong()), ElementsAre("rope"));
}

TEST_F(SongListsTest, KnowWhatIsNew) {
  Of("salt").createdDate = "2024-05-01";
  Of("fog").createdDate = "2026-05-01";
  Of("dusk").createdDate = "2026-04-01";
  GameConfig.NUM_SONGS_NEW_IN_LIST = 2;
  songs.PrepareListSong();
  EXPECT_EQ(songs.NewSongCreatedDate, DateTime(2026, 4, 1));
}

TEST_F(SongListsTest, PickByChance) {
  EXPECT_THAT(Ids(songs.GetWeekSong(1)), Contains(IdOf(songs.GetSong(1))));
  EXPECT_NE(songs.GetRandomSong(50, 60), nullptr);
  for (auto& song : play.listSong()) song->isSelectBackground = song->id == "fog";
  EXPECT_EQ(songs.RandomInBuildMap(), "fog");
  Of("fog").isIncludeInBuild = false;
  EXPECT_EQ(songs.RandomInBuildMap(), "turtorial");
}

TEST_F(SongListsTest, RecommendTheNextSongFirstAndTheRestOfTheWeek) {
  GameConfig.NUM_SONGS_NEW_IN_LIST = 0;
  play.presentPlay.song = songs.GetSong("salt");
  auto recommended = Ids(songs.GetListSongRecommend(Of("salt")));
  EXPECT_EQ(recommended.front(), "rope");
  EXPECT_THAT(recommended, UnorderedElementsAre("rope", "fog", "dusk", "clock"));
}

TEST_F(SomeSongs, KnowWhichOfThemNeedNoConnection) {
  const auto catalogue = Catalogue({{"quay", {"salt", "rope"}}});
  catalogue->listSong[0].isIncludeInBuild = false;
  const auto offline = [&] { return catalogue->listSongOffline(Difficulty::normal); };
  EXPECT_EQ(offline().at(0).id, "rope");
  catalogue->listSong[1].isIncludeInBuild = false;
  EXPECT_EQ(offline().size(), 2u) << "a list without songs helps nobody";
}

TEST_F(SomeSongs, KnowTheirNeighboursAndWhatIsStillClosed) {
  Start(Catalogue({{"quay", {"salt", "rope", "fog"}}, {"hill", {"dusk"}}})).Choose({GameMode::FreePlay});
  GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 1;
  PlayerData::SetSongUnlocked(GameMode::FreePlay, "salt", 1);
  PlayerData::SetSongUnlocked(GameMode::FreePlay, "rope", 1);
  Keep("high_score_star_fog", 3);

  EXPECT_EQ(IdOf(SongNeighbours::getNextSong("rope")), "fog");
  EXPECT_EQ(IdOf(SongNeighbours::getPreviousSong("rope")), "salt");
  EXPECT_EQ(SongNeighbours::getStarOfNextSong("rope"), 3);
  EXPECT_EQ(SongNeighbours::getStarOfLastSong("dusk"), 3);
  EXPECT_EQ(IdOf(SongNeighbours::getNextSong("dusk")), "none");
  EXPECT_EQ(IdOf(SongNeighbours::getNextSong("lost")), "none");

  EXPECT_THAT(Ids(SongNeighbours::getListSongUnLocked(GameMode::FreePlay)), ElementsAre("salt", "rope"));
  EXPECT_EQ(SongNeighbours::getFirstSongLock(GameMode::FreePlay), 1);
  EXPECT_THAT(SongNeighbours::getListSongIDToUnlock(GameMode::FreePlay, "fog", 3), ElementsAre("dusk"));

  WriteFile(home / "own.json", "{}");
  EXPECT_TRUE(SongNeighbours::hasSongData("SALT"));
  EXPECT_TRUE(SongNeighbours::hasSongData("own"));
  EXPECT_FALSE(SongNeighbours::hasSongData("../own"));
  WriteFile(home / "MusicData/salt.mp3", "");
  EXPECT_TRUE(SongNeighbours::HasSongAudioFile(*SongNeighbours::getPreviousSong("rope")));
  EXPECT_FALSE(SongNeighbours::HasSongAudioFile(*SongNeighbours::getNextSong("rope")));
}
