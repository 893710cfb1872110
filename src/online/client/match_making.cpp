#include "online/client/match_making.h"

#include "catalogue/level_controller.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/application.h"

namespace quorvel {

std::string ClientVersion() {
  const SongDataPtr catalogue = LevelController::ins ? LevelController::ins->songData : nullptr;
  return std::string(Application::version) + "_" + (catalogue ? catalogue->SongDataVersion() : "");
}

// What all that tells of a foe has in common.
static FoundFoe FoeIn(const auto& told, const std::string& id, const std::string& name) {
  FoundFoe foe;
  foe.id = id;
  foe.name = name;
  foe.avatarId = told.avatarId;
  foe.level = told.level;
  foe.totalTrophy = told.totalTrophy;
  foe.favoriteCharacter = told.favoriteCharacter;
  return foe;
}

FoundFoe OnFoundFoeResponse::ToFoundFoe(const std::string& song) const {
  FoundFoe foe = FoeIn(*this, userId, name);
  foe.character = character;
  foe.difficulty = difficulty;
  foe.songId = song;
  return foe;
}

// ---- invitations ----

static std::string From(const std::string& text, const std::string& name) {
  return Translated(text, TextUtils::NameToShow(name));
}
std::string MatchInvitationNotification::Message() const {
  return From("You have a match invitation from {0}", invitorName);
}
std::string FriendInvitationNotification::Message() const {
  return From("You have a friend request from {0}", invitorName);
}

DateTime MatchInvitationNotification::CreatedAt() const {
  return DateTime::Parse(created).value_or(DateTime());
}

SongPtr MatchInvitationNotification::FindSong() const {
  return LevelController::ins->songs.GetSongByIndex(week, songIndex);
}

FoundFoe MatchInvitationNotification::ToFoundFoe() const {
  const SongPtr song = FindSong();
  FoundFoe foe = FoeIn(*this, invitorId, invitorName);
  foe.character = character == 0 ? CharacterSide::Boyfriend : CharacterSide::Opponent;
  foe.difficulty = Difficulty(std::clamp(difficulty, 0, int(Difficulty::hell)));
  foe.songId = song ? song->id : "";
  return foe;
}

// ---- what the player asks for ----

namespace Jov::Online {

static void Introduce(MatchFindingRequest& request, Player& player, Difficulty difficulty, int week) {
  player.RefreshFavoriteCharacter();
  request.userId = player.playerId;
  request.avatarId = player.avatarId;
  request.name = player.name;
  request.level = player.level;
  request.totalTrophy = player.TotalTrophy();
  request.week = week;
  request.difficulty = difficulty;
  request.favoriteCharacter = player.favoriteCharacter;
}

MatchFindingRequest Player::CreateMatchFindingRequest(Difficulty difficulty, int week) {
  MatchFindingRequest request;
  Introduce(request, *this, difficulty, week);
  return request;
}

CustomMatchFindingRequest Player::CreateCustomMatchFindingRequest(Difficulty difficulty, int week,
                                                                  int songIndex, CharacterSide character) {
  CustomMatchFindingRequest request;
  Introduce(request, *this, difficulty, week);
  request.songIndex = songIndex;
  request.character = int(character);
  return request;
}

FreeMatchRequest Player::CreateFreeMatchRequest() {
  RefreshFavoriteCharacter();
  FreeMatchRequest request;
  request.userId = playerId;
  request.avatarId = avatarId;
  request.name = name;
  request.favoriteCharacter = favoriteCharacter;
  return request;
}

}  // namespace Jov::Online

}  // namespace quorvel
