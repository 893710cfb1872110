/*
 * Checks the scene that follows a song: which ways on it offers, what they cost, which scores and
 * remarks it shows and where its buttons lead. The fixture builds a catalogue of three songs and
 * empty scenes to arrive in. Sing starts a song and Finish makes up its outcome, so no note is
 * ever played; the outcome goes into the shared DataTransaction, from where the loaded scene
 * "GameResult" takes it. Tests then tap, let time pass, and look at the texts shown, the active
 * scene and the player's coins. The outcome must be set before the scene is loaded.
 */
#include "achievements/achievement.h"
#include "ads/banner_data.h"
#include "ads_by_hand.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/servers/application_client.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "economy/active_boosts.h"
#include "hud/game_result_scene_controller.h"
#include "play/song_result.h"
#include "screens/achievements/achievement_notification.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

namespace quorvel::config {
// Declared here so that a test can give the store an address and take it away again.
extern std::string_view store;
}

using namespace quorvel;

namespace {

// After a song of a catalogue of two weeks, the second of which is closed.
class Result : public ScreenTest {
 protected:
  Result() {
    // The places a result can lead to are empty scenes, enough to be loaded and named. The result
    // scene itself is not among them and comes from the real assets.
    for (auto name : {"Game", "CloudGame", "ModeSelect5"})
      WriteFile(home / "scenes" / (std::string(name) + ".json"), "{}");
    // The roots are set anew, so that `home` stands before `assets`.
    Assets::Reset();
    Assets::AddRoot(home);
    Assets::AddRoot("assets");
    auto catalogue = std::make_shared<SongData>();
    // "ant" and "bee" make up the first week, "cat" alone the second.
    for (const char* id : {"ant", "bee", "cat"}) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = song.songName = id;
      song.singer = id == std::string("cat") ? "Second" : "First";
      song.weekId = id == std::string("cat") ? "second" : "first";
    }
    // Kept by the world, because the songs, scores and present play must outlive the change of
    // scenes.
    level = world.Kept().Add<LevelController>();
    level->PrepareListSong(catalogue);
    level->weeks.UnlockFirstWeek();
  }
  // Active boosts are static and would otherwise help in the next test.
  ~Result() override { ActiveBoosts::Reset(); }

  // Starts a song the way the game does and ends it at once with the given result. StartGame fills
  // presentPlay, from which the outcome is then made.
  void Sing(GameMode mode, const std::string& song, GameResultType result) {
    level->StartGame(mode, song, false);
    quorvel::Play play = level->presentPlay;
    if (!play.song) play.song = level->songs.GetSong(song);  // a shared one without a chart
    Finish(play, result);
  }
  // Makes the outcome of a play and shows its scene for a second. A test calls it directly where
  // the play needs more than a mode and a song, or where its rank matters.
  void Finish(const quorvel::Play& play, GameResultType result, int topPercent = 0) {
    // Each call puts a price on all songs of the list and then frees the one that was sung. The
    // next song is therefore closed unless a test opens it, also where an earlier call had freed
    // it.
    for (auto& each : level->listSong()) each->unlockType = SongUnlockType::BY_COIN;
    play.song->unlockType = SongUnlockType::ALL;
    // Added before the outcome is filled, since runScore reads the sum. The run gets 1234 while
    // the song's own card says 765, so a test can tell which of the two is shown. WinSong is
    // called below for a win alone, before the scene exists.
    level->scores.AddScore(play, 1234, false);
    DataTransaction::Instance().outcome = std::make_shared<PlayOutcome>(
        PlayOutcome{.play = play,
                    .next = level->GetNextSong(),
                    .gameResult = result,
                    .card = {.perfectCount = 3, .missCount = 1, .score = 765},
                    .runScore = play.Counts() ? level->scores.currentScore : 765,
                    .topPercent = topPercent,
                    .wonWeek = result == GameResultType::WIN ? SongResult::WinSong() : std::nullopt});
    Scenes::Load("GameResult");
    Play(1);
  }
  // Names the buttons on the screen, joined by spaces. The order is that of the list here and not
  // of the screen, so expected strings must follow it.
  std::string Ways() {
    std::string ways;
    for (auto way : {"Home", "Replay", "Watch again", "Next", "Watch", "Unlock", "Practice", "Shared songs"})
      if (FindShown(way)) ways += std::string(ways.empty() ? "" : " ") + way;
    return ways;
  }

