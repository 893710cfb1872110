/*
 * Filters the chart's notes on their way into play: Next asks the music controller for notes that
 * are due, gives each its side in this play and passes over those that are skipped, have a
 * negative id or are taken over by the stage.
 */
#include "play/note_dealer.h"

#include <algorithm>

#include "charts/event_handler.h"
#include "engine/objects/log.h"
#include "play/game_controller.h"
#include "stage/music_controller.h"

namespace quorvel {

NotePtr NoteDealer::Next(float until) {
  // A rejected note must not end the search, since null tells the caller that nothing is due.
  while (game_.musicController && game_.musicController->CanGenerateNextNote()) {
    NotePtr note = game_.musicController->GetNextNote(until);
    if (!note || IsForPlay(*note)) return note;
  }
  return nullptr;
}

// Whoever sings the other side gets its notes. A note that comes again after a seek has changed sides
// already.
static void TakeSide(BoxBaseData& note, bool isSwapped) {
  if (note.isSwapped != isSwapped) note.mustHitSection = !note.mustHitSection;
  note.isSwapped = isSwapped;
}

bool NoteDealer::IsSwapped() const { return game_.play.isSwapCharacter != game_.play.song->isDataSwap; }
bool NoteDealer::IsPlayers(const BoxBaseData& note) const {
  // With mustHitSection true, isSwapped false and a swapped play, true != true gives false: the
  // note is the opponent's, though TakeSide has not turned it yet.
  return note.mustHitSection != (note.isSwapped != IsSwapped());
}

int NoteDealer::CountPlayers(float until) const {
  if (!game_.musicController || !game_.musicController->levelData) return 0;
  const Song& song = game_.musicController->currentSong;
  // An endTime of 0 sets no end. A note exactly at the end is not counted.
  const float end = song.endTime > 0 ? std::min(song.endTime, until) : until;
  return int(std::ranges::count_if(game_.musicController->levelData->boxes, [&](auto& note) {
    const float time = note->start_time;
    return song.startTime <= time && time < end && note->IsInPlay() && IsPlayers(*note);
  }));
}

// The stage may have plans of its own for it.
bool NoteDealer::IsForPlay(BoxBaseData& note) const {
  if (note.isSkip) return false;
  if (note.note_id < 0) {
    LogWarning("Anim index error " + std::to_string(note.note_id));
    note.note_id = 0;
    return false;
  }
  // Before the event, which is told the note's side.
  TakeSide(note, IsSwapped());
  const auto events = JOV::EventHandler::ins;
  return !events || !events->HandleEvent(NoteEventKind::GENERATE_NOTE,
                                         {note.note_id, note.note_tag, note.mustHitSection});
}

}  // namespace quorvel
