// What notes, hits, words and bars look like in a song: as the player has chosen, else as its stage brings
// them along, else as the scene has them. A look that is gone or damaged gives way to the next, and the song
// goes on.
#pragma once
#include <string>

#include "core/quorvel.h"
#include "engine/draw/material.h"
#include "engine/objects/object.h"
#include "engine/objects/routine.h"

namespace quorvel {

class Board;
class GameController;
class MapData;
class NoteThemeData;

class SongLooks {
 public:
  explicit SongLooks(GameController& game) : game_(game) {}

  // ---- while a song loads ----
  Routine LoadCountDownSkin(Ref<MapData> stage);
  Routine LoadNoteSkin();
  Routine LoadTouchEffectSkin();
  Routine LoadHealthBarSkin(Ref<MapData> stage);
  Routine LoadComboTextSkin(Ref<MapData> stage);
  Routine LoadComboTurnTextSkin();
  void ApplyCustomTimeBar();

  // ---- at any time ----
  void ChangeTapArea(Object& look);
  void ResetTapAreaLayer();
  void SetTapAreaTransparent();  // as the player has set it

 private:
  Ref<Object> Take(const Object& look);
  void TakeTargets(const Ref<NoteThemeData>& theme);
  void TakeNotes(const Ref<NoteThemeData>& theme);
  void Paint(const std::string& noteId);
  bool IsInUse(const Object& targets) const;
  void PutTargets(Board& board, Ref<Object> Board::*row, Object& look);
  void PutTimeBar(Object& look);

  GameController& game_;
  RoutineHandle colorsGoRound_;
  bool hasOtherTargets_ = false, hasOtherTurnText_ = false;  // than the scene
  Ref<Object> usualShortNote_, usualLongNote_;
  Ref<Object> notes_, taken_;  // hold what this song makes copies of
};

// The look, or a copy of it when it is a template, stands where something else does, which can go now.
Object& TakePlace(Object& look, const Object& of);

}  // namespace quorvel
