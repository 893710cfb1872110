// A ball hops along whole songs of ours, and somebody leads it with a finger, with keys or with a stick.
#include "charts/lanes.h"
#include "charts/level_data.h"
#include "engine/input/window_input.h"
#include "hud/key_hints.h"
#include "modes/tiles_hop/tiles_hop_game_controller.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/seeking.h"
#include "play/stage_camera.h"
#include "played_song.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

using namespace quorvel;
using TilesHop::TilesHopGameController;

namespace {

void Feed(const InputEvent& event) { Input::The().Feed(event); }

// Leads it to where the next platform will be.
using Steersman = std::function<void(const TilesHopGameController& game, const TilesHop::Platform& to)>;

// Whoever presses the arrow that a platform shows.
Steersman Pressing(InputEvent::Kind down, InputEvent::Kind up, std::array<int, 4> codes) {
  return [=, held = -1](const TilesHopGameController&, const TilesHop::Platform& to) mutable {
    const int arrow = Lanes::Of(to.plan.NoteID());
    if (arrow == held) return;
    if (held != -1) Feed({.kind = up, .id = codes[std::size_t(held)]});
    Feed({.kind = down, .id = codes[std::size_t(arrow)]});
    held = arrow;
  };
}

// Whoever only cares for the side on which it lies.
void Push(const TilesHopGameController& game, const TilesHop::Platform& to) {
  const float way = to.At().x - game.player->X();
  Feed({.kind = InputEvent::axis,
        .name = "Horizontal",
        .value = std::abs(way) < 0.1f ? 0
                 : way < 0            ? -1.f
                                      : 1.f});
}

class BallOnTheRoad : public PlayedSong {
 protected:
  using Landing = std::pair<float, Judgement>;  // when its note is, and how it was

  TilesHopGameController& Begin(const std::string& song) {
    result.reset();
    landings.clear();
    Input::The() = {};
    Feed({.kind = InputEvent::padCame, .id = 1, .name = "pad"});
    auto& game = static_cast<TilesHopGameController&>(LoadAnyWay(song + " TilesHopFreePlay"));
    game.onHit.Add(game, [this](const Hit& hit) {
      EXPECT_EQ(hit.kind, Hit::taken) << hit.note->start_time;
      landings.emplace_back(hit.note->start_time, hit.judgement);
    });
    return game;
  }
  void Steer(TilesHopGameController& game, const Steersman& steersman, float songTime = 1000) {
    for (int frames = 0; !result && game.GetCurrentTimePlay() < songTime && frames < 60'000; ++frames) {
      if (game.isPlaying()) steersman(game, game.levelGenerator->To());
      engine->Step(frame);
    }
  }
  // A finger that has come down leads the ball on from where that is.
  void Touch(const TilesHopGameController& game) {
    Feed({.kind = InputEvent::up});
    engine->Step(frame);
    touchedAt_ = game.player->X();
    Feed({.kind = InputEvent::down, .position = {game.roadCamera->WorldToScreen({0, 20}).x, 300}});
  }
  const Steersman drag = [this](const TilesHopGameController& game, const TilesHop::Platform& to) {
    const auto seen = [&](float x) {
      return game.roadCamera->WorldToScreen({x, game.player->Owner().position.y}).x;
    };
    const float sensitivity = 2.7f;
    Feed({.kind = InputEvent::move, .position = {seen((to.At().x - touchedAt_) / sensitivity), 300}});
  };
  void Wait(float seconds) {
    for (int i = 0; i < int(seconds / frame); ++i) engine->Step(frame);
  }
  void UntilItGoesOn(const GameController& game) {
    for (int frames = 0; !game.isPlaying() && frames < 2000; ++frames) engine->Step(frame);
    EXPECT_TRUE(game.isPlaying());
  }

  // And comes back to the platform that the ball has left last.
  void Fall(TilesHopGameController& game) {
    game.PreGameOver();
    EXPECT_FALSE(game.player->isMoving);
    Wait(1);
    game.Revival(false);
    const TilesHop::Platform& last = game.levelGenerator->From();
    EXPECT_NEAR(game.GetCurrentTimePlay(), last.plan.timePlay, 0.01f);
    EXPECT_EQ(game.player->X(), last.At().x);
    UntilItGoesOn(game);
  }

