// What one may want of a song besides singing it at once: to like it, sing the other side, let its notes
// rise, fetch it for later. It opens below the song's row, and belongs to the list, which has one of them.
#pragma once
#include "catalogue/play.h"
#include "selection/songs/select_game_note_direction.h"
#include "selection/songs/swap_character_select.h"

namespace quorvel {

class SongUI;

class SongDrawer : public Component {
 public:
  void Show(SongUI& row);
  void Choose(Play& play) const;  // as its switches say

  // ---- its buttons ----
  void OnClickLikeSong();
  void OnClickOptions();
  void DownloadSong();
  void OnClickLeaderboard();

 private:
  void ShowState();

  Ref<SongUI> row;
  SongPtr song;
  Ref<SwapCharacterSelect> swapCharacterSelect;
  Ref<SelectGameNoteDirection> selectGameNoteDirection;
  Ref<Image> favoriteStar;
  Ref<Object> songOption, leaderboard;
  Ref<Object> downloadButton, iconLoading;

  FIELDS(SongDrawer, Component, swapCharacterSelect, selectGameNoteDirection, favoriteStar, songOption,
         leaderboard, downloadButton, iconLoading)
};

}  // namespace quorvel
