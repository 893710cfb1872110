// A whole song of ours, played in the game's own scene by somebody who presses each lane when a note has come
// to the line.
#pragma once
#include <gmock/gmock.h>

#include <filesystem>

#include "ads/ads_manager.h"
#include "catalogue/level_controller.h"
#include "core/values/player_data.h"
#include "engine/assets/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/driver/console.h"
#include "engine/driver/engine.h"
#include "engine/store/files.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_field.h"
#include "lanes/note_object.h"
#include "play/data_transaction.h"
#include "play/play_commands.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "scratch_folder.h"

namespace quorvel {

// What a lane is pressed with.
class Hands {
 public:
  virtual ~Hands() = default;
  virtual void Press(int lane, bool down) = 0;
};

class Fingers : public Hands {
 public:
  explicit Fingers(LaneGameController& game) : game_(game) {}
  void Press(int lane, bool down) override {
    Vec2 at = game_.mainCamera->WorldToScreen({game_.boards[0]->LaneX(lane), -2.5f});
    Input::The().Feed({.kind = down ? InputEvent::down : InputEvent::up, .id = lane, .position = at});
  }

 private:
  LaneGameController& game_;
};

// Keys, or the buttons of a pad.
class Buttons : public Hands {
 public:
  Buttons(InputEvent::Kind down, InputEvent::Kind up, std::array<int, 4> codes)
      : down_(down), up_(up), codes_(codes) {}
  void Press(int lane, bool down) override {
    Input::The().Feed({.kind = down ? down_ : up_, .id = codes_[std::size_t(lane)]});
  }

 private:
  InputEvent::Kind down_, up_;
  std::array<int, 4> codes_;
};

class PlayedSong : public testing::Test {
 protected:
  PlayedSong() { GameConfig.RATE_APP_TOP_PERCENT = 0; }  // nobody who plays well is asked for a review
  void SetUp() override {
    if (!std::filesystem::exists("build/content/maps"))
      GTEST_SKIP() << "no songs here: build the content first (cmake --build build/content)";
    engine.emplace(Options{.headless = true, .data = home, .seed = 1, .content = content});
    GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;  // songs begin at once
    AddPlayCommands();
    Input::The() = {};
    Input::The().Feed({.kind = InputEvent::padCame, .id = 1, .name = "pad"});
  }
  void TearDown() override {
    engine.reset();
    Assets::Reset();
    ForgetThisRun();
  }

  // The next test is another program, though it runs in the same one.
  static void ForgetThisRun() {
    GameConfig = {};
    PlayerData::IsTutorialPlay = PlayerData::FreeReviveOfferShown = false;
    PlayerData::LoginBonusShownThisSession = false;
    AdsManager::service = nullptr;
  }

  LaneGameController& Load(const std::string& song) {
    LoadAnyWay(song);
    return *LaneGameController::THIS;
  }
  GameController& LoadAnyWay(const std::string& song) {
    EXPECT_TRUE(Console::Run("play " + song));
    return Arrive();
  }
  GameController& Arrive() {  // where it is sung
    engine->Step(1 / 60.f);
    GameController& game = *GameController::THIS;
    game.onResult.Add(game, [this](int outcome) { result = GameResultType(outcome); });
    return game;
  }

  // Until the song comes there, or to its end, or the player's. Without hands nobody plays.
  void Play(GameController& game, Hands* hands, float songTime = 1000) {
    auto goesOn = [&] {
      return !result && game.flow.gameState != GameState::GAME_OVER && game.GetCurrentTimePlay() < songTime;
    };
    for (int frames = 0; goesOn() && frames < 60'000; ++frames) {
      if (hands) Move(*LaneGameController::THIS, *hands);
      engine->Step(frame);
    }
  }

  float frame = 1 / 60.f;
  float late = 0;  // seconds by which the player presses after the right moment

  ScratchFolder home;
  std::vector<std::filesystem::path> content{"assets", "build/content"};
  std::optional<Engine> engine;
  std::optional<GameResultType> result;

  // Whoever hits perfectly presses in the frame that is nearest to a note's moment, and holds long ones to
  // their end.
  virtual void Move(LaneGameController& game, Hands& hands) {
    if (!game.isPlaying()) return;
    const float now = game.GetCurrentTimePlay() - game.flow.clock.NoteDelay() - late + frame;
    for (std::size_t lane = 0; lane < heldUntil_.size(); ++lane)
      if (heldUntil_[lane] && *heldUntil_[lane] < now) {
        hands.Press(int(lane), false);
        heldUntil_[lane].reset();
      }
    for (auto& note : game.notes.Alive()) {
      if (!note || note->isOpponent || note->isTouched || note->ignoreTouch) continue;
      auto& held = heldUntil_[std::size_t(note->lane)];
      if (held || note->noteStartTime > now + frame / 2) continue;
      hands.Press(note->lane, true);
      held = note->noteStartTime + note->lengthNote + frame;
    }
  }

 private:
  std::array<std::optional<float>, 4> heldUntil_;
};

}  // namespace quorvel
