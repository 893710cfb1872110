// Battles in the game's own scene, against bots and against somebody whose device tells things early, late,
// twice, never and wrongly. Whichever way each of them ends, it is booked once.
#include "battle/fight/battle_commands.h"
#include "battle/fight/battle_game_controller.h"
#include "battle/lobby/battle_result.h"
#include "engine/driver/script.h"
#include "engine/widgets/rect_transform.h"
#include "online/client/scripted_server.h"
#include "online/client/server_commands.h"
#include "play/health_bar.h"
#include "play/hits.h"
#include "play/seeking.h"
#include "played_song.h"
#include "stage/music_controller.h"
#include "ui/scenes/screens.h"
#include "ui/ui_commands.h"

using namespace quorvel;

namespace {

class Battles : public PlayedSong {
 protected:
  void SetUp() override {
    PlayedSong::SetUp();
    if (IsSkipped()) return;
    AddServerCommands();
    AddBattleCommands();
    Say("company");
    PlayerData::SetCoin(5);
  }
  void TearDown() override {
    ApplicationServerHost::server.reset();
    for (auto* question : {"SendReadyToStartGame", "LoseSong"})
      ServerQuestion::SetFate(question, Fate::comes);
    GameConfig.AUTO_PLAY = false;
    PlayedSong::TearDown();
  }

  static void Say(const std::string& line) { ASSERT_TRUE(Console::Run(line)) << line; }
  void Wait(float seconds) {
    for (int frame = 0; frame < int(seconds * 60); ++frame) engine->NextFrame();
  }
  bool WaitFor(const std::function<bool()>& condition, float patience = 30) {
    for (int frame = 0; frame < int(patience * 60) && !condition(); ++frame) engine->NextFrame();
    return condition();
  }
  static BattleGameController* Game() {
    return dynamic_cast<BattleGameController*>(GameController::THIS.Get());
  }

  void Begin(const std::string& against) {
    Say("battle salt-and-sparks normal " + against);
    ASSERT_TRUE(WaitFor([] { return Game() && Game()->isPlaying(); })) << against;
    Wait(0.5f);
  }
  void Hide(float seconds) {
    engine->SetHidden(true);
    Wait(seconds);
    engine->SetHidden(false);
  }
  void SingToTheEnd() {
    Game()->seeking.SeekToTime(Game()->musicController->GetTotalTimePlay() - 0.2f);
    WaitFor([] { return !Game() || Game()->flow.IsOver(); });
    Wait(4);
  }
  static std::string Booked() {
    std::string owes = MainStorage::HasAbandonedGame() ? " owes" : "";
    return std::to_string(BattleGameConfiguration::Instance().Player->TotalTrophy()) + " " +
           std::to_string(PlayerData::GetCoin()) + owes;
  }
};

}  // namespace

TEST_F(Battles, AreBookedOnceWhicheverWayTheyEnd) {
  struct Case {
    const char* name;
    const char* against;
    std::function<void()> end;
    const char* booked;  // trophies, coins
  };
  const auto sing = [&] { SingToTheEnd(); };
  const auto leave = [] { Game()->QuitBattleWithPenalty(); };
  const Case cases[] = {
      {"a song in which nobody has sung yet", "bot", sing, "100 5"},
      {"lost to a bot", "bot", [] { Game()->DebugGameOver(); }, "90 5"},
      {"lost to somebody", "live", [] { Game()->DebugGameOver(); }, "90 5"},
      {"lost to a friend", "friend", [] { Game()->DebugGameOver(); }, "100 5"},
      {"left", "bot", leave, "90 5"},
      {"left somebody", "live", leave, "90 5 owes"},
      {"left a friend", "friend", leave, "100 5"},
      {"left the training", "trainer", leave, "100 5"},
      {"another scene", "bot", [] { Scenes::Load("ModeSelect5"); }, "90 5"},
      {"hidden for a moment", "live", [&] { Hide(4), Wait(4), Game()->GotoBattleScene(); }, "100 5"},
      {"hidden for too long", "bot", [&] { Hide(6), Game()->GotoBattleScene(); }, "100 5 owes"},
      {"the foe has gone", "live", [&] { Say("raise OnFoeQuitGame"), Wait(1), leave(); }, "100 5"}};
  for (auto& [name, against, end, booked] : cases) {
    SCOPED_TRACE(name);
    Say("ct 100");
    PlayerData::SetCoin(5);
    MainStorage::ClearAbandonedGame();
    Begin(against);
    end();
    Wait(5);
    EXPECT_EQ(Booked(), booked);
  }
}

