/*
 * Gives presses to notes in order of time, whatever lane they come on. Once per frame, Frame
 * gathers fingers and keys, ends the holds that are over, begins or continues the rest, and then
 * halts the song at the waiting line or skips a turn of the other side. held_ remembers between
 * frames which note a finger holds, and sungUntil_ when the note taken last ends.
 */
#include "modes/character_test/next_note.h"

#include <algorithm>

#include "engine/widgets/fingers.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_field.h"
#include "lanes/note_object.h"
#include "play/game_input_manager.h"
#include "play/play_flow.h"
#include "play/seeking.h"
#include "stage/music_controller.h"

namespace quorvel {

// Looks through all living notes for the earliest one still untouched. Of notes that start
// together the first in the list wins, so a chord takes one press for each note.
Ref<BoxBase> NextNote::Find() const {
  Ref<BoxBase> next;
  for (auto& note : game_.notes.Alive())
    if (note && note->IsForHands() && !note->isTouched &&
        (!next || note->noteStartTime < next->noteStartTime))
      next = note;
  return next;
}

// Each finger and each key has a number of its own.
std::vector<Press> NextNote::Presses() const {
  // Keeps keys and fingers apart in held_: key 3 becomes 1000003 and cannot meet finger 3.
  constexpr int keys = 1'000'000;
  std::vector<Press> presses;
  const Ref<Board> board = game_.boards.front();
  const float now = game_.flow.SongTime();
  for (const Touch& touch : Input::The().Touches()) {
    if (Fingers::The().MeansButton(touch.id)) continue;
    const Vec2 at = game_.mainCamera->ScreenToWorld(touch.position).Flat();
    presses.push_back({board, game_.GetLanePress(*board, at.x), touch.id, touch.phase, at, now});
  }
  for (auto& key : JOV::GameInputManager::Instance().LaneKeys()) {
    // A key has no place on the screen, so it gets the middle of the tap line in its lane.
    const Vec2 target{board->LaneX(key.lane), board->tapY};
    presses.push_back({board, key.lane, keys + key.id, key.phase, target, now});
  }
  return presses;
}

void NextNote::Begin(const Press& press) {
  if (!game_.IsPressLine(press)) return;
  const Ref<BoxBase> next = Find();
  if (!next) return game_.PlayTouchAnim(*press.board, press.lane);
  held_[press.finger] = next;
  sungUntil_ = next->noteStartTime + next->lengthNote;
  game_.HandleTouchOnNote(*next, press);
}

void NextNote::Hold(const Press& press) {
  const auto held = held_.find(press.finger);
  if (held == held_.end()) return;
  // A note taken early has not reached the line yet; its negative distance counts as 0.
  if (const Ref<BoxBase> note = held->second) note->longTouchedBox(std::max(0.f, note->PastLine()));
}

// What no longer holds on: it may have been lifted while the song was paused.
void NextNote::LetGo(const std::vector<Press>& presses) {
  std::erase_if(held_, [&](auto& held) {
    // A press that has just begun does not count as held, so a finger put down anew first ends its
    // old note.
    const bool isHeld = std::ranges::any_of(presses, [&](const Press& press) {
      return press.finger == held.first && (press.phase == Phase::moved || press.phase == Phase::stationary);
    });
    if (!isHeld && held.second) held.second->touchEnd();
    return !isHeld;
  });
}

void NextNote::Frame(float waitsAt) {
  const std::vector<Press> presses = Presses();
  // Must come before Begin, or the notes taken in this frame would be let go at once.
  LetGo(presses);
  for (const Press& press : presses) press.phase == Phase::began ? Begin(press) : Hold(press);
  // Sought again, as Begin may have taken the note. With waitsAt at -0.2 the song halts once the
  // next note is 0.2 before the line.
  const Ref<BoxBase> next = Find();
  const bool playsItself = GameConfig.AUTO_PLAY || game_.play.isBotPlay;
  if (playsItself)
    game_.flow.ResumeTutorial();
  else if (next && next->PastLine() >= waitsAt)
    game_.flow.PauseTutorial();
  if (!next && game_.isPlaying()) PassOverTurn();
}

// The next note appears at once, when the last one has died away.
void NextNote::PassOverTurn() {
  // Two swaps cancel out: if both the play and the song's data are swapped, the player has the
  // usual side.
  const bool isSwapped = game_.play.isSwapCharacter != game_.play.song->isDataSwap;
  const float now = game_.GetCurrentTimePlay(), way = game_.flow.clock.timeMoving, rest = 0.6f;
  const NotePtr next = game_.musicController->GetNoteByTime(now, isSwapped ? opponentSide : playerSide);
  // With now = 10, a way of 2 and the next note at 15, the 5 s ahead exceed 2.6, so 3 s are
  // skipped and the note keeps its 2 s of way. The last note must have ended 0.6 s ago.
  if (!next || now < sungUntil_ + rest || next->start_time - now < way + rest) return;
  game_.seeking.SkipTime(next->start_time - now - way);
}

void NextNote::BringMusicTo(const BoxBase& note, float ahead) {
  // Notes already past the line give a negative distance, so the music is not taken back for them.
  if (note.noteStartTime - game_.GetCurrentTimePlay() <= ahead) return;
  game_.musicController->SetTimePlayMusic(note.noteStartTime);
  game_.RepositionNotes();
}

}  // namespace quorvel