  Ref<LevelController> level;
};

}  // namespace

TEST_F(Result, MayShowTheEndOfALostSongOnceMore) {
  Sing(GameMode::FreePlay, "ant", GameResultType::LOSE);
  GameResultSceneController::ins->ShowGameOverScreen(nullptr);
  Play(1);
  EXPECT_TRUE(IsTextShown("Game over"));
  Tap("Continue");
  Play(1);
  EXPECT_FALSE(IsTextShown("Game over"));
}

TEST_F(Result, StandsOnTheBoardOfItsWayToPlay) {
  MainStorage::SetPlayerName("Hannah");
  std::string posted;
  ApplicationClient::LeaderboardClient().PostGameModeScore.Answer(
      [&](const PostGameModeScoreRequest& request) {
        // The mode is what follows the last underscore of the key: one that ends in "_FreePlay"
        // adds "FreePlay " to the text.
        posted += request.leaderboardKey.substr(request.leaderboardKey.rfind('_') + 1) + " ";
        return GeneralResponse{};
      });
  for (auto mode : {GameMode::FreePlay, GameMode::FreePlayNoteUp, GameMode::TwoVimmer})
    Sing(mode, "cat", GameResultType::WIN);
  // Three wins make two posts; the one as TwoVimmer sends nothing.
  EXPECT_EQ(posted, "FreePlay FreePlayNoteUp ");
  // The answer holds `posted` by reference, so it must be forgotten before the test ends.
  ApplicationClient::Forget();
}

TEST_F(Result, OfAFineWinAsksForAReviewNowAndThen) {
  config::store = "https://store.example";
  // Shows up to thirty results in a row, because the question comes just now and then, and tells
  // by the stored time whether it came. `last` is read first, so an earlier question does not
  // count.
  auto isAskedAfter = [&](int topPercent, GameResultType result) {
    const std::string last = PlayerData::GetLastTimeShowRateGame();
    level->StartGame(GameMode::FreePlay, "ant", false);
    for (int songs = 0; songs < 30; ++songs) Finish(level->presentPlay, result, topPercent);
    return PlayerData::GetLastTimeShowRateGame() != last;
  };
  // The border lies between 10 and 11 percent, and a loss is not enough however good the rank.
  EXPECT_FALSE(isAskedAfter(11, GameResultType::WIN));
  EXPECT_FALSE(isAskedAfter(5, GameResultType::LOSE));
  EXPECT_TRUE(isAskedAfter(10, GameResultType::WIN));
  EXPECT_FALSE(isAskedAfter(1, GameResultType::WIN)) << "once a day is enough";
  // An old date lifts the limit of once a day, so that the next call can ask again.
  PlayerData::SetLastTimeShowRateGame("2001-01-01 00:00:00");
  EXPECT_TRUE(isAskedAfter(1, GameResultType::WIN));

  config::store = {};
  // The date is set back once more, so that the missing store is the one thing left to prevent the
  // question.
  PlayerData::SetLastTimeShowRateGame("2001-01-01 00:00:00");
  EXPECT_FALSE(isAskedAfter(1, GameResultType::WIN)) << "there is no place for one";
}

