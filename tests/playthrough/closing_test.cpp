#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/widgets/shown.h"
#include "play/scoring.h"
#include "play/seeking.h"
#include "played_song.h"
#include "ui/ui_commands.h"

using namespace quorvel;

// The program may end after any frame. What would be there then?
class ClosedGame : public PlayedSong {
 protected:
  struct Moment {
    std::string scene;
    std::filesystem::path files;
  };

  // Of the last song of a week, sung by itself to its end.
  void WinWeek() {
    AddUiCommands();
    Load("foghorn-serenade");
    auto& level = *LevelController::ins;
    level.ChooseWeek(level.GetCurrentSong()->week);
    level.StartGame(GameMode::StoryMode, "foghorn-serenade", false);
    Scenes::Load("Game");
    for (int frames = 0; frames < 2 || !GameController::THIS->isPlaying(); ++frames) engine->Step(frame);
    GameConfig.AUTO_PLAY = true;
    while (GameController::THIS->scoring.card.score == 0) engine->Step(frame);
    GameController::THIS->seeking.SeekToTime(1000);
  }

  void Watch(float seconds) {
    for (int frames = 0; frames < seconds * 60; ++frames) {
      engine->Step(frame);
      const auto written = ReadFile(home / "preferences-1.txt");
      if (std::exchange(lastWritten, written) == written) continue;
      const auto files = home / ("moment " + std::to_string(moments.size()));
      std::filesystem::create_directory(files);
      std::filesystem::copy(home / "preferences-1.txt", files);
      moments.push_back({Scenes::ActiveName(), files});
    }
  }
  void Tap(const std::string& what) {
    auto shown = FindShown(what);
    ASSERT_TRUE(shown) << what;
    for (auto kind : {InputEvent::down, InputEvent::up}) {
      Input::The().Feed({.kind = kind, .position = shown->at});
      Watch(frame);
    }
  }

  static std::string Earned() {
    return Format("coins {0}, tickets {1}, score {2}, week {3}, next week {4}", PlayerData::GetCoin(),
                  PlayerData::GetGachaItemCount("lantern-ticket") > 0,
                  PlayerData::GetHighScore(GameMode::FreePlay, "foghorn-serenade") > 0,
                  PlayerData::IsWeekComplete(GameMode::StoryMode, "lantern-quay"),
                  PlayerData::IsWeekUnlocked(GameMode::StoryMode, "clock-hill"));
  }

  std::vector<Moment> moments;  // those after which the disk held something else
  std::optional<std::string> lastWritten;
};

TEST_F(ClosedGame, LosesNothingThatWasEarnedAndGivesNothingTwice) {
  WinWeek();
  const std::string before = Earned();
  Watch(3);
  Tap("Skip");  // what the neighbours say to it
  Watch(6);
  Tap("Next");
  Watch(4);
  const std::string after = Earned();
  EXPECT_EQ(Scenes::ActiveName(), "GameResult");
  engine.reset();

  std::string earned = before, scene;
  for (auto& moment : moments) {
    Preferences kept(moment.files);
    if (Earned() == earned) continue;
    EXPECT_EQ(earned, before) << "it changes once, and as a whole";
    EXPECT_EQ(Earned(), after);
    EXPECT_EQ(moment.scene, "Game") << "before anything is told of it";
    earned = Earned();
  }
  EXPECT_EQ(earned, after);
  EXPECT_NE(after, before);
}
