// The lobby of battles, and every way from there into a battle and back, with a server that finds somebody,
// finds nobody, or talks nonsense.
#include "battle/fight/battle_commands.h"
#include "battle/fight/battle_game_controller.h"
#include "battle/lobby/battle_controller.h"
#include "core/modes.h"
#include "engine/driver/script.h"
#include "engine/widgets/shown.h"
#include "online/client/neighbours.h"
#include "online/client/scripted_server.h"
#include "online/client/server_commands.h"
#include "play/seeking.h"
#include "played_song.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "stage/scenery.h"
#include "ui/popups/ad_card.h"
#include "ui/ui_commands.h"

using namespace quorvel;

namespace {

// Tests drive the lobby by script and read the outcome from shared singletons. Panel() and Game()
// look up the current object at each call, because loading a scene or starting a battle replaces
// it. Agreed() outlives the scenes, so a test that wants a blank player has to put one there
// itself.
class Lobby : public PlayedSong {
 protected:
  void SetUp() override {
    PlayedSong::SetUp();
    if (IsSkipped()) return;
    AddUiCommands();
    AddServerCommands();
    AddBattleCommands();
    MainStorage::SetPlayerName("Tess");
    Say("company\nscene Battle\nuntil \"Quick match\" 5\nwait 0.5");
  }
  void TearDown() override {
    // Tests hang answers on the server that capture their local variables by reference, and those
    // are gone by now, so the server is dropped before the base tears down the rest. Fates are set
    // through a static call and do not go with it: a question that a test lets fail or hang
    // belongs in this list, or the next test inherits its fate.
    ApplicationServerHost::server.reset();
    for (auto* question :
         {"Find", "GetFakeFoe", "GetPlayer", "UnlockWeek", "InviteOtherPlayer", "AcceptInvitation"})
      ServerQuestion::SetFate(question, Fate::comes);
    PlayedSong::TearDown();
  }

  // ASSERT_TRUE returns from Say and not from the test. A script that fails is reported with what
  // was on display, and the test goes on with its next line.
  static void Say(const std::string& lines) { ASSERT_TRUE(Script::Play("lobby", lines)) << DescribeShown(); }
  static BattleGameConfiguration& Agreed() { return BattleGameConfiguration::Instance(); }
  static CustomBattleController& Panel() {
    return *World::The().ActiveScene().InChildren<CustomBattleController>(true);
  }
  // Null while no song runs or the running one is no battle, so a loop can poll it during the
  // search.
  static BattleGameController* Game() {
    return dynamic_cast<BattleGameController*>(GameController::THIS.Get());
  }
  static const Friend& Ann() {
    return static_cast<ScriptedServer&>(ApplicationServerHost::Server()).book.people[0];
  }
  static int Trophies() { return Agreed().Player->TotalTrophy(); }
  static void ArriveInSong() { Say("until \"Accuracy:\" 40\nwait 6"); }
};

}  // namespace

