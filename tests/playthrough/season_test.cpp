// What goes on in town: the event that the game brings along, from its first song to its last and round
// again, and the gift of seven days.
#include "catalogue/events.h"
#include "core/values/main_storage.h"
#include "engine/widgets/shown.h"
#include "online/client/application_server.h"
#include "online/client/server_commands.h"
#include "played_song.h"
#include "ui/ui_commands.h"

using namespace quorvel;

namespace {

class Season : public PlayedSong {
 protected:
  void Wait(float seconds) {
    for (int frames = 0; frames < seconds * 60; ++frames) engine->Step(1 / 60.f);
  }
  void Tap(const std::string& what) {
    const auto shown = FindShown(what);
    ASSERT_TRUE(shown) << what << " does not show:\n" << DescribeShown();
    for (auto kind : {InputEvent::down, InputEvent::up}) {
      Input::The().Feed({.kind = kind, .position = shown->at});
      Wait(1 / 60.f);
    }
  }
  // Whoever speaks meanwhile is passed over.
  bool Await(const std::function<bool()>& happens) {
    for (int i = 0; i < 120 && !happens(); ++i) {
      if (FindShown("Skip")) Tap("Skip");
      Wait(0.5f);
    }
    return happens();
  }
  void PutRewardsAway() {
    for (; FindShown("Continue"); Wait(1)) Tap("Continue");
  }
  // To its result. Gives its name.
  std::string Sing() {
    EXPECT_TRUE(Await([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
    const std::string song = GameController::THIS->songID;
    GameConfig.AUTO_PLAY = true;
    EXPECT_TRUE(Console::Run("seek 1000"));
    EXPECT_TRUE(Await([] { return Scenes::ActiveName() == "GameResult"; })) << song;
    GameConfig.AUTO_PLAY = false;
    Wait(3);
    return song;
  }
  static bool IsOnRoad() { return Scenes::ActiveName() == SceneController::SCENE_EVENT_REGULAR; }

  // Whatever one frame stores stands in one line: whenever the game is killed, all of it is there or nothing.
  bool AreKeptTogether(const std::string& mark, const std::string& prize) const {
    int together = 0, apart = 0;
    for (auto& file : std::filesystem::recursive_directory_iterator(home)) {
      if (!file.is_regular_file()) continue;
      std::istringstream lines(ReadFile(file.path()).value_or(""));
      for (std::string line; std::getline(lines, line);)
        if (line.find(mark) != line.npos) ++(line.find(prize) != line.npos ? together : apart);
    }
    return together > 0 && apart == 0;
  }
};

}  // namespace

TEST_F(Season, IsSungFromItsFirstWeekToItsLastAndBegunAnew) {
  AddUiCommands();
  Scenes::Load("ModeSelect5");
  Wait(1);
  const EventPtr event = EventService::FindEventByType(EventType::REGULAR);
  ASSERT_TRUE(event);
  const std::string id = event->eventId;
  const auto& weeks = event->eventWeeksData;
  EXPECT_GE(weeks.size(), 4u);
  Tap("Events");
  Wait(1);
  Tap(id);
  ASSERT_TRUE(Await(IsOnRoad));
  Wait(3);

  for (std::size_t week = 0; week < weeks.size(); ++week) {
    const SongPtrs songs = LevelController::ins->songs.GetWeekSong(int(week));
    Tap("Next");
    for (auto& song : songs) {
      EXPECT_EQ(Sing(), song->id);
      EXPECT_EQ(LevelController::ins->presentPlay.difficulty, weeks[week].gameDifficultMode);
      Tap("Next song");
    }
    ASSERT_TRUE(Await(IsOnRoad)) << weeks[week].weekId;
    Wait(3);
    PutRewardsAway();  // of achievements
    EXPECT_EQ(MainStorage::GetCurrentWeekUnlock(), int(week) + 1);
    if (weeks[week].rewards.empty()) continue;
    const int coins = PlayerData::GetCoin(), gems = PlayerData::GetGem();
    Tap("Next");
    Wait(1);
    PutRewardsAway();
    EXPECT_TRUE(PlayerData::IsEventRewardReceived(id, weeks[week].weekId));
    if (week == 0) {
      EXPECT_EQ(PlayerData::GetCoin(), coins + 100);
      EXPECT_TRUE(AreKeptTogether("EventRewardReceived-" + id, "PlayerCoin"));
    }
    if (week == weeks.size() - 1) EXPECT_GT(PlayerData::GetGem(), gems);
  }

  const int coins = PlayerData::GetCoin();
  Tap("Next");
  EXPECT_EQ(Sing(), LevelController::ins->songs.GetWeekSong(0).front()->id);
  EXPECT_EQ(MainStorage::GetCurrentWeekUnlock(), int(weeks.size())) << "until its first week is won";
  Tap("Next song");
  ASSERT_TRUE(Await([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
  Console::Run("die HURT_NOTE");
  EXPECT_GT(PlayerData::GetCoin(), coins) << "for the song alone";
}

TEST_F(Season, GivesCoinsInTheFrameThatMarksTheDay) {
  AddUiCommands();
  AddServerCommands();
  Scenes::Load("ModeSelect5");
  Wait(1);
  Console::Run("company");
  Tap("Events");
  Wait(1);
  Tap("Collect");
  Wait(1);
  EXPECT_TRUE(AreKeptTogether("ReceivedLoginRewardKey", "PlayerCoin"));
  EXPECT_TRUE(AreKeptTogether("LastCollectedLoginRewardKey", "PlayerCoin"));
  ApplicationServerHost::server.reset();
}
