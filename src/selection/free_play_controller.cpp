/*
 * Filters the songs of the present mode by a search text and serves the result to a ListView, row
 * by row. Show has to refill songs before it sets the source, since Count and Bind read from
 * there.
 */
#include "selection/free_play_controller.h"

#include "catalogue/level_controller.h"
#include "core/text_utils.h"
#include "selection/song_ui.h"

namespace quorvel {

REGISTER(FreePlayController)

static std::string Plain(const std::string& text) {
  return TextUtils::ToLower(TextUtils::RemoveDiacritics(text));
}

static bool IsAbout(const Song& song, const std::string& search) {
  // The line breaks keep a search from matching across two fields: "bc" does not find the title
  // "Ab" by "Cd". An empty search is found in every song.
  return Plain(song.songName + "\n" + song.singer + "\n" + song.modName).find(Plain(search)) !=
         std::string::npos;
}

void FreePlayController::Enabled() {
  selectMode->onValueChanged = [this] { list->Refresh(); };  // medals differ
}

void FreePlayController::Show(const std::string& search) {
  songs = LevelController::ins->listSong;
  // Works on a copy, so the catalogue keeps its songs.
  std::erase_if(songs, [&](const SongPtr& song) { return !IsAbout(*song, search); });
  if (nothingFound) nothingFound->SetActive(songs.empty());
  list->SetSource(this);
}

// ---- the rows ----

float FreePlayController::Size(int) { return rowTemplate->Get<RectTransform>()->Size().y; }

void FreePlayController::Build(Object& cell, int) { Object::Copy(*rowTemplate, &cell).SetActive(true); }

void FreePlayController::Bind(Object& cell, int index) {
  Object& row = *cell.Children().front();
  row.name = songs[index]->id;
  row.Get<SongUI>()->SetInfo(songs[index]);
}

}  // namespace quorvel
