#include "selection/songs/select_game_note_direction.h"

#include "ads/analytics.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/values/setting_controller.h"
#include "ui/popups/rewarded_ad.h"

namespace quorvel {

REGISTER(SelectGameNoteDirection, SelectGameNoteDown, SelectGameNoteUp, SwapGameNote)

// The list of songs whose notes rise leaves some out, and another one would be sung in their place.
GameMode SelectGameNoteDirection::Rising(const Song& song, GameMode mode) {
  const GameMode rising = mode == GameMode::FreePlay            ? GameMode::FreePlayNoteUp
                          : mode == GameMode::FreePlayLandscape ? GameMode::FreePlayNoteUpLandscape
                                                                : mode;
  return Play{.mode = rising}.HasScene() && song.HasRisingNotes(rising) ? rising : mode;
}

void SelectGameNoteDirection::Init(SongPtr of) {
  song = std::move(of);
  const GameMode mode = LevelController::ins->gameMode();
  const bool isAskedLater = *Of(mode).asks;  // by the screen that comes before the song
  const bool isAsked = Rising(*song, mode) != mode && !isAskedLater;
  Owner().SetActive(isAsked);
  const auto usual = NoteDirection(int(SettingController::CurrentNoteDirection));
  Select(isAsked && song->IsNoteUpUnlocked(mode) ? usual : NoteDirection::UP_TO_DOWN);
}

void SelectGameNoteDirection::Select(NoteDirection direction) {
  noteDirection = direction;
  tabNoteDown->SetActive(!IsRising());
  tabNoteUp->SetActive(IsRising());
  iconNoteUpLock->SetActive(!song->IsNoteUpUnlocked(LevelController::ins->gameMode()));
}

void SelectGameNoteDirection::SelectGameNoteUp() {
  const GameMode mode = LevelController::ins->gameMode();
  if (song->IsNoteUpUnlocked(mode)) return Select(NoteDirection::DOWN_TO_UP);
  ShowRewardedAd([self = Ref<SelectGameNoteDirection>(this), watched = song, mode] {
    watched->SetNoteUpUnlocked(mode);
    Analytics::SendDesignEvent("SelectGameNoteDirection:Unlock:" + watched->id);
    if (self && self->song == watched) self->SelectGameNoteUp();
  });
}

}  // namespace quorvel