TEST_F(Result, HasAPlaceForNewsOfTheWeekThatWasSung) {
  // The song belongs to the week "first" and the banner says "FIRST", so letter case must not
  // matter. The banner of the other week must stay away.
  for (const char* week : {"Second", "FIRST"}) {
    listBanner.emplace_back().week = week;
    listBanner.back().text = std::string("News of ") + week;
  }
  Sing(GameMode::StoryMode, "ant", GameResultType::WIN);
  EXPECT_FALSE(IsTextShown("News of")) << "the songs that come stand before it";
  Play(6);
  EXPECT_TRUE(IsTextShown("News of FIRST"));
  // With no banner left the place stays empty. The list is shared, so this also clears it for
  // other tests.
  listBanner.clear();
  Sing(GameMode::StoryMode, "ant", GameResultType::WIN);
  Play(6);
  EXPECT_FALSE(IsTextShown("News of"));
}

TEST_F(Result, OffersWhatTheModeAndTheOutcomeAllow) {
  struct {
    GameMode mode;
    GameResultType outcome;
    std::string song, ways;
  } cases[] = {
      {GameMode::StoryMode, GameResultType::WIN, "ant", "Next"},
      {GameMode::StoryMode, GameResultType::LOSE, "ant", "Home Replay Practice"},
      {GameMode::FreePlay, GameResultType::LOSE, "ant", "Home Replay Practice"},
      {GameMode::FreePlay, GameResultType::WIN, "ant", "Home Replay Unlock"},
      {GameMode::FreePlay, GameResultType::WIN, "cat", "Home Replay Next"},
      {GameMode::PracticeFreePlay, GameResultType::LOSE, "ant", "Home Replay Unlock"},
      {GameMode::Cloud, GameResultType::WIN, "ant", "Replay Shared songs"},
  };
  // In the story a win leads just onwards, while a loss offers another try or practice. In free
  // play the song after "ant" has its price and so shows "Unlock", while after "cat" the way on is
  // open.
  for (auto& [mode, outcome, song, ways] : cases) {
    Sing(mode, song, outcome);
    EXPECT_EQ(Ways(), ways) << NameOf(mode) << " " << NameOf(outcome) << " " << song;
  }
}

TEST_F(Result, TwoTapsOnNextLeadToTheNextSongOnly) {
  Sing(GameMode::StoryMode, "ant", GameResultType::WIN);
  // No time passes between the taps. If both counted, the run would pass over "bee" and stand at
  // "cat".
  Tap("Next");
  Tap("Next");
  Play(1);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
  EXPECT_EQ(level->GetCurrentSong()->id, "bee");
  EXPECT_EQ(level->scores.currentScore, 1234);  // the run goes on
}

TEST_F(Result, TheFirstPressOfAPadSpendsNothing) {
  PlayerData::SetCoin(1000);
  Sing(GameMode::FreePlay, "ant", GameResultType::WIN);  // the next one has a price
  for (const char* scene : {"GameResult", "Game"}) {     // it shows what the second one does
    // Button 0 is pressed and let go twice, once for each scene. The first time the scene stays
    // and a button is merely picked out; the second time that button is used. It must be the one
    // that sings "ant" again and not "Unlock", so the 1000 coins, there to be spent by mistake,
    // remain.
    for (auto kind : {InputEvent::buttonDown, InputEvent::buttonUp}) {
      Input::The().Feed({.kind = kind, .id = 0});
      Frame();
    }
    Play(1);
    EXPECT_EQ(Scenes::ActiveName(), scene);
  }
  EXPECT_EQ(level->GetCurrentSong()->id, "ant");
  EXPECT_EQ(PlayerData::GetCoin(), 1000);
}

TEST_F(Result, ThePromisedSongFollowsAlsoWhereTheListHasChanged) {
  // Opened beforehand, so that the way on reads "Next" and not "Unlock".
  PlayerData::SetSongUnlocked(GameMode::FreePlay, "bee", 1);
  Sing(GameMode::FreePlay, "ant", GameResultType::WIN);
  auto catalogue = std::make_shared<SongData>(*level->songData);
  // The list now runs cat, bee, ant, so "ant" is the last. The scene has to follow the song kept
  // in the outcome and not ask the new list what comes next.
  std::ranges::reverse(catalogue->listSong);
  level->PrepareListSong(catalogue);
  Tap("Next");
  Play(1);
  EXPECT_EQ(level->GetCurrentSong()->id, "bee");
}