  std::vector<Landing> landings;

 private:
  float touchedAt_ = 0;
};

}  // namespace

// ALL=1 takes every song of ours.
TEST_F(BallOnTheRoad, ItLandsTheSameAtEveryFrameRate) {
  std::vector<std::string> songs{"at-both-ends", "rope-and-reel"};
  Begin("salt-and-sparks normal");
  if (std::getenv("ALL")) {
    songs.clear();
    for (auto& song : LevelController::ins->songs.allSongs) songs.push_back(song->id);
  }
  for (auto& song : songs) {
    SCOPED_TRACE(song);
    std::vector<Landing> first;
    for (float rate : {30.f, 60.f, 144.f}) {
      frame = 1 / rate;
      TilesHopGameController& game = Begin(song + " hard");
      Touch(game);
      Steer(game, drag, 15);
      game.PauseGame();
      Wait(0.5f);
      game.ResumeGame();
      UntilItGoesOn(game);
      Touch(game);
      Steer(game, drag, 30);
      if (song != Song::TutorialId) Fall(game);  // nobody loses that one
      Touch(game);
      Steer(game, drag);
      EXPECT_EQ(result, GameResultType::WIN);
      EXPECT_GT(landings.size(), 80u);
      if (first.empty()) first = landings;
      EXPECT_EQ(landings, first) << rate;
    }
  }
}

TEST_F(BallOnTheRoad, AllHandsLeadItOntoEveryPlatform) {
  const Steersman keys = Pressing(InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275});
  const Steersman pad = Pressing(InputEvent::buttonDown, InputEvent::buttonUp, {13, 12, 11, 14});
  for (auto& [hands, steersman] : {std::pair{"keys", keys}, {"a pad", pad}, {"a stick", Steersman(Push)}}) {
    SCOPED_TRACE(hands);
    TilesHopGameController& game = Begin("count-to-thunder hard");
    Steer(game, steersman);
    EXPECT_EQ(result, GameResultType::WIN);
    EXPECT_GT(game.scoring.card.perfectCount, 150);
    EXPECT_EQ(game.scoring.card.GetAccuracy(), 100);
    EXPECT_EQ(game.healthBar->Share(), 1);
  }
}

TEST_F(BallOnTheRoad, WhoeverRollsOverTheKeysWithoutLookingLoses) {
  for (int frames : {3, 12}) {  // for each key
    GameController& game = LoadAnyWay("salt-and-sparks normal TilesHopFreePlay");
    for (int key = 0; !result && game.flow.gameState != GameState::GAME_OVER; key = 1 - key) {
      Feed({.kind = InputEvent::keyDown, .id = 276 - key});  // left and right
      Wait(float(frames) * frame);
      Feed({.kind = InputEvent::keyUp, .id = 276 - key});
    }
    EXPECT_EQ(game.flow.gameState, GameState::GAME_OVER) << frames;
  }
}

// Its key leads the ball onto each platform with that arrow.
TEST_F(BallOnTheRoad, WhoeverTouchesNothingOrOnlyHoldsAKeyLoses) {
  for (auto& [song, key] : {std::pair{"half-past-dusk hell", 0}, {"better-late easy", 274}}) {
    SCOPED_TRACE(song);
    GameController& game = LoadAnyWay(std::string(song) + " TilesHopFreePlay");
    Feed({.kind = InputEvent::keyDown, .id = key});
    Play(game, nullptr);
    EXPECT_EQ(game.flow.gameState, GameState::GAME_OVER);
  }
}

TEST_F(BallOnTheRoad, ShowsNoKeysOfLanesWhereNoneAre) {
  WindowInput::isTouched = false;
  Begin("salt-and-sparks normal");
  Wait(3);
  EXPECT_FALSE(World::The().ActiveScene().InChildren<KeyHints>());
  WindowInput::isTouched = true;
}
