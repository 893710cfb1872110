#include "core/values/player_data.h"
#include "core/values/game_player.h"
#include "core/values/main_storage.h"

#include "core/modes.h"
#include "core/values/game_static.h"
#include "engine/objects/json_tree.h"
#include "new_player.h"

using namespace quorvel;
using testing::ElementsAre;
using enum GameMode;

TEST_F(NewPlayer, KeepsProgressUnderTheKeysOfOlderInstalls) {
  const WriteCase cases[] = {
      {[] { PlayerData::SetCoin(7); }, "PlayerCoin"},
      {[] { PlayerData::SetGem(7); }, "PlayerGem"},
      {[] { PlayerData::SetPlayerItem("energy", 7); }, "PlayerItem-energy"},
      {[] { PlayerData::SetGachaItemCount("shell", 7); }, "gachaItem_shell"},
      {[] { PlayerData::SetBoostItemCount(BoostType::GhostTap, 7); }, "num_GhostTap"},
      {[] { PlayerData::SetLastTimeUseItem("energy", {}); }, "LastTimeUseItem-energy"},
      {[] { PlayerData::SetCustomBoostSpeedRate(7); }, "CustomBoostSpeedRate"},
      {[] { PlayerData::SetSongUnlocked(TwoVimmer, "s", 1); }, "unlock_song_TwoVimmer_s"},
      {[] { PlayerData::SetAdsSongWatched(Food, "s", 1); }, "ads_song_Food_s"},
      {[] { PlayerData::SetCharacterTestSongUnlocked("s", "pip", 1); }, "unlock_song_CharacterTest_pip_s"},
      {[] { PlayerData::SetCharacterTestAdsSongWatched("s", "pip", 1); }, "ads_song_CharacterTest_pip_s"},
      {[] { PlayerData::SetCharacterUnlockedById("pip", 1); }, "unlock_char_pip"},
      {[] { PlayerData::SetCharacterUnlocked("GF-", "miri", 1); }, "GF-UnlockCharactermiri"},
      {[] { PlayerData::SetAvatarIdStatus("a", 1); }, "AvatarIdStatus_a"},
      {[] { PlayerData::SetShowGacha("g", 1); }, "show_gacha_g"},
      {[] { PlayerData::SetWeekUnlocked(StoryMode, "quay", 1); }, "WeekUnlock-quay-StoryMode"},
      {[] { PlayerData::SetWeekComplete(StoryMode, "quay", 1); }, "WeekComplete-quay-StoryMode"},
      {[] { PlayerData::SetCurrentLocalAvatarId(1); }, "CurrentLocalAvatarId"},
      {[] { PlayerData::SetCurrentLocalFrameId("f"); }, "CurrentLocalFrameId"},
      {[] { PlayerData::SetCurrentGunId("gun-2"); }, "current_gun_id"},
      {[] { PlayerData::SetHighScore(FreePlay, "s", 7); }, "high_score_FreePlay_s"},
      {[] { PlayerData::SetHighScorePosted(FreePlay, "s", 7); }, "post_high_score_FreePlay_s"},
      {[] { PlayerData::SetRating("s", Difficulty::hard, 7, FreePlay); }, "Rating_FreePlay_s_hard"},
      {[] { PlayerData::SetTotalPPAllTimeCloud(7); }, "ToTalPPAllTimeCloudPlayerInfo1"},
      {[] { PlayerData::SetMaxPPOfSongCloud(7); }, "MaxPPOfSongCloudPlayerInfo1"},
      {[] { PlayerData::SetFavoriteSongCloud("s"); }, "FavoriteSongCloudPlayerInfo1"},
      {[] { PlayerData::SetListPlayerPP("t", "{}"); }, "listPlayerPP_t"},
      {[] { PlayerData::IncreaseNumberTimePlayGame(); }, "number_time_play_game"},
      {[] { PlayerData::IncreaseNumberTimePlaySong(); }, "number_time_play_song"},
      {[] { PlayerData::SetBFSelectCount(1); }, "BF_Select_Count"},
      {[] { PlayerData::SetGFSelectCount(1); }, "GF_Select_Count"},
      {[] { PlayerData::SetNumTimeGetMoreCoinByAdsInDay(1); }, "NumTimeGetMoreCoinByAdsInDay"},
      {[] { PlayerData::SetNumberAdAccumulateReward(1); }, "NumberAdAccumulateReward"},
      {[] { PlayerData::SetNumberTimeReceiveAdAccumulateReward(1); }, "NumberTimeReceiveAdAccumulateReward"},
      {[] { PlayerData::SetLastTimeOutGame("t"); }, "last_time_out_game"},
      {[] { PlayerData::SetLastTimeShowRateGame("t"); }, "last_time_show_rate_game"},
      {[] { PlayerData::SetCountryCode("DE"); }, "country_code"},
      {[] { PlayerData::SetSongDataUrlDownloaded("u"); }, "SongDataUrlDownloaded"},
      {[] { PlayerData::SetSongDataAdsUrlDownloaded("u"); }, "SongDataAdsUrlDownloaded"},
      {[] { PlayerData::SetDebugOffsetTime("5"); }, "debug-offset-time"},
      {[] { PlayerData::SetEventPoint("e", 1); }, "EventPoint-e"},
      {[] { PlayerData::SetEventRank("e", 1); }, "EventRank-e"},
      {[] { PlayerData::SetEventRewardReceived("e", "r", 1); }, "EventRewardReceived-e-r"},
      {[] { PlayerData::SetEventRewardClaimed("e", 1); }, "EventRewardClaimed-e"},
      {[] { PlayerData::SetLoginDay("b", 1); }, "login-day-b"},
      {[] { PlayerData::SetLoginBonusRewardClaimed("b", 3, 1); }, "login-bonus-claimed-reward-b-3"},
      {[] { PlayerData::SetSongOption(FreePlay, "o", 0); }, "SongOption-FreePlay-o"},
      {[] { PlayerData::SetFavoriteSong(FreePlay, "s", 1); }, "favorite_song_FreePlay_s"},
      {[] { PlayerData::SetModPinnedIndex(FreePlay, 1); }, "ModPinnedIndex_FreePlay"},
      {[] { PlayerData::SetModPinStatus(FreePlay, "m", 1); }, "ModPinStatus_FreePlay_m"},
      {[] { PlayerData::SetPlayRepeatMusicType(1); }, "PlayRepeatMusicType"},
      {[] { PlayerData::SetPlayRandomMusic(1); }, "IsPlayRandomMusic"},
      {[] { PlayerData::SetNoteColor("arrow", {}, 2); },
       "NOTE-Color-B-arrow_2 NOTE-Color-G-arrow_2 NOTE-Color-R-arrow_2"},
      {[] { PlayerData::SetNoteColorSlot("arrow", 1); }, "NOTE-Color-Slot-arrow"},
      {[] { PlayerData::SetNoteColorChangingEnabled(1); }, "NOTE-Color-Changing-Enabled"},
      {[] { PlayerData::SetConvertHighScoreOldToNew(1); }, "IsConvertHighScoreOldToNew"},
      {[] { PlayerData::SetRePostStoryModeScoreToServer(1); }, "IsRePostStoryModeScoreToServer"},
      {[] { PlayerData::SetGetDataPlayerStatisticsFromPPInfo(1); }, "IsGetDataPlayerStatisticsFromPPInfo"},
      {[] { PlayerData::SetShowDialogAdjustLatencyAudio(1); }, "is-show-dialog-adjust-latency-audio"},
      {[] { GameStatic::countTotalNumberSongUnlock(); }, "total_number_song_unlock"},
      {[] { GameStatic::setLastSongsUnlock("s"); }, "last_songs_unlock"},
  };
  for (auto& [write, keys] : cases) EXPECT_EQ(Written(write), keys);
}

