#include "hud/game_ui.h"

#include "core/modes.h"
#include "core/values/main_storage.h"
#include "core/values/setting_controller.h"
#include "engine/draw/group.h"
#include "engine/objects/template.h"
#include "engine/widgets/button.h"
#include "hud/dialog.h"
#include "hud/pause_game_ui.h"
#include "hud/reward_score_effect_controller.h"
#include "lanes/board.h"
#include "play/scoring.h"
#include "play/song_in_play.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "ui/popups/common_popup.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

class GameUITest : public SongInPlay {
 protected:
  GameUITest() {
    level->GetCurrentSong()->singer = "Arcade";
    level->GetCurrentSong()->songName = "Tilt";
    game.gameUI = ui;
  }
  ~GameUITest() override { Time().scale = 1; }

  Object& At(const std::string& path) {
    auto found = ui.Owner().Find(path);
    if (!found) throw std::runtime_error("no " + path);
    return *found;
  }
  std::string ScoreLine() {
    ui.UpdateScoreInfo();
    std::string text = At("Play/Hud/Score").Get<Label>()->text;
    for (std::size_t tag; (tag = text.find('<')) != text.npos;) text.erase(tag, text.find('>') - tag + 1);
    return text;
  }
  std::string Counted() {
    std::string shown;
    for (Object* picture : At("Play/Count").Children())
      if (picture->IsActiveInScene()) shown += picture->name;
    return shown;
  }

  GameUI& ui = *Templates::Instantiate("hud/song").Get<GameUI>();
};

}  // namespace

TEST_F(GameUITest, TellsHowTheSongGoes) {
  Frame();
  auto& card = game.scoring.card;
  card.perfectCount = 19;
  card.missCount = 1;
  card.score = 12345;
  level->scores.currentScore = 50000;
  const std::string song = "Arcade | Tilt | Speed: x1",
                    earned = "Score: 62,345 | Misses: 1 | Accuracy: 95% | Rating: Few misses";
  struct {
    GameMode mode;
    bool isBotPlay, isAutoPlay;
    std::string line;
  } cases[] = {{GameMode::FreePlay, false, false, song + "\n" + earned},
               {GameMode::FreePlayLandscape, false, false, song + " | " + earned},
               {GameMode::StoryMode, false, true, "AUTO PLAY\n" + song + "\n" + earned},
               {GameMode::PracticeFreePlay, false, true, "PRACTICE MODE\n" + song},
               {GameMode::FreePlay, true, false, "BOT PLAY\n" + song}};
  for (auto& [mode, isBotPlay, isAutoPlay, line] : cases) {
    game.play.mode = mode;
    game.play.isBotPlay = isBotPlay;
    GameConfig.AUTO_PLAY = isAutoPlay;
    EXPECT_EQ(ScoreLine(), line);
  }
  game.play.song->songName = "A Band of Many Words - Their Song of Many More (Official Video)";
  EXPECT_EQ(ScoreLine(), "BOT PLAY\nArcade | A Band of Many Words - Their Song of... | Speed: x1");
}

TEST_F(GameUITest, CountsTheSongInWithItsBeat) {
  Frame();
  for (auto [bpm, beat] : {std::pair(100, 0.6), {200, 0.3}}) {
    game.musicController->bpm = bpm;
    ui.StartGameCount();
    Frames(beat * 2.5);
    ui.StartGameCount();                     // a pause: it begins anew, and only once
    Frames(std::max(0., 2.225 - 4 * beat));  // the music is heard right after "go"
    std::string counted;
    for (int step = 0; step < 6; ++step) {
      Frames(beat * 0.5);
      counted += Counted() + ";";
      Frames(beat * 0.5);
    }
    EXPECT_EQ(counted, "3;2;1;Go;;;") << bpm;
  }
}

TEST_F(GameUITest, AStagesOwnCountdownIsAsLargeOnEveryStage) {
  Frame();
  Object& count = Object::Make("count", &game.mapData->Owner());
  count.scale = {0.5f, 0.5f};
  count.Add<IntroData>();
  game.mapData->introAsset = count;
  game.mapData->Owner().scale = {2, 2};
  game.mapData->Owner().position = {3, 4};
  ui.StartGameCount();
  const Placement at = count.WorldPlacement();
  EXPECT_EQ(Vec2(at.x, at.y), Vec2(0, 0));
  EXPECT_FLOAT_EQ(at.xx, 0.5f);
}

TEST_F(GameUITest, AStagesOwnCountdownHasASilentBeatBeforeThree) {
  Frame();
  Object& count = Object::Make("count", &game.mapData->Owner());
  const Ref<Object> three = count.Add<IntroData>().firstSprite = Object::Make("3", &count);
  game.mapData->introAsset = count;
  game.musicController->bpm = 60;
  ui.StartGameCount();
  Frames(0.5);
  EXPECT_FALSE(three->IsActive());
  Frames(1);
  EXPECT_TRUE(three->IsActive());
}

TEST_F(GameUITest, WhoeverSpeaksAmongNotesLeavesTheHandsFree) {
  WriteFile(home / "maps/hello.txt", ":pip:Hey!\n:pip:Ho!");
  WriteFile(home / "box.json", R"({"active": false, "components": [{"type": "Dialog", "dialogTextId": "hello",
      "dialogText": "/Words"}], "children": [{"name": "Words", "components": [{"type": "Label"}]}]})");
  Assets::AddRoot(home);
  PlayTo(1);
  Object& box = Templates::Instantiate("box");
  box.Get<Dialog>()->Load();
  EXPECT_FALSE(box.Get<Group>()->touchable);
  Frames(2);
  EXPECT_EQ(box.InChildren<Label>()->text, "Ho!") << "it goes on by itself";
}

