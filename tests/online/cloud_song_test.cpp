// A shared song on the player's device: its files, and what is remembered of it.
#include "online/client/cloud_song.h"

#include "core/new_player.h"
#include "core/values/application_storage.h"
#include "downloads.h"
#include "engine/media/media_files.h"
#include "online/client/application_server.h"
#include "online/client/cloud_resource.h"
#include "online/client/cloud_song_cache.h"
#include "online/client/public_file.h"
#include "online/client/recent_cloud_resource_cache.h"
#include "online/client/scripted_server.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

CloudSong Shared(const std::string& identifier) {
  CloudSong song;
  song.identifier = identifier;
  song.hardUrl = "https://songs.example/hard";
  song.audioUrl = "https://songs.example/a.mp3?x=1";
  return song;
}

}  // namespace

TEST(CloudSong, KeepsItsFilesInAFolderOfItsOwnOrNowhere) {
  CloudSong song = Shared("s1");
  const auto folder = DataFolder() / "cache/MusicData/s1";
  EXPECT_EQ(song.GetInstPath(), folder / "Inst.mp3");
  EXPECT_EQ(song.GetVoicesPath(), "");
  song.voiceUrl = "https://songs.example/v";
  EXPECT_EQ(song.GetVoicesPath(), folder / "Voices.ogg");
  EXPECT_EQ(song.GetChartPath(Difficulty::hard), folder / "note.hard.json");
  for (const char* identifier : {"", ".", "..", "a/b", "../.."}) {
    song.identifier = identifier;
    EXPECT_EQ(song.GetInstPath() + song.GetChartPath(Difficulty::hard), "") << identifier;
  }
}

TEST(CloudSong, TellsWhoSharesItAndHowItCanBeSung) {
  CloudSong song = Shared("s1");
  song.owner = "ann@mail.example";
  EXPECT_EQ(song.OwnerDisplayName(), "ann");
  song.songName = "Two\nlines" + std::string(1 << 20, 'W');
  EXPECT_EQ(song.DisplayName(), "Two lines" + std::string(71, 'W'));
  EXPECT_THAT(song.GetDifficulties(), ElementsAre(Difficulty::hard));
  EXPECT_FALSE(song.IsUsingCharacter());
  song.character.characterId = "7";
  EXPECT_FALSE(song.IsUsingCharacter());
  song.character.assetId = "miri";
  EXPECT_TRUE(song.IsUsingCharacter());
}

TEST(CloudSong, OwesOneAdLessForEachThatWasWatched) {
  CloudSong song;
  song.identifier = "tilt";
  song.requireAds = 2;
  AdsCloudSongWrapper watched;
  EXPECT_EQ(watched.IsRequireAds("tilt", song.requireAds), 2);
  for (int left : {1, 0, 0}) {
    watched.AddOrUpdate(song.ToAdsCloudSong());
    song.requireAds = watched.IsRequireAds("tilt", 5);
    EXPECT_EQ(song.requireAds, left);
  }
}

TEST_F(NewPlayer, SongsThatWereNotSungForLongLeaveTheDevice) {
  auto& recent = ApplicationStorage::GetRecentResourceTracker();
  for (int id = 0; id < 30; ++id) {
    CloudSong song = Shared(std::to_string(id));
    song.stage.stageId = "stage";
    WriteFile(song.GetInstPath(), "music");
    recent.RecordCloudSong(song);
  }
  recent.RecordCloudSong(Shared("0"));  // once more
  recent.RecordCloudSong(Shared("30"));
  EXPECT_TRUE(std::filesystem::exists(CloudSong::GetMusicDataFolder("0")));
  EXPECT_FALSE(std::filesystem::exists(CloudSong::GetMusicDataFolder("1")));
  EXPECT_EQ(MainStorage::GetRecentResources().stages.size(), 1);
}

