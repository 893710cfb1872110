// The switch for whether notes fall or rise in a song. Rising ones open with an ad, for each song.
#pragma once
#include "catalogue/song.h"

namespace quorvel {

ENUM(NoteDirection, UP_TO_DOWN, DOWN_TO_UP)

class SelectGameNoteDirection : public Component {
 public:
  // The way to play in which the notes of this one rise, if the song can be sung so; otherwise the same one.
  static GameMode Rising(const Song& song, GameMode mode);

  void Init(SongPtr of);
  void SelectGameNoteDown() { Select(NoteDirection::UP_TO_DOWN); }
  void SelectGameNoteUp();
  void SwapGameNote() { IsRising() ? SelectGameNoteDown() : SelectGameNoteUp(); }

  bool IsRising() const { return noteDirection == NoteDirection::DOWN_TO_UP; }

 private:
  void Select(NoteDirection direction);

  NoteDirection noteDirection = NoteDirection::UP_TO_DOWN;
  SongPtr song;
  Ref<Object> tabNoteDown, tabNoteUp;  // what shows which one is chosen
  Ref<Object> iconNoteUpLock;

  FIELDS(SelectGameNoteDirection, Component, tabNoteDown, tabNoteUp, iconNoteUpLock)
};

}  // namespace quorvel