TEST_F(Result, ASongIsSungAgainFromNothing) {
  Sing(GameMode::FreePlay, "bee", GameResultType::LOSE);
  Tap("Replay");
  Play(1);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
  EXPECT_EQ(level->GetCurrentSong()->id, "bee");
  // Finish had added 1234; a new try in free play begins without it.
  EXPECT_EQ(level->scores.currentScore, 0);
}

// Though another song was looked at meanwhile.
TEST_F(Result, ASongIsSungAgainAsItWas) {
  // The fields are filled so that a repeat made from the song alone would lose them.
  const quorvel::Play play{.song = level->songs.GetSong("bee"),
                           .difficulty = Difficulty::hard,
                           .isSwapCharacter = true,
                           .isBotPlay = true,
                           .startTimeCustom = 30,
                           .errand = std::make_shared<Errand>()};
  level->StartGame(play);
  Finish(play, GameResultType::WIN);
  // Brings all lines at once, and with them the list of more songs where "cat" can be tapped.
  TapAt({540, 1600});
  Play(0.3f);
  Tap("cat");  // which has its price
  Play(0.3f);
  // Refusing the priced song must leave the play that "Replay" repeats untouched.
  Tap("No");
  Play(0.5f);
  Tap("Replay");
  Play(1);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
  const quorvel::Play& again = level->presentPlay;
  EXPECT_EQ(again.song->id, "bee");
  EXPECT_EQ(again.difficulty, Difficulty::hard);
  EXPECT_TRUE(again.isBotPlay && again.isSwapCharacter);
  EXPECT_EQ(again.startTimeCustom, 30);
  // The same shared object, not an equal copy.
  EXPECT_EQ(again.errand, play.errand);
}

TEST_F(Result, TheNextSongIsPaidOnceAndForItsList) {
  // The scene is there to be loaded, so arriving in "Game" shows a choice and not a missing file.
  WriteFile(home / "scenes/GameDownToUp.json", "{}");
  for (const auto& [mode, song, follows] :
       {std::tuple(GameMode::FreePlay, "ant", "bee"), std::tuple(GameMode::FreePlayNoteUp, "bee", "cat")}) {
    Sing(mode, song, GameResultType::WIN);
    const int price = level->GetNextSong()->GetCoinToUnlock();
    // One coin short: the tap opens the shop, spends nothing and leaves the scene as it was.
    PlayerData::SetCoin(price - 1);
    Tap("Unlock");
    Play(1);
    EXPECT_EQ(Scenes::ActiveName(), "GameResult");
    EXPECT_EQ(PlayerData::GetCoin(), price - 1);
    Screens::Close();  // the shop

    // Enough to pay more than once, so that a second payment would show. With a price of 100, 300
    // must become 200; paid twice, it would be 100.
    PlayerData::SetCoin(3 * price);
    Tap("Unlock");
    Tap("Unlock");
    Play(1);
    EXPECT_EQ(PlayerData::GetCoin(), 2 * price);
    EXPECT_EQ(Scenes::ActiveName(), "Game") << "its notes may not rise yet";
    EXPECT_EQ(level->GetCurrentSong()->id, follows);
    // Asked for FreePlay in both rounds: a song bought from the list of FreePlayNoteUp is open
    // there too.
    EXPECT_TRUE(PlayerData::IsSongUnlocked(GameMode::FreePlay, follows));
  }
}

TEST_F(Result, TellsOfAWonWeekWithoutPayingForItAgain) {
  Sing(GameMode::StoryMode, "bee", GameResultType::WIN);
  // "bee" is the last song of its week. Finish has already called WinSong, so these coins include
  // whatever the week brought, and they must not change when the scene tells of it.
  const int coins = PlayerData::GetCoin();

  // The place is remembered, because the second tap must land on the same spot even when the
  // button is no longer there.
  const Vec2 next = FindShown("Next")->at;
  TapAt(next);
  TapAt(next);  // an impatient finger, where the way on is now
  Play(4);
  EXPECT_TRUE(IsTextShown("SECOND\ncat"));
  Tap("Continue");
  Play(1);
  EXPECT_EQ(PlayerData::GetCoin(), coins);
  EXPECT_EQ(level->GetCurrentSong()->id, "cat");
}

