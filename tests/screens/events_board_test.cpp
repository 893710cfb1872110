/*
 * Tests the daily login gift on the events board against a mock server. The fixture turns the
 * online mode on, empties the purse and sets the clock to an evening in January 2027; from there
 * tests move the clock with ItIs, open the board afresh with Open and take the gift with Claim.
 * Some tests swap the server's CheatCoin answer to make it fail or come late, and then compare the
 * coins with the count of gifts received.
 */
#include "core/time/game_time_manager.h"
#include "core/values/feature_storages.h"
#include "online/client/application_server.h"
#include "online/client/login_event.h"
#include "screens/events/game_event_controller.h"
#include "ui/screen_test.h"

using namespace quorvel;
using namespace std::chrono_literals;

namespace {

class EventsBoard : public ScreenTest {
 protected:
  EventsBoard() {
    GameConfig.IS_ENABLE_ONLINE_MODE = 1;
    ApplicationServerHost::server = std::make_unique<MockApplicationServer>();
    PlayerData::SetCoin(0);
    ItIs({2027, 1, 29, 20h});
  }
  // The server sits in a static member, so it would outlive the fixture if it were not dropped
  // here.
  ~EventsBoard() override { ApplicationServerHost::server.reset(); }

  static void ItIs(DateTime now) { GameTimeManager::Instance().Initialize(now); }
  void Open() {
    if (board) board->Close();
    Play(0.5f);
    board = Screens::Open<GameEventController>("events");
    Play(1);
  }
  // False: there is nothing to claim.
  bool Claim() {
    if (!FindShown("Collect")) return false;
    Tap("Collect");
    Play(1);
    if (FindShown("Continue")) Tap("Continue");
    Play(1);
    return true;
  }

  Ref<GameEventController> board;
};

}  // namespace

TEST_F(EventsBoard, GivesMoreOnEachOfSevenDaysHoweverManyLieBetween) {
  // The coins are running totals. The seven gifts are 50, 100, 150, 200, 250, 300 and 350, which
  // makes 1400. The days missed between 30 January and 4 February break nothing: the next gift is
  // simply the third, from 150 to 300.
  const struct {
    DateTime now;
    int coins;  // that the player has in the evening
  } visits[] = {
      {{2027, 1, 29, 20h}, 50}, {{2027, 1, 29, 23h + 59min}, 50},
      {{2027, 1, 30}, 150},     {{2027, 2, 4, 8h}, 300},
      {{2027, 2, 5, 7h}, 500},  {{2027, 2, 4, 9h}, 500},  // the clock was ahead, and is right again
      {{2027, 2, 5, 8h}, 500},  {{2027, 2, 6}, 750},      // that day has already given
      {{2027, 2, 7}, 1050},     {{2027, 2, 8}, 1400},
      {{2027, 2, 9}, 1400},
  };
  for (auto& [now, coins] : visits) {
    ItIs(now);
    Open();
    Claim();
    EXPECT_FALSE(Claim()) << "twice on one day";
    EXPECT_EQ(PlayerData::GetCoin(), coins) << now.Text("yyyy-MM-dd HH:mm");
  }
  // After the seventh gift the row is over, so the card may not promise another one.
  EXPECT_FALSE(LoginEventModel::CanBeCollected());
  EXPECT_FALSE(FindShown("Collected. More tomorrow!"));
}

TEST_F(EventsBoard, ChangesItsCardAtMidnight) {
  Open();
  Claim();
  EXPECT_TRUE(IsTextShown("Collected. More tomorrow!"));
  // The board stays open while the day changes. The count of cards at the end shows that the old
  // card was replaced and not joined by a second.
  ItIs({2027, 1, 30, 1s});
  Play(1);
  EXPECT_TRUE(Claim());
  EXPECT_EQ(PlayerData::GetCoin(), 150);
  EXPECT_EQ(board->Owner().AllInChildren<ConsecutiveLoginEventItemController>(true).size(), 1u);
}

TEST_F(EventsBoard, LosesNothingToAServerThatFails) {
  auto& asked = ApplicationServerHost::server->CheatCoin;
  const auto usual = asked.answer;
  asked.answer = [](auto&, auto, auto onFailed) { onFailed(); };
  Open();
  Tap("Collect");
  Play(1);
  EXPECT_TRUE(IsTextShown("No connection"));
  // A gift is counted only after the server has agreed, so a failure leaves the same one to be
  // tried again.
  EXPECT_EQ(LoginRewardStorage::GetReceivedCount(), 0);

  GameConfig.IS_ENABLE_ONLINE_MODE = 0;  // now there is no server at all
  Tap("Try again");
  Play(1);
  EXPECT_TRUE(IsTextShown("No connection"));

  GameConfig.IS_ENABLE_ONLINE_MODE = 1;
  asked.answer = usual;
  Tap("Try again");
  Play(1);
  EXPECT_EQ(PlayerData::GetCoin(), 50);
  EXPECT_EQ(LoginRewardStorage::GetReceivedCount(), 1);
}

// The player closes the board, opens it again and taps once more, while the server thinks.
TEST_F(EventsBoard, BooksALateAnswerOnceThoughNobodyLooks) {
  auto& asked = ApplicationServerHost::server->CheatCoin;
  const auto usual = asked.answer;
  std::vector<std::function<void()>> late;
  asked.answer = [&](auto& request, auto onSuccess, auto onFailed) {
    // The lambda copies the request and both callbacks, because it runs long after the call that
    // brought them has returned.
    late.push_back([=] { usual(request, onSuccess, onFailed); });
  };
  for (int visit = 0; visit < 2; ++visit) {
    Open();
    Tap("Collect");
    Play(1);
  }
  // Two taps on two openings of the board make one request, since the first is still unanswered at
  // the second tap.
  ASSERT_EQ(late.size(), 1u);
  late.front()();
  Play(1);
  EXPECT_EQ(PlayerData::GetCoin(), 50);
  Open();
  EXPECT_FALSE(FindShown("Collect"));

  // This request leaves on 30 January and is answered on the 31st. It has to be booked for the day
  // of the tap, or the gift of the 31st would be lost.
  ItIs({2027, 1, 30, 1s});
  Open();
  Tap("Collect");
  ItIs({2027, 1, 31, 1s});
  late.back()();
  Open();
  EXPECT_TRUE(FindShown("Collect")) << "it was the gift of the day before";
}

TEST_F(EventsBoard, OffersNoGiftThatNobodyCouldGive) {
  // Without the online mode a claim could not succeed, so the card offers none although a gift is
  // due.
  GameConfig.IS_ENABLE_ONLINE_MODE = 0;
  Open();
  EXPECT_FALSE(FindShown("Collect"));
  EXPECT_TRUE(IsTextShown("The town is asleep. Look in again tomorrow!"));
}
