#include "core/modes.h"
#include "core/values/application_storage.h"
#include "core/values/backup_data.h"
#include "new_player.h"

using namespace quorvel;
using namespace std::chrono_literals;
using testing::ElementsAre;

TEST_F(NewPlayer, KeepsSectionsUnderTheKeysOfOlderInstalls) {
  const auto event = MainStorage::EventId.Answer([] { return "regatta"; });
  const WriteCase cases[] = {
      {[] { MainStorage::SetPlayerName("Ann"); }, "PlayerNameKey"},
      {[] { MainStorage::SetPlayerAvatarId("a"); }, "PlayerAvatarIdKey"},
      {[] { MainStorage::SetCustomGamePause("p"); }, "CustomGamePauseKey"},
      {[] { MainStorage::SetContinuousComboEffect(0); }, "IsContinuosComboEffectKey"},
      {[] { MainStorage::SetEnableMechanism(0); }, "IsEnableMechanismKey"},
      {[] { MainStorage::SetCurrentWeekUnlock(3); }, "regattacurrent-week-unlock"},
      {[] { MainStorage::SetCurrentWeekUnlockNoteUp(3); }, "current-week-unlock_regattanote-up"},
      {[] { MainStorage::AddFavoriteSong("s"); }, "favorite-songs"},
      {[] { MainStorage::SetWatchedCloudSongs({}); }, "watched-cloud-songs"},
      {[] { MainStorage::SetLikedCloudSongs({}); }, "liked-cloud-songs"},
      {[] { MainStorage::SetDislikedCloudSongs({}); }, "disliked-cloud-songs"},
      {[] { MainStorage::SetCloudSongAboutShown(); }, "cloud-song-about"},
      {[] { MainStorage::SetCloudCharacterSelected(); }, "selected-cloud-character"},
      {[] { MainStorage::SetEventSongPlayed("s"); }, "played_song_event_s"},
      {[] { MainStorage::SetSelectedCloudSongCharacter({}); }, "SelectedCloudSongKey"},
      {[] { MainStorage::SetRecentResources({}); }, "RecentResourceCollectionKey"},
      {[] { MainStorage::SetCachedSongDataTime({}); }, "CachedSongDataKey"},
      {[] { MainStorage::SetCachedSongDataAdsTime({}); }, "CachedSongDataAdsKey"},
      {[] { MainStorage::SetSongAssetTime("s", {}); }, "SongAssetKey_s"},
      {[] { MainStorage::SaveAbandonedGame("g", 10, "s"); },
       "AbandonedGameCrownPenaltyKey AbandonedGameIdKey AbandonedGameSongIdKey"},
      {[] { MainStorage::GetBackupDataId(); }, "GetBackupDataIdKey"},
      {[] { AchievementStorage::IncreaseCounter("a"); }, "AchievementCounterKey_a"},
      {[] { AchievementStorage::MarkCollected("a"); }, "AchievementStorage_Collected_a"},
      {[] { AchievementStorage::AddWeekSong("a", 2, "s"); }, "NoMissedSongsInWeekKey_2_a"},
      {[] { ChallengeStorage::SetPassed("c", "a"); }, "ChallengeStorage_GetOver_c_a"},
      {[] { ChallengeStorage::SetPassedByAds("c", "a"); }, "ChallengeStorage_GetOverByAds_c_a"},
      {[] { ChallengeStorage::UnlockAllChallenges(); }, "UnlockAllChallengeKey"},
      {[] { LoginRewardStorage::IncreaseReceivedCount(); }, "ReceivedLoginRewardKey"},
      {[] { CachedAssetStorage::SetCachedTime({}, "https://a.example/b_1.png"); },
       "CachedAssetDataKey/httpsa.exampleb_1.png"},
      {[] { HardModeStorage::SetUnlocked("s", 1); }, "s-hard-mode-unlock"},
      {[] { GameIntroWatchedStore::SetIntroShown("film", 1); }, "gameintro-film"},
  };
  for (auto& [write, keys] : cases) EXPECT_EQ(Written(write), keys);
}

TEST_F(NewPlayer, TakesAFavouriteAwayWhollyAndNothingElse) {
  preferences.Set("favorite-songs", ",a,ab,a");
  EXPECT_THAT(MainStorage::GetFavoriteSongs(), ElementsAre("a", "ab"));
  MainStorage::RemoveFavoriteSong("a");
  MainStorage::AddFavoriteSong("c");
  EXPECT_THAT(MainStorage::GetFavoriteSongs(), ElementsAre("ab", "c"));
}

