/*
 * Plays the screen on which the weeks of an event follow one another, through taps on its buttons,
 * and reads back coins, the active scene and the song that began. The fixture builds a catalogue
 * of four weeks with one song each, sets a clock within the event's run and empties the purse.
 * Open enters the event with a number of weeks already finished. Next taps the button that pays a
 * prize still owed or else begins a week, and PutRewardAway hides the popup that a payment leaves,
 * so a test that is paid taps Next twice to reach a song.
 */
#include "ads/analytics.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "content/reward_type.h"
#include "core/modes.h"
#include "core/time/game_time_manager.h"
#include "core/values/main_storage.h"
#include "ui/money/reward_received_popup.h"
#include "ui/scenes/scene_controller.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

// An event of four weeks. The second one and the last have a prize.
class EventWeeks : public ScreenTest {
 protected:
  EventWeeks() {
    HaveScene("Game");
    auto catalogue = std::make_shared<SongData>();
    EventDataMaster event;
    event.eventId = "regatta";
    event.eventName = "Regatta";
    // The event ends on 1 January 2036 but closes three weeks later. Tests that set the clock to 2
    // or 20 January 2036 land between the two, when nothing new can be played but prizes can still
    // be fetched.
    event.startTime = "01/01/2026 12:00:00AM";
    event.endTime = "01/01/2036 12:00:00AM";
    event.closeTime = "01/22/2036 12:00:00AM";
    // A song belongs to a week through an equal weekId, here "week-ant" for the song "ant", so
    // each week has exactly one song and Sung can tell the weeks apart by it.
    for (std::string id : {"ant", "bee", "cat", "dog"}) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = id;
      song.songName = "Song of " + id;
      song.weekId = "week-" + id;
      song.isIncludeInBuild = true;
      WriteFile(home / "maps" / (id + ".json"), "{}");
      EventWeekData& week = event.eventWeeksData.emplace_back();
      week.weekId = song.weekId;
      week.weekName = "Week of " + id;
      week.gameDifficultMode = Difficulty::hard;
    }
    // Indexes count from zero, so the prizes of 30 coins belong to week-bee and week-dog.
    for (int week : {1, 3}) {
      RewardData& coins = event.eventWeeksData[week].rewards.emplace_back();
      coins.rewardType = RewardType::GET_COIN;
      coins.num = 30;
    }
    catalogue->eventDataMasters.push_back(event);
    GameTimeManager::Instance().Initialize({2027, 7, 1});
    level = world.Kept().Add<LevelController>();
    level->PrepareListSong(catalogue);
    PlayerData::SetCoin(0);
  }

  // The player comes back to it with so many weeks behind.
  void Open(int finished) {
    // The argument counts finished weeks: with 2, ant and bee are done and cat comes next. A
    // failed assertion leaves this helper but not the test that called it.
    ASSERT_TRUE(level->eventService.SetCurrentEvent("regatta"));
    level->EnterEventMode("regatta");
    MainStorage::SetCurrentWeekUnlock(finished);
    Scenes::Load(SceneController::SCENE_EVENT_REGULAR);
    Play(3);
  }
  void Next() {
    Tap("Next");
    Play(1);
  }
  void PutRewardAway() {
    ASSERT_TRUE(RewardReceivedPopup::Instance().IsShown());
    RewardReceivedPopup::Instance().Hide();
    Play(1);
  }
  // The song is read only when the "Game" scene is active, so a start that was refused gives
  // "nothing" instead of a look at a play that may not exist.
  std::string Sung() {
    Play(3);
    return Scenes::ActiveName() == "Game" ? level->presentPlay.song->id : "nothing";
  }

  Ref<LevelController> level;
};

}  // namespace

// Two weeks are finished and the prize of bee is still owed. The first tap pays 30 and starts
// nothing; the second starts cat and leaves the coins at 30. The number in the analytics event is
// the index of cat, counted from zero.
TEST_F(EventWeeks, PayWhatIsOwedBeforeTheNextWeekBegins) {
  Open(2);
  Next();
  EXPECT_EQ(PlayerData::GetCoin(), 30);
  EXPECT_TRUE(PlayerData::IsEventRewardReceived("regatta", "week-bee"));
  PutRewardAway();
  Next();
  EXPECT_EQ(Sung(), "cat");
  EXPECT_EQ(level->presentPlay.difficulty, Difficulty::hard);
  EXPECT_EQ(PlayerData::GetCoin(), 30);
  EXPECT_TRUE(Analytics::HasSent("Event:regatta:play_week_2"));
}

TEST_F(EventWeeks, StillPayWhenTheEventIsOver) {
  Open(2);
  // The clock moves while the screen is already open, so the end of the event has to be noticed at
  // the tap and not just on entry.
  GameTimeManager::Instance().Initialize({2036, 1, 2});
  Next();
  EXPECT_EQ(PlayerData::GetCoin(), 30);
  PutRewardAway();
  Next();
  EXPECT_EQ(Sung(), "nothing");
}

