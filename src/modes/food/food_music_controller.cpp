/*
 * Picks the piece of a song that a food run plays, and sets its two ends before the base class
 * goes on.
 */
#include "modes/food/food_music_controller.h"

#include "core/values/game_config.h"
#include "engine/objects/random.h"

namespace quorvel {

REGISTER(FoodMusicController)

// Films of a stage that nobody sees are not played.
bool FoodMusicController::Init(const Play& play, Ref<SongClockOwner> owner) {
  musicPlayer = Owner().Get<MusicPlayer>();
  const bool isReady = MusicController::Init(play, owner);
  // Taken again in case the base method has put another in its place.
  musicPlayer = Owner().Get<MusicPlayer>();
  return isReady;
}

void FoodMusicController::OnMusicLoaded() {
  const float length = musicPlayer->GetLength(), piece = GameConfig.TIME_FOOD_SONG;
  float start = Dice().Float(0, std::max(0.f, length - piece));
  // Each end moves on to the next change of turns, if there is one. For a piece of 30 out of 100
  // seconds, a start drawn at 65 and moved to 72 asks for 102, which is cut to 100.
  if (const NotePtr turn = GetNextNoteSwap(start, playerSide)) start = turn->start_time;
  float end = start + piece;
  if (const NotePtr turn = GetNextNoteSwap(end, eitherSide)) end = turn->start_time;
  currentSong.startTime = start;
  currentSong.endTime = std::min(end, length);
  MusicController::OnMusicLoaded();
}

}  // namespace quorvel