// Nine ways times five ends make 45 battles in one run of the program. A scripted fate carries
// over from one way to the next, so a row that depends on Find has to name its fate itself.
TEST_F(Lobby, EveryWayLeadsIntoABattleAndBackWhicheverWayItEnds) {
  // A row with isAtStake false expects unchanged trophies and coins whatever the end. With
  // isFriend the panel is opened for Ann first, because "Invite" is tapped there.
  struct Way {
    const char *taps, *server;
    bool isAtStake = true, isFriend = false;
  };
  const Way ways[] = {
      {"tap \"Find foe\"\nwait 0.5\ntap Find", "answer Find comes"},
      {"tap Random\nwait 0.5\ntap Find", "answer Find comes"},
      {"tap Quick", "answer Find comes"},
      {"tap Custom\nwait 0.5\ntap Find", "answer Find comes"},
      {"tap \"Find foe\"\nwait 0.5\ntap Find", "answer Find never"},
      {"tap Quick", "answer Find never"},
      {"tap Training\nwait 0.7\ntap \"Rope and Reel\"", "answer Find never", false},
      {"tap Invite", "answer InviteOtherPlayer comes", false, true},
      {"tap Invitations\nwait 0.5\ntap \"Accept match\"", "raise OnMatchInvitations", false},
  };
  struct End {
    const char* name;
    std::function<void()> come;
    int trophies = 0, coins = 0;
    int forLeavingSomebody = 0;
  };
  const std::string toResult = "until \"Back to the lobby\" 15\nwait 0.5\nkey 27\nwait 3";
  // Jumps to 0.2 before the end, so that the song finishes by itself without being sung through.
  // "won" lets autoplay sing for 30 first, while "drawn" jumps as soon as the battle is being
  // played.
  const auto sing = [&] {
    Game()->seeking.SeekToTime(Game()->musicController->GetTotalTimePlay() - 0.2f);
    Say(toResult);
  };
  const End ends[] = {
      {"won", [&] { Say("autoplay\nwait 30"), sing(); }, 10, 20},
      {"drawn", sing},
      {"lost", [&] { Say("lose\n" + toResult); }, -10},
      {"left", [&] { Say("key 27\nwait 0.5\ntap LEAVE\nwait 3"); }, -10, 0, -10},
      {"hidden", [&] { Say("hide 6\nwait 7\nkey 27\nwait 3"); }, -10},
  };
  GameConfig.Online.USE_ORIGINAL_GAME_PLAY = 0;
  auto& weeks = LevelController::ins->weeks;
  for (const int week : weeks.GetWeekNumbers()) weeks.UnlockWeek(week, GameMode::Online);
  for (auto& way : ways)
    for (auto& end : ends) {
      SCOPED_TRACE(std::string(way.taps) + ", " + way.server + ": " + end.name);
      Say(std::string("ct 100\n") + way.server);
      // Coins add up from battle to battle, so their number is read afresh here, whereas "ct 100"
      // has just put the trophies back to 100.
      const int coins = PlayerData::GetCoin();
      if (way.isFriend) Panel().Show(std::make_shared<Friend>(Ann()));
      Say(std::string("wait 0.5\n") + way.taps);
      // The ends need a battle that is already being played, as they seek in its music. The limit
      // of 3000 frames makes a way that leads nowhere fail at the assertion below and not hang.
      for (int i = 0; i < 3000 && !(Game() && Game()->isPlaying()); ++i) engine->NextFrame();
      ASSERT_TRUE(Game()) << DescribeShown();
      end.come();
      // Without a new player the check below could read the number still in memory from the
      // battle, and not what the lobby has fetched.
      Agreed().Player = std::make_shared<OfflinePlayer>();  // as after a restart
      Say("scene Battle\nuntil \"Quick match\" 5\nwait 1");
      const bool isLive = way.server == std::string("answer Find comes");
      // The bools count as 0 or 1. Leaving somebody whom Find brought gives 100 + 1 * (-10 + 1 *
      // -10) = 80. Leaving when Find stays silent gives 100 + 1 * (-10 + 0) = 90, and leaving a
      // training gives 100 + 0 = 100.
      EXPECT_EQ(Trophies(), 100 + way.isAtStake * (end.trophies + isLive * end.forLeavingSomebody));
      EXPECT_EQ(PlayerData::GetCoin(), coins + way.isAtStake * end.coins);
      if (FindShown("NOTICE")) Say("tap OK\nwait 0.3");
    }
}

TEST_F(Lobby, TheChosenSongAndSideAreSung) {
  Say("answer Find never\ntap Custom\nwait 0.5");
  Panel().Owner().InChildren<CustomBattleSongController>()->OnNextSongButtonClicked();
  Panel().Owner().InChildren<CustomBattleCharacterController>()->OnChangeCharacterButtonClicked();
  Say("tap Find");
  ArriveInSong();
  EXPECT_EQ(Game()->play.song->id, "rope-and-reel");
  EXPECT_TRUE(Game()->play.isSwapCharacter);
  // With the sides swapped the player stands where the opponent usually does. The line called
  // "Theirs" therefore begins with the player's own name, and the emoji said below appears at
  // "Their emoji".
  const Object& leftLine = *World::The().ActiveScene().Find("Screen/Play/Hud/Lines/Theirs");
  EXPECT_TRUE(leftLine.Get<Label>()->text.starts_with(Agreed().Player->name)) << "above the left singer";
  EXPECT_EQ(Game()->mapData->CurrentMyPlayer()->characterResource->id, "default-bf");
  Say("tap Say\nwait 0.2\ntap laughing\nwait 0.2");  // and speaks from there
  EXPECT_TRUE(World::The().ActiveScene().Find("Screen/Play/Hud/Their emoji/Said")->IsActive());
}