TEST_F(Battles, AreWonByWhoeverSingsBetter) {
  for (auto [against, booked] : {std::pair("bot", "110 25"), std::pair("live", "120 45")}) {
    Begin(against);
    GameConfig.AUTO_PLAY = true;  // until the song is left
    ASSERT_TRUE(WaitFor([] { return !Game() || Game()->flow.IsOver(); }, 150));
    Wait(5);
    const BattleEnd& end = BattleGameConfiguration::Instance().LastEnd;
    EXPECT_EQ(end.outcome, BattleOutcome::WIN);
    EXPECT_GT(end.accuracy, 99);
    EXPECT_GT(end.foeAccuracy, 50);
    EXPECT_EQ(Booked(), booked);
    Say("company");  // as after a restart
    EXPECT_EQ(Booked(), booked);
  }
}

TEST_F(Battles, ShowWhatDecidedThem) {
  Begin("live");
  ApplicationServerHost::Server().MatchMaking.FinishGame.answer = [](const auto&...) {
    Say("raise OnFoeScoreUpdated accuracy=100");  // the foe's last notes come after the player's
    Say("raise OnGameFinished");
  };
  Game()->EndSong();
  Wait(1);
  const float share = BattleGameConfiguration::Instance().LastEnd.health;
  EXPECT_GT(share, 0.9f);
  EXPECT_FLOAT_EQ(Game()->healthBar->Share(), share);
}

TEST_F(Battles, ShowTheirBarOnceMoreWhateverTheWindow) {
  AddUiCommands();
  for (auto window : {"9:16", "16:9"}) {
    Say(std::string("turn ") + window);
    Begin("bot");
    SingToTheEnd();
    const Ref<BattleResult> result = World::The().Find<BattleResult>();
    ASSERT_TRUE(WaitFor([&] { return bool(result->Owner().InChildren<HealthBar>()); })) << window;
    const Object& bar = result->Owner().InChildren<HealthBar>()->Owner();
    EXPECT_NEAR(bar.Get<RectTransform>()->Size().x, 592, 1) << window;
    EXPECT_EQ(bar.position, Vec3()) << window;
  }
  Screen::The().SetWindow({1080, 1920});
}

TEST_F(Battles, GiveTheFoeTimeFromWhenThePlayersLastNotesAreHeard) {
  Begin("live");
  std::function<void()> hear;
  ApplicationServerHost::Server().MatchMaking.FinishGame.answer =
      [&](auto&, auto&, auto&, auto& onSuccess, auto&) { hear = [onSuccess] { onSuccess({}); }; };
  Game()->EndSong();
  Wait(6);
  EXPECT_FALSE(Screens::IsAnyOpen());
  hear();
  Wait(2);
  EXPECT_FALSE(Screens::IsAnyOpen());
  Wait(2);
  EXPECT_TRUE(Screens::IsAnyOpen());
}

TEST_F(Battles, AreLeftByWhoeverClosesTheGame) {
  Begin("bot");
  engine.reset();
  const Preferences kept(home);
  EXPECT_TRUE(MainStorage::HasAbandonedGame());
}

TEST_F(Battles, BeginOnceTheyAreSeen) {
  for (auto against : {"bot", "live"}) {
    engine->SetHidden(true);
    Say(std::string("battle salt-and-sparks normal ") + against);
    Wait(30);
    EXPECT_FALSE(Game()->flow.HoldsSong()) << against;
    engine->SetHidden(false);
    EXPECT_TRUE(WaitFor([] { return Game()->isPlaying(); })) << against;
    Game()->GotoBattleScene();
    Wait(3);
    EXPECT_EQ(Booked(), "100 5") << against;
  }
}

