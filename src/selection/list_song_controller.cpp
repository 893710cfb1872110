/*
 * Chooses which songs a tab, a week, a mod or a search shows, and feeds them to the scroller as
 * rows. PrepareListSong comes first: it fills listAllSongs, from which favourites, searches and
 * the default tab draw, while news, weeks and mods go to the catalogue itself and so leave out the
 * promoted songs. loadListSong then puts the choice into listSongs, which the rows, the random
 * pick and the celebration of a new rating all read.
 */
#include "selection/list_song_controller.h"

#include <algorithm>
#include <map>
#include <set>

#include "catalogue/level_controller.h"
#include "catalogue/song_order.h"
#include "core/player_data.h"
#include "core/random_utils.h"
#include "core/text_utils.h"
#include "economy/song_unlock.h"
#include "engine/assets/assets.h"
#include "engine/objects/template.h"
#include "play/data_transaction.h"

namespace quorvel {

REGISTER(ListSongController, ScrollToTop, ScrollToBottom, OnVerticalSlide, OnClickPlayRandomSong, Refresh)

// Promoted songs stand behind all others. Nobody practises them.
void ListSongController::PrepareListSong() {
  const auto& level = *LevelController::ins;
  listAllSongs = level.listSong;
  // The search texts match listAllSongs by index, so they must go whenever that list changes; the
  // next search builds them anew.
  searched.clear();
  if (!level.songDataAds || level.IsPracticeMode()) return;
  // A promoted song that the catalogue has already is not added twice.
  for (auto& song : SongData::SongsOf(level.songDataAds))
    if (level.IndexOf(song->id) < 0) listAllSongs.push_back(song);
}

void ListSongController::Started() { Run(ShowNewRating()); }

// ---- what it shows ----

void ListSongController::loadListSong(int tab, const std::string& modId, int scrollIndex) {
  const auto& level = *LevelController::ins;
  // A search does not count as a tab, so that clearing its text leads back to the tab before it.
  if (tab != SEARCH_SONGS) currentTab = tab;
  // Without a mod id, the mod chosen last is shown again.
  if (tab == MOD_SONGS && !modId.empty()) selectedModId = modId;
  switch (tab) {
    case FAVOURITE_SONGS: listSongs = Favourites(); break;
    case SEARCH_SONGS: listSongs = SearchSongs(searchText); break;
    case NEWS_SONGS: listSongs = NewestByMod(); break;
    case WEEK_SONGS: listSongs = level.songs.GetWeekSong(selectedWeek, level.gameMode); break;
    case MOD_SONGS:
      listSongs = level.listSong;
      std::erase_if(listSongs, [&](auto& song) { return song->ModOrWeekId() != selectedModId; });
      break;
    default: listSongs = listAllSongs;
  }
  if (informText) informText->SetActive(listSongs.empty());
  scroller->SetSource(this);
  // Only after the source is set, because the index counts in the new list.
  scroller->JumpTo(scrollIndex);
}

void ListSongController::OnSearchSong(const std::string& text) {
  searchText = text;
  loadListSong(text.empty() ? currentTab : SEARCH_SONGS);
}

void ListSongController::LoadListSongWeek(int week) {
  selectedWeek = week;
  loadListSong(WEEK_SONGS);
}

SongPtrs ListSongController::Favourites() const {
  SongPtrs songs = listAllSongs;
  const GameMode mode = LevelController::ins->gameMode;
  std::erase_if(songs, [&](auto& song) { return !PlayerData::IsFavoriteSong(mode, song->id); });
  return songs;
}

// The mod with the newest song leads, and the songs of a mod stay together in the order of the catalogue.
SongPtrs ListSongController::NewestByMod() const {
  const SongPtrs newest = Newest(LevelController::ins->listSong, GameConfig.NUM_SONGS_NEW_IN_LIST);
  std::map<std::string, std::size_t> places;  // of each mod
  // A mod gets the next free place when it first turns up, and later songs of it change nothing.
  // If the newest songs belong to B, A, B, then B gets 0 and A gets 1.
  for (auto& song : newest) places.try_emplace(song->ModOrWeekId(), places.size());
  std::vector<SongPtrs> mods(places.size());
  const std::set<SongPtr> isNew(newest.begin(), newest.end());
  // Goes through the catalogue instead of newest, which gives the songs within each mod their
  // catalogue order.
  for (auto& song : LevelController::ins->listSong)
    if (isNew.contains(song)) mods[places[song->ModOrWeekId()]].push_back(song);
  SongPtrs songs;
  for (auto& mod : mods) songs.insert(songs.end(), mod.begin(), mod.end());
  return songs;
}

// ---- searching ----

void ListSongController::PrepareSearch() {
  for (auto& song : listAllSongs)
    searched.push_back({TextUtils::ToSearchable(song->songName),
                        TextUtils::ToSearchable(song->singer + "\n" + song->modName),
                        TextUtils::ToSearchable(song->id)});
}

// Whose title has the text comes first, then whose singer or mod has it.
SongPtrs ListSongController::SearchSongs(const std::string& query) {
  // Prepared at the first search and kept, so that further letters typed need no new conversion of
  // all songs.
  if (searched.empty()) PrepareSearch();
  const std::string text = TextUtils::ToSearchable(query);
  SongPtrs found;
  std::vector<bool> isFound(searched.size());
  // One full pass for each field, so a match in the title beats any in the singer. If song 0 is by
  // "Sky" and song 4 is called "Blue Sky", then "sky" gives 4 before 0. Matches by id come last.
  for (auto part : {&Searched::name, &Searched::singer, &Searched::id})
    for (std::size_t i = 0; i < searched.size(); ++i) {
      // A song found in an earlier pass keeps its better place and is not listed again.
      if (isFound[i] || (searched[i].*part).find(text) == std::string::npos) continue;
      isFound[i] = true;
      found.push_back(listAllSongs[i]);
    }
  return found;
}

// ---- where it stands ----

void ListSongController::ScrollToTop() { scroller->JumpTo(0); }
void ListSongController::ScrollToBottom() { scroller->JumpTo(Count() - 1); }
void ListSongController::OnVerticalSlide(float value) { scroller->SetPart({0, value}); }

void ListSongController::LateFrame() {
  constexpr int enough = 8;  // songs, of which most can be seen at once
  if (btnGoToTop) btnGoToTop->SetActive(First() > 3);
  if (!verticalSlider) return;
  // With 8 songs the slider is hidden, with 9 it shows.
  verticalSlider->Owner().SetActive(Count() > enough);
  verticalSlider->Set(scroller->Part().y, false);
}

// ---- the rows ----

// A way to play whose songs show or begin otherwise brings a row of its own: "ui/song-rows/TwoVimmer".
Ref<Object> ListSongController::RowTemplate() const {
  const GameMode mode = LevelController::ins->gameMode;
  const std::string own = "ui/song-rows/" + std::string(NameOf(mode));
  // A row made for the mode goes before the choice between the two common ones.
  if (Assets::Has(own + ".json")) return Templates::Load(own);
  const bool hasOptions = GameConfig.CUSTOM_SONG_OPTION_ENABLE >= 1 && PlayState::GameModeHasSongOption(mode);
  return hasOptions ? songPrefabNew : songPrefab;
}

// Each row gets the height of songPrefab, whichever template RowTemplate picks, so the others have
// to fit into it.
float ListSongController::Size(int) { return songPrefab->Get<RectTransform>()->Size().y; }

// The row becomes the cell's first child; Bind and ShowNewRating reach it there.
void ListSongController::Build(Object& cell, int) { Object::Copy(*RowTemplate(), &cell).SetActive(true); }

void ListSongController::Bind(Object& cell, int index) {
  Object& row = *cell.Children().front();
  row.name = listSongs[std::size_t(index)]->id;
  row.Get<SongUI>()->SetInfo(listSongs[std::size_t(index)]);
}

// ---- a song for whoever cannot decide ----

void ListSongController::OnClickPlayRandomSong() {
  SongPtrs open;
  // Promoted songs and locked ones are passed over as long as an open song is in the list.
  for (auto& song : listSongs)
    if (song->songType != SongType::ADS && SongUnlock(song).IsOpen()) open.push_back(song);
  const SongPtrs& from = open.empty() ? listSongs : open;  // a closed one is offered, as after any tap
  if (from.empty()) return;
  const SongPtr song = RandomUtils::PickRandom(from);
  // The chosen song may have no cell on screen, so a hidden row is made once, kept, and filled
  // anew for each pick. Playing through it takes the same path as a row of the list.
  if (!randomPlayCell) {
    Object& row = Object::Copy(*RowTemplate(), &Owner());
    row.SetActive(false);
    randomPlayCell = row.Get<SongUI>();
  }
  randomPlayCell->SetInfo(song);
  randomPlayCell->Play();
}

// ---- a better grade than ever before, that the player comes back with ----

Routine ListSongController::ShowNewRating() {
  auto& sung = DataTransaction::Instance();
  // Taken and cleared in one step, so that a rating is celebrated once and not on every return to
  // the list.
  const RatingLevel rating = std::exchange(sung.ratingLevelFreePlay, RatingLevel::None);
  // A copy, because the shared record may change during the wait below.
  const std::string id = sung.songIdNewRatingFreePlay;
  if (rating == RatingLevel::None) co_return;
  // Searched anew at each use, since another tab may have changed listSongs during the wait. A
  // song that is not in the list gives Count().
  auto place = [this, &id] { return int(std::ranges::find(listSongs, id, &Song::id) - listSongs.begin()); };
  co_await Seconds(0.6f);  // until the screen has opened
  if (place() == Count()) co_return;
  // A song out of view may have no cell yet; the jump is there to bring one up, and the next line
  // still checks for it.
  if (!scroller->Cell(place())) scroller->JumpTo(place());
  if (auto cell = scroller->Cell(place())) cell->Children().front()->Get<SongUI>()->CelebrateRating(rating);
}

}  // namespace quorvel
