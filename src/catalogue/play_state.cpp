#include "catalogue/play_state.h"

#include <algorithm>

#include "content/remote_config.h"
#include "core/modes.h"
#include "core/values/game_config.h"
#include "engine/objects/place_in.h"

namespace quorvel {

Play PlayState::MakePlay(SongPtr song, GameMode mode, Difficulty difficulty) const {
  return {.song = std::move(song),
          .mode = mode,
          .event = mode == GameMode::EventMode ? eventId() : "",
          .sungAs = gameModeChallenge,
          .difficulty = difficulty,
          .isSelectPlayer1 = isSelectPlayer1,
          .tapAreaControlMode = tapAreaControlMode};
}

SongList PlayState::ListOf(GameMode mode) const {
  if (mode == gameMode()) return List();
  return {.mode = mode, .week = eventId().empty() ? List().week : ""};
}

// ---- songs ----

SongPtr PlayState::SongAt(int index) const {
  const SongPtrs& songs = listSong();
  return index >= 0 && index < std::ssize(songs) ? songs[std::size_t(index)] : nullptr;
}

SongPtr PlayState::GetCurrentSong() const {
  if (Of(gameMode()).isShared) return cloudSongLevelData ? cloudSongLevelData->GetSong() : nullptr;
  return SongAt(currentSongId());
}

// In another list, too: one practises what one has just sung.
int PlayState::currentSongId() const {
  if (!presentPlay.song) return 0;
  const bool isOwn = List().HasSongsOf(presentPlay.List());
  return (isOwn ? songs.PlaceOf(presentPlay) : IndexOf(presentPlay.song->id)).value_or(0);
}

SongPtr PlayState::GetNextSong() const { return songs.After(presentPlay); }

SongPtr PlayState::GetNextSongInCurrentWeek() const {
  const SongPtr next = GetNextSong();
  return next && presentPlay.IsInWeekOf(*next) ? next : nullptr;
}

std::optional<int> PlayState::IndexOf(Id songId) const {
  return PlaceIn(listSong(), std::ranges::find(listSong(), songId, &Song::id));
}

// ---- modes ----

bool PlayState::IsStoryMode(GameMode mode) { return Of(mode).isStory; }
bool PlayState::IsEventMode() const { return gameMode() == GameMode::EventMode; }
bool PlayState::IsPracticeMode() const { return Of(gameMode()).isPractice; }
bool PlayState::IsPCMode() const { return Of(gameMode()).isWide; }
bool PlayState::IsIgnnoreSubCharacterInMap(GameMode mode) { return !Of(mode).hasShadows; }
bool PlayState::HasGhostTappingItem() const { return Of(MakePlay().SungAs()).hasGhostTap; }
bool PlayState::IsIgnoreHealthChangeFromTool() const { return !Of(MakePlay().SungAs()).scriptsChangeHealth; }

bool PlayState::IsForPoints(const Play& play) const {
  return !play.event.empty() && !eventService.IsCurrentRegularEvent(play.event);
}

bool PlayState::HasLuckyStarBoostItem() const {
  return RemoteConfig::GetRemoteInt(KeyOf(FeatureFlag::LUCKY_STAR_BOOST_ITEM), 1) >= 1 &&
         gameMode() != GameMode::TilesHopFreePlay;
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

bool PlayState::CanShowListSongRecommend(GameMode mode) { return Of(mode).suggests; }

bool PlayState::CanUnlockSong() const {
  return !presentPlay.isTryWeek && Of(presentPlay.mode).isStory &&
         GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;
}

// ---- scenes ----

std::string PlayState::GetSceneGameChallengeName() const { return Of(gameModeChallenge).challenge; }

std::string PlayState::GetSceneGameName() const {
  return gameMode() == GameMode::Online ? "Battle" : MakePlay().Scene();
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