TEST_F(Battles, WaitForWhoeverLooksAwayInTheCountdown) {
  std::string told;
  auto& match = ApplicationServerHost::Server().MatchMaking;
  match.PauseGame.answer = [&](const auto&...) { told += "away "; };
  match.ResumeGame.answer = [&](const auto&...) { told += "back "; };
  Say("battle salt-and-sparks normal live");
  ASSERT_TRUE(WaitFor([] { return Game() && Game()->flow.isGameStarted; }));
  Hide(4);
  EXPECT_EQ(told, "away back ");
  EXPECT_FALSE(Game()->isPlaying());
  EXPECT_TRUE(WaitFor([] { return Game()->isPlaying(); }, 5));
}

TEST_F(Battles, LetNobodyWaitForEver) {
  Say("answer SendReadyToStartGame never");
  Say("battle salt-and-sparks normal live");
  ASSERT_TRUE(WaitFor([] { return Game() && Game()->IsWaitingForFoe(); }));
  Wait(20);
  int told = 0;
  ApplicationServerHost::Server().MatchMaking.QuitGame.answer = [&](const auto&...) { ++told; };
  EXPECT_TRUE(Script::Play("back", "key 27"));
  Wait(3);
  EXPECT_FALSE(Game());
  EXPECT_EQ(told, 1) << "the foe may have been ready all the same";
  EXPECT_EQ(Booked(), "100 5");

  Say("company");
  Say("answer SendReadyToStartGame comes");
  Begin("live");
  Say("raise OnFoeQuitGame");
  Wait(1);
  EXPECT_TRUE(Script::Play("back", "key 27"));
  EXPECT_TRUE(WaitFor([] { return !Game(); }, 5));

  Say("answer LoseSong never");
  Begin("bot");
  Game()->DebugGameOver();
  EXPECT_TRUE(Script::Play("silence", "until \"The server has not answered yet\" 15"));
}

TEST_F(Battles, BearWhateverComesFromElsewhere) {
  Say("answer SendReadyToStartGame never");
  Say("battle salt-and-sparks normal live");
  WaitFor([] { return Game() && Game()->IsWaitingForFoe(); });
  for (auto early : {"OnFoePauseGame", "OnFoeResumeGame", "OnGameFinished", "OnFoeScoreUpdated totalHit=5"})
    Say(std::string("raise ") + early);
  Wait(5);
  ASSERT_TRUE(Game()->IsWaitingForFoe());
  Say("raise OnFoeReadyToStartGame");
  Say("raise OnFoeReadyToStartGame");
  ASSERT_TRUE(WaitFor([] { return Game()->isPlaying(); }));

  Say("raise OnFoeScoreUpdated accuracy=-999999 totalHit=-5 totalMiss=2000000000 totalRewardScore=-1");
  Say("raise OnFoeEmoji nonsense");
  Say("raise OnFoeResumeGame");
  EXPECT_TRUE(Game()->isPlaying());
  for (int again = 0; again < 2; ++again) Say("raise OnFoePauseGame");
  EXPECT_EQ(Game()->State(), BattleState::FoePauseGame);
  Wait(4);
  Say("raise OnFoeResumeGame");
  ASSERT_TRUE(WaitFor([] { return Game()->isPlaying(); }));
  Say("raise OnFoePauseGame");
  engine->SetHidden(true);
  Say("raise OnFoeResumeGame");
  Wait(2);
  EXPECT_FALSE(Game()->isPlaying()) << "now the player is away";
  engine->SetHidden(false);
  ASSERT_TRUE(WaitFor([] { return Game()->isPlaying(); }));
  Say("raise OnFoePauseGame");
  Wait(3);
  EXPECT_EQ(Game()->State(), BattleState::FoeDisconnected) << "six seconds are all that a foe has";
}