TEST_F(NewPlayer, HasMechanismsInTheStoryWhateverIsSet) {
  MainStorage::SetEnableMechanism(0);
  EXPECT_FALSE(MainStorage::IsEnableMechanism());
  const auto mode = MainStorage::Mode.Answer([] { return GameMode::StoryMode; });
  EXPECT_TRUE(MainStorage::IsEnableMechanism());
}

TEST_F(NewPlayer, FetchesAgainWhatIsTooOld) {
  EXPECT_TRUE(MainStorage::IsCachedSongDataExpired());
  EXPECT_FALSE(MainStorage::IsSongAssetExpired("s"));
  EXPECT_TRUE(CachedAssetStorage::IsExpired("address", 24));
  setenv("TZ", "Tokyo-9", 1);
  tzset();
  for (auto [age, isExpired] : {std::pair(11h, false), {13h, true}, {-13h, true}}) {  // a clock was wrong
    MainStorage::SetCachedSongDataTime(DateTime::Now() - age);
    CachedAssetStorage::SetCachedTime(DateTime::UtcNow() - age, "address");
    EXPECT_EQ(MainStorage::IsCachedSongDataExpired(), isExpired);
    EXPECT_EQ(CachedAssetStorage::IsExpired("address"), isExpired);
    EXPECT_FALSE(CachedAssetStorage::IsExpired("address", 24));
  }
  unsetenv("TZ");
  tzset();
  preferences.Set("CachedSongDataKey", "yesterday");
  EXPECT_TRUE(MainStorage::IsCachedSongDataExpired());
}

TEST_F(NewPlayer, PutsADamagedRecordAsideAndGoesOn) {
  preferences.Set("liked-cloud-songs", "{\"songs\": [{\"iden");
  LogCapture log;
  EXPECT_TRUE(MainStorage::GetLikedCloudSongs().songs.empty());
  EXPECT_TRUE(log.Has("liked-cloud-songs"));
  EXPECT_EQ(preferences.GetText("liked-cloud-songs.damaged"), "{\"songs\": [{\"iden");
}

TEST_F(NewPlayer, SingsSharedSongsWithTheChosenCharacter) {
  EXPECT_TRUE(MainStorage::GetSelectedCloudSongCharacter().IsDefault());
  SongCharacter pip;
  pip.characterId = "pip";
  pip.name = "Pip";
  MainStorage::SetSelectedCloudSongCharacter(pip);
  EXPECT_EQ(preferences.GetText("SelectedCloudSongKey"),
            R"({"assetId":"","avatarUrl":"","name":"Pip","assetBundleUrl":"","characterId":"pip"})");
  EXPECT_EQ(MainStorage::GetSelectedCloudSongCharacter().Id(), "pip");
}

TEST_F(NewPlayer, TellsWhenAnAchievementIsCollected) {
  std::vector<std::string> told;
  const auto listener = AchievementStorage::Collected.Answer([&](auto& id) { told.push_back(id); });
  AchievementStorage::MarkCollected("a");
  EXPECT_TRUE(AchievementStorage::IsCollected("a"));
  EXPECT_THAT(told, ElementsAre("a"));
}

