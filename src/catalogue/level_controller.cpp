#include "catalogue/level_controller.h"

#include "catalogue/asset_delivery_download.h"
#include "catalogue/catalogue_file.h"
#include "catalogue/events.h"
#include "content/remote_config.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/values/application.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/objects/routine_runner.h"
#include "engine/objects/scene.h"
#include "engine/objects/template.h"

namespace quorvel {

REGISTER(LevelController, NextLevel, QuitEventMode)

// ---- what lower floors ask ----

static const auto eventAnswer =
    MainStorage::EventId.Answer([] { return LevelController::ins ? LevelController::ins->eventId() : ""; });
static const auto modeAnswer = MainStorage::Mode.Answer(
    [] { return LevelController::ins ? std::optional(LevelController::ins->gameMode()) : std::nullopt; });

static const auto catalogueAnswer = EventService::Catalogue.Answer(
    [] { return LevelController::ins ? LevelController::ins->songData : nullptr; });
static const auto songAnswers = {RemoteConfig::IsSongPlayed.Answer(LevelController::IsAnySung),
                                 AssetDeliveryDownload::IsSongPlayed.Answer(LevelController::IsAnySung)};

// ---- start ----

void LevelController::Created() {
  if (ins) {
    ins->TakeOver(*this);
    return Owner().Destroy();
  }
  ins = this;
  Scenes::Keep(Owner());
  LoadCatalogues();
  PrepareListSong(songData);
  ApplyDefaultDifficulty();
  scores.ConvertHighScoreOldToNew(weeks.weeksInfo);
  RemoteConfig::onRemoteConfigLoad.Add(this, [this] { OnRemoteConfigLoaded(); });
  Scenes::loaded.Add(this, [this](Id scene) {
    isInSong_ = isInSong_ && IsSongScene(scene);
    mapPreloadId.clear();  // the song has it, or it has gone with the menu
  });
}

// A scene that carries the service was loaded again.
void LevelController::TakeOver(LevelController& other) {
  if (other.eventSongData) eventSongData = other.eventSongData;
  if (!songData) songData = other.songData;
  if (!songDataAds) songDataAds = other.songDataAds;
}

void LevelController::LoadCatalogues() {
  songDataCharacterTest = LoadCatalogue("SongDataCharacterTest");
  if (auto ads = LoadCatalogue("SongDataAds")) songDataAds = ads;
  const SongDataPtr own = LoadCatalogue("SongData");
  const bool isOwnNewer = PlayerData::GetSongDataDownloadedByVersion() != Application::version;
  if (auto cached = LoadCachedCatalogue()) songData = own && isOwnNewer ? WithSongsOf(*own, cached) : cached;
  if (!songData) songData = own;
}

void LevelController::ApplyDefaultDifficulty() {
  gameDifficultMode = GetDifficultyByIndex(GameConfig.DEFAULT_GAME_DIFFICULT_MODE);
}

void LevelController::BeginAnew() {
  ApplyDefaultDifficulty();
  weeks.UnlockFirstWeek();
}

// ---- catalogues ----

void LevelController::PrepareListSong(SongDataPtr catalogue) {
  songData = std::move(catalogue);
  songs.PrepareListSong();
  weeks.BuildWeeks();
  weeks.UnlockFirstWeek();  // another one may be the first now
}

void LevelController::UpdateSongDataAds(SongDataPtr catalogue) {
  songDataAds = std::move(catalogue);
  for (auto& song : songDataAds->listSong) song.songType = SongType::ADS;
}

void LevelController::ClearAllCachedSongAssets() {
  std::error_code ignored;
  std::filesystem::remove(SongData::AbsoluteCachedSongDataAssetPath(), ignored);
  std::filesystem::remove(SongData::AbsoluteCachedSongDataAdsAssetPath(), ignored);
  for (auto& catalogue : {songData, songDataAds})
    if (catalogue) catalogue->ClearAllCachedAssets();
}

void LevelController::OnRemoteConfigLoaded() {
  PrepareListSong(songData);
  ApplyDefaultDifficulty();
  SettingController::ApplySetting();
}

// ---- a run of songs ----

// Objects made from a template carry its name with this at the end, and songs are named after objects.
static std::string WithoutCloneMark(std::string id) {
  const std::string mark = "(Clone)";
  for (auto at = id.find(mark); at != id.npos; at = id.find(mark)) id.erase(at, mark.size());
  return id;
}

void LevelController::StartGame(const Play& play) {
  ContinueGame(play);
  scores.StartOver();
}

// Each week of an event says how hard it is, and what the menus have chosen stays.
void LevelController::ContinueGame(const Play& play) {
  if (play.mode == GameMode::Challenge) gameModeChallenge = play.sungAs;
  const bool isWeekOfEvent = eventService.IsCurrentRegularEvent(play.event);
  if (Of(play.mode).choosesDifficulty && !isWeekOfEvent) gameDifficultMode = play.difficulty;
  Begin(play);
}

void LevelController::StartGame(GameMode mode, std::string levelId, bool isTryWeek) {
  ContinueGame(mode, WithoutCloneMark(std::move(levelId)), isTryWeek);
  scores.StartOver();
}

void LevelController::ContinueGame(GameMode mode, std::string levelId, bool isTryWeek) {
  SetGameMode(mode);
  Play play = MakePlay(FindSong(levelId), mode, gameDifficultMode);
  play.isTryWeek = isTryWeek;
  Begin(play);
}

void LevelController::Begin(const Play& play) {
  Present(play);
  PlayerData::IsTutorialPlay = false;  // whoever left that one is no beginner in the next
  isInSong_ = true;
  scores.BeginSong();
}

// Lists and locks are those of the song from now on. Whoever comes back finds the week to which a run has
// led.
void LevelController::Present(const Play& play) {
  presentPlay = play;
  Choose(play.List());
  SongList& back = presentPlay.from.list;
  if (back.HasSongsOf(List())) back = List();
}

// An event that is over has nothing to search.
SongPtr LevelController::FindSong(Id levelId) const {
  if (Of(gameMode()).isShared) return GetCurrentSong();
  const SongPtrs week = songs.GetWeekSong(currentWeek());
  if (levelId.empty() && (IsStoryMode() || IsEventMode()) && !week.empty()) return week.front();
  const SongPtrs& among = IsRegularEvent() ? week : listSong();
  const auto found = std::ranges::find(among, levelId, &Song::id);
  if (found != among.end()) return *found;
  engine::Log("Can not find level id " + levelId);
  return SongAt(0);
}

// ---- the next song ----

static bool IsShown(const Song& song) { return song.week <= GameConfig.MAX_WEEK_SHOW_IN_GAME; }

// Where songs are chosen one by one, the last one follows itself. The weeks of an event are played one at a
// time.
SongPtr LevelController::NextSong(const SongPtr& next) {
  if (!Of(presentPlay.mode).leadsOn) return nullptr;
  if (Of(presentPlay.mode).isStory) return NextStorySong(next);
  if (next && !IsShown(*next)) return nullptr;
  if (eventService.IsCurrentRegularEvent(presentPlay.event)) {
    if (next && presentPlay.IsInWeekOf(*next)) return Sing(next);
    ChooseWeek(WeekSung() + 1);
    return nullptr;
  }
  return songs.IsThere(presentPlay) ? Sing(next ? next : presentPlay.song) : nullptr;
}

SongPtr LevelController::NextStorySong(const SongPtr& next) {
  const bool goesOn = next && presentPlay.IsInWeekOf(*next);
  if (goesOn || presentPlay.isTryWeek) return goesOn && IsShown(*next) ? Sing(next) : nullptr;
  const int week = WeekSung();
  const SongPtr behind = weeks.FirstSongBehind(week);
  weeks.CheckAndUnlockNextWeek(week);
  return !next || IsShown(*next) ? Sing(behind ? behind : next) : nullptr;
}

// Whoever comes to a song in the story may also choose it.
SongPtr LevelController::Sing(const SongPtr& song) {
  if (!song) return nullptr;
  Present(presentPlay.Then(song));
  if (CanUnlockSong()) PlayerData::SetSongUnlocked(GameMode::FreePlay, song->id, 1);
  return song;
}

SongPtr LevelController::PreviousSong() {
  const int place = presentPlay.song ? songs.PlaceOf(presentPlay).value_or(0) : 0;
  return place < 1 ? nullptr : Sing(songs.Of(presentPlay.List())[std::size_t(place - 1)]);
}

SongPtr LevelController::ReplaySong(const Play& play) {
  Present(play);  // it may be practised now
  presentPlay.isSungAgain = true;
  scores.TakeBack();
  return play.song;
}

// ---- what a won song brings ----

int LevelController::WeekSung() const { return songs.WeekOf(presentPlay.List()); }

std::optional<WonWeek> LevelController::WinSong() {
  std::optional<WonWeek> won;
  if (weeks.IsClearWeek() && scores.weeksWon.insert(WeekSung()).second) won = ClearWeek();
  const auto opened = OpenWhatFollows();
  if (won) won->opened = opened;
  return won;
}

std::optional<int> LevelController::OpenWhatFollows() {
  const int week = WeekSung();
  const bool isWeekDone = weeks.IsClearWeek();
  const auto opened = isWeekDone && !presentPlay.isTryWeek ? CompleteWeek() : std::nullopt;
  const SongPtr nextOfWeek = GetNextSongInCurrentWeek();
  // That may be less than before: after its last week an event starts over.
  if (eventService.IsCurrentRegularEvent(presentPlay.event) && !presentPlay.isBotPlay && !nextOfWeek)
    weeks.SetCurrentWeekUnlock(week + 1);
  const SongPtr next = isWeekDone ? weeks.FirstSongBehind(week) : nextOfWeek;
  if (next && CanUnlockSong()) PlayerData::SetSongUnlocked(GameMode::FreePlay, next->id, 1);
  return opened;
}

WonWeek LevelController::ClearWeek() {
  const std::string best = "week-" + weeks.GetWeekIdByWeek(WeekSung());
  WonWeek won{.score = scores.weekScore,
              .highScore = std::max(scores.weekScore, PlayerData::GetHighScore(presentPlay.mode, best)),
              .coins = weeks.GetCoinBonusWhenClearWeek()};
  scores.EndWeek();
  return won;
}

std::optional<int> LevelController::CompleteWeek() {
  const GameMode mode = presentPlay.mode;
  const int week = WeekSung();
  std::optional<int> opened;
  weeks.SetWeekCompleteStatus(mode, week, true);
  for (int next : weeks.GetNextWeeksCanUnlock(week)) {
    const bool isNew = !weeks.IsWeekUnlocked(mode, next) && !songs.GetWeekSong(next).empty();
    if (isNew && !opened) opened = next;
    weeks.UnlockWeek(next, mode);
  }
  return opened;
}

// ---- another song in the middle of one ----

void LevelController::Reload(const SongPtr& song) {
  presentPlay.SetSong(song);
  ReloadPlayScene();
}

void LevelController::NextLevel() {
  if (SongPtr next = GetNextSong()) Reload(next);
}
void LevelController::ChangeLevel(int index) {
  if (SongPtr song = SongAt(index)) Reload(song);
}

void LevelController::ChangeLevelId(Id songId) {
  if (SongPtr song = songs.GetSong(songId)) return Reload(song);
  presentPlay.SetSong(SongAt(0));
  engine::LogError("Can not find level id " + songId);
}

void LevelController::ChangeWeek(int week) {
  auto songsOfWeek = songs.GetWeekSong(week);
  ChangeLevelId(songsOfWeek.empty() ? "" : songsOfWeek.front()->id);
}

// ---- modes and events ----

void LevelController::SetGameMode(GameMode mode) { Choose(ListOf(mode)); }

void LevelController::EnterEventMode() {
  auto& event = eventService.currentRegularEvent;
  EnterEventMode(event ? event->eventId : "");
}
void LevelController::EnterEventMode(Id event) {
  songs.UpdateListSong();
  Choose({.mode = GameMode::EventMode, .event = event});
  ChooseWeek(weeks.GetCurrentWeekUnlock());
}

void LevelController::QuitEventMode() {
  Choose({.mode = GameMode::StoryMode});
  ForgetModeScreen();
}

// ---- the stage of the week's first song, before it is sung ----

Answer<Ref<Object>> LevelController::LoadMapData() {
  const SongPtrs week = songs.GetWeekSong(currentWeek());
  if (mapPreload && !week.empty() && mapPreloadId == week.front()->id) co_return mapPreload;
  LetGoOfMapData();
  if (week.empty() || !week.front()->isIncludeInBuild) co_return nullptr;
  const SongPtr first = week.front();
  co_await Seconds(1);  // somebody who leafs through the weeks loads none of them
  mapPreloadId = first->id;
  mapPreload = co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap({.song = first});
  co_return mapPreload;
}

// Also of one that has not come whole.
void LevelController::LetGoOfMapData() {
  mapPreload = nullptr;
  if (std::exchange(mapPreloadId, "").empty()) return;
  AssetDeliveryDownload::Instance().UnloadAllCurrentAssets({});
  Assets::ReleaseUnused();
}

}  // namespace quorvel