// Who comes back too late finds the way to what was won, and only to that.
TEST_F(EventWeeks, KeepTheirPrizesForSomeTimeAfterTheEnd) {
  GameTimeManager::Instance().Initialize({2036, 1, 20});
  // Progress is stored under the event's id here, because no current event has been chosen yet
  // when the board opens.
  MainStorage::SetCurrentWeekUnlockOf("regatta", 2);
  World::The().ActiveScene().Add<SceneController>();
  Screens::Open("events");
  Play(1);
  Tap("regatta");
  Play(3);
  Next();
  EXPECT_EQ(PlayerData::GetCoin(), 30);
  PutRewardAway();
  Tap("Back");
  Play(3);
  Screens::Open("events");
  Play(1);
  // Nothing is owed any more, so the event leaves the board although its closing time is still two
  // days away.
  EXPECT_FALSE(FindShown("regatta"));
}

TEST_F(EventWeeks, PayOnceByATapOnThePrize) {
  Open(2);
  Tap("Prize of week-bee");
  Play(1);
  PutRewardAway();
  Tap("Prize of week-bee");
  Play(1);
  EXPECT_EQ(PlayerData::GetCoin(), 30);
  EXPECT_FALSE(RewardReceivedPopup::Instance().IsShown());
}

TEST_F(EventWeeks, BeginAnewAfterTheLast) {
  // With both prizes booked beforehand, Next has nothing to pay. Four of four weeks are finished,
  // so it goes round to the first.
  for (Id week : {std::string("week-bee"), std::string("week-dog")})
    PlayerData::SetEventRewardReceived("regatta", week, 1);
  Open(4);
  Next();
  EXPECT_EQ(Sung(), "ant");
  EXPECT_EQ(PlayerData::GetCoin(), 0);
}

// A newer catalogue may have fewer weeks than the player has finished, or none, or none of their songs.
TEST_F(EventWeeks, BearACatalogueThatHasChanged) {
  // The change is made in a copy, which PrepareListSong then puts in place of the old catalogue.
  // Four finished weeks against the two that are left count as 2, and the last of these, bee,
  // still pays.
  auto shorter = std::make_shared<SongData>(*level->songData);
  auto& weeks = shorter->eventDataMasters.front().eventWeeksData;
  weeks.resize(2);
  level->PrepareListSong(shorter);
  Open(4);
  EXPECT_EQ(level->currentWeek(), 2);
  Next();
  EXPECT_EQ(PlayerData::GetCoin(), 30);

  auto empty = std::make_shared<SongData>(*shorter);
  // This is a single week made of defaults: there is a week to choose, but no song to begin.
  empty->eventDataMasters.front().eventWeeksData = {{}};
  level->PrepareListSong(empty);
  Open(0);
  Next();
  EXPECT_EQ(Sung(), "nothing");

  auto none = std::make_shared<SongData>(*shorter);
  none->eventDataMasters.front().eventWeeksData.clear();
  level->PrepareListSong(none);
  Open(3);
  Next();
  EXPECT_EQ(Sung(), "nothing");
}

TEST_F(EventWeeks, StayWhereTheyAreWhenTheStoryGrows) {
  Open(1);
  auto longer = std::make_shared<SongData>(*level->songData);
  // The new song goes in at the front, so bee moves from index 1 to 2 in the list. A place
  // remembered as an index into it would now start ant.
  Song& song = *longer->listSong.emplace(longer->listSong.begin());
  song.id = "asp";
  song.weekId = "week-asp";
  level->PrepareListSong(longer);
  Next();
  EXPECT_EQ(Sung(), "bee");
}

TEST_F(EventWeeks, LeadToTheMenuAndLeaveItsChoicesAsTheyWere) {
  // The event's weeks are played on hard. The easy chosen in the menu, the story mode and an empty
  // event id must all be back once the player has left the event.
  level->gameDifficultMode = Difficulty::easy;
  Open(0);
  Next();
  EXPECT_EQ(Sung(), "ant");
  World::The().ActiveScene().Add<SceneController>().GoBack(level->presentPlay.from);
  Play(3);
  EXPECT_EQ(Scenes::ActiveName(), SceneController::SCENE_EVENT_REGULAR);
  Tap("Back");
  Play(3);
  EXPECT_EQ(Scenes::ActiveName(), SceneController::SCENE_MODE_SELECT);
  EXPECT_EQ(level->gameDifficultMode, Difficulty::easy);
  EXPECT_EQ(level->gameMode(), GameMode::StoryMode);
  EXPECT_EQ(level->eventId(), "");
}

TEST_F(EventWeeks, NeedAnEvent) {
  Scenes::Load(SceneController::SCENE_EVENT_REGULAR);
  Play(3);
  EXPECT_TRUE(log.Has("Event data null error"));
  EXPECT_EQ(Scenes::ActiveName(), SceneController::SCENE_MODE_SELECT);
}
