/*
 * Works out who sings for a player, how many weeks are open for battles, and how a sung song
 * becomes a request. Initialize takes the id of the device and copies the singer in use into
 * favoriteCharacter, which does not follow later changes until RefreshFavoriteCharacter runs
 * again. FavoriteCharacter asks for the current singer instead.
 */
#include "online/client/online_player.h"

#include "catalogue/level_controller.h"
#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/values/game_player.h"
#include "economy/wallet.h"

namespace quorvel {

static constexpr const LookKind& singers = LookKind::Of(Look::player);

bool BaseUser::IsSelectedCharacter() const {
  // An empty name counts as not selected, and so does the usual singer of either side.
  return !favoriteCharacter.empty() && favoriteCharacter != singers.usual &&
         favoriteCharacter != LookKind::Of(Look::opponent).usual;
}

// ---- trophies ----

static std::string NotesOf(const SongTrophy& song) {
  NoteCollection notes;
  notes.recordingNotes = song.recordingNotes;
  return ToJson(notes);
}

// The difficulty goes out as a number and the recorded notes as JSON text; noteMilestones are not
// carried over.
SongTrophyFireBaseRequest::SongTrophyFireBaseRequest(const SongTrophy& song)
    : songId(song.songId),
      playerId(song.playerId),
      roomId(song.roomId),
      accuracy(song.accuracy),
      perfectRate(song.perfectRate),
      goodRate(song.goodRate),
      coolRate(song.coolRate),
      highestTrophy(song.highestTrophy),
      updatedDate(song.updatedDate),
      health(song.health),
      difficulty(int(song.difficulty)),
      character(song.character),
      notes(NotesOf(song)) {}

int PlayerTrophy::Coin() { return Wallet::Has(Currency::coin); }

int PlayerTrophy::MaxWeek() const {
  if (!LevelController::ins) {
    DebugLog::Log("PlayerTrophy.MaxWeek: LevelController.ins is null, returning default maxWeek value");
    return std::max(1, maxWeek);
  }
  const Weeks& weeks = LevelController::ins->weeks;
  // The further of server and story counts, but at least 1, and the catalogue then caps it: 3 from
  // the server and 5 from the story give 4 where the game has 4 weeks.
  const int open = std::max({1, maxWeek, weeks.GetMaxWeekUnlocked(GameMode::StoryMode)});
  return std::min(open, weeks.GetMaxWeekLocal());
}

// ---- the player ----

namespace Jov::Online {

PlayerStatus PlayerStatus::FreePlay() {
  PlayerStatus status;
  status.value = "freePlay";
  return status;
}

void Player::Initialize() {
  playerId = GamePlayer::CachedDeviceId();
  RefreshFavoriteCharacter();
  DebugLog::Log("Player initialized with ID: ", playerId);
}

std::string Player::ToString() const {
  return fmt::format("Player: {}, {}, {}, {}", playerId, name, level, totalTrophy);
}

std::string Player::FavoriteCharacter() const {
  const std::string inUse = singers.InUse();
  return inUse == singers.usual ? "" : inUse;
}

void Player::RefreshFavoriteCharacter() { favoriteCharacter = singers.InUse(); }

}  // namespace Jov::Online

OfflinePlayer::OfflinePlayer() {
  playerId = "temp_offline_id";
  name = "You";
}

void OfflinePlayer::Initialize() {
  // This comes first because it replaces the temporary id, which is copied into playerTrophy
  // below.
  Player::Initialize();
  playerTrophy = {};
  playerTrophy.playerId = playerId;
  playerTrophy.maxWeek =
      LevelController::ins ? LevelController::ins->weeks.GetMaxWeekUnlocked(GameMode::StoryMode) : 1;
}

}  // namespace quorvel
