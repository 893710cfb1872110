#include "catalogue/play_state.h"

#include <algorithm>

#include "catalogue/neighbours.h"
#include "core/game_config.h"

namespace quorvel {

Play PlayState::MakePlay() const {
  return {.song = GetCurrentSong(),
          .mode = gameMode,
          .sungAs = gameMode == GameMode::Challenge ? gameModeChallenge : gameMode,
          .difficulty = gameDifficultMode,
          .isSwapCharacter = isSwapCharacter};
}

// ---- songs ----

SongPtr PlayState::SongAt(int index) const {
  return index >= 0 && index < std::ssize(listSong) ? listSong[std::size_t(index)] : nullptr;
}

SongPtr PlayState::GetCurrentSong() const {
  if (gameMode == GameMode::Cloud) return cloudSongLevelData ? cloudSongLevelData->GetSong() : nullptr;
  return SongAt(currentSongId);
}

SongPtr PlayState::GetNextSong() const { return SongAt(currentSongId + 1); }

SongPtr PlayState::GetNextSongInCurrentWeek() const {
  SongPtr current = GetCurrentSong(), next = GetNextSong();
  return current && next && next->week == current->week ? next : nullptr;
}

int PlayState::IndexOf(Id songId) const {
  auto found = std::ranges::find(listSong, songId, &Song::id);
  return found == listSong.end() ? -1 : int(found - listSong.begin());
}

// ---- modes ----

static bool IsOneOf(GameMode mode, std::initializer_list<GameMode> modes) {
  return std::ranges::find(modes, mode) != modes.end();
}

bool PlayState::IsPCMode() const {
  return IsOneOf(gameMode, {GameMode::FreePlayLandscape, GameMode::FreePlayNoteUpLandscape});
}

bool PlayState::HasGhostTappingItem() const {
  GameMode sung = gameMode == GameMode::Challenge ? gameModeChallenge : gameMode;
  return !IsOneOf(sung, {GameMode::TilesHopFreePlay, GameMode::FreePlayShottingGame});
}

bool PlayState::HasLuckyStarBoostItem() const {
  return Neighbours::GetRemoteInt("OLSBT", 1) >= 1 && gameMode != GameMode::TilesHopFreePlay;
}

bool PlayState::IsIgnoreHealthChangeFromTool() const {
  const auto modes = {GameMode::TilesHopFreePlay, GameMode::FreePlayShottingGame, GameMode::CharacterTest,
                      GameMode::TwoVimmer, GameMode::Food};
  if (gameMode == GameMode::Challenge) return IsOneOf(gameModeChallenge, modes);
  return gameMode == GameMode::CharacterTestV2 || IsOneOf(gameMode, modes);
}

bool PlayState::CanShowRecommendAdjustLatencyAudioDialog() const {
  return !IsPCMode() && gameMode != GameMode::Food;
}

bool PlayState::GameModeHasSongOption(GameMode mode) {
  return IsOneOf(mode, {GameMode::FreePlay, GameMode::FreePlayNoteUp});
}

bool PlayState::CanCustomMusicSong() const { return !IsStoryMode() && gameMode != GameMode::Challenge; }

bool PlayState::CanShowListSongRecommend() const {
  return IsOneOf(gameMode, {GameMode::FreePlay, GameMode::FreePlayShottingGame, GameMode::FreePlayLandscape,
                            GameMode::FreePlayNoteUp});
}

bool PlayState::CanUnlockSong() const {
  return !IsTryWeek && IsStoryMode() && GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;
}

// ---- scenes ----

// The result screens are "GameResult" and, newer, "GameResult1", …
static bool IsResultScene(const std::string& scene) { return scene.starts_with("GameResult"); }

bool PlayState::CanUpdateListSongInScene(const std::string& scene) const {
  return needUpdateListSong && scene != "Game" && scene != "GameDownToUp" && !IsResultScene(scene);
}

bool PlayState::IsSongScene(const std::string& scene) const {
  return scene == GetSceneGameName() || IsResultScene(scene);
}

std::string PlayState::GetSceneGameName() const {
  switch (gameMode) {
    case GameMode::FreePlay:
    case GameMode::StoryMode:
    case GameMode::EventMode:
    case GameMode::PracticeFreePlay: return "Game";
    case GameMode::Challenge: return GetSceneGameChallengeName();
    case GameMode::TilesHopFreePlay: return "TilesHopGame";
    case GameMode::FreePlayShottingGame: return "ShottingGame";
    case GameMode::CharacterTest: return "GameCharTestSimulator";
    case GameMode::FreePlayNoteUp:
    case GameMode::StoryModeNoteUp: return "GameDownToUp";
    case GameMode::TwoVimmer: return "GameTwoVimmer";
    case GameMode::CharacterTestV2: return "GameCharTestSimulatorV2";
    case GameMode::FreePlayLandscape: return "GameLandscape";
    case GameMode::FreePlayNoteUpLandscape: return "GameDownToUpLandscape";
    case GameMode::Cloud: return "CloudGame";
    case GameMode::Online: return "Battle";
    default: return "Game" + std::string(NameOf(gameMode));
  }
}

std::string PlayState::GetSceneGameChallengeName() const {
  switch (gameModeChallenge) {
    case GameMode::FreePlay:
    case GameMode::StoryMode: return "GameChallenge";
    case GameMode::TilesHopFreePlay: return "GameChallengeTilesHop";
    case GameMode::FreePlayShottingGame: return "GameChallengeShooting";
    case GameMode::FreePlayNoteUp: return "GameChallengeDownToUp";
    default: return "GameChallenge" + std::string(NameOf(gameModeChallenge));
  }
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
