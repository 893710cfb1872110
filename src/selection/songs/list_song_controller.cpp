/*
 * Picks the songs for a tab, week, mod or search and shows them as rows of a ListView.
 * PrepareListSong has to run first, since the full list, the favourites and the searches draw on
 * listAllSongs. loadListSong then fills listSongs, resets what belonged to the former list and
 * hands the view its source; the view comes back through Model, Size, Made and Bind with row
 * numbers. A null entry in listSongs is the notice row, so code that walks the list must expect
 * one. One drawer is shared by the rows, and a song picked by chance or by the enter key is sung
 * through a hidden row.
 */
#include "selection/songs/list_song_controller.h"

#include <algorithm>
#include <map>
#include <set>

#include "catalogue/level_controller.h"
#include "catalogue/song_neighbours.h"
#include "catalogue/song_order.h"
#include "core/common_utils.h"
#include "core/modes.h"
#include "core/random_utils.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/game_static.h"
#include "core/values/player_data.h"
#include "economy/song_unlock.h"
#include "engine/assets/assets.h"
#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "engine/objects/template.h"
#include "play/data_transaction.h"
#include "selection/songs/song_drawer.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/menu_queue.h"
#include "ui/scenes/screens.h"
#include "ui/widgets/focus.h"

namespace quorvel {

REGISTER(ListSongController, ScrollToTop, ScrollToBottom, OnVerticalSlide, OnClickPlayRandomSong, OnSearchEnd,
         Refresh, LoadListSongWeek, LoadListSongMod)

// Promoted songs stand behind all others. Nobody practises them.
void ListSongController::PrepareListSong() {
  const auto& level = *LevelController::ins;
  listAllSongs = level.listSong();
  // Its entries match listAllSongs by index, so they are void once that changes. The next search
  // makes them again.
  searched.clear();
  if (!level.songDataAds || level.IsPracticeMode()) return;
  // A promoted song that the catalogue already has is left out, so it does not stand here twice.
  for (auto& song : SongData::SongsOf(level.songDataAds))
    if (!level.IndexOf(song->id)) listAllSongs.push_back(song);
}

void ListSongController::Created() {
  Screen::The().resized.Add(this, [this] {
    if (listSongs.empty()) return;
    // Another width can change how many songs stand in a line. The place is read before the source
    // is set again and restored after it.
    const int first = First();
    scroller->SetSource(this);
    scroller->JumpTo(first);
  });
}

void ListSongController::Started() { Run(ShowNewRating()); }

// ---- what it shows ----

void ListSongController::loadListSong(int tab, const std::string& modId, int firstSong) {
  const auto& level = *LevelController::ins;
  // A search leaves currentTab alone, which is how OnSearchSong finds its way back when the text
  // is empty.
  if (tab != SEARCH_SONGS) currentTab = tab;
  // An empty id keeps the mod chosen last; OnSearchSong relies on this when it returns to a mod's
  // tab.
  if (tab == MOD_SONGS && !modId.empty()) selectedModId = modId;
  switch (tab) {
    case FAVOURITE_SONGS: listSongs = Favourites(); break;
    case SEARCH_SONGS: listSongs = SearchSongs(searchText); break;
    case YOUTUBE_SONGS:
      ToastTranslated("You need a connection to play the songs in this area!");
      listSongs = listOnlineSongs;
      break;
    case NEWS_SONGS: listSongs = NewestByMod(); break;
    case WEEK_SONGS: listSongs = level.songs.GetWeekSong(selectedWeek, level.gameMode()); break;
    case MOD_SONGS:
      // This starts from the catalogue, not from listAllSongs, so the promoted songs added there
      // do not appear under a mod.
      listSongs = level.listSong();
      std::erase_if(listSongs, [&](auto& song) { return song->ModOrWeekId() != selectedModId; });
      break;
    default: listSongs = AllWithNotice();
  }
  // The drawer belongs to the former list: without an open song, no row takes it in Bind.
  openSong = nullptr;
  if (informText) informText->SetActive(listSongs.empty() && tab != FAVOURITE_SONGS);
  if (noFavouritesText) noFavouritesText->SetActive(listSongs.empty() && tab == FAVOURITE_SONGS);
  // A place outside the list, or that of the notice, leaves no first choice.
  firstChoice =
      firstSong >= 0 && firstSong < int(listSongs.size()) ? listSongs[std::size_t(firstSong)] : nullptr;
  // Model hands out this template, so it must be there before the view gets its source.
  songTemplate = RowTemplate();
  scroller->SetSource(this);
  scroller->JumpTo(firstSong);
}

void ListSongController::OnSearchSong(const std::string& text, int firstSong) {
  searchText = text;
  text.empty() ? loadListSong(currentTab, "", firstSong) : loadListSong(SEARCH_SONGS);
}

void ListSongController::LoadListSongWeek(int week) {
  // Kept in a field because loadListSong takes no week; reloadData finds it there again.
  selectedWeek = week;
  loadListSong(WEEK_SONGS);
}

// If the story opens songs, the first one that waits for it says so.
SongPtrs ListSongController::AllWithNotice() const {
  SongPtrs songs = listAllSongs;
  if (GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE < 1) return songs;
  const int enough = GameConfig.NUMBER_STAR_TO_UNLOCK_SONG;
  // A song waits if it is locked, can still be had for ads, and neither it nor the song before it
  // has enough stars.
  auto waits = [enough](const SongPtr& song) {
    return !SongUnlock(song).IsOpen() && SongUnlock(song).AdsLeft() >= 1 &&
           GameStatic::getHighScoreStar(song->id) < enough &&
           SongNeighbours::getStarOfLastSong(song->id) < enough;
  };
  // The search begins at the second song. For an empty list the offset is 0, so the start does not
  // pass the end.
  const auto first = std::find_if(songs.begin() + !songs.empty(), songs.end(), waits);
  // The notice goes right before that song: A, B, C with C waiting become A, B, null, C.
  if (first != songs.end()) songs.insert(first, nullptr);
  return songs;
}

SongPtrs ListSongController::Favourites() const {
  SongPtrs songs = listAllSongs;
  const GameMode mode = LevelController::ins->gameMode();
  std::erase_if(songs, [&](auto& song) { return !PlayerData::IsFavoriteSong(mode, song->id); });
  return songs;
}

// The mod with the newest song leads, and the songs of a mod stay together in the order of the catalogue.
SongPtrs ListSongController::NewestByMod() const {
  const SongPtrs newest = Newest(LevelController::ins->listSong(), GameConfig.NUM_SONGS_NEW_IN_LIST);
  std::map<std::string, std::size_t> places;  // of each mod
  // A mod gets its number when it is first met and keeps it: newest songs from B, A, B give B 0
  // and A 1.
  for (auto& song : newest) places.try_emplace(song->ModOrWeekId(), places.size());
  std::vector<SongPtrs> mods(places.size());
  const std::set<SongPtr> isNew(newest.begin(), newest.end());
  // A second walk through the catalogue, not through newest, gives the songs within a mod their
  // usual order.
  for (auto& song : LevelController::ins->listSong())
    if (isNew.contains(song)) mods[places[song->ModOrWeekId()]].push_back(song);
  SongPtrs songs;
  for (auto& mod : mods) songs.insert(songs.end(), mod.begin(), mod.end());
  return songs;
}

// ---- searching ----

void ListSongController::PrepareSearch() {
  // One entry for each song, in the same order, since SearchSongs uses the index of an entry to
  // find its song.
  for (auto& song : listAllSongs)
    searched.push_back(
        {TextUtils::ToSearchable(song->songName),
         TextUtils::ToSearchable(Key(song->singer, "\n", Translated(song->singer), "\n", song->modName)),
         TextUtils::ToSearchable(song->id)});
}

// Whose title has the text comes first, then whose singer or mod has it.
SongPtrs ListSongController::SearchSongs(const std::string& query) {
  if (searched.empty()) PrepareSearch();
  const std::string text = TextUtils::ToSearchable(query);
  SongPtrs found;
  std::vector<bool> isFound(searched.size());
  // One pass for each part sets the order of the findings, with matches in the id last. isFound
  // keeps a song that matches in two parts from being listed twice.
  for (auto part : {&Searched::name, &Searched::singer, &Searched::id})
    for (std::size_t i = 0; i < searched.size(); ++i) {
      // If ToSearchable leaves nothing of the query, find succeeds at 0 and the first pass takes
      // each song.
      if (isFound[i] || (searched[i].*part).find(text) == std::string::npos) continue;
      isFound[i] = true;
      found.push_back(listAllSongs[i]);
    }
  return found;
}

// ---- where it stands ----

int ListSongController::PlaceOf(const SongPtr& song) const {
  return int(std::ranges::find(listSongs, song) - listSongs.begin());
}

// As players count them: the notice is no song.
int ListSongController::NumberOf(int row) const {
  // With the notice at row 2, row 1 is number 2 and row 3 is 3 + 1 - 1 = 3.
  return row + 1 - int(std::count(listSongs.begin(), listSongs.begin() + row, nullptr));
}

bool ListSongController::ReturnTo(const SongPtr& song) {
  const int place = PlaceOf(song);
  // The null check matters even though PlaceOf searches: a null song would match the notice.
  if (!song || place == int(listSongs.size())) return false;
  firstChoice = song;
  scroller->Reveal(place);
  // Rows already in sight have to be bound again to show the new first choice.
  Refresh();
  return true;
}

void ListSongController::ScrollToTop() { scroller->JumpTo(0); }
void ListSongController::ScrollToBottom() { scroller->JumpTo(Count() - 1); }
void ListSongController::OnVerticalSlide(float value) { scroller->SetPart({0, value}); }

void ListSongController::LateFrame() {
  constexpr int enough = 8;  // lines, of which most can be seen at once
  if (btnGoToTop) btnGoToTop->SetActive(First() > 3);
  if (!verticalSlider) return;
  // The slider appears above 8 lines: from 9 songs on in one column, from 17 on in two.
  verticalSlider->Owner().SetActive(Count() > enough * InLine(*scroller));
  verticalSlider->Set(scroller->Part().y, false);
}

// ---- the rows ----

// A way to play whose songs show or begin otherwise brings a row that extends the usual one, such as
// "ui/song-rows/TwoVimmer".
Ref<Object> ListSongController::RowTemplate() const {
  const std::string own = "ui/song-rows/" + std::string(NameOf(LevelController::ins->gameMode()));
  // A row made for this way to play goes before the setting, and the setting counts only if its
  // prefab is there.
  if (Assets::Has(own + ".json")) return Templates::Load(own);
  return GameConfig.SONG_UI_CUSTOM == 1 && songWithButtonPlayFullPrefab ? songWithButtonPlayFullPrefab
                                                                        : songPrefab;
}

int ListSongController::InLine(const ListView& list) {
  constexpr float narrowest = 860;  // in which a song can be read
  // The quotient is cut to a whole number: 800 wide gives 0, raised to 1; 1720 gives 2; 2600 gives
  // 3, lowered to 2.
  return std::clamp(int(list.Area().width / narrowest), 1, 2);
}

float ListSongController::Size(int row, Axis along) {
  // Without the first check the notice would count as open while no drawer is, since both are
  // null.
  const bool isOpen = openSong && listSongs[row] == openSong;
  return Source::Size(row, along) + (isOpen ? drawerPrefab->Get<RectTransform>()->Size().y : 0);
}

void ListSongController::Made(Object& cell) {
  const auto row = cell.Get<SongUI>();
  if (!row) return;
  // Both handlers read the row's song when tapped, so they stay right after the cell has been
  // bound to another one.
  row->onMore = [this, row] { OpenDrawer(*row); };
  row->onClickSong = [this, row] { onSongSelected(row->song->id); };
}

void ListSongController::Bind(Object& cell, int row) {
  const SongPtr& song = listSongs[row];
  if (!song) return;
  cell.name = song->id;
  cell.Get<FirstChoice>()->SetOn(song == firstChoice);
  const auto shown = cell.Get<SongUI>();
  shown->indexText = std::to_string(NumberOf(row));
  // PlaceDrawer reads this field to decide whether the row gets the shared drawer.
  shown->drawer = song == openSong ? drawer : nullptr;
  shown->SetInfo(song);
  if (drawer) PlaceDrawer(*shown);
}

void ListSongController::PlaceDrawer(SongUI& row) {
  Object& place = *row.Owner().Parent();
  // The cell may have held the open song before and show another now, so the drawer is hidden
  // first and comes back only for the row that has it.
  if (drawer->Owner().Parent() == &place) drawer->Owner().SetActive(false);
  if (!row.drawer) return;
  CommonUtils::SetParentAsFirstSibling(drawer->Owner(), place);  // it comes out from under the row
  drawer->Owner().SetActive(true);
  drawer->Show(row);
}

Ref<SongUI> ListSongController::RowOf(const SongPtr& song) const {
  const Ref<Object> cell = scroller->Cell(PlaceOf(song));
  return cell ? cell->Get<SongUI>() : nullptr;
}

// One at a time: a second tap closes it again.
void ListSongController::OpenDrawer(SongUI& row) {
  const bool isOpen = row.song == openSong;
  openSong = isOpen ? nullptr : row.song;
  if (!drawer) drawer = Object::Copy(*drawerPrefab, &row.Owner()).Get<SongDrawer>();
  // The height of the row has changed, and binding the rows again puts the drawer into the right
  // cell.
  scroller->Reload(true);
  if (isOpen) return;
  // The drawer starts 100 off its place and moves back by 100. Were an earlier move still under
  // way, it would end up beside its place.
  Tweens::Finish(drawer);  // it may still be on its way
  drawer->Owner().position.y += 100;
  MoveBy(drawer, {0, -100}, 0.1f);
  // The place comes from openSong, not from the row, which may hold another song after the reload.
  MoveTo(scroller->content, scroller->PlaceToShow(PlaceOf(openSong)), 0.1f);
}

// ---- a song for whoever cannot decide ----

// Without an open one, the first that the player can pay for is offered, as after any tap.
SongPtr ListSongController::ChooseAny() const {
  SongPtrs songs = listSongs;
  // The notice and promoted songs are never offered.
  std::erase_if(songs, [](auto& song) { return !song || song->songType == SongType::ADS; });
  SongPtrs open = songs;
  std::erase_if(open, [](auto& song) { return !SongUnlock(song).IsOpen(); });
  if (!open.empty()) return RandomUtils::PickRandom(open);
  // Unlike among open songs, chance plays no part here: the first in the list that coins can buy
  // is taken.
  const auto payable = std::ranges::find_if(songs, [](auto& song) {
    const SongUnlock lock(song);
    return lock.TakesCoins() && Wallet::HasEnough(lock.Price());
  });
  if (payable != songs.end()) return *payable;
  // An empty list gives no song and no message.
  if (!songs.empty()) ToastTranslated("Not enough coin!");
  return nullptr;
}

void ListSongController::OnClickPlayRandomSong() { Sing(ChooseAny()); }

void ListSongController::OnSearchEnd(const std::string& text) {
  // Without a text the list shows a tab and no findings, so nothing is sung.
  if (!text.empty() && !Songs().empty()) Sing(Songs().front());
}

void ListSongController::Sing(const SongPtr& song) {
  if (!song) return;
  // The chosen song may have no cell in sight, so an inactive row of its own stands in to play it.
  if (!randomPlayCell) {
    Object& row = Object::Copy(*RowTemplate(), &Owner());
    row.SetActive(false);
    randomPlayCell = row.Get<SongUI>();
  }
  randomPlayCell->SetInfo(song);
  onSongSelected(song->id);
  randomPlayCell->Play();
}

// ---- a better grade than ever before, that the player comes back with ----

Routine ListSongController::ShowNewRating() {
  do co_await NextFrame();
  while (MenuQueue::Instance().IsBusy());  // nobody would see it below a reward
  co_await NextFrame();                    // its rows are there, and fresh
  // Under another page it stops before taking the grade, which therefore stays for a later start.
  if (Owner().InParents<Page>() != Screens::Cover()) co_return;
  // Taking it out means that it is celebrated only once.
  const PlayOutcomePtr sung = std::exchange(DataTransaction::Instance().newGrade, nullptr);
  if (!sung) co_return;
  // PlaceOf compares song pointers, so the song is fetched from the catalogue by its id.
  const SongPtr song = LevelController::ins->songs.GetSong(sung->play.song->id);
  if (!ReturnTo(song)) co_return;
  const auto row = RowOf(song);
  if (!row || !row->HasMedal()) co_return;  // won in another way to play
  Object& place = *row->Owner().Parent();
  place.SetSiblingIndex(int(place.Parent()->Children().size()));  // over its neighbours
  // The old grade shows first, so that the new one can be seen replacing it.
  row->SetRating(DataTransaction::Instance().ratingLevelFreeplayBefore);
  const auto singer = freeplayBoyfriendAnim;
  if (singer) {
    singer->Owner().SetActive(true);
    singer->Show(LookList::Of(Look::player), LookList::Of(Look::player).InUse());
  }
  co_await Seconds(1);
  if (singer) singer->Act("Prepare");
  // During the second of waiting the row may have gone or been given another song by scrolling.
  if (!row || row->song != song) co_return;
  const RatingLevel rating = sung->ratingLevel;
  row->DisplayRatingAnimation(
      [singer, rating] {
        if (singer) singer->Act(rating == RatingLevel::Bad ? "Ehh" : "Yay");
      },
      rating);
  constexpr float timeToSee = 2.5f;
  co_await Seconds(timeToSee);
  // The singer is switched off only when the move has ended, so it is seen leaving.
  if (singer)
    MoveBy(singer, {0, -700}, 0.5f).With(Ease::inBack).Ended(singer, [singer] {
      singer->Owner().SetActive(false);
    });
}

}  // namespace quorvel
