// The panels of events whose songs are sung for points.
#include "catalogue/events.h"
#include "catalogue/judgement.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/servers/application_client.h"
#include "core/time/game_time_manager.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "selection/songs/select_mode.h"
#include "selection/songs/song_ui.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;
using namespace std::chrono_literals;

namespace {

// Two events at noon, whose only song takes an oar.
class EventPanels : public ScreenTest {
 protected:
  EventPanels() {
    HaveScene("Game");
    WriteFile(home / "maps/ant.json", "{}");
    MainStorage::SetPlayerName("Hannah");
    // The clock and the last use of an oar are set to the same moment, so no time lies between
    // them when a test begins.
    GameTimeManager::Instance().Initialize(noon);
    PlayerData::SetPlayerItem("oars", 2);
    PlayerData::SetLastTimeUseItem("oars", noon);

    catalogue = std::make_shared<SongData>();
    Song& song = catalogue->listSong.emplace_back();
    song.id = song.songName = "ant";
    song.weekId = "quay";
    // Both events share the week and so its one song. They differ in their type, which decides the
    // panel they belong to.
    for (auto [id, type] :
         {std::pair("regatta", EventType::FARMING), std::pair("duel", EventType::PP_RANKING)}) {
      auto& event = catalogue->eventDataMasters.emplace_back();
      event.eventId = event.eventName = id;
      event.eventType = type;
      event.eventWeeksData.emplace_back().weekId = "quay";
      event.itemRequired.id = "oars";
      event.itemRequired.itemName = "Oars";
      event.itemRequired.maxNum = 5;
      event.startTime = "01/01/2027 12:00:00AM";
    }
    LetThemEndIn(24h);
    level = world.Kept().Add<LevelController>();
    level->PrepareListSong(catalogue);
    Scenes::Load("ModeSelect5");
    Play(0.3f);
  }
  // The switch and the fate of the time question outlast a test, so they are put back even when an
  // assertion ends it early.
  ~EventPanels() override {
    GameConfig.IS_CALL_API_REQUEST = 0;
    ServerQuestion::SetFate("GetServerTime", Fate::comes);
  }

  // Writes the end as text in the form that the catalogue uses, counted from noon: 24h gives
  // "02/01/2027 12:00:00PM". The events are changed in the shared catalogue, so this also works
  // once the level has it, as long as the panel is not open yet.
  void LetThemEndIn(Ticks time) {
    for (auto& event : catalogue->eventDataMasters)
      event.endTime = (noon + time).Text("MM/dd/yyyy hh:mm:sstt");
  }
  void OpenPanel(const std::string& screen, const std::string& event) {
    Screens::Open(screen, event);
    Play(0.2f);
  }
  static int Oars() { return PlayerData::GetPlayerItem("oars"); }

  const DateTime noon{2027, 1, 31, 12h};
  std::shared_ptr<SongData> catalogue;
  Ref<LevelController> level;
};

}  // namespace

TEST_F(EventPanels, TellHowLongTheEventGoesOn) {
  // Whole days are split off and left out when there are none: 26h is "1d 02h", while 5h begins
  // with the hours.
  const std::pair<Ticks, const char*> cases[] = {
      {26h + 3min + 4s, "1d 02h 03m 04s"}, {5h + 6min + 7s, "05h 06m 07s"}, {30h, "1d 06h 00m 00s"}};
  for (auto& [left, text] : cases) {
    // Earlier rounds have let time pass, so the clock goes back to noon.
    GameTimeManager::Instance().Initialize(noon);
    LetThemEndIn(left);
    OpenPanel("farming-event", "regatta");
    EXPECT_TRUE(IsTextShown(text)) << DescribeShown();
    Screens::Close();
  }
}

TEST_F(EventPanels, HaveNoClockForYearsAndNoRankBeforeOneIsKnown) {
  // An end nine years off counts as none, and the panel says so in place of a clock.
  LetThemEndIn(9 * 365 * 24h);
  OpenPanel("ranking-event", "duel");
  EXPECT_TRUE(IsTextShown("Always open"));
  EXPECT_TRUE(IsTextShown("Your points: 0"));
  EXPECT_FALSE(IsTextShown("rank"));
}

TEST_F(EventPanels, TakeEnergyForASongOnceItIsThere) {
  OpenPanel("ranking-event", "duel");
  Tap("ant");
  // The second tap comes while the song is still on its way and must not cost another oar: 2
  // before, 1 after.
  Tap("ant");
  EXPECT_EQ(Oars(), 2) << "it is only being fetched";
  Play(3);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
  EXPECT_EQ(Oars(), 1);
  // The play remembers its panel as the place it was begun from.
  EXPECT_EQ(level->presentPlay.from.screen, "ranking-event");
}

