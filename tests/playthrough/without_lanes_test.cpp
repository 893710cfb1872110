// A song needs neither lanes nor taps: whoever meets its notes says so, and all else follows. Here a ball
// rolls along it, and hands steer it onto the plates that the player's notes are.
#include <deque>

#include "charts/lanes.h"
#include "charts/level_data.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/hits.h"
#include "play/note_dealer.h"
#include "play/seeking.h"
#include "play/stage_camera.h"
#include "play/steering.h"
#include "played_song.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

using namespace quorvel;

namespace {

class Ball : public GameController {
 public:
  static float LaneX(int lane) { return (float(lane) - 1.5f) * 1.35f; }
  std::deque<std::pair<NotePtr, Ref<Object>>> road;  // the notes that are to come, and their plates

  void StepNotes() override {
    const float now = flow.SongTime() - GetNoteTimeOffset(), ahead = 1.5f;
    Steer();
    while (const NotePtr note = dealer.Next(now + ahead)) {
      Object& plate = Object::Copy(*plateTemplate, &Owner());
      plate.position.x = LaneX(Lanes::Of(note->note_id));
      plate.SetActive(note->mustHitSection);
      road.emplace_back(note, plate);
    }
    for (auto& [note, plate] : road) plate->position.y = ball->position.y + (note->start_time - now) * 5;
    for (; !road.empty() && road.front().first->start_time <= now; road.pop_front()) {
      road.front().second->Destroy();
      Land(road.front().first);
    }
  }
  void ReturnNotes() override {
    for (auto& each : road) each.second->Destroy();
    road.clear();
  }

 private:
  void Steer() {
    steering.Frame();
    if (steering.lane) ball->position.x = LaneX(*steering.lane);
    ball->position.x += steering.moved.x * 2 * mainCamera->size / Screen::The().Size().y;
  }
  void Land(const NotePtr& note) {
    Hit hit{.note = note, .lane = Lanes::Of(note->note_id), .isOpponent = !note->mustHitSection};
    camera.CheckFocusCharacterChange(*note, hit.isOpponent);
    if (hit.isOpponent) return hits.Sing(hit);
    const float off = std::abs(ball->position.x - LaneX(hit.lane));
    const bool isOn = off < 0.6f;
    hit.judgement = off < 0.3f ? Judgement::PERFECT : Judgement::GOOD;
    isOn ? hits.Take(hit) : hits.PressWrong(hit);
    scoring.countBoxPass(*note, isOn);
  }

  Steering steering;
  Ref<Object> ball, plateTemplate;

  FIELDS(Ball, GameController, ball, plateTemplate)
};
REGISTER(Ball)

constexpr const char* scene = R"({
  "extends": "scenes/Song",
  "components": [{"type": "Ball", "ball": "/Ball", "plateTemplate": "/Plate"}],
  "children": [
    {"name": "Plate", "active": false, "components": [{"type": "Sprite", "picture": "@ui/kit/tile.teal", "size": [1.2, 0.5], "order": 10}]},
    {"name": "Ball", "position": [0, -3.5], "components": [{"type": "Sprite", "picture": "@ui/kit/knob", "size": [0.8, 0.8], "order": 20}]}]
})";

// ==== hands that lead the ball from one lane to another; -1: from where it began ====

using Steersman = std::function<void(const Ball& game, int from, int to)>;

void Feed(const InputEvent& event) { Input::The().Feed(event); }

Steersman Holding(InputEvent::Kind down, InputEvent::Kind up, std::array<int, 4> codes) {
  return [=](const Ball&, int from, int to) {
    if (from != -1) Feed({.kind = up, .id = codes[std::size_t(from)]});
    Feed({.kind = down, .id = codes[std::size_t(to)]});
  };
}
const Steersman keys = Holding(InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275}),
                pad = Holding(InputEvent::buttonDown, InputEvent::buttonUp, {13, 12, 11, 14});

void Drag(const Ball& game, int from, int to) {
  const auto at = [&](float x) { return game.mainCamera->WorldToScreen({x, -2}); };
  if (from == -1) Feed({.kind = InputEvent::down, .position = at(0)});
  Feed({.kind = InputEvent::move, .position = at(Ball::LaneX(to))});
}