TEST_F(Lobby, NeighboursLookLikeWhoSingsForThem) {
  const auto faces = LevelController::ins->songData->CharacterIcons();
  const auto singers = LookKind::Of(Look::player).Looks();
  // Cuts off the file name: "characters/wick/icon.neutral" becomes "characters/wick", so two
  // different pictures of one singer count as equal. A name without a slash stays whole.
  const auto singerOf = [](const std::string& icon) { return icon.substr(0, icon.rfind('/')); };
  for (int i = 0; i < 60; ++i) {
    const FakeFoe neighbour = NeighbourOf({});
    EXPECT_EQ(singerOf(faces.at(std::size_t(neighbour.avatarId)).name),
              singerOf(singers->Find(neighbour.favoriteCharacter)->iconSprite))
        << neighbour.name;
  }
}

TEST_F(Lobby, TwoTellEachOtherHowTheyFeel) {
  std::string sent;
  auto& match = ApplicationServerHost::Server().MatchMaking;
  // One string records both content and number: a second sending would append to "laughing
  // scripted-game;" and fail the comparison below.
  match.SendEmoji.answer = [&](const std::string& emoji, const std::string& game, const std::string&) {
    sent += emoji + " " + game + ";";
  };
  Say("tap Quick");
  ArriveInSong();
  const auto& screen = *World::The().ActiveScene().Find("Screen/Play/Hud");
  const auto says = [&](const char* who) { return screen.Find(who)->Find("Said")->IsActive(); };
  Say("tap Say\nwait 0.2\ntap laughing\nwait 0.2\nraise OnFoeEmoji nonsense\nwait 0.1");
  EXPECT_EQ(sent, "laughing scripted-game;");
  EXPECT_TRUE(says("Talk/My emoji"));
  EXPECT_FALSE(says("Their emoji"));
  Say("raise OnFoeEmoji cry\nwait 0.1");  // a part of its name is enough
  EXPECT_TRUE(says("Their emoji"));
}

TEST_F(Lobby, TrainingCostsNothing) {
  GameConfig.Online.USE_ORIGINAL_GAME_PLAY = 0;
  Say("scene Battle\nuntil \"Quick match\" 5\nwait 1\ntap Training\nwait 0.7\ntap \"Rope and Reel\"");
  ArriveInSong();
  Say("counted IMatchEvent:Training:1");
  EXPECT_FALSE(FindShown("Say")) << "a trainer has no time for that";
  Say("lose\nuntil \"Back to the lobby\" 10\nwait 0.5\ntap \"Back to the lobby\"");
  Say("until \"Rope and Reel\" 10\nwait 1\nkey 27\nwait 0.5\nexpect \"Quick match\"");
  EXPECT_EQ(Trophies(), 100);
}

TEST_F(Lobby, NobodyIsLeftSearching) {
  // Find hangs and GetFakeFoe fails, so there is nobody at all. The key pressed in mid-search must
  // not close the screen, because "Try again" is awaited next.
  Say("answer Find never\nanswer GetFakeFoe fails\ntap Custom\nwait 0.5\ntap Find\nwait 5\nkey 27");
  Say("raise OnStartingGame");  // with nobody
  Say("until \"Try again\" 8\nwait 0.5\nraise OnFoundFoe songIndex=-9999999");
  Say("answer GetFakeFoe comes\ntap \"Try again\"\nwait 2\nraise OnFoundFoe");  // who never begins
  ArriveInSong();
  EXPECT_EQ(Agreed().GameId, "");
}

TEST_F(Lobby, NobodyHasToWaitForABot) {
  Say("answer Find never\nanswer GetFakeFoe never\ntap Quick\nuntil \"Asking who\" 2");
  Say("until \"Still looking for an opponent\" 20\ntap Cancel\nwait 0.5");
  EXPECT_FALSE(IsTextShown("Asking who"));
  Say("key 27\nwait 0.5\nanswer GetFakeFoe comes\ntap Quick");
  ArriveInSong();
}