TEST_F(NewPlayer, HasWhatEverybodyStartsWith) {
  EXPECT_EQ(PlayerData::GetCoin(), 100);
  EXPECT_EQ(PlayerData::GetPlayerItem("energy"), -1);
  EXPECT_EQ(PlayerData::GetCustomBoostSpeedRate(), 2);
  EXPECT_EQ(PlayerData::GetCurrentGunId(), "gun-1");
  EXPECT_EQ(PlayerData::GetPlayRepeatMusicType(), 2);
  EXPECT_TRUE(PlayerData::GetSongOption(FreePlay, "any"));
  EXPECT_THAT(PlayerData::GetUnlockedFrameIds(), ElementsAre("default"));
  EXPECT_EQ(PlayerData::GetNoteColor("arrow", 0), Color(1, 1, 1));
}

TEST_F(NewPlayer, KeepsWhatWasBookedWhenTheProgramIsKilled) {
  PlayerData::SetCoin(40);
  PlayerData::SetSongUnlocked(FreePlay, "s", 1);
  preferences.Commit();  // the end of a frame
  PlayerData::SetCoin(0);
  std::filesystem::create_directory(home / "left");
  std::filesystem::copy_file(home / "preferences-1.txt", home / "left/preferences-1.txt");

  Preferences left(home / "left");
  GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 1;
  EXPECT_EQ(PlayerData::GetCoin(), 40);
  EXPECT_TRUE(PlayerData::IsSongUnlocked(FreePlay, "s"));
}

