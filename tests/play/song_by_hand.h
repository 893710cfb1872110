// A song with a chart, a play field and a health bar, and hands that play it.
#pragma once
#include "engine/draw/camera.h"
#include "engine/input/input.h"
#include "lanes/board.h"
#include "lanes/note_object.h"
#include "play/scoring.h"
#include "song_in_play.h"

namespace quorvel {

struct ChartNote {
  double time;  // seconds
  int lane;
  double length = 0;
  bool isPlayers = true;
};

class SongByHand : public SongInPlay {
 protected:
  SongByHand();
  void Begin(const std::vector<ChartNote>& chart);  // the song, from the start
  void PlayTo(double songTime);                     // with the hands' input
  void Frame();

  // When a note of this time is on its line.
  static double Due(double time) { return time + 0.225; }

  static constexpr float laneX[] = {-2, -0.7f, 0.7f, 2};
  static Object& Place(const char* name, float x, float y, Object* parent = nullptr);
  // Whose line is there, and whose notes come from the other end of the screen.
  static Board& MakeBoard(float line, const std::function<void(Board&)>& setUp = {});
  Vec2 OnScreen(Vec2 world) const { return game.mainCamera->WorldToScreen({world.x, world.y}); }
  void Feed(InputEvent event) { Input::The().Feed(event); }

  HealthBar& bar = *game.healthBar;
  ScoreCard& card = game.scoring.card;

 private:
  static Object& NoteTemplate();
};

}  // namespace quorvel