TEST_F(Lobby, AFriendAcceptsDeclinesOrIsNotWaitedFor) {
  const auto invite = [&] {
    Panel().Show(std::make_shared<Friend>(Ann()));
    Say("wait 0.5\ntap Invite\nwait 15");
  };
  Say("answer InviteOtherPlayer never");
  invite();
  // None of these concerns the open invitation: a refusal of another game, a sign-in and a found
  // stranger. The wait for Ann has to outlast them.
  Say("raise OnMatchInvitationDeclined gameId=an-earlier-one\nraise OnAuthenticated\nraise OnFoundFoe");
  Say("wait 0.5\nexpect \"Waiting for your friend\"");
  EXPECT_TRUE(Agreed().IsInvitationMatch && Agreed().GameId != "scripted-game") << "a stranger came instead";
  Say("raise OnMatchInvitationDeclined\nwait 0.5\nexpect \"Your friend can't sing right now.\"");
  Say("tap \"Try again\"\nwait 1\nexpect \"Waiting for your friend\"");
  Say("tap Cancel\nwait 0.5\nkey 27\nwait 0.5");
  EXPECT_FALSE(Agreed().IsInvitationMatch);
  int cancelled = 0;
  // Counting starts here, so the "Cancel" tapped above is not included. The next invitation is
  // abandoned by loading the scene again, and that has to withdraw it exactly once.
  ApplicationServerHost::Server().MatchMaking.CancelInvitation.answer = [&](auto&...) { ++cancelled; };
  invite();
  Say("scene Battle\nuntil \"Quick match\" 5\nwait 1\nanswer InviteOtherPlayer comes");
  EXPECT_EQ(cancelled, 1);
  Panel().Show(std::make_shared<Friend>(Ann()));
  Say("wait 0.5\ntap Invite");
  ArriveInSong();
  EXPECT_TRUE(Agreed().IsInvitationMatch);
  EXPECT_EQ(Agreed().Foe->Id(), "ann");
}

TEST_F(Lobby, NothingLiesOverABattleOrItsWayBack) {
  // The friends are opened while the search already runs, so the battle begins from under another
  // screen, which the way back must not remember.
  Say("tap Quick\nopen friends");
  ArriveInSong();
  EXPECT_EQ(Game()->play.from.screen, "");
}

TEST_F(Lobby, KeepsToTheWeekFromWhichThePlayerComes) {
  const auto arrows = [] {
    Say("tap \"Find foe\"\nwait 0.5");
    const auto& week = Panel().Owner().InChildren<CustomBattleWeekController>()->Owner();
    const bool areShown = week.Find("Next")->IsActive();
    Say("key 27\nwait 0.5");
    return areShown;
  };
  Say("scene ModeSelect5\nwait 1\ntap Play\nwait 1\ntap \"Next week\"\nwait 0.5\ntap \"Next week\"");
  Say("wait 0.5\ntap Battle");
  Say("until \"Quick match\" 5\nwait 1\nexpect \"Clock Hill\"");
  EXPECT_FALSE(arrows());
  Say("tap \"Previous week\"\nwait 0.3");
  EXPECT_TRUE(arrows());
}

TEST_F(Lobby, NoArrowLeadsIntoAClosedWeek) {
  Say("ct 0\nscene Battle\nuntil \"Quick match\" 5\nwait 1\ntap Custom\nwait 0.5");
  auto& week = *Panel().Owner().InChildren<CustomBattleWeekController>();
  std::vector<int> shown;
  // From week 1, with weeks 2 to 4 closed, next skips to 5 and next again wraps round to 1.
  // Previous then wraps back to 5, and previous again returns to 1.
  for (int i = 0; i < 2; ++i) week.OnNextWeekButtonClicked(), shown.push_back(week.GetCurrentWeek());
  for (int i = 0; i < 2; ++i) week.OnPreviousWeekButtonClicked(), shown.push_back(week.GetCurrentWeek());
  EXPECT_EQ(shown, (std::vector{5, 1, 5, 1})) << "the story opens the fifth to everybody";
}

TEST_F(Lobby, AStrangerBecomesAFriendToSingWith) {
  AdCard::Offer();
  Say("company 0\nopen friends\nwait 1\ntap \"Find friends\"\nwait 0.5\ntype moss\ntap Find\nwait 0.5");
  Say("tap \"Add friend\"\nwait 0.5\ntap Back\nwait 0.5\nexpect \"Waiting for an answer\"\nwait 20");
  // Inviting from this list depends on an ad. With none to be had the player stays among the
  // friends, with plenty the panel opens.
  Say("tap Refresh\nwait 0.5\nads none\ntap Invite\nwait 1\nexpect Friends");
  Say("ads plenty\ntap Invite\nwait 8\nexpect \"Your side\"\ntap Invite");
  ArriveInSong();
  EXPECT_EQ(Agreed().Foe->name, "Mossop");
}

