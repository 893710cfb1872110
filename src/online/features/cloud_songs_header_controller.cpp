#include "online/features/cloud_songs_header_controller.h"

#include <algorithm>
#include <set>

#include "ads/analytics_hub.h"
#include "catalogue/load_more_song.h"
#include "core/texts/text_utils.h"
#include "core/values/main_storage.h"
#include "engine/driver/engine.h"
#include "online/client/application_server.h"
#include "online/features/cloud_song_controller.h"
#include "online/features/cloud_song_item_controller.h"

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

void CloudSongsHeaderController::OnHeaderClicked() {
  Owner().InParents<CloudSongController>()->OnChangeCloudSongHeader(HeaderType());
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
  StopRoutines();
  isAsking = hasMore = false;
  rows.clear();
  noSong->SetActive(false);
  loadingCircle->SetActive(false);
  gSongsContainer->SetSource(this);
}

// From the first page on.
void CloudSongsHeaderController::Begin(const std::string& keyword) {
  Clear();
  filter = {};
  filter.keyword = keyword;
  isAsking = true;
  loadingCircle->SetActive(true);
  Run(Load());
}

void CloudSongsHeaderController::OnSearchSong(const std::string& keyword) {
  if (keyword == filter.keyword) return;
  AnalyticsHub::ProgressEvents.OnSearchedCloudSong(keyword);
  Begin(keyword);
}

void CloudSongsHeaderController::OnLoadMoreButtonClicked() {
  if (std::exchange(isAsking, true)) return;
  loadingCircle->SetActive(true);
  ++filter.pageIndex;
  Run(Load());
}

// ==== what has come ====

void CloudSongsHeaderController::OnLoadFailed() {
  filter.pageIndex = std::max(0, filter.pageIndex - 1);  // the same page can be asked for again
  isAsking = false;
  loadingCircle->SetActive(false);
}

void CloudSongsHeaderController::Finish() {
  isAsking = false;
  loadingCircle->SetActive(false);
  noSong->SetActive(rows.empty());
}

void CloudSongsHeaderController::ShowSongs(const CloudSongs& answer, bool hasPages) {
  hasMore = hasPages && int(answer.size()) == filter.pageSize;
  AddRows(answer);
  Finish();
}

// Who marks many songs would wait if each of them were looked up in the stored lists.
static std::set<std::string> Marked(const CloudSongMarks& marks) {
  std::set<std::string> identifiers;
  for (auto& mark : marks.songs) identifiers.insert(mark.identifier);
  return identifiers;
}

void CloudSongsHeaderController::AddRows(const CloudSongs& songs) {
  const auto favourites = MainStorage::GetFavoriteSongs();
  const std::set<std::string> favourite(favourites.begin(), favourites.end());
  const auto liked = Marked(MainStorage::GetLikedCloudSongs());
  const auto disliked = Marked(MainStorage::GetDislikedCloudSongs());
  for (auto& song : songs) {
    if (song->GetDifficulties().empty()) continue;
    song->inTab = HeaderType();
    song->isFounded = !filter.keyword.empty();
    song->isFavorite = favourite.contains(song->identifier);
    song->isLiked = liked.contains(song->identifier);
    song->isDisliked = disliked.contains(song->identifier);
    rows.push_back(song);
  }
  gSongsContainer->Reload(true);
}

void CloudSongsHeaderController::ShowFound(const CloudSongs& among, const std::string& keyword) {
  Clear();
  filter.keyword = keyword;
  CloudSongs found = among;
  const std::string wanted = TextUtils::ToSearchable(keyword);
  std::erase_if(found, [&](auto& song) {
    return TextUtils::ToSearchable(song->songName).find(wanted) == std::string::npos;
  });
  AddRows(found);
  Finish();
}

// ==== the rows ====

float CloudSongsHeaderController::Size(int row) {
  return RowOfKind(Kind(row))->Get<RectTransform>()->sizeDelta.y;
}

void CloudSongsHeaderController::Build(Object& cell, int kind) {
  Object& row = Object::Copy(*RowOfKind(kind), &cell);
  row.SetActive(true);
  if (kind == moreRow)
    row.Get<LoadMoreSong>()->LoadMoreSongEvent.Add(this, [this] { OnLoadMoreButtonClicked(); });
}

void CloudSongsHeaderController::Bind(Object& cell, int row) {
  if (Kind(row) == songRow) cell.InChildren<CloudSongItemController>(true)->Show(rows[std::size_t(row)]);
}

// ==== what each tab asks ====

template <class Song>
static CloudSongs Shared(const std::vector<Song>& answer) {
  CloudSongs songs;
  songs.reserve(answer.size());
  for (auto& song : answer) songs.push_back(std::make_shared<Song>(song));
  return songs;
}

Routine AllCloudSongsController::Load() {
  Log("LOAD ALL CLOUD SONG");
  const CloudSongs known = Cache().GetPage(filter);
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
  if (Cache().Newest().empty()) {
    const auto answer = co_await Ask(Server().GetNewestCloudSongs);
    if (!answer) co_return OnLoadFailed();
    Cache().AddNewest(Shared(answer->songs));
  }
  ShowSongs(Cache().Newest(), false);
}

Routine TrendingCloudSongsController::Load() {
  const auto answer = co_await Ask(Server().GetTrendingCloudSongs);
  if (!answer) co_return OnLoadFailed();
  songs = Shared(answer->songs);
  ShowSongs(songs, false);
}

Routine HottestCloudSongsController::Load() {
  const auto answer = co_await Ask(Server().GetHottestCloudSongs);
  if (!answer) co_return OnLoadFailed();
  songs = Shared(answer->songs);
  ShowSongs(songs, false);
}

// Each of them is asked for once, whether the server still has it or not.
Routine FavoriteCloudSongsController::Load() {
  const CloudSongs known = Cache().Favorites();
  AddRows(known);
  std::vector<std::string> pending = MainStorage::GetFavoriteSongs();
  std::erase_if(pending, [&](auto& identifier) {
    return std::ranges::any_of(known, [&](auto& song) { return song->identifier == identifier; });
  });
  while (!pending.empty()) {
    const auto asked =
        std::ssize(pending) < filter.pageSize ? pending.end() : pending.begin() + filter.pageSize;
    GetFavoriteCloudSongsRequest request;
    request.identifiers.assign(pending.begin(), asked);
    pending.erase(pending.begin(), asked);
    const auto answer = co_await Ask(Server().GetFavoriteCloudSongs, request);
    if (!answer) co_return OnLoadFailed();
    const CloudSongs songs = Shared(answer->songs);
    Cache().AddFavorites(songs);
    AddRows(songs);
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
void RankedCloudSongsController::OnSearchSong(const std::string& keyword) {
  CloudSongs best = songs;
  std::ranges::stable_sort(best, std::greater(), [](auto& song) { return song->like; });
  ShowFound(best, keyword);
}

// ==== about them ====

void AboutCloudSongsController::Show(const std::string&) {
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
