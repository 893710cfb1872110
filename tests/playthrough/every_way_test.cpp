// Every way to play, from its list through a song, and through each button behind it: the player comes back
// to the same list, under its heading, with its prices, and has paid what the button said.
#include "economy/song_unlock.h"
#include "engine/draw/label.h"
#include "engine/driver/script.h"
#include "engine/widgets/shown.h"
#include "hud/game_result_scene_controller.h"
#include "hud/ways_on.h"
#include "play/seeking.h"
#include "play/sequences.h"
#include "play/song_result.h"
#include "played_song.h"
#include "screens/challenges/challenge_controller.h"
#include "screens/mode_select_controller.h"
#include "screens/ways_to_play.h"
#include "selection/songs/song_ui.h"
#include "ui/ui_commands.h"

using namespace quorvel;

namespace {

class EveryWay : public PlayedSong, public testing::WithParamInterface<WayToPlay> {
 protected:
  void SetUp() override {
    PlayedSong::SetUp();
    if (!engine) return;
    AddUiCommands();
    GameConfig.IS_LOGIN_BONUS_ENABLED = GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED = 0;
    PlayerData::SetCoin(1000);
    Scenes::Load("ModeSelect5");
    Wait(1);
    Screens::Open("ways");
    ModeSelectController::ins->ChooseWay(GetParam());
    Wait(1);
  }

  // What there is to choose from, and what it costs. All screens, since the back key leads through them.
  static std::vector<std::string> Menu() {
    std::vector<std::string> seen{Scenes::ActiveName()};
    for (auto& [screen, about, list] : Screens::GetOpen())
      seen.push_back(fmt::format("{} ({})", screen, NameOf(list.mode)));
    const Ref<Page> page = World::The().ActiveScene().AllInChildren<Page>().back();
    seen.push_back(page->Owner().Find("Header/Title")->Get<Label>()->text);
    for (auto& song : LevelController::ins->listSong())
      if (!SongUnlock(song).IsOpen()) seen.push_back(PriceOf(*song));
    return seen;
  }
  static std::string PriceOf(const Song& song) {
    return fmt::format("{}: {}", song.id, song.GetCoinToUnlock());
  }

  // As a tap on it does. If there is one before a closed song, it leads to that one's price.
  void Sing() {
    const Object& scene = World::The().ActiveScene();
    const auto rows = scene.AllInChildren<SongUI>();
    const auto lanterns = scene.AllInChildren<ChallengeAchievementItemController>();
    const auto before = std::ranges::find_if(rows, [](auto& row) {
      const SongPtr next = LevelController::ins->songs.After(row->MakePlay());
      return next && SongUnlock(row->song).IsOpen() && !SongUnlock(next).IsOpen();
    });
    if (!rows.empty())
      (before == rows.end() ? rows.front() : *before)->Play();
    else if (!lanterns.empty())
      lanterns.front()->OnClick();
    else
      Tap("Start");
    Wait(0.5f);
    if (FindShown("Play")) Tap("Play");  // who sings, how the screen is held, what a challenge asks for
    Arrive();
  }
  void Arrive() {
    EXPECT_TRUE(Await([this] {
      if (FindShown("Continue")) Tap("Continue");  // a week is won
      const auto game = GameController::THIS;
      if (game && !game->isPlaying()) game->sequences.SkipAnimationOld();
      return game && game->isPlaying();
    })) << DescribeShown();
  }
  void Leave() {
    GameController::THIS->GoToHome();
    ComeBack();
  }
  void ComeBack() {
    EXPECT_TRUE(Await([] { return Scenes::ActiveName() == "ModeSelect5"; }));
    Wait(0.5f);
  }
  void End(bool isWon) {
    GameController& game = *GameController::THIS;
    if (isWon) {
      GameConfig.AUTO_PLAY = true;
      game.seeking.SeekToTime(1000);
    } else {
      game.result.Keep(GameResultType::LOSE);
      game.GoToResultScreen(GameResultType::LOSE);
    }
    EXPECT_TRUE(Await([] {
      if (GameController::THIS) GameController::THIS->sequences.SkipAnimationOld();
      return FindShown("Home") || FindShown("Next");
    })) << DescribeShown();
    GameConfig.AUTO_PLAY = false;
    Wait(0.5f);
  }

  void Wait(float seconds) {
    for (float waited = 0; waited < seconds; waited += frame) engine->Step(frame);
  }
  bool Await(const std::function<bool()>& isThere) {
    for (int tries = 0; tries < 200 && !isThere(); ++tries) Wait(0.25f);
    return isThere();
  }
  void Tap(const std::string& what) {
    EXPECT_TRUE(Script::Play("a tap", "tap \"" + what + "\"")) << DescribeShown();
    Wait(0.1f);
  }
};

}  // namespace

TEST_P(EveryWay, LeadsBackToItsListWhateverOneChooses) {
  const LogCapture log;
  auto menu = Menu();
  Sing();
  Leave();
  EXPECT_EQ(Menu(), menu) << "left in the middle";

  for (const bool isWon : {false, true})
    for (std::vector<std::string> buttons{"Home", "Replay", "Practice", "Unlock", "Next"};
         !buttons.empty();) {
      Sing();
      End(isWon);
      const WaysOn ways(*DataTransaction::Instance().outcome);
      const bool leadsToChallenges = !ways.next.isThere;
      std::erase_if(buttons, [&](auto& button) {
        return !FindShown(button) || (button == "Next" && leadsToChallenges);
      });
      if (buttons.empty()) {
        GameResultSceneController::ins->OnBtnHomeClick();
        ComeBack();
        break;
      }
      const std::string button = buttons.back();
      buttons.pop_back();
      SCOPED_TRACE((isWon ? "won, " : "lost, ") + button);

      const Song* bought = button == "Unlock" ? ways.next.play.song.get() : nullptr;
      const int coins = PlayerData::GetCoin() - (bought ? bought->GetCoinToUnlock() : 0);
      if (bought) std::erase(menu, PriceOf(*bought));
      Tap(button);
      if (button != "Home") {
        Arrive();
        const bool isAgain = button == "Replay" || button == "Practice";
        EXPECT_EQ(GameController::THIS->play.song, (isAgain ? ways.again : ways.next).play.song);
        Leave();
      }
      ComeBack();
      EXPECT_EQ(PlayerData::GetCoin(), coins);
      EXPECT_EQ(Menu(), menu);
      ASSERT_FALSE(log.Has("none reference")) << "a screen stopped half-way";
    }
}

static std::vector<WayToPlay> WaysWithLists() {
  std::vector<WayToPlay> ways = WaysToPlay();
  std::erase_if(ways, [](auto& way) { return *way.scene || way.name == "OwnMusic"; });
  return ways;
}
INSTANTIATE_TEST_SUITE_P(Menu, EveryWay, testing::ValuesIn(WaysWithLists()),
                         [](auto& way) { return std::string(way.param.name); });