TEST_F(Lobby, AnAcceptedMatchStartsOnceOrNotAtAll) {
  struct Case {
    const char *fate, *then;
    int begun;
  };
  const Case cases[] = {
      {"comes", "raise OnStartingGame\nwait 0.5\nraise OnStartingGame", 1},
      {"never", "wait 13.9\nraise OnStartingGame", 1},  // just before it would begin by itself
      {"never", "wait 15", 1},
      {"never", "raise OnFoeQuitGame\nraise OnStartingGame", 0},
      {"never", "tap CANCEL\nraise OnStartingGame", 0},
      {"never", "scene ModeSelect5", 0},
  };
  auto& match = ApplicationServerHost::Server().MatchMaking;
  int begun = 0, taken = 0, told = 0;
  // The capture copies the scripted answer before the assignment replaces it, so the question is
  // counted and still gets its usual reply. With the fate "never" no answer is called at all,
  // which is why told is expected to be 1 for "comes" and 0 otherwise.
  match.AcceptInvitation.answer = [&, usual = match.AcceptInvitation.answer](auto&... all) {
    ++told;
    usual(all...);
  };
  match.SendReadyToStartGame.answer = [&](auto&...) { ++begun; };
  match.RemoveInvitation.answer = [&](auto&...) { ++taken; };
  for (auto& [fate, then, expected] : cases) {
    SCOPED_TRACE(then);
    begun = taken = told = 0;
    // The first OnStartingGame arrives before anything is accepted. It must begin nothing, or
    // begun would end one too high.
    Say("scene Battle\nuntil \"Quick match\" 5\nwait 1\nraise OnStartingGame\nraise OnMatchInvitations");
    Say(std::string("answer AcceptInvitation ") + fate);
    Say("tap Invitations\nwait 0.5\ntap \"Accept match\"\nwait 0.6");
    // The 25 outlasts the start that comes by itself, so a match that began a second time would
    // still be counted.
    Say(std::string(then) + "\nwait 25");
    EXPECT_EQ(begun, expected);
    EXPECT_EQ(taken, 1 - expected);  // nobody is left waiting
    EXPECT_EQ(told, fate == std::string("comes"));
  }
}

TEST_F(Lobby, AnInvitationChangesNothingButItsOwnRow) {
  Say("raise OnMatchInvitations none\nraise OnFriendInvitations none");
  Say("raise OnMatchInvitations identifier=a week=99 songIndex=-7 difficulty=-1 character=9 created=soon");
  Say("raise OnMatchInvitations identifier=b invitorId=nora invitorName=<size=900>\u0646 gameId=b "
      "clientVersion=0_0");
  // The second invitation differs in its identifier alone. "Decline friend" is tapped once below
  // and nobody may be left after it, so the two have to share one row.
  Say("raise OnFriendInvitations\nraise OnFriendInvitations identifier=again");
  Say("tap Invitations\nwait 0.5\nexpect \"- From: ???\"\nexpect \"- From: Bo\"");
  Say("tap \"Decline match\"\nwait 0.5\ntap \"Accept match\"\nwait 0.5");
  Say("expect \"This song cannot be played.\"\nexpect \"- From: Bo\"\nexpect Cleo");
  Say("tap \"Decline friend\"\nwait 0.5\ntap \"Decline match\"\nwait 0.5\nexpect \"Nobody has invited you\"");
}

TEST_F(Lobby, TappingTwiceActsOnce) {
  const auto tapTwice = [](const char* what) {
    // The place is read before the first tap. The second one goes to the same spot even if the
    // button has gone by then, and hits whatever has taken its place.
    const Vec2 at = FindShown(what)->at;
    const std::string tap = fmt::format("tap {} {}\nwait 0.15\n", at.x, at.y);
    Say(tap + tap + "wait 0.5");
  };
  tapTwice("Find foe");
  Say("expect \"Your side\"\nkey 27\nwait 0.5\nraise OnMatchInvitations identifier=b invitorId=b gameId=b\n");
  Say("tap Invitations\nwait 0.5");
  tapTwice("Decline match");
  Say("expect \"- From: Bo\"");
}

