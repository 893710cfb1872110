#include "catalogue/play_state.h"

#include <algorithm>

#include "content/remote_config.h"
#include "core/values/game_config.h"

namespace quorvel {

Play PlayState::MakePlay(SongPtr song, GameMode mode, Difficulty difficulty) const {
  return {.song = std::move(song),
          .mode = mode,
          .sungAs = gameModeChallenge,
          .difficulty = difficulty,
          .isSelectPlayer1 = isSelectPlayer1,
          .tapAreaControlMode = tapAreaControlMode};
}

// ---- songs ----

SongPtr PlayState::SongAt(int index) const {
  return index >= 0 && index < std::ssize(listSong) ? listSong[std::size_t(index)] : nullptr;
}

SongPtr PlayState::GetCurrentSong() const {
  if (Of(gameMode).isShared) return cloudSongLevelData ? cloudSongLevelData->GetSong() : nullptr;
  return SongAt(currentSongId);
}

// A shared song stands in no list of ours.
SongPtr PlayState::GetNextSong() const { return Of(gameMode).isShared ? nullptr : SongAt(currentSongId + 1); }

SongPtr PlayState::GetNextSongInCurrentWeek() const {
  SongPtr current = GetCurrentSong(), next = GetNextSong();
  return current && next && next->week == current->week ? next : nullptr;
}

int PlayState::IndexOf(Id songId) const {
  auto found = std::ranges::find(listSong, songId, &Song::id);
  return found == listSong.end() ? -1 : int(found - listSong.begin());
}

// ---- modes ----

bool PlayState::HasLuckyStarBoostItem() const {
  return RemoteConfig::GetRemoteInt("OLSBT", 1) >= 1 && gameMode != GameMode::TilesHopFreePlay;
}

bool PlayState::CanShowRecommendAdjustLatencyAudioDialog(GameMode mode) {
  return !Of(mode).isWide && mode != GameMode::Food;
}

bool PlayState::GameModeHasSongOption(GameMode mode) {
  return mode == GameMode::FreePlay || mode == GameMode::FreePlayNoteUp;
}

bool PlayState::CanCustomMusicSong(GameMode mode) {
  return !IsStoryMode(mode) && mode != GameMode::Challenge;
}

bool PlayState::CanShowListSongRecommend(GameMode mode) {
  switch (mode) {
    case GameMode::TilesHopFreePlay:
    case GameMode::FreePlayNoteUpLandscape:
    case GameMode::CharacterTest:
    case GameMode::CharacterTestV2: return false;
    default: return Of(mode).isFree;
  }
}

bool PlayState::CanUnlockSong() const {
  return !presentPlay.isTryWeek && IsStoryMode() && GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;
}

// ---- scenes ----

std::string PlayState::GetSceneGameName() const {
  return gameMode == GameMode::Online ? "Battle" : MakePlay().Scene();
}

// The result screens are "GameResult" and, newer, "GameResult1", …
static bool IsResultScene(const std::string& scene) { return scene.starts_with("GameResult"); }

bool PlayState::CanUpdateListSongInScene(const std::string& scene) const {
  return needUpdateListSong && scene != "Game" && scene != "GameDownToUp" && !IsResultScene(scene);
}

bool PlayState::IsSongScene(const std::string& scene) const {
  return scene == presentPlay.Scene() || scene == Of(presentPlay.mode).result || IsResultScene(scene);
}

// ---- difficulties ----

// Hell is sung with the charts of hard.
std::string PlayState::GetDifficultyText(Difficulty difficulty) {
  if (difficulty == Difficulty::easy) return "-easy";
  return difficulty == Difficulty::hard || difficulty == Difficulty::hell ? "-hard" : "";
}

Difficulty PlayState::GetDifficultyByIndex(int index) {
  return index % 4 < 0 ? Difficulty::normal : Difficulty(index % 4);
}

}  // namespace quorvel