TEST_F(Result, ATapAnywhereBringsAllLinesAtOnce) {
  Sing(GameMode::FreePlay, "ant", GameResultType::WIN);
  // Three perfect notes and one miss make 3 / 4, but after one second this line has not come yet.
  EXPECT_FALSE(IsTextShown("75.00%"));
  TapAt({540, 1600});
  Play(0.3f);
  EXPECT_TRUE(IsTextShown("75.00%"));
  EXPECT_TRUE(IsTextShown("More songs"));
}

TEST_F(Result, MoreSongsWaitForNewsOfAchievements) {
  Sing(GameMode::FreePlay, "ant", GameResultType::WIN);
  // Time for the lines and the list of songs to appear by themselves, so that the news has
  // something to push aside.
  Play(8);
  const auto all = Assets::Load<AchievementCollection>("achievements/AchievementCollection");
  AchievementNotificationController::Instance().Tell({all->allAchievements.front()});
  for (float seconds : {1, 8}) {
    Play(seconds);
    // Exactly one of the two may be shown, both soon after the news came and after eight more
    // seconds. Both at once fails, and so does neither.
    EXPECT_NE(IsTextShown("Win your first song"), IsTextShown("More songs"));
  }
}

TEST_F(Result, RemarksTellHowThePlayCompares) {
  struct {
    GameMode mode;
    bool isBotPlay;
    int topPercent;
    std::string expected, missing;
    GameResultType result = GameResultType::WIN;
  } cases[] = {{GameMode::FreePlay, false, 25, "Probably in the top 25%", "BOT PLAY"},
               {GameMode::FreePlay, false, 26, "", "top"},
               {GameMode::FreePlay, false, 1, "Beautifully sung!", "top"},
               {GameMode::FreePlay, false, 1, "", "top", GameResultType::LOSE},  // after two perfect notes
               {GameMode::FreePlay, true, 1, "BOT PLAY", "top"},
               {GameMode::PracticeFreePlay, false, 1, "PRACTICE MODE", "top"}};
  // The rank is told up to 25 percent. At 1 percent a win is praised instead, a loss gets nothing,
  // and bot play and practice show their own remark in its place. An empty `expected` asks for
  // nothing, as parts of a text are enough to be found.
  for (auto& [mode, isBotPlay, topPercent, expected, missing, result] : cases) {
    // Built by hand, as Sing has no way to ask for bot play.
    const quorvel::Play play{.song = level->songs.GetSong("ant"), .mode = mode, .isBotPlay = isBotPlay};
    level->StartGame(play);
    Finish(play, result, topPercent);
    TapAt({540, 1600});
    Play(0.3f);
    EXPECT_TRUE(IsTextShown(expected)) << expected;
    EXPECT_FALSE(IsTextShown(missing)) << topPercent << " " << NameOf(mode);
  }
}

TEST_F(Result, ASongOfTheStoryHasItsOwnScoreAndTheRunItsName) {
  Sing(GameMode::StoryMode, "ant", GameResultType::WIN);
  TapAt({540, 1600});
  Play(0.3f);
  // The card's 765, filled up to ten digits. The 1234 of the run stands in a line of its own.
  EXPECT_TRUE(IsTextShown("0000000765"));
  EXPECT_TRUE(IsTextShown("All songs in a row: 1,234"));
}