TEST(CloudSongCache, GivesAMarkToAllRecordsOfASong) {
  CloudSongCache cache;
  const auto one = std::make_shared<CloudSong>(Shared("s1")), copy = std::make_shared<CloudSong>(*one);
  RequestFilter page;
  cache.AddPage(page, {});
  cache.AddPage(page, {one});
  cache.AddPage(page, {copy});  // it is listed already
  cache.AddNewest({copy});
  EXPECT_EQ(cache.GetPage(page), CloudSongs{one});
  one->like = 5;
  cache.OnLiked(*one);
  one->isFavorite = true;
  cache.OnFavoriteChanged(one);
  EXPECT_TRUE(copy->isLiked && copy->like == 5 && copy->isFavorite);
  EXPECT_EQ(cache.Favorites(), CloudSongs{one});
  one->isFavorite = false;
  cache.OnFavoriteChanged(one);
  EXPECT_TRUE(cache.Favorites().empty());
}

TEST_F(Downloads, APublicFileIsThereWholeOrNotAtAll) {
  const auto path = home / "player/song/Inst.ogg";
  auto fetch = [&](const std::string& url) { return Ask(FetchPublicFile(url, path)); };
  Offer("music", "la la");
  server.faults.Set("/music", Fault::cut);
  const auto music = server.Url() + "/music";
  for (auto& url : {music, server.Url() + "/gone", "file://" + (home / "server/music").string()}) {
    EXPECT_EQ(fetch(url), std::nullopt) << url;
    EXPECT_FALSE(std::filesystem::exists(path));
  }
  server.faults.Set("/music", Fault::page);
  EXPECT_EQ(fetch(music), std::nullopt) << "a network wants its visitors to log in";
  server.faults.Clear();
  EXPECT_EQ(fetch(music), "la la");
  const std::size_t asked = server.Asked().size();
  EXPECT_EQ(fetch(music), "la la");
  EXPECT_EQ(server.Asked().size(), asked) << "what is there is not fetched again";

  std::filesystem::remove(path);
  EXPECT_EQ(Ask(FetchPublicFile(music, path, 4)), std::nullopt) << "too large";
  EXPECT_FALSE(std::filesystem::exists(path));
}

TEST_F(Downloads, ASingerOfASharedSongIsThereOnceItsBundleIs) {
  SongCharacter singer;
  singer.characterId = "7";
  singer.assetBundleUrl = server.Url() + "/singer";
  const CloudResource resource(singer);
  GameConfig.IS_ENABLE_ONLINE_MODE = 1;
  ApplicationServerHost::server = std::make_unique<MockApplicationServer>();
  EXPECT_FALSE(resource.IsBundleCached());
  EXPECT_FALSE(Ask(resource.DownloadBundle()));
  ASSERT_TRUE(WriteFile(resource.GetLocalBundlePath(), "bundle"));
  EXPECT_TRUE(resource.IsBundleCached());
  EXPECT_TRUE(Ask(resource.DownloadBundle()));
  ApplicationServerHost::server.reset();
  GameConfig.IS_ENABLE_ONLINE_MODE = 0;
}

TEST_F(Downloads, APublicFileThatBreaksOffIsFetchedAnew) {
  const auto path = home / "player/song/file";
  const auto fetch = [&] { return Ask(FetchPublicFile(server.Url() + "/file", path)); };
  const std::string stage = BundleFile::Pack("stage", {{"maps/stage.json", R"({"name": "a stage"})"}});
  for (const std::string& whole : {ReadMediaFile("melody.ogg"), ReadMediaFile("click.mp3"), stage}) {
    const std::string half = whole.substr(0, whole.size() / 2);
    Offer("file", half);  // and the server says that this is all
    EXPECT_EQ(fetch(), std::nullopt);
    EXPECT_FALSE(std::filesystem::exists(path));
    Offer("file", whole);
    WriteFile(path, half);  // as earlier versions have kept it
    EXPECT_TRUE(fetch() == whole);
    EXPECT_TRUE(ReadFile(path) == whole);
    std::filesystem::remove(path);
  }
}
