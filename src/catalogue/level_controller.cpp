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

REGISTER(LevelController, EndSong, NextLevel, QuitEventMode, ResetCustomSong)

// ---- what lower floors ask ----

static const auto songsAnswer = PlayerData::Songs.Answer([] {
  std::vector<SongEntry> entries;
  if (auto level = LevelController::ins)
    for (auto& song : level->listSong) entries.push_back({song->id, song->weekId, song->unlockType});
  return entries;
});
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

void LevelController::StartGame(GameMode mode, std::string levelId, bool isTryWeek) {
  ContinueGame(mode, WithoutCloneMark(std::move(levelId)), isTryWeek);
  scores.StartOver();
}

void LevelController::Choose(const Play& play) {
  SetGameMode(play.mode);
  if (play.mode == GameMode::Challenge) gameModeChallenge = play.sungAs;
  gameDifficultMode = play.difficulty;
  isSwapCharacter = play.isSwapCharacter;
  isBotPlay = play.isBotPlay;
  startTimeCustom = play.startTimeCustom;
  endTimeCustom = play.endTimeCustom;
  customAudioClip = play.customAudioClip;
}

void LevelController::ContinueGame(GameMode mode, std::string levelId, bool isTryWeek) {
  if (!keepSongIndexOnContinue) currentSongId = 0;
  IsTryWeek = isTryWeek;
  numRevival = 0;
  isInSong_ = true;
  scores.BeginSong();
  SetGameMode(mode);
  if (IsStoryMode() || IsEventMode()) {
    isSwapCharacter = false;
    if (levelId.empty()) levelId = FirstOfWeek();
    DebugLog::Log("LevelController.ContinueGame: Story mode, using levelId: ", levelId);
  }
  if (mode == GameMode::Online) levelId = ChosenForBattle(levelId);

  const std::string previous = CurrentId();
  currentSongId = FindSong(levelId);
  if (currentSongId < 0) {
    DebugLog::LogWarning("LevelController.ContinueGame: Could not find level id ", levelId,
                         ", resetting to index 0");
    engine::Log("Can not find level id " + levelId);
    currentSongId = 0;
  }
  if (mode == GameMode::FreePlay && GetCurrentSong()) currentWeek = GetCurrentSong()->week;
  keepSongIndexOnContinue = false;
  DebugLog::Log("LevelController.ContinueGame: Completed with Previous songId: ", previous,
                ", New songId: ", CurrentId(), ", Index: ", currentSongId);
}

std::string LevelController::CurrentId() const {
  SongPtr song = SongAt(currentSongId);
  return song ? song->id : "Invalid";
}

std::string LevelController::FirstOfWeek() const {
  auto week = songs.GetWeekSong(currentWeek);
  return week.empty() ? "" : week.front()->id;
}

std::string LevelController::ChosenForBattle(Id levelId) const {
  const std::string& chosen = battleSongId;
  if (chosen.empty()) return levelId;
  DebugLog::Log("LevelController.ContinueGame: Using custom song ID from BattleGameConfiguration: ", chosen);
  if (chosen != levelId)
    DebugLog::Log("LevelController.ContinueGame: Overriding provided levelId: ", levelId,
                  " with customSongId: ", chosen);
  return chosen;
}

int LevelController::FindSong(Id levelId) const {
  if (IsEventMode()) return FindEventSong(levelId);
  int index = IndexOf(levelId);
  DebugLog::Log("LevelController.ContinueGame: Standard mode, found song at index: ", index,
                " for levelId: ", levelId);
  return index;
}

// A regular event may have a song in several of its weeks. An event that is over has nothing to search.
int LevelController::FindEventSong(Id levelId) const {
  if (!eventService.FindCurrent(eventId)) return currentSongId;
  bool isRegular = eventService.IsCurrentRegularEvent(eventId);
  auto found = std::ranges::find_if(
      listSong, [&](auto& song) { return song->id == levelId && (!isRegular || song->week == currentWeek); });
  int index = found == listSong.end() ? -1 : int(found - listSong.begin());
  DebugLog::Log("LevelController.ContinueGame: ", isRegular ? "Regular" : "Farming",
                " event mode, found song at index: ", index);
  return index;
}

// ---- the next song ----

static bool IsShown(const Song& song) { return song.week <= GameConfig.MAX_WEEK_SHOW_IN_GAME; }

SongPtr LevelController::NextSong() {
  if (customInstAudioClip) {
    ResetCustomSong();
    customInstAudioClip = customVoiceAudioClip = nullptr;
    return nullptr;
  }
  numRevival = 0;
  SongPtr next = GetNextSong();
  if (next) ++currentSongId;
  if (IsStoryMode()) return NextStorySong(next);
  if (IsRegularEvent()) return NextEventSong(next);
  return !next || IsShown(*next) ? Sing() : nullptr;
}

SongPtr LevelController::Sing() {
  SongPtr song = GetCurrentSong();
  if (song) currentWeek = song->week;
  return song;
}

SongPtr LevelController::NextStorySong(const SongPtr& next) {
  if (IsTryWeek) return next && next->week <= currentWeek && IsShown(*next) ? Sing() : nullptr;
  if (!next || next->week != currentWeek)
    weeks.CheckAndUnlockNextWeek(currentWeek);  // may lead to another song
  return !next || IsShown(*next) ? Sing() : nullptr;
}

// The weeks of an event are played one at a time.
SongPtr LevelController::NextEventSong(const SongPtr& next) {
  if (next && next->week <= currentWeek) return IsShown(*next) ? Sing() : nullptr;
  ++currentWeek;
  return nullptr;
}

SongPtr LevelController::PreviousSong() {
  numRevival = 0;
  if (currentSongId < 1) return nullptr;
  --currentSongId;
  return Sing();
}

SongPtr LevelController::ReplaySong() {
  numRevival = 0;
  scores.TakeBack();
  return GetCurrentSong();
}

std::optional<WonWeek> LevelController::WinSong() {
  std::optional<WonWeek> won;
  if (weeks.IsClearWeek()) won = ClearWeek();
  const int opened = OpenWhatFollows();
  if (won) won->opened = opened;
  return won;
}

int LevelController::OpenWhatFollows() {
  const bool isWeekDone = weeks.IsClearWeek();
  const int opened = isWeekDone && !IsTryWeek ? CompleteWeek() : -1;
  // That may be less than before: after its last week an event starts over.
  if (IsRegularEvent() && !isBotPlay && !GetNextSongInCurrentWeek())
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
  keepSongIndexOnContinue = true;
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

void LevelController::ResetCustomSong() {
  isBotPlay = isCustomSong = false;
  startTimeCustom = endTimeCustom = 0;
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
