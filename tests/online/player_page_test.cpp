#include <fmt/format.h>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/servers/application_client.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "economy/wallet.h"
#include "engine/media/pictures.h"
#include "online/client/player_info_controller.h"
#include "online/features/leaderboard_controller.h"
#include "online/features/player_avatars.h"
#include "online/features/player_name_popup.h"
#include "online/features/player_statistics_canvas_manager.h"
#include "online/features/select_player_avatar_popup.h"
#include "ui/screen_test.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

Routine TellFault(std::filesystem::path picture, std::shared_ptr<std::string> fault) {
  *fault = co_await PlayerAvatars::Upload(picture);
}

// Ten songs, each with a face of its own.
class PlayerPage : public ScreenTest {
 protected:
  PlayerPage() {
    for (int i = 0; i < 10; ++i)
      WriteFile(home / "faces" / fmt::format("{}.png", i), EncodePng(Bitmap(8, 8)));
    Assets::Reset();
    Assets::AddRoot(home);
    Assets::AddRoot("assets");
    auto catalogue = std::make_shared<SongData>();
    for (int i = 0; i < 10; ++i) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = fmt::format("s{}", i);
      song.songName = fmt::format("Song {}", i);
      song.myCharacterIcon.name = fmt::format("faces/{}", i);
    }
    world.Kept().Add<LevelController>().PrepareListSong(catalogue);
  }
  ~PlayerPage() override { ApplicationClient::Forget(); }
  void Type(const std::string& text) {
    Input::The().Feed({.kind = InputEvent::text, .name = text});
    Frame();
  }
  std::string Upload(const UploadAvatarResponse& answer) {
    ApplicationClient::PlayerInfoClient().UploadAvatar.Answer([&](auto& request) {
      EXPECT_EQ(request.picture.width, 256);
      sent.push_back(request.fileName.substr(request.fileName.find("_avatar_")));
      return answer;
    });
    auto fault = std::make_shared<std::string>("never");
    world.Kept().Get<LevelController>()->Run(TellFault(home / "faces/1.png", fault));
    Play(0.2f);
    return *fault;
  }
  std::vector<std::string> sent;
};

}  // namespace

TEST_F(PlayerPage, ANameHasFourToFifteenLettersThatEveryBoardCanShow) {
  struct Case {
    std::string typed, kept;
  };
  for (auto& [typed, kept] : {Case{"Ann", "Anonymous"},
                              {"    ", "Anonymous"},
                              {" Ann ", "Anonymous"},
                              {"A#n_n|a 7!", "Anna 7"},
                              {" Lou  ", "Anna 7"},
                              {"Abcdefghijklmnopqrst", "Abcdefghijklmno"}}) {
    std::string heard;
    int closed = 0;
    PlayerNamePopup::Open([&] { ++closed; });
    const auto popup = Screens::Open<PlayerNamePopup>("player-name");
    PlayerNamePopup::ChangePlayerNameEvent.Add(*popup, [&](const std::string& name) { heard = name; });
    Play(0.5f);
    popup->Owner().InChildren<InputField>()->Set("", false);
    Type(typed);
    Tap("Save");
    EXPECT_EQ(MainStorage::GetPlayerName(), kept) << typed;
    EXPECT_EQ(closed, heard == kept) << typed;
    if (!closed) popup->Close();
    Play(0.5f);
    EXPECT_EQ(closed, 1) << typed;
  }
}

TEST_F(PlayerPage, ANameLosesItsAccentsAndNothingElseUntold) {
  const auto field = Screens::Open("player-name")->Owner().InChildren<InputField>();
  Play(0.5f);
  const std::string fits = Translated("4 to 15 letters");
  Type("Jörg Su\u0308ß");
  EXPECT_EQ(field->Text(), "Jorg Suss");
  EXPECT_FALSE(IsTextShown(fits));
  Type("я");
  EXPECT_TRUE(IsTextShown(fits)) << "no board has this letter";
  Play(3);
  EXPECT_FALSE(IsTextShown(fits));
  Type(" the 2nd");
  EXPECT_EQ(field->Text(), "Jorg Suss the 2");
  EXPECT_TRUE(IsTextShown(fits)) << "it is too long";
}

TEST_F(PlayerPage, TheRowOfAFaceSetsItsPrice) {
  std::vector<std::string> prices;
  for (auto& face : PlayerAvatars::All())
    prices.push_back(fmt::format("{}:{}", int(face.unlockType), face.price));
  EXPECT_THAT(prices,
              ElementsAre("1:0", "1:0", "1:0", "1:0", "2:300", "2:300", "2:300", "2:300", "3:1", "3:1"));
  ASSERT_EQ(PlayerAvatars::Find("sóng 7").size(), 1u);
  EXPECT_EQ(PlayerAvatars::Find("sóng 7")[0].price, 300);
  EXPECT_TRUE(PlayerAvatars::Find("nobody").empty());
  Song another = LevelController::ins->songData->listSong.back();
  another.songName = "Encore";
  LevelController::ins->songData->listSong.push_back(another);
  EXPECT_EQ(PlayerAvatars::Find("encore").size(), 1u) << "by each song of a singer";
}