TEST_F(GameUITest, APauseStopsTimeUntilThePlayerGoesOn) {
  PlayTo(3);
  for (int twice = 0; twice < 2; ++twice) {
    ui.TogglePause();
    Frame();
    EXPECT_EQ(Time().scale, 0);
    EXPECT_EQ(State(), GameState::PAUSE);
    EXPECT_TRUE(At("Panels/Pause").IsActive());
    Screens::Open("language");
    ui.TogglePause();
    EXPECT_EQ(Time().scale, 0) << "the song goes on beneath a screen";
    Screens::Close();
    At("Panels/Pause/Panel/Play").Get<Button>()->Tap();
    EXPECT_EQ(Time().scale, 1);
    EXPECT_EQ(State(), GameState::PREPARING);
    Frames(3);
    EXPECT_FALSE(At("Panels/Pause").IsActive());
    EXPECT_EQ(State(), GameState::PLAYING);
  }
  CommonPopup::ins().Show("", "Headphones!", {{"OK", {}}}, false);
  ui.TogglePause();
  EXPECT_EQ(Time().scale, 1) << "a popup has paused the song in its own way";
  CommonPopup::ins().Hide();
  game.EndSong();
  ui.TogglePause();
  EXPECT_EQ(Time().scale, 1) << "a song that is over cannot be paused";
}

TEST_F(GameUITest, TheBackKeySkipsALessonOnlyWhereNothingCanBePaused) {
  PlayTo(1);
  At("Panels/Skip Tutorial").SetActive(true);
  for (float scale : {0, 1}) {
    ui.OnBackKey();
    EXPECT_EQ(Time().scale, scale);
    EXPECT_FALSE(game.flow.IsOver());
  }
  At("Play/Hud/Corner/Pause").SetActive(false);
  ui.OnBackKey();
  EXPECT_FALSE(game.flow.IsOver()) << "it asks first";
  CommonPopup::ins().OnClickButton1();
  EXPECT_TRUE(game.flow.IsOver());
}

TEST_F(GameUITest, LeavingAPausedSongLetsTimeGoOn) {
  PlayTo(1);
  ui.TogglePause();
  At("Panels/Pause/Panel/Exit").Get<Button>()->Tap();
  ui.TogglePause();
  EXPECT_EQ(Time().scale, 1) << "nobody pauses on the way out";
  Time().scale = 0;
  ui.Owner().DestroyNow();
  EXPECT_EQ(Time().scale, 1);
}

TEST_F(GameUITest, ThePauseWearsTheLookThatThePlayerHasChosen) {
  PlayTo(1);
  auto looks = [&] {
    std::string shown;
    for (auto& panel : At("Panels").AllInChildren<PauseGameUI>())
      if (panel->Owner().scale.x > 0) shown += "[" + panel->CustomPauseId + "]";
    return shown;
  };
  for (auto [chosen, shown] : {std::pair("neon", "[neon]"), {"gone", "[gone]"}, {"", "[]"}}) {
    MainStorage::SetCustomGamePause(chosen);
    ui.TogglePause();
    EXPECT_EQ(looks(), shown);
    for (auto& button : At("Panels").AllInChildren<Button>())
      if (button->Owner().name == "Play" && button->Owner().WorldPlacement().xx > 0) {
        button->Tap();
        break;
      }
    EXPECT_EQ(Time().scale, 1) << chosen;
    Frames(3);
  }
}

TEST_F(GameUITest, OnlyTheStageIsSeenBeforeAndAfterPlay) {
  Object& taps = Object::Make("taps");
  game.boards = {Object::Make("board").Add<Board>([&](Board& board) { board.line = taps; })};
  Frame();
  ui.StartGameCount();
  Frames(0.5);
  EXPECT_NE(Counted(), "");
  ui.StartAnimation();  // the song was skipped before it began
  EXPECT_EQ(Counted(), "");
  for (auto part : {"Play/Hud/Score", "Play/Hud/Health", "Play/Hud/Time", "Play/Hud/Corner"})
    EXPECT_FALSE(At(part).IsActiveInScene()) << part;
  EXPECT_FALSE(taps.IsActive());
  EXPECT_TRUE(At("Panels/Skip").IsActive());

  SettingController::IsShowHUD = false;
  ui.EndAnimation();
  EXPECT_FALSE(At("Panels/Skip").IsActive());
  EXPECT_FALSE(At("Play/Hud/Score").IsActiveInScene());
  EXPECT_FALSE(At("Play/Hud/Health").IsActiveInScene());
  EXPECT_TRUE(At("Play/Hud/Corner/Pause").IsActiveInScene());
  EXPECT_EQ(taps.position.y, -10);
  Frames(0.6);
  EXPECT_EQ(taps.position.y, 0);
}

TEST_F(GameUITest, AMatchTellsWhatAHitEarned) {
  Object& effect = Templates::Instantiate("hud/reward-score");
  Frame();
  auto& reward = *effect.Get<RewardScoreEffectController>();
  auto told = [&] {
    return effect.Find("State/Text")->Get<Label>()->text + " " +
           effect.Find("Score/Text")->Get<Label>()->text;
  };
  reward.Show(Judgement::PERFECT, 1, 3);
  EXPECT_EQ(told(), "PERFECT +3");
  reward.Show(Judgement::PERFECT, 2, 4);
  EXPECT_EQ(told(), "PERFECT x2 +4");
  reward.Show(Judgement::BAD, 0, 0);
  EXPECT_EQ(told(), "PERFECT x2 +4");
  reward.Show(Judgement::GOOD, 5, 2);
  EXPECT_EQ(told(), "GOOD +2");
}