void Push(const Ball&, int, int to) {
  const Vec2 ways[] = {{-1, 0}, {0, -1}, {0, 1}, {1, 0}};
  Feed({.kind = InputEvent::axis, .name = "Horizontal", .value = ways[to].x});
  Feed({.kind = InputEvent::axis, .name = "Vertical", .value = ways[to].y});
}

class WithoutLanes : public PlayedSong {
 protected:
  WithoutLanes() { content.insert(content.begin(), home / "scenery"); }  // its scene comes before the game's
  Ball& Begin() {
    WriteFile(home / "scenery/scenes/TilesHopGame.json", scene);
    result.reset();
    lane = -1;
    auto& game = static_cast<Ball&>(LoadAnyWay("salt-and-sparks normal TilesHopFreePlay"));
    EXPECT_FALSE(LaneGameController::THIS);
    return game;
  }
  void Steer(const Ball& game, const Steersman& steersman, float songTime = 1000) {
    for (int frames = 0; !result && game.GetCurrentTimePlay() < songTime && frames < 60'000; ++frames) {
      const auto next =
          std::ranges::find_if(game.road, [](auto& each) { return each.first->mustHitSection; });
      const int to = next == game.road.end() ? lane : Lanes::Of(next->first->note_id);
      if (to != lane) steersman(game, std::exchange(lane, to), to);
      engine->Step(frame);
    }
  }
  void Wait(float seconds) {
    for (int i = 0; i < int(seconds / frame); ++i) engine->Step(frame);
  }
  void UntilItGoesOn(const Ball& game) {
    for (int frames = 0; !game.isPlaying() && frames < 600; ++frames) engine->Step(frame);
    EXPECT_TRUE(game.isPlaying());
  }

  int lane = -1;
};

}  // namespace

TEST_F(WithoutLanes, AllHandsSteerABallOntoEveryNote) {
  struct {
    const char* hands;
    Steersman steersman;
    float rate;
  } cases[] = {{"a finger", Drag, 30},
               {"a finger", Drag, 144},
               {"keys", keys, 60},
               {"a pad", pad, 30},
               {"a stick", Push, 60}};
  for (auto& [hands, steersman, rate] : cases) {
    SCOPED_TRACE(hands);
    frame = 1 / rate;
    Input::The() = {};
    Feed({.kind = InputEvent::padCame, .id = 1, .name = "pad"});
    const Ball& game = Begin();
    Steer(game, steersman);
    const Notes& notes = game.musicController->levelData->boxes;
    const auto isPlayers = [](auto& note) { return note->mustHitSection && note->IsInPlay(); };
    EXPECT_EQ(result, GameResultType::WIN);
    EXPECT_EQ(game.scoring.card.perfectCount, std::ranges::count_if(notes, isPlayers));
    EXPECT_EQ(game.scoring.card.GetAccuracyRating(), "S+");
    EXPECT_EQ(game.healthBar->Share(), 1);
  }
}

TEST_F(WithoutLanes, NothingThrowsTheBallOffItsWay) {
  Ball& game = Begin();
  Steer(game, keys, 12);
  EXPECT_EQ(game.camera.focusedCharacter, game.mapData->opPlayer);  // who sings is looked at
  game.PauseGame();
  Wait(0.5f);
  game.ResumeGame();
  UntilItGoesOn(game);
  Steer(game, keys, 20);
  game.seeking.SeekToTime(10);
  Steer(game, keys, 20);
  game.SkipTime(10);
  Steer(game, keys);
  EXPECT_EQ(result, GameResultType::WIN);
  EXPECT_EQ(game.scoring.card.missCount, 0);
  EXPECT_GT(game.scoring.card.perfectCount, 70);
}

TEST_F(WithoutLanes, ItIsLostWhereNoNoteCanBeShown) {
  Ball& game = Begin();
  Play(game, nullptr);  // nobody steers
  EXPECT_EQ(game.health.deathCause.gameOverReason, GameOverReason::WRONG_NOTE);
  EXPECT_EQ(game.scoring.card.missCount, 15);
  Wait(1);  // its last mistake is being told
  game.Revival(false);
  UntilItGoesOn(game);
  game.PauseGame();
  Wait(1);
  game.ResumeGame();
  UntilItGoesOn(game);
  Steer(game, keys);
  EXPECT_EQ(result, GameResultType::WIN);
  EXPECT_EQ(game.scoring.card.missCount, 15);
  EXPECT_EQ(Time().scale, 1);
}
