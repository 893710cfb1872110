/*
 * Fills the one song list of the screen with the songs of the open tab. Opening a tab or starting
 * a search clears the rows and runs that tab's Load, which ends in Finish or in OnLoadFailed. On
 * the way AddRows filters the songs, writes the player's marks into them and flags the list as out
 * of date; LateFrame then reloads it. Tabs that hold their songs search what they have, while the
 * others send the keyword to the server and start again at the first page.
 */
#include "online/features/cloud_songs_header_controller.h"

#include <algorithm>

#include "ads/analytics_hub.h"
#include "catalogue/load_more_song.h"
#include "core/texts/text_utils.h"
#include "core/values/main_storage.h"
#include "engine/draw/screen.h"
#include "engine/driver/engine.h"
#include "online/client/application_server.h"
#include "online/features/cloud_song_item_controller.h"
#include "selection/songs/list_song_controller.h"

namespace quorvel {

REGISTER(CloudSongsHeaderController, OnHeaderClicked)
REGISTER(AllCloudSongsController)
REGISTER(EventCloudSongsController)
REGISTER(NewestCloudSongsController)
REGISTER(FavoriteCloudSongsController)
REGISTER(RankedCloudSongsController)
REGISTER(TrendingCloudSongsController)
REGISTER(HottestCloudSongsController)
REGISTER(AboutCloudSongsController, GoToWebsite)

static IApplicationServer& Server() { return ApplicationServerHost::Server(); }
static CloudSongCache& Cache() { return CloudSongCache::Instance(); }

// ==== opening and leaving ====

void CloudSongsHeaderController::Created() {
  // The songs in a line are counted from the list itself (see Columns), so a new screen size needs
  // a reload even when the rows are the same. A closed tab must not do this, since the list then
  // shows the rows of another.
  Screen::The().resized.Add(*this, [this] { hasNewRows = IsActive && !rows.empty(); });
}

void CloudSongsHeaderController::OnHeaderClicked() {
  Owner().InParents<HasCloudTabs>()->OnChangeCloudSongHeader(HeaderType());
}

void CloudSongsHeaderController::Show(const std::string& keyword) {
  IsActive = true;
  btnHeaderEnable->SetActive(true);
  Begin(keyword);
}

void CloudSongsHeaderController::Blur() {
  IsActive = false;
  btnHeaderEnable->SetActive(false);
  StopRoutines();
  noSong->SetActive(false);
}

void CloudSongsHeaderController::Clear() {
  // Stopped before the flags are reset: a stopped Load never comes to Finish, so nobody else would
  // lower isAsking or hide the circle. Blur stops it too, and leaves the flags to the Clear of the
  // next Show.
  StopRoutines();
  isAsking = hasMore = false;
  loadingCircle->SetActive(false);
  ClearRows();
}

void CloudSongsHeaderController::ClearRows() {
  rows.clear();
  noSong->SetActive(false);
  // The tabs share the list, so here it is told whom to ask from now on. The rows are emptied
  // first, so that it finds none of the old ones.
  gSongsContainer->SetSource(this);
}

// From the first page on.
void CloudSongsHeaderController::Begin(const std::string& keyword) {
  // Clear lowers the flag and hides the circle, so both are set after it, and before Load runs,
  // which takes them back through Finish or OnLoadFailed.
  Clear();
  filter = {};
  filter.keyword = keyword;
  isAsking = true;
  loadingCircle->SetActive(true);
  Run(Load());
}

void CloudSongsHeaderController::OnSearchSong(const std::string& keyword) {
  // The same keyword again keeps the rows, the pages loaded so far and an answer on its way.
  if (keyword == filter.keyword) return;
  AnalyticsHub::ProgressEvents.OnSearchedCloudSong(keyword);
  Begin(keyword);
}

void CloudSongsHeaderController::TryAgain() {
  if (rows.empty() && !isAsking) Begin(filter.keyword);
}

void CloudSongsHeaderController::OnLoadMoreButtonClicked() {
  // The flag is tested and raised in one step, so a second press before the answer does not skip a
  // page.
  if (std::exchange(isAsking, true)) return;
  loadingCircle->SetActive(true);
  ++filter.pageIndex;
  Run(Load());
}

// ==== what has come ====

void CloudSongsHeaderController::OnLoadFailed() {
  // A failed page 3 goes back to 2, and the next press raises it to 3 again. A failed first page
  // stays at 0 instead of becoming -1.
  filter.pageIndex = std::max(0, filter.pageIndex - 1);  // the same page can be asked for again
  isAsking = false;
  loadingCircle->SetActive(false);
  // Rows that are already on show stay; only an empty tab turns to the screen's offer to try
  // again.
  if (rows.empty()) Owner().InParents<HasCloudTabs>()->OnNoConnection();
}

void CloudSongsHeaderController::Finish() {
  isAsking = false;
  loadingCircle->SetActive(false);
  noSong->SetActive(rows.empty());
}

void CloudSongsHeaderController::ShowSongs(const CloudSongs& answer, bool hasPages) {
  // A full page hints that another follows: with 20 songs a page, an answer of 20 offers more and
  // one of 19 does not. The answer is counted, not the rows, since AddRows may leave some out. If
  // the last page was exactly full, the next comes empty and takes the offer away.
  hasMore = hasPages && int(answer.size()) == filter.pageSize;
  AddRows(answer);
  Finish();
}

CloudSongsHeaderController::Marks::Marks() : watched(MainStorage::GetWatchedCloudSongs()) {
  for (auto& identifier : MainStorage::GetFavoriteSongs()) favourite.insert(identifier);
  for (auto& mark : MainStorage::GetLikedCloudSongs().songs) liked.insert(mark.identifier);
  for (auto& mark : MainStorage::GetDislikedCloudSongs().songs) disliked.insert(mark.identifier);
}

// Appends, so whoever wants a fresh list clears it first. The songs are shared objects that the
// cache can hold too, so tab and marks are written each time they are listed, not once on arrival.
void CloudSongsHeaderController::AddRows(const CloudSongs& songs, const Marks& marks) {
  // Only tabs that search their own songs filter here. The others have sent the keyword along, and
  // a second test by name would cut the server's choice again.
  const std::string wanted = IsSearchedAtOnce() ? TextUtils::ToSearchable(filter.keyword) : "";
  for (auto& song : songs) {
    if (song->GetDifficulties().empty()) continue;
    if (!wanted.empty() && TextUtils::ToSearchable(song->songName).find(wanted) == std::string::npos)
      continue;
    song->inTab = HeaderType();
    song->isFounded = !filter.keyword.empty();
    song->isFavorite = marks.favourite.contains(song->identifier);
    song->isLiked = marks.liked.contains(song->identifier);
    song->isDisliked = marks.disliked.contains(song->identifier);
    song->requireAds = marks.watched.IsRequireAds(song->identifier, song->requireAds);
    rows.push_back(song);
  }
  hasNewRows = true;
}

// Of a thousand pages, many may come in one frame.
void CloudSongsHeaderController::LateFrame() {
  if (std::exchange(hasNewRows, false)) gSongsContainer->Reload(true);
}

// A running Load is not stopped: it goes on adding songs under the new keyword, which must be set
// before AddRows reads it. Until that Load is done, Finish is left to it, so that the notice about
// no songs does not come too early.
void CloudSongsHeaderController::ShowFound(const CloudSongs& among, const std::string& keyword) {
  ClearRows();
  filter.keyword = keyword;
  AddRows(among);
  if (!isAsking) Finish();
}

// ==== the rows ====

void CloudSongsHeaderController::Made(Object& cell) {
  if (const auto more = cell.Get<LoadMoreSong>())
    more->LoadMoreSongEvent.Add(this, [this] { OnLoadMoreButtonClicked(); });
}

int CloudSongsHeaderController::Columns(int row) {
  // The row that loads more has a line to itself.
  return IsSong(row) ? ListSongController::InLine(*gSongsContainer) : 1;
}

void CloudSongsHeaderController::Bind(Object& cell, int row) {
  if (IsSong(row)) cell.Get<CloudSongItemController>()->Show(rows[std::size_t(row)]);
}

// ==== what each tab asks ====

template <class Song>
static CloudSongs Shared(const std::vector<Song>& answer) {
  CloudSongs songs;
  songs.reserve(answer.size());
  // Copied into objects of their own, since rows and cache outlive the answer.
  for (auto& song : answer) songs.push_back(std::make_shared<Song>(song));
  return songs;
}

Routine AllCloudSongsController::Load() {
  Log("LOAD ALL CLOUD SONG");
  const CloudSongs known = Cache().GetPage(filter);
  // An empty page from the cache counts as unknown, so the server is asked.
  if (!known.empty()) co_return ShowSongs(known, true);
  GetCloudSongsRequest request;
  request.filter = filter;
  const auto answer = co_await Ask(Server().GetCloudSongs, request);
  if (!answer) co_return OnLoadFailed();
  const CloudSongs songs = Shared(answer->songs);
  Cache().AddPage(filter, songs);
  ShowSongs(songs, true);
}

Routine EventCloudSongsController::Load() {
  GetEventSongsRequest request;
  request.filter = filter;
  const auto answer = co_await Ask(Server().EventServer.GetSongEvents, request);
  answer ? ShowSongs(Shared(answer->songs), true) : OnLoadFailed();
}

Routine NewestCloudSongsController::Load() {
  // Once the cache has some, later visits do without the server. They come all at once, so there
  // is no row for more.
  if (Cache().Newest().empty()) {
    const auto answer = co_await Ask(Server().GetNewestCloudSongs);
    if (!answer) co_return OnLoadFailed();
    Cache().AddNewest(Shared(answer->songs));
  }
  ShowSongs(Cache().Newest(), false);
}

void RankedCloudSongsController::Take(const auto& answer) {
  if (!answer) return OnLoadFailed();
  songs = Shared(answer->songs);
  // A keyword typed before the answer came gives the order of a search; without one, the server's
  // order stays.
  ShowSongs(filter.keyword.empty() ? songs : BestFirst(), false);
}

Routine TrendingCloudSongsController::Load() {
  const auto answer = co_await Ask(Server().GetTrendingCloudSongs);
  Take(answer);
}

Routine HottestCloudSongsController::Load() {
  const auto answer = co_await Ask(Server().GetHottestCloudSongs);
  Take(answer);
}

// Each of them is asked for once, whether the server still has it or not. However fast it answers, a frame
// takes only so many.
Routine FavoriteCloudSongsController::Load() {
  // One reading of the marks serves all batches; AddRows would otherwise read them anew for each.
  const Marks marks;
  AddRows(Cache().Favorites(), marks);
  std::unordered_set<std::string> known;
  for (auto& song : Cache().Favorites()) known.insert(song->identifier);
  std::vector<std::string> pending = MainStorage::GetFavoriteSongs();
  std::erase_if(pending, [&](auto& identifier) { return known.contains(identifier); });
  constexpr std::ptrdiff_t songsAFrame = 200;
  for (auto next = pending.begin(); next != pending.end();) {
    // Batches of at most one page: 45 pending with a page of 20 are asked as 20, 20 and 5.
    const auto asked = next + std::min<std::ptrdiff_t>(filter.pageSize, pending.end() - next);
    GetFavoriteCloudSongsRequest request;
    // The exchange yields the start of the batch and moves next to its end. The loop thus moves on
    // by what was asked, even if the server returns fewer songs.
    request.identifiers.assign(std::exchange(next, asked), asked);
    const auto answer = co_await Ask(Server().GetFavoriteCloudSongs, request);
    if (!answer) co_return OnLoadFailed();
    const CloudSongs songs = Shared(answer->songs);
    Cache().AddFavorites(songs);
    AddRows(songs, marks);
    // With a page of 50, the pause comes after 200, 400 and so on.
    if ((next - pending.begin()) % songsAFrame == 0) co_await NextFrame();
  }
  Finish();
}

// ==== searching what is there ====

void NewestCloudSongsController::OnSearchSong(const std::string& keyword) {
  ShowFound(Cache().Newest(), keyword);
}
void FavoriteCloudSongsController::OnSearchSong(const std::string& keyword) {
  ShowFound(Cache().Favorites(), keyword);
}
void RankedCloudSongsController::OnSearchSong(const std::string& keyword) { ShowFound(BestFirst(), keyword); }
CloudSongs RankedCloudSongsController::BestFirst() const {
  CloudSongs best = songs;
  // Stable, so equals keep the server's order: songs with 5, 9 and 5 likes come out as second,
  // first, third.
  std::ranges::stable_sort(best, std::greater(), [](auto& song) { return song->like; });
  return best;
}
void RankedCloudSongsController::Blur() {
  CloudSongsHeaderController::Blur();
  songs.clear();  // the next visit asks anew
}

// ==== about them ====

void AboutCloudSongsController::Show(const std::string&) {
  // Begin is not called, so nothing is loaded. Clear makes this tab, which has no rows, the source
  // of the list, and the songs of the tab before go.
  Clear();
  IsActive = true;
  btnHeaderEnable->SetActive(true);
  gAbout->SetActive(true);
}

void AboutCloudSongsController::Blur() {
  CloudSongsHeaderController::Blur();
  gAbout->SetActive(false);
}

// Those who have done it tell how.
void AboutCloudSongsController::GoToWebsite() { OpenLink(GameConfig.DISCORD_URL); }

}  // namespace quorvel
