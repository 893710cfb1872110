#include <fmt/format.h>

#include "core/servers/application_client.h"
#include "downloads.h"
#include "engine/media/pictures.h"
#include "online/client/player_info_controller.h"

using namespace quorvel;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

GetPlayerPPLeaderboardResponse SongsOfBefore() {
  GetPlayerPPLeaderboardResponse answer;
  for (auto [song, pp] : {std::pair("rope", 70), {"fog", 90}}) {
    auto& row = answer.board.emplace_back();
    row.playerId = LeaderboardSongPP::KeyOf(song, Difficulty::hard, 100, 1);
    row.score = float(pp);
  }
  return answer;
}

GetPlayerInfoResponse Profile() {
  using enum PlayerInfoRowType;
  GetPlayerInfoResponse answer;
  answer.board = {{FavoriteCharacterBF, 3, "pip"}, {FavoriteCharacterBF, 8, "volta"}, {TotalPP, 900}};
  return answer;
}

class PlayerInfo : public NewPlayer {
 protected:
  PlayerInfo() {
    auto& info = ApplicationClient::PlayerInfoClient();
    info.GetPlayerInfo.Answer([](auto&) { return Profile(); });
    info.PostPlayerInfo.answer = [this](auto& row, auto& onSuccess, auto& onFailed) {
      posted.push_back(fmt::format("{} {}", row.userKey, row.value));
      arePostsTaken ? onSuccess({}) : onFailed();
    };
  }
  ~PlayerInfo() override { ApplicationClient::Forget(); }
  void OpenMenu(bool isNewRun) {
    if (isNewRun) {
      world.reset();
      world.emplace();
    }
    PlayerInfoController::Instance().CheckAndUpdatePlayerInfoCloud("table");
  }

  std::optional<World> world;
  std::vector<std::string> posted;
  bool arePostsTaken = false;
};

}  // namespace

TEST_F(PlayerInfo, IsToldOnceInEachRunUntilItHasArrived) {
  PlayerPPSystem::SaveSongPP("table", "salt", 40);
  PlayerPPSystem::SaveSongPP("table", "fog", 100);
  for (auto song : {"salt", "fog", "dusk", "dusk", "salt"}) PlayerInfoController::CountTimePlaySong(song);
  const auto all = ElementsAre("TotalPP_ 140", "MaxPPOfSong_fog 100", "FavoriteSong_salt 2");

  OpenMenu(true);
  OpenMenu(false);
  EXPECT_THAT(posted, all);
  for (bool hasArrived : {false, true}) {
    posted.clear();
    arePostsTaken = true;
    OpenMenu(true);
    if (hasArrived)
      EXPECT_THAT(posted, IsEmpty());
    else
      EXPECT_THAT(posted, all);
  }
  EXPECT_EQ(PlayerData::GetBFSelectCount(), 8);
  EXPECT_EQ(PlayerData::GetGFSelectCount(), 0);
}

TEST_F(PlayerInfo, TakesOverOlderPointsOnceAndNeverForLess) {
  PlayerPPSystem::SaveSongPP("table", "rope", 80);
  for (int time : {1, 2}) PlayerInfoController::CountTimePlaySong("rope"), (void)time;
  OpenMenu(true);
  EXPECT_FALSE(PlayerData::IsGetDataPlayerStatisticsFromPPInfo()) << "nobody has answered";
  ApplicationClient::LeaderboardClient().GetPlayerPPLeaderboard.Answer([](auto&) { return SongsOfBefore(); });
  OpenMenu(false);
  EXPECT_TRUE(PlayerData::IsGetDataPlayerStatisticsFromPPInfo());
  EXPECT_EQ(PlayerPPSystem::GetTotalPP("table"), 80 + 90);
  EXPECT_EQ(PlayerInfoController::GetSongPlayMost()->pp, 2);
  EXPECT_EQ(PlayerInfoController::GetNumTimePlaySongData().listPlayerPP.size(), 2);
}

TEST_F(PlayerInfo, HasAPictureOfItsOwnOnlyWhereThatCanLie) {
  world.emplace();
  auto shows = [&](const std::string& id) {
    Image& image = Object::Make("Avatar").Add<Image>();
    PlayerInfoController::GetAvatarIcon(id, image);
    for (int frames = 0; frames < 300 && !image.picture; ++frames) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      world->Frame(0.02f);
    }
    return bool(image.picture);
  };
  const std::string jpeg = EncodeJpeg(Bitmap(8, 8));
  WriteFile(home / "custom_avatars/custom-1.jpeg", jpeg);
  WriteFile(home / "custom_avatars/custom-2.jpeg", "no picture");
  WriteFile(home / "mine.jpeg", jpeg);
  EXPECT_TRUE(shows("custom-1"));
  EXPECT_FALSE(shows("custom-2"));
  EXPECT_FALSE(shows("custom/../../mine"));
}

TEST_F(Downloads, APictureOfAPlayerIsFetchedOnce) {
  Offer("avatars/custom-7.jpeg", EncodeJpeg(Bitmap(8, 8)));
  GameConfig.USER_CONTENT_URL = server.Url();
  for (int time = 0; time < 2; ++time) {
    Image& image = Object::Make("Avatar").Add<Image>();
    PlayerInfoController::GetAvatarIcon("custom-7", image);
    for (int frames = 0; frames < 5000 && !image.picture; ++frames) Frame();
    EXPECT_TRUE(image.picture);
  }
  EXPECT_EQ(server.Asked().size(), 1);
}