TEST_F(PlayerPage, AFaceIsPaidOnceAndThenThePlayers) {
  auto choose = [this](const std::string& face) {
    const auto popup = Screens::Open<SelectPlayerAvatarPopup>("player-avatar");
    Play(0.3f);
    Tap(face);
    const bool isOpen = popup && popup->IsOpen();
    if (isOpen) popup->Close();
    Play(0.5f);
    return isOpen;
  };
  Wallet::Pay({Currency::coin, Wallet::Has(Currency::coin)}, "test", [] { return true; });
  Wallet::Earn({Currency::coin, 599}, "test");
  EXPECT_FALSE(choose("faces/4"));
  EXPECT_EQ(PlayerAvatars::Current(), "faces/4");
  EXPECT_EQ(PlayerAvatars::Number(), 4) << "for foes";
  EXPECT_TRUE(choose("faces/5")) << "there is too little left";
  EXPECT_EQ(PlayerAvatars::Current(), "faces/4");
  EXPECT_FALSE(choose("faces/4"));
  EXPECT_EQ(Wallet::Has(Currency::coin), 299);
}

TEST_F(PlayerPage, APictureOfOnesOwnCountsOnceAServerHasIt) {
  UploadAvatarResponse answer;
  for (auto [isTaken, id] : {std::pair{false, "custom-1"}, {true, "custom/../1"}, {true, "faces/2"}}) {
    answer.success = isTaken;
    answer.avatarId = id;
    EXPECT_NE(Upload(answer), "") << id;
    EXPECT_EQ(MainStorage::GetPlayerAvatarId(), "") << id;
  }
  answer.avatarId = "custom-1";
  EXPECT_EQ(Upload(answer), "");
  EXPECT_EQ(MainStorage::GetPlayerAvatarId(), "custom-1");
  EXPECT_THAT(sent, ElementsAre("_avatar_0.jpg", "_avatar_1.jpg", "_avatar_2.jpg", "_avatar_3.jpg"));
  EXPECT_THAT(PlayerAvatars::Owned(), ElementsAre("faces/0", "custom-1"))
      << "and the first face can be chosen again";
}

TEST_F(PlayerPage, ANewPictureShowsAtOnceOnAnOpenBoard) {
  GameConfig.IS_CALL_API_REQUEST = 1;
  MainStorage::SetPlayerName("Hannah");
  ApplicationClient::LeaderboardClient().GetSongLeaderboard.Answer([](auto&) {
    GetSongLeaderboardResponse answer;
    answer.board.emplace_back().playerId = LeaderboardPlayer::KeyOfCurrentPlayer();
    return answer;
  });
  const auto board = Screens::Open("song-leaderboard", "s1");
  Play(0.2f);
  PlayerAvatars::Use("faces/3");
  Play(0.2f);
  const auto row = board->Owner().InChildren<LeaderboardItemController>();
  EXPECT_EQ(row->Owner().Find("Avatar/Picture")->Get<Image>()->picture, Assets::Load<Picture>("faces/3"));
}

TEST_F(PlayerPage, StatisticsAreTheBestOfEachKind) {
  using enum PlayerInfoRowType;
  const PlayerStatisticsData data({{FavoriteSong, 3, "s1"},
                                   {FavoriteSong, 5, "s2"},
                                   {MaxPPOfSong, 7, "of_later"},
                                   {TotalPP, 90},
                                   {FavoriteCharacterBF, 2, "volta"},
                                   {FavoriteCharacterBF, 1, "hush"}});
  EXPECT_EQ(data.totalPP, 90);
  EXPECT_EQ(data.favoriteSongName, "Song 2");
  EXPECT_EQ(data.maxPPSongName, "of_later");
  EXPECT_EQ(data.favoriteBFId, "volta");
  EXPECT_EQ(PlayerStatisticsData({}).favoriteSongName, "???");
}

TEST_F(PlayerPage, ShowsOnesOwnWithoutAServerAndNothingOfThePlayerBefore) {
  PlayerInfoController::CountTimePlaySong("s3");
  PlayerStatisticsCanvasManager::Open("", "Ann", "", "");
  Play(0.2f);
  EXPECT_TRUE(IsTextShown("Song 3"));

  GameConfig.IS_CALL_API_REQUEST = 1;
  std::vector<ThenTake<GetPlayerInfoResponse>> asked;
  ApplicationClient::PlayerInfoClient().GetPlayerInfo.answer = [&](auto&, auto& take, auto&) {
    asked.push_back(take);
  };
  PlayerStatisticsCanvasManager::Open("1_Lou", "Lou", "", "");
  EXPECT_FALSE(IsTextShown("Song 3"));
  PlayerStatisticsCanvasManager::Open("2_Max", "Max", "", "");
  ASSERT_EQ(asked.size(), 2u);
  auto answer = [&](std::size_t which, const char* song) {
    GetPlayerInfoResponse response;
    response.board = {{PlayerInfoRowType::FavoriteSong, 4, song}};
    asked[which](response);
    Play(0.2f);
  };
  answer(1, "s2");
  answer(0, "s1");
  EXPECT_TRUE(IsTextShown("Song 2"));
}