TEST_F(Lobby, EachWeekShowsItsPlace) {
  LobbyStage& stage = *World::The().ActiveScene().InChildren<LobbyStage>();
  for (const int week : {1, 2, 3, 4}) {
    stage.PreviewMap(week);
    for (int i = 0; i < 3000 && !stage.Owner().InChildren<MapData>(); ++i) engine->NextFrame();
    EXPECT_TRUE(stage.Owner().InChildren<Scenery>()) << week;
  }
}

TEST_F(Lobby, HowManyTrophiesThereAreHoldsNobodyUp) {
  ApplicationServerHost::Server().WinSong.Answer([](auto&) {
    BattleResultResponse answer;
    // This is close to the largest 32-bit int, 2,147,483,647, and the sum of both numbers would
    // not fit one. Counting up to it in single steps would outlast the 15 that the result is given
    // below.
    answer.totalTrophy = answer.changedTrophy = 2'000'000'000;
    return answer;
  });
  Say("tap Quick");
  ArriveInSong();
  Say("autoplay\nwait 10");
  Game()->seeking.SeekToTime(Game()->musicController->GetTotalTimePlay() - 0.2f);
  Say("until \"Back to the lobby\" 15");
}

TEST_F(Lobby, WhateverIsNewIsAnnouncedOnce) {
  const auto announced = [] {
    return World::The().ActiveScene().AllInChildren<NewNotificationItemController>().size();
  };
  Say("raise OnMatchInvitations none\nwait 7\nraise OnMatchInvitations identifier=new\nwait 1");
  EXPECT_EQ(announced(), 1);
  Say("raise OnMatchInvitations identifier=new\nwait 0.1");
  EXPECT_EQ(announced(), 1);
  Say("wait 7\nanswer InviteOtherPlayer never");
  Panel().Show(std::make_shared<Friend>(Ann()));
  // News is held back and not dropped: no card while the invitation to Ann is open, and one as
  // soon as it is cancelled.
  Say("wait 0.5\ntap Invite\nraise OnMatchInvitations identifier=newer\nwait 0.1");
  EXPECT_EQ(announced(), 0) << "the player waits for somebody else";
  Say("tap Cancel\nwait 0.1");
  EXPECT_EQ(announced(), 1);
  Say("scene ModeSelect5\nwait 1\ntap Play\nwait 1\ntap Battle\nuntil \"Quick match\" 5\nwait 1");
  EXPECT_EQ(announced(), 0);
}

TEST_F(Lobby, AWeekIsPaidOnceOrNotAtAll) {
  Say("ct 0\nscene Battle\nuntil \"Quick match\" 5\nwait 1\ntap \"Next week\"\nwait 0.3");
  const auto& weeks = LevelController::ins->weeks;
  const auto isOpen = [&] { return weeks.IsWeekUnlocked(GameMode::Online, 2); };
  // A week costs 400, as the fall from 1000 to 600 below shows, so 399 is one coin short.
  PlayerData::SetCoin(399);
  Say("tap Coins\nwait 0.5");
  EXPECT_FALSE(isOpen());
  PlayerData::SetCoin(1000);
  Say("scene Battle\nuntil \"Quick match\" 5\nwait 1\ntap \"Next week\"\nwait 0.3");
  // Nothing may be taken before the server agrees. Its failure leaves 1000 coins and a closed
  // week, and trying again then takes 400 once.
  Say("answer UnlockWeek fails\ntap \"Unlock\"\nwait 0.5");
  EXPECT_EQ(PlayerData::GetCoin(), 1000);
  EXPECT_FALSE(isOpen());
  Say("answer UnlockWeek comes\ntap \"Try again\"\nwait 0.5\nexpect \"Choose a song\"");
  EXPECT_EQ(PlayerData::GetCoin(), 600);
  EXPECT_TRUE(isOpen());
}

TEST_F(Lobby, HasCoinsForAds) {
  AdCard::Offer();
  Say("tap \"Free coins\"\nwait 0.5\nexpect \"Ads left: 3\"\ntap Watch\nwait 12\nexpect \"Ads left: 2\"");
}