// Older versions stored the same values under other names.
TEST_F(NewPlayer, StillHasWhatOlderVersionsStored) {
  GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 3;
  struct {
    GameMode mode;
    std::string unlocked, score;
  } cases[] = {
      {FreePlay, "unlock_song_s", "high_score_s"},
      {TilesHopFreePlay, "unlock_song_-2vimmers", "high_score_-2vimmers"},
      {FreePlayShottingGame, "unlock_song_shotting-s", "high_score_shotting-s"},
      {CharacterTest, "unlock_song_ctest--s", "high_score_ctest-s"},
      {TwoVimmer, "unlock_song_s-2vimmer", "high_score_-2vimmers"},
      {StoryModeNoteUp, "unlock_song_s", "high_score_note-ups"},
      {FreePlayNoteUp, "unlock_song_s", "high_score_s"},
  };
  for (auto& [mode, unlocked, score] : cases) {
    preferences.DeleteAll();
    EXPECT_FALSE(PlayerData::IsSongUnlocked(mode, "s"));
    preferences.Set(unlocked, 1);
    preferences.Set(score, 500);
    EXPECT_TRUE(PlayerData::IsSongUnlocked(mode, "s")) << unlocked;
    EXPECT_FALSE(PlayerData::SetHighScore(mode, "s", 500)) << score;
    EXPECT_TRUE(PlayerData::SetHighScore(mode, "s", 501));
    EXPECT_EQ(PlayerData::GetHighScore(mode, "s"), 501);
  }
}

TEST_F(NewPlayer, FindsSongsOpenThatOnlyAdsWouldLock) {
  const SongEntry free{"s", SongUnlockType::BY_ADS}, priced{"s", SongUnlockType::BY_COIN};
  EXPECT_TRUE(PlayerData::IsSongUnlocked(FreePlay, "s"));
  EXPECT_TRUE(PlayerData::IsSongUnlockedForSong(FreePlay, free));
  EXPECT_TRUE(PlayerData::IsCharacterTestSongUnlocked("s", "pip"));
  EXPECT_FALSE(PlayerData::IsSongUnlockedForSong(FreePlay, priced));
  PlayerData::SetSongUnlocked(FreePlay, "s", 1);
  EXPECT_TRUE(PlayerData::IsSongUnlockedForSong(FreePlay, priced));
}

TEST_F(NewPlayer, ReplacesARatingOnlyByABetterOne) {
  auto rate = [](int rating) { return PlayerData::SetRating("s", Difficulty::easy, rating, FreePlay); };
  EXPECT_TRUE(rate(-1));  // over none
  EXPECT_TRUE(rate(2));
  EXPECT_FALSE(rate(2));
  EXPECT_FALSE(rate(1));
  EXPECT_EQ(PlayerData::GetRating("s", Difficulty::easy, FreePlay), 2);
}

TEST_F(NewPlayer, KnowsWhenAnItemWasUsed) {
  EXPECT_EQ(PlayerData::GetLastTimeUseItem("energy"), DateTime());
  const DateTime used(2026, 3, 4, std::chrono::hours(5));
  PlayerData::SetLastTimeUseItem("energy", used);
  EXPECT_EQ(PlayerData::GetLastTimeUseItem("energy"), used);
}

TEST_F(NewPlayer, ColoursEachSlotOfASkinAndSharesTheChoice) {
  PlayerData::SetNoteColor("arrow_2", {1, 0, 0}, 3);
  PlayerData::SetNoteColor("arrow_2", {0, 1, 0}, 0);
  EXPECT_EQ(PlayerData::GetNoteColor("arrow_2"), Color(0, 1, 0));
  PlayerData::SetNoteColorSlot("arrow", 3);
  EXPECT_EQ(PlayerData::GetNoteColor("arrow_2"), Color(1, 0, 0));
}

TEST_F(NewPlayer, RemembersTheSongsOpenedLast) {
  for (const char* song : {"a", "b", "c"}) GameStatic::setLastSongsUnlock(song);
  EXPECT_THAT(GameStatic::getListLastSongsUnlock(), ElementsAre("b", "c"));
  for (const char* song : {"d", "e"}) GameStatic::addSongExtra(song);
  EXPECT_EQ(GameStatic::getListSongsExtra(), "d,e");
  GameStatic::setSongInfo("d", R"({"stars": 2})");
  EXPECT_EQ(GameStatic::getSongInfo("d")["stars"].Number(), 2);
}

TEST_F(NewPlayer, NoticesANewVersionOnce) {
  EXPECT_FALSE(PlayerData::IsSameAppVersionAsLastRun());
  EXPECT_TRUE(PlayerData::IsSameAppVersionAsLastRun());
}

TEST_F(NewPlayer, IsWhoeverOwnsTheDeviceUnlessSomebodyElsePlays) {
  EXPECT_EQ(GamePlayer::CurrentPlayer().Name(), "Anonymous");
  MainStorage::SetPlayerName("Ann");
  EXPECT_EQ(GamePlayer::CurrentPlayer().Name(), "Ann");
  GamePlayer guest;
  guest.playerId = "guest";
  EXPECT_EQ(guest.Name(), "Temp Player");
  GamePlayer::SetCurrentPlayer(guest);
  EXPECT_TRUE(guest.IsMainPlayer());
  EXPECT_EQ(guest.Name(), "Ann");
  GamePlayer::SetCurrentPlayer({});
  EXPECT_FALSE(guest.IsMainPlayer());
  EXPECT_EQ(GamePlayer::CurrentPlayer().PlayerId(), GamePlayer::CachedDeviceId());
}
