// A song on a plain stage, whose music is silence. Time passes as a test wants, and the sound with it.
#pragma once
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/new_player.h"
#include "engine/assets/assets.h"
#include "engine/objects/background.h"
#include "engine/sound/studio.h"
#include "engine/store/files.h"
#include "lanes/lane_game_controller.h"
#include "play/health_bar.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/song_result.h"
#include "play/song_screen.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

class PlainGame : public LaneGameController {
 public:
  Routine LoadMap(SongPtr) override {
    mapData = Object::Make("stage").Add<MapData>();
    BringSong();
    return {};
  }
  void BringSong() {
    mapData->musicInst = music;
    auto text = std::make_shared<TextAsset>();
    text->text = chart;
    mapData->noteDatas.assign(4, text);  // on every difficulty
  }
  void GoToResultScreen(GameResultType outcome) override {
    GameController::result.Keep(outcome);
    result = outcome;
  }
  void BeginPlay() override {
    GameController::BeginPlay();
    ++begun;
  }

  ClipPtr music = Clicks(20, {});
  std::string chart = R"({"song": {"speed": 1, "bpm": 120, "notes": [
      {"sectionBeats": 4, "mustHitSection": true, "sectionNotes": [[2000, 0, 0], [4000, 1, 0]]}]}})";
  std::optional<GameResultType> result;
  int begun = 0;

  FIELDS(PlainGame, LaneGameController)
};

class SongInPlay : public NewPlayer {
 protected:
  SongInPlay() {
    Workers::atOnce = true;
    Assets::AddRoot("assets");
    auto catalogue = std::make_shared<SongData>();
    catalogue->listSong.emplace_back().id = "tilt";
    level = Object::Make("LevelController").Add<LevelController>([&](LevelController& made) {
      made.songData = catalogue;
    });
    level->StartGame(GameMode::FreePlay, "tilt", false);
    game.play = level->presentPlay;
    game.musicController = Object::Make("clock").Add<MusicController>();
    game.healthBar = Object::Make("bar").Add<HealthBar>();
  }
  ~SongInPlay() override {
    Workers::atOnce = false;
    Assets::Reset();
  }

  void Frame(double seconds = 1 / 60.) {
    studio.Frame(seconds, [&] { studio.world.Frame(float(seconds)); });
  }
  void Frames(double seconds, double rate = 60) {
    for (int i = 0; i < std::lround(seconds * rate); ++i) Frame(1 / rate);
  }
  // Past the countdown and the first notes' way down, and so far into the music.
  void PlayTo(double songTime) {
    for (int frames = 0; frames < 6000 && game.GetCurrentTimePlay() < songTime; ++frames) Frame();
  }
  GameState State() const { return game.flow.gameState; }

  Studio studio;
  Ref<LevelController> level;
  PlainGame& game = Object::Make("game").Add<PlainGame>();
};

}  // namespace quorvel