TEST_F(Lobby, WhoeverHasLeftABattlePaysOnce) {
  // The 10 is what leaving costs. The first visit takes it, 100 - 10 = 90, and says so. The second
  // must find the record gone, or it would show 80 and another notice.
  MainStorage::SaveAbandonedGame("game", 10, "tilt");
  for (int visit = 0; visit < 2; ++visit) {
    Say("scene Battle\nuntil \"Quick match\" 5\nwait 1");
    EXPECT_EQ(Trophies(), 90);
    EXPECT_EQ(bool(FindShown("NOTICE")), visit == 0);
  }
}

TEST_F(Lobby, TrophiesFollowALateAnswer) {
  std::function<void()> answerLate;
  auto& lose = ApplicationServerHost::Server().LoseSong;
  // Sets the reply aside for answerLate(). The inner lambda copies the song and both callbacks,
  // because the references would no longer be valid by the time it runs.
  lose.answer = [&, usual = lose.answer](auto& song, auto take, auto fail) {
    answerLate = [=] { usual(song, take, fail); };
  };
  Say("answer Find never\ntap Quick");
  ArriveInSong();
  Say("key 27\nwait 0.5\ntap LEAVE\nuntil \"Quick match\" 9\nwait 1\nexpect 100");
  answerLate();
  Say("wait 0.5\nexpect 90");
  EXPECT_FALSE(MainStorage::HasAbandonedGame());
}

TEST_F(Lobby, AsksForANameOnce) {
  MainStorage::SetPlayerName("Anonymous");
  Say("tap \"Find foe\"\nuntil \"Your name\" 1\nkey 27\nuntil \"Your side\" 1\nkey 27\nwait 0.5");
  Say("tap \"Find foe\"\nwait 0.5\nexpect \"Your side\"");
}

TEST_F(Lobby, SaysThatItWaitsForASlowServer) {
  Agreed().Player = std::make_shared<OfflinePlayer>();
  Say("answer GetPlayer never\nscene Battle\nuntil \"Asking who\" 3\nanswer GetPlayer comes");
}

TEST_F(Lobby, OpensWithoutAServerAndLeadsBack) {
  GameConfig.IS_ENABLE_ONLINE_MODE = 0;
  Agreed().Player = std::make_shared<OfflinePlayer>();
  Say("scene Battle\nuntil \"No connection\" 3\nwait 0.5\nkey 27\nwait 0.5\ntap Back\nuntil \"Ways to play\" "
      "5");
}

TEST_F(Lobby, LetsOneSingAloneUntilSomebodyCanBeMet) {
  AdCard::Offer();
  Agreed().Player = std::make_shared<OfflinePlayer>();
  Say("answer GetPlayer fails\nscene Battle\nuntil \"No connection\" 3\nwait 0.5\nkey 27\nwait 0.5");
  auto& difficulty = *World::The().ActiveScene().InChildren<DifficultyController>();
  // Takes one step from a given difficulty and returns where it ended. The steps wrap between easy
  // and hard; hell lies outside that ring, and a step from it leads back in.
  const auto after = [&](Difficulty from, bool next) {
    difficulty.SetDifficulty(from);
    next ? difficulty.NextDifficulty() : difficulty.PreviousDifficulty();
    return difficulty.GetDifficulty();
  };
  EXPECT_EQ(after(Difficulty::hard, true), Difficulty::easy);
  EXPECT_EQ(after(Difficulty::easy, false), Difficulty::hard);
  EXPECT_EQ(after(Difficulty::hell, true), Difficulty::easy) << "which the last battle had";
  // The last step ended on easy, which the new list lacks, so the choice has to move to one that
  // the list holds.
  difficulty.SetAllDifficulties({Difficulty::hard, Difficulty::hell});
  EXPECT_EQ(difficulty.GetDifficulty(), Difficulty::hard) << "normal is not allowed";
  Say("tap \"Next week\"\nwait 0.3\ntap \"Practice for an ad\"\nwait 20");
  ASSERT_TRUE(GameController::THIS) << DescribeShown();
  const auto& play = GameController::THIS->play;
  EXPECT_EQ(play.song->week, 2);
  EXPECT_EQ(play.mode, GameMode::StoryMode);
  EXPECT_EQ(play.difficulty, Difficulty::hard);
  Say("counted IMatchEvent:Training:2\nanswer GetPlayer comes");
}
