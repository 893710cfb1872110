// Where players look for the songs that others share.
#include "core/values/main_storage.h"
#include "online/client/scripted_server.h"
#include "online/features/cloud_song_controller.h"
#include "online/features/cloud_song_item_controller.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

CloudSong Shared(int number, int like = 0) {
  CloudSong song;
  song.identifier = song.songId = "s" + std::to_string(number);
  song.songName = "Song " + std::to_string(number);
  song.normalUrl = "https://songs.example/chart";
  song.like = like;
  return song;
}

class SharedSongs : public ScreenTest {
 protected:
  SharedSongs() {
    Assets::AddRoot("build/content");
    CloudSongCache::Instance() = {};
    GameConfig.IS_ENABLE_ONLINE_MODE = 1;
    ApplicationServerHost::server = std::make_unique<MockApplicationServer>();
    MainStorage::SetCloudSongAboutShown();
  }
  ~SharedSongs() override {
    ApplicationServerHost::server.reset();
    for (auto* question : {"GetCloudSongs", "GetHottestCloudSongs"})
      ServerQuestion::SetFate(question, Fate::comes);
  }

  static IApplicationServer& Server() { return ApplicationServerHost::Server(); }
  void Open() {
    Scenes::Load("CloudSong");
    Play(0.5f);
  }
  void Open(CloudSongHeaderType tab) {
    World::The().ActiveScene().Get<CloudSongController>()->OnChangeCloudSongHeader(tab);
    Play(0.2f);
  }
  // Pages of ten, of so many songs; the keyword is part of their names.
  void HaveSongs(int count) {
    Server().GetCloudSongs.Answer([this, count](const GetCloudSongsRequest& request) {
      asked.push_back(request.filter.CachedKey());
      GetCloudSongsResponse answer;
      const int first = request.filter.pageIndex * request.filter.pageSize;
      for (int i = first; i < std::min(count, first + request.filter.pageSize); ++i) {
        answer.songs.push_back(Shared(i));
        answer.songs.back().songName += " " + request.filter.keyword;
      }
      return answer;
    });
  }
  static int Rows() {
    auto list = World::The().ActiveScene().InChildren<ListView>();
    list->JumpTo(10'000);
    return list->Last() + 1;
  }

  std::vector<std::string> asked;
};

}  // namespace

TEST_F(SharedSongs, FirstTellWhatTheyAre) {
  BaseStorage::DeleteKey("cloud-song-about");
  Open();
  EXPECT_TRUE(FindShown("See the songs"));
  Open();
  EXPECT_FALSE(FindShown("See the songs"));
  EXPECT_TRUE(IsTextShown("Nothing found"));
}

TEST_F(SharedSongs, ComePageByPageAndNoneIsSkipped) {
  HaveSongs(15);
  Open();
  Open(CloudSongHeaderType::All);
  EXPECT_EQ(Rows(), 11);  // and the way to more
  Play(0.2f);
  ServerQuestion::SetFate("GetCloudSongs", Fate::fails);
  Tap("More songs");
  ServerQuestion::SetFate("GetCloudSongs", Fate::never);
  Tap("More songs");
  Tap("More songs");  // it is on its way
  Open(CloudSongHeaderType::Newest);
  ServerQuestion::SetFate("GetCloudSongs", Fate::comes);
  Open(CloudSongHeaderType::All);
  Rows();
  Play(0.2f);
  Tap("More songs");
  Play(0.2f);
  EXPECT_EQ(Rows(), 15);
  EXPECT_EQ(asked, (std::vector<std::string>{"all_0_10_", "all_1_10_"})) << "the first page is known";
}

