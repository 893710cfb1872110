#include "catalogue/level_controller.h"

#include "catalogue/asset_delivery_download.h"
#include "catalogue/catalogue_file.h"
#include "catalogue/events.h"
#include "content/remote_config.h"
#include "core/debug_log.h"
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
    MainStorage::EventId.Answer([] { return LevelController::ins ? LevelController::ins->eventId : ""; });
static const auto modeAnswer = MainStorage::Mode.Answer(
    [] { return LevelController::ins ? std::optional(LevelController::ins->gameMode) : std::nullopt; });

static const auto songAnswer = RemoteConfig::IsSongPlayed.Answer(LevelController::IsAnySung);

// ---- start ----

void LevelController::Created() {
  if (ins) {
    ins->TakeOver(*this);
    return Owner().Destroy();
  }
  ins = this;
  Scenes::Keep(Owner());
  LoadCatalogues();
  songs.PrepareListSong();
  weeks.BuildWeeks();
  ApplyDefaultDifficulty();
  weeks.UnlockFirstWeek();
  scores.ConvertHighScoreOldToNew(weeks.weeksInfo);
  RemoteConfig::onRemoteConfigLoad.Add(this, [this] { OnRemoteConfigLoaded(); });
  Scenes::loaded.Add(this, [this](Id scene) { isInSong_ = isInSong_ && IsSongScene(scene); });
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

// ---- catalogues ----

void LevelController::PrepareListSong(SongDataPtr catalogue) {
  songData = std::move(catalogue);
  songs.PrepareListSong();
  weeks.BuildWeeks();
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

// Lists and locks are those of the song from now on. Each week of an event says how hard it is, and what the
// menus have chosen stays.
void LevelController::ContinueGame(const Play& play) {
  if (play.mode == GameMode::Challenge) gameModeChallenge = play.sungAs;
  if (Of(play.mode).choosesDifficulty && !IsRegularEvent()) gameDifficultMode = play.difficulty;
  SetGameMode(play.mode);
  GoToSong(play.song->id);
  Begin(play);
}

void LevelController::StartGame(GameMode mode, std::string levelId, bool isTryWeek) {
  ContinueGame(mode, WithoutCloneMark(std::move(levelId)), isTryWeek);
  scores.StartOver();
}

void LevelController::ContinueGame(GameMode mode, std::string levelId, bool isTryWeek) {
  SetGameMode(mode);
  if (levelId.empty() && (IsStoryMode() || IsEventMode())) levelId = FirstOfWeek();
  GoToSong(levelId);
  Play play = MakePlay();
  play.isTryWeek = isTryWeek;
  Begin(play);
}

void LevelController::Begin(const Play& play) {
  presentPlay = play;
  PlayerData::IsTutorialPlay = false;  // whoever left that one is no beginner in the next
  isInSong_ = true;
  scores.BeginSong();
  if (play.mode == GameMode::FreePlay && play.song) currentWeek = play.song->week;
}

void LevelController::GoToSong(Id levelId) {
  currentSongId = FindSong(levelId);
  if (currentSongId >= 0) return;
  engine::Log("Can not find level id " + levelId);
  currentSongId = 0;
}

std::string LevelController::FirstOfWeek() const {
  auto week = songs.GetWeekSong(currentWeek);
  return week.empty() ? "" : week.front()->id;
}

int LevelController::FindSong(Id levelId) const {
  return IsEventMode() ? FindEventSong(levelId) : IndexOf(levelId);
}

// A regular event may have a song in several of its weeks. An event that is over has nothing to search.
int LevelController::FindEventSong(Id levelId) const {
  if (!eventService.FindCurrent(eventId)) return 0;
  bool isRegular = eventService.IsCurrentRegularEvent(eventId);
  auto found = std::ranges::find_if(
      listSong, [&](auto& song) { return song->id == levelId && (!isRegular || song->week == currentWeek); });
  return found == listSong.end() ? -1 : int(found - listSong.begin());
}

// ---- the next song ----

static bool IsShown(const Song& song) { return song.week <= GameConfig.MAX_WEEK_SHOW_IN_GAME; }

SongPtr LevelController::NextSong() {
  if (presentPlay.customAudioClip) return nullptr;  // the player's own music stands in no list
  SongPtr next = GetNextSong();
  if (next) ++currentSongId;
  if (IsStoryMode()) return NextStorySong(next);
  if (IsRegularEvent()) return NextEventSong(next);
  return !next || IsShown(*next) ? Sing() : nullptr;
}

// Whoever comes to a song in the story may also choose it.
SongPtr LevelController::Sing() {
  SongPtr song = GetCurrentSong();
  if (!song) return nullptr;
  currentWeek = song->week;
  if (CanUnlockSong()) PlayerData::SetSongUnlocked(GameMode::FreePlay, song->id, 1);
  return song;
}

SongPtr LevelController::NextStorySong(const SongPtr& next) {
  if (presentPlay.isTryWeek) return next && next->week <= currentWeek && IsShown(*next) ? Sing() : nullptr;
  const bool isOver = !next && !weeks.FirstSongBehind(currentWeek);
  if (!next || next->week != currentWeek)
    weeks.CheckAndUnlockNextWeek(currentWeek);  // may lead to another song
  if (isOver) return nullptr;
  return !next || IsShown(*next) ? Sing() : nullptr;
}

// The weeks of an event are played one at a time.
SongPtr LevelController::NextEventSong(const SongPtr& next) {
  if (next && next->week <= currentWeek) return IsShown(*next) ? Sing() : nullptr;
  ++currentWeek;
  return nullptr;
}

SongPtr LevelController::PreviousSong() {
  if (currentSongId < 1) return nullptr;
  --currentSongId;
  presentPlay.SetSong(Sing());
  return presentPlay.song;
}

SongPtr LevelController::ReplaySong(const Play& play) {
  SetGameMode(play.mode);  // it may be practised now
  scores.TakeBack();
  presentPlay = play;
  return play.song;
}

std::optional<WonWeek> LevelController::WinSong() {
  std::optional<WonWeek> won;
  if (weeks.IsClearWeek() && scores.weeksWon.insert(currentWeek).second) won = ClearWeek();
  const int opened = OpenWhatFollows();
  if (won) won->opened = opened;
  return won;
}

int LevelController::OpenWhatFollows() {
  const bool isWeekDone = weeks.IsClearWeek();
  const int opened = isWeekDone && !presentPlay.isTryWeek ? CompleteWeek() : -1;
  // That may be less than before: after its last week an event starts over.
  if (IsRegularEvent() && !presentPlay.isBotPlay && !GetNextSongInCurrentWeek())
    weeks.SetCurrentWeekUnlock(currentWeek + 1);
  SongPtr next = isWeekDone ? weeks.FirstSongBehind(currentWeek) : GetNextSongInCurrentWeek();
  if (next && CanUnlockSong()) PlayerData::SetSongUnlocked(GameMode::FreePlay, next->id, 1);
  return opened;
}

WonWeek LevelController::ClearWeek() {
  const std::string best = eventId + "week-" + weeks.GetWeekIdByWeek(currentWeek);
  WonWeek won{.score = scores.weekScore,
              .highScore = std::max(scores.weekScore, PlayerData::GetHighScore(gameMode, best)),
              .coins = weeks.GetCoinBonusWhenClearWeek()};
  scores.EndWeek();
  return won;
}

int LevelController::CompleteWeek() {
  int opened = -1;
  weeks.SetWeekCompleteStatus(gameMode, currentWeek, true);
  for (int next : weeks.GetNextWeeksCanUnlock(currentWeek)) {
    const bool isNew = !weeks.IsWeekUnlocked(gameMode, next) && !songs.GetWeekSong(next).empty();
    if (isNew && opened == -1) opened = next;
    weeks.UnlockWeek(next, gameMode);
  }
  return opened;
}

// ---- another song in the middle of one ----

void LevelController::Reload(int index) {
  currentSongId = index;
  presentPlay.SetSong(SongAt(index));
  ReloadPlayScene();
}

void LevelController::NextLevel() {
  if (GetNextSong()) Reload(currentSongId + 1);
}
void LevelController::ChangeLevel(int index) {
  if (SongAt(index)) Reload(index);
}

void LevelController::ChangeLevelId(Id songId) {
  int index = IndexOf(songId);
  if (index >= 0) return Reload(index);
  currentSongId = 0;
  engine::LogError("Can not find level id " + songId);
}

void LevelController::ChangeWeek(int week) {
  auto songsOfWeek = songs.GetWeekSong(week);
  ChangeLevelId(songsOfWeek.empty() ? "" : songsOfWeek.front()->id);
}

// ---- modes and events ----

void LevelController::SetGameMode(GameMode mode) {
  if (mode == gameMode) return;
  gameMode = mode;
  songs.UpdateListSong();
}

void LevelController::EnterEventMode() {
  auto& event = eventService.currentRegularEvent;
  EnterEventMode(event ? event->eventId : "");
}
void LevelController::EnterEventMode(Id event) {
  eventId = event;
  gameMode = GameMode::EventMode;
  songs.UpdateListSong();
  currentWeek = weeks.GetCurrentWeekUnlock();
}

void LevelController::QuitEventMode() {
  eventId.clear();
  gameMode = GameMode::StoryMode;
  songs.UpdateListSong();
  currentWeek = 0;
  ForgetModeScreen();
}

// ---- the stage of the week's first song, before it is asked for ----

void LevelController::LoadMapData(bool isPlayBgMusic, std::function<void(bool)> callback) {
  auto week = songs.GetWeekSong(currentWeek);
  if (week.empty()) return callback(true);
  if (mapPreload && mapPreloadId == week.front()->id) {
    if (isPlayBgMusic) PlayWeekMusic(*mapPreload);
    return callback(true);
  }
  if (mapPreloadRoutine_) mapPreloadRoutine_->Stop();
  mapPreload = nullptr;
  mapPreloadId.clear();
  mapPreloadRoutine_ = Run(PreloadMap(week.front(), isPlayBgMusic, std::move(callback)));
}

Routine LevelController::PreloadMap(SongPtr song, bool isPlayBgMusic, std::function<void(bool)> callback) {
  co_await Seconds(1);  // somebody who leafs through the weeks loads none of them
  if (song->isIncludeInBuild) {
    mapPreload = co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap({.song = song});
  }
  if (mapPreload) {
    mapPreloadId = song->id;
    if (isPlayBgMusic) PlayWeekMusic(*mapPreload);
  }
  callback(bool(mapPreload));
}

}  // namespace quorvel