TEST_F(EventPanels, SayWhatANameIsForBeforeASongIsPaid) {
  // This name counts as none chosen, so the panel asks before it starts the song.
  MainStorage::SetPlayerName("Anonymous");
  OpenPanel("farming-event", "regatta");
  Play(0.5f);
  Tap("ant");
  Play(3);
  EXPECT_TRUE(IsTextShown("Choose a name, and your songs will earn points here."));
  EXPECT_EQ(Oars(), 2);
  Tap("Sing just for fun");
  Play(3);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
  // Singing for fun earns no points but costs an oar all the same: 2 - 1 = 1.
  EXPECT_EQ(Oars(), 1);
}

TEST_F(EventPanels, TakeNothingForASongThatIsNotSung) {
  // What happens in meanwhile comes after the tap and before the song is ready. The first case
  // leaves 0 oars because it takes them away itself, the second leaves both because none is paid.
  const struct {
    const char* what;
    std::function<void()> meanwhile;
    int left;
    const char* told;
  } cases[] = {
      {"all energy is gone", [] { PlayerData::SetPlayerItem("oars", 0); }, 0, "Not enough: Oars"},
      {"the event ends", [this] { GameTimeManager::Instance().Initialize(noon + 11s); }, 2,
       "Event has ended"},
  };
  LetThemEndIn(10s);
  // The case that moves the clock past the end has to come last, since nothing in the loop sets it
  // back.
  for (auto& [what, meanwhile, left, told] : cases) {
    SCOPED_TRACE(what);
    // The first case leaves no oars, so they are given anew.
    PlayerData::SetPlayerItem("oars", 2);
    PlayerData::SetLastTimeUseItem("oars", noon);
    OpenPanel("farming-event", "regatta");
    Tap("ant");
    meanwhile();
    bool isTold = false;
    // The message may be gone again by the end, so it is looked for in every frame.
    for (int i = 0; i < 180; ++i) {
      Frame();
      isTold |= IsTextShown(told);
    }
    EXPECT_TRUE(isTold);
    EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");
    EXPECT_EQ(Oars(), left);
    Screens::Close();
  }
}

TEST_F(EventPanels, ShowTheMedalsOfTheChosenDifficulty) {
  // The medal is won on normal in the event mode, and so it must show there and pale when NextMode
  // turns to another difficulty.
  PlayerData::SetRating("ant", Difficulty::normal, int(RatingLevel::Good), GameMode::EventMode);
  const Object& panel = Screens::Open("farming-event", "regatta")->Owner();
  Play(0.2f);
  const Ref<SongUI> row = panel.InChildren<SongUI>();
  const Ref<Image> medal = row->Owner().Find("Medal")->Get<Image>();
  EXPECT_EQ(medal->color.a, 1);
  panel.InChildren<SelectMode>()->NextMode();
  EXPECT_LT(medal->color.a, 1) << "it was won on another one";
}

TEST_F(EventPanels, CloseWhenTheEventEndsAndLeaveIt) {
  LetThemEndIn(3s);
  OpenPanel("farming-event", "regatta");
  EXPECT_EQ(level->eventId(), "regatta");
  // One second more than the event has left, with its panel open all the while.
  Play(4);
  EXPECT_FALSE(Screens::IsAnyOpen());
  EXPECT_EQ(level->eventId(), "");
  OpenPanel("farming-event", "regatta");
  // Opened after the end, the panel stays to say so, but offers no song and does not make the
  // event current again.
  EXPECT_TRUE(IsTextShown("Event has ended"));
  EXPECT_FALSE(FindShown("ant"));
  EXPECT_EQ(level->eventId(), "") << "what is sung from now on is not for the event";
}

TEST_F(EventPanels, NeedTheServersTimeWhereEverySongCounts) {
  GameConfig.IS_CALL_API_REQUEST = 1;
  // Without the server's time the farming panel closes with a message and no event becomes
  // current, while the ranking panel opens as usual.
  ServerQuestion::SetFate("GetServerTime", Fate::fails);
  OpenPanel("farming-event", "regatta");
  EXPECT_TRUE(IsTextShown("Network error, please try again later!"));
  EXPECT_FALSE(Screens::IsAnyOpen());
  EXPECT_EQ(level->eventId(), "");
  OpenPanel("ranking-event", "duel");
  EXPECT_TRUE(FindShown("ant"));
  EXPECT_EQ(level->eventId(), "duel");
}