TEST_F(Result, OnlyABetterScoreIsARecord) {
  Sing(GameMode::FreePlay, "ant", GameResultType::WIN);
  EXPECT_TRUE(IsTextShown("New record!"));
  // Equal to the score of the card, and equal is not better. The outcome is changed in place and
  // the scene loaded again, because another Finish would replace the outcome and lose this value.
  DataTransaction::Instance().outcome->bestScore = 765;
  Scenes::Load("GameResult");
  Play(1);
  EXPECT_FALSE(IsTextShown("New record!"));
}

TEST_F(Result, PracticeShowsItsScoreButSetsNoRecord) {
  Sing(GameMode::PracticeFreePlay, "ant", GameResultType::LOSE);
  EXPECT_TRUE(IsTextShown("0000000765"));
  EXPECT_FALSE(IsTextShown("New record!"));
}

TEST_F(Result, TheLastAdForASongOpensItAndLeadsThere) {
  // One ad is enough, so the first to be watched is also the last that is needed.
  GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 1;
  AdsByHand ads;
  PlayerData::SetSongUnlocked(GameMode::FreePlay, "ant", 1);
  Sing(GameMode::FreePlay, "ant", GameResultType::WIN);
  // Finish had put a price on the song. It is changed afterwards, and the scene must be loaded
  // again to offer the ad beside the coins.
  level->songs.GetSong("bee")->unlockType = SongUnlockType::ALL;
  Scenes::Load("GameResult");
  Play(0.3f);
  EXPECT_EQ(Ways(), "Home Replay Watch Unlock");

  Tap("Watch");
  // An ad closed early opens nothing but leaves the offer, so the second tap finds the button
  // again.
  ads.Close();
  Frame();
  EXPECT_FALSE(PlayerData::IsSongUnlocked(GameMode::FreePlay, "bee"));
  Tap("Watch");
  ads.Watch();
  Frame();
  EXPECT_TRUE(PlayerData::IsSongUnlocked(GameMode::FreePlay, "bee"));
  Play(1);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
  EXPECT_EQ(level->GetCurrentSong()->id, "bee");
}

TEST_F(Result, HelpIsOfferedAfterALossAndPaidOnce) {
  PlayerData::SetBoostItemCount(BoostType::Health, 2);
  Sing(GameMode::FreePlay, "ant", GameResultType::LOSE);
  Tap("Replay");
  Play(0.5f);
  EXPECT_EQ(Scenes::ActiveName(), "GameResult") << "until the player has answered";
  Tap("Use (2)");
  Play(1);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
  EXPECT_TRUE(ActiveBoosts::Has(BoostType::Health));
  // Choosing the help just makes it active. The item is taken when it is spent, so the two become
  // one and not none.
  ActiveBoosts::Spend();  // as play begins
  EXPECT_EQ(PlayerData::GetBoostItemCount(BoostType::Health), 1);

  Sing(GameMode::FreePlay, "ant", GameResultType::LOSE);  // nothing is left that could help
  Tap("Replay");
  Play(1);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
}

TEST_F(Result, WhereverItLeadsANewerVersionIsOfferedFirst) {
  GameConfig.WEEK_ID_HAS_NEW_VERSION = "second";
  // "bee" is of the first week and has no newer version, so the replay starts without a question.
  Sing(GameMode::StoryMode, "bee", GameResultType::LOSE);
  Tap("Replay");  // of a song without one
  Play(1);
  EXPECT_EQ(Scenes::ActiveName(), "Game");

  Sing(GameMode::PracticeFreePlay, "bee", GameResultType::WIN);
  // Opened so that the way on is "Next". The scene is loaded again because it was already showing
  // when the song was still closed.
  PlayerData::SetSongUnlocked(GameMode::PracticeFreePlay, "cat", 1);
  Scenes::Load("GameResult");
  Play(0.5f);
  Tap("Next");
  Play(0.5f);
  // The question holds the player here. "No" declines the newer version, not the song, so the tap
  // still leads to "cat".
  EXPECT_EQ(Scenes::ActiveName(), "GameResult");
  Tap("No");
  Play(1);
  EXPECT_EQ(level->GetCurrentSong()->id, "cat");
}
