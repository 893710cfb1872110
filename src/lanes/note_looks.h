// What notes, their targets and hits look like in a song: as the player has chosen, else as its stage brings
// them along, else as the scene has them.
#pragma once
#include <string>

#include "core/quorvel.h"
#include "engine/objects/object.h"
#include "engine/objects/routine.h"

namespace quorvel {

class Board;
class LaneGameController;
class NoteThemeData;

class NoteLooks {
 public:
  explicit NoteLooks(LaneGameController& game) : game_(game) {}

  // ---- while a song loads ----
  Routine LoadNoteSkin();
  Routine LoadTouchEffectSkin();

  // ---- at any time ----
  void ChangeTapArea(Object& look);
  void SetTapAreaTransparent();  // as the player has set it

 private:
  void TakeTargets(const Ref<NoteThemeData>& theme);
  void TakeNotes(const Ref<NoteThemeData>& theme);
  void Paint(const std::string& noteId);
  bool IsInUse(const Object& targets) const;
  void PutTargets(Board& board, Ref<Object> Board::*row, Object& look);
  void ResetTapAreaLayer();

  LaneGameController& game_;
  RoutineHandle colorsGoRound_;
  bool hasOtherTargets_ = false;  // than the scene
  Ref<Object> usualShortNote_, usualLongNote_;
  Ref<Object> notes_;  // holds what this song makes copies of
};

}  // namespace quorvel