TEST_F(SharedSongs, AreSearchedByEnterAndOpenListsAtOnce) {
  HaveSongs(3);
  Server().GetHottestCloudSongs.Answer([] {
    GetHottestCloudSongsResponse answer;
    answer.songs = {Shared(1, 4), Shared(2, 9), Shared(12, 6)};
    return answer;
  });
  Open();
  auto search = World::The().ActiveScene().InChildren<InputField>();
  search->Set("söng 12");
  Play(0.2f);
  EXPECT_EQ(Rows(), 1) << "nobody has to write capitals";
  search->Set("2");
  Play(0.2f);
  EXPECT_EQ(Rows(), 2);
  EXPECT_TRUE(asked.empty());
  search->onSubmit("2");
  Play(0.2f);
  EXPECT_EQ(asked, std::vector<std::string>{"all_0_10_2"});
  search->Set("28");
  search->onSubmit("28");
  search->onSubmit("28");
  EXPECT_EQ(asked.size(), 2);
}

TEST_F(SharedSongs, AreFoundByWhatWasTypedBeforeTheyCame) {
  ThenTake<GetHottestCloudSongsResponse> take;
  Server().GetHottestCloudSongs.answer = [&](const auto& onSuccess, const Then&) { take = onSuccess; };
  Open();
  auto search = World::The().ActiveScene().InChildren<InputField>();
  search->Set("2");
  Play(0.2f);
  EXPECT_FALSE(IsTextShown("Nothing found"));
  GetHottestCloudSongsResponse answer;
  answer.songs = {Shared(1), Shared(2), Shared(12)};
  take(answer);
  Play(0.2f);
  EXPECT_EQ(Rows(), 2);
  search->Set("");
  Play(0.2f);
  EXPECT_EQ(Rows(), 3);
}

TEST_F(SharedSongs, CanBeAskedForAgainWhenTheConnectionIsBack) {
  HaveSongs(3);
  Open();
  ServerQuestion::SetFate("GetCloudSongs", Fate::fails);
  Open(CloudSongHeaderType::All);
  ServerQuestion::SetFate("GetCloudSongs", Fate::comes);
  Tap("Try again");
  Play(0.2f);
  EXPECT_EQ(Rows(), 3);
}

TEST_F(SharedSongs, KeepWhatThePlayerThinksOfThem) {
  Server().GetHottestCloudSongs.Answer([] {
    GetHottestCloudSongsResponse answer;
    answer.songs = {Shared(1, 4)};
    return answer;
  });
  int likes = 0;
  std::function<void()> answerLate;
  Server().LikeSong.answer = [&](const LikeSongRequest&, const ThenTake<LikeSongResponse>& take,
                                 const Then& onFailed) {
    if (++likes == 1) return onFailed();
    answerLate = [take] {
      LikeSongResponse answer;
      answer.like = 5;
      take(answer);
    };
  };
  Open();
  auto row = World::The().ActiveScene().InChildren<CloudSongItemController>();
  for (int tap = 0; tap < 3; ++tap) row->OnLikeButtonClicked();
  row->OnFavoriteButtonClicked();
  Open(CloudSongHeaderType::Newest);
  answerLate();
  EXPECT_EQ(likes, 2) << "again after a failure, and not while the server thinks";
  EXPECT_TRUE(MainStorage::GetLikedCloudSongs().Contains("s1"));
  EXPECT_EQ(MainStorage::GetFavoriteSongs(), std::vector<std::string>{"s1"});
}

TEST_F(SharedSongs, ThatAreGoneAreAskedForOnce) {
  int questions = 0;
  Server().GetFavoriteCloudSongs.Answer([&](const GetFavoriteCloudSongsRequest& request) {
    ++questions;
    GetFavoriteCloudSongsResponse answer;
    if (request.identifiers.back() == "s11") answer.songs = {Shared(11)};
    return answer;
  });
  for (int i = 0; i < 12; ++i) MainStorage::AddFavoriteSong("s" + std::to_string(i));
  Open();
  Open(CloudSongHeaderType::Favorite);
  EXPECT_EQ(questions, 2);
  EXPECT_TRUE(IsTextShown("Song 11"));
}

TEST_F(SharedSongs, CanBeLeftWithoutAServer) {
  HaveScene("Battle");
  GameConfig.IS_ENABLE_ONLINE_MODE = 0;
  Open();
  EXPECT_TRUE(IsTextShown("No connection"));
  Tap("Back");
  Play(2);
  EXPECT_EQ(Scenes::ActiveName(), "Battle");
}