TEST_F(NewPlayer, TakesProgressIntoABackupAndBack) {
  PlayerData::SetCoin(70);
  PlayerData::SetHighScore(GameMode::Food, "t", 12);
  PlayerData::SetWeekComplete(GameMode::StoryMode, "quay", 1);
  PlayerData::SetBoostItemCount(BoostType::Speed, 2);
  PlayerData::SetCharacterUnlocked("a-new-kind-of-look-", "neon", 1);
  PlayerData::SetNoteColor("neon", Color(0.1f, 0.25f, 1), 0);
  preferences.Set("high_score_s", 500);  // of an older version
  PlayerData::SetGachaItemCount("lantern-ticket", 4);
  PlayerData::SetNumTimeGetMoreCoinByAdsInDay(3);
  preferences.Set("last-time-login", "2027-01-31");
  PlayerData::SetLoginDay("winter", 5);
  PlayerData::SetLoginBonusRewardClaimed("winter", 4, 1);
  PlayerData::SetEventRewardReceived("regatta", "lamp", 1);
  PlayerData::SetEventRewardClaimed("regatta", 1);
  PlayerData::SetRating("s", Difficulty::hard, 3, GameMode::FreePlay);
  PlayerData::SetWeaponUnlocked("gun-3", 1);
  MainStorage::SetEventSongPrizes("regatta-1", 2);
  AchievementStorage::IncreaseCounter("a");
  AchievementStorage::MarkCollected("a");
  ChallengeStorage::SetPassed("c", "a");
  LoginRewardStorage::IncreaseReceivedCount();
  MainStorage::SetCurrentWeekUnlockNoteUp(3);
  MainStorage::SetPlayerName("Ann");
  const auto progress = preferences.All();
  PlayerData::SetCountryCode("DE");  // stays here

  const auto backup = BackupData::OfAllProgress();
  for (auto& entry : backup) entry.DeleteLocal();
  for (auto got : {"last-time-login", "login-bonus-claimed-reward-winter-4", "EventRewardClaimed-regatta",
                   "AchievementStorage_Collected_a", "country_code"})
    EXPECT_TRUE(preferences.Has(got)) << got;
  for (auto moved : {"PlayerCoin", "high_score_s", "PlayerNameKey", "gachaItem_lantern-ticket"})
    EXPECT_FALSE(preferences.Has(moved)) << moved;
  preferences.DeleteAll();
  for (auto& entry : backup) entry.Restore();
  EXPECT_EQ(preferences.All(), progress);
}

TEST_F(NewPlayer, LosesNothingWhenProgressComesBackToADeviceThatHasSome) {
  struct {
    std::string key;
    Preferences::Value here;
    std::string brought;
    Preferences::Value left;
  } cases[] = {{"PlayerCoin", 110, "5000", 5000},
               {"PlayerCoin", 7000, "5000", 7000},
               {"PlayerGem", 3, "-2000000000", 3},
               {"last-time-login", "2027-01-05", "2027-01-02", "2027-01-05"},
               {"favorite-songs", "tilt,tide", "tide,anchor", "tilt,tide,anchor"},
               {"PlayerNameKey", "Bob", "Ann", "Ann"}};
  for (auto& [key, here, brought, left] : cases) {
    preferences.Set(key, here);
    BackupData entry;
    entry.key = key;
    entry.data = brought;
    entry.typeCode = here.index() == 0 ? TypeCode::Int32 : TypeCode::Text;
    entry.Restore();
    EXPECT_EQ(preferences.All().at(key), left) << key;
  }
}

TEST_F(NewPlayer, GetsProgressBackBesideWhatWasEarnedSince) {
  struct {
    std::string key;
    Preferences::Value here;
    std::string brought;
    Preferences::Value left;
  } cases[] = {{"PlayerCoin", 110, "5000", 5110},
               {"PlayerGem", 3, "-2000000000", 3},
               {"gachaItem_pier-token", 2'000'000'000, "2000000000", 2'147'483'647},
               {"high_score_s", 500, "400", 500}};
  for (auto& [key, here, brought, left] : cases) {
    preferences.Set(key, here);
    BackupData entry;
    entry.key = key;
    entry.data = brought;
    entry.typeCode = TypeCode::Int32;
    entry.ComeBack();
    EXPECT_EQ(preferences.All().at(key), left) << key;
  }
}

TEST_F(NewPlayer, ReadsBackupsOfEveryDeviceAndLetsThemChangeNothingElse) {
  struct {
    int typeCode;
    std::string text;
    Preferences::Value value;
  } cases[] = {{TypeCode::Int32, "12", 12},  {TypeCode::Int32, "-12", 0.f},    {TypeCode::Int16, "7", 7},
               {TypeCode::Int64, "many", 0}, {TypeCode::Float, "0.25", 0.25f}, {TypeCode::Text, "12", "12"},
               {TypeCode::Float, "", 0.f},   {TypeCode::Float, "nan", 0.f}};
  for (auto& [typeCode, text, value] : cases) {
    preferences.Set("num_Speed", 0.f);
    for (std::string key : {"num_Speed", "DeviceIdKey"}) {
      BackupData entry;
      entry.key = key;
      entry.data = text;
      entry.typeCode = typeCode;
      entry.Restore();
    }
    EXPECT_EQ(preferences.All().at("num_Speed"), value) << text;
  }
  EXPECT_FALSE(preferences.Has("DeviceIdKey"));
}
