#include "online/client/match_making.h"

#include "catalogue/level_controller.h"

namespace quorvel {

std::string ClientVersion() {
  const SongDataPtr catalogue = LevelController::ins ? LevelController::ins->songData : nullptr;
  return std::string(Application::version) + "_" + (catalogue ? catalogue->SongDataVersion() : "");
}

FoundFoe OnFoundFoeResponse::ToFoundFoe(const std::string& song) const {
  FoundFoe foe;
  foe.id = userId;
  foe.avatarId = avatarId;
  foe.level = level;
  foe.name = name;
  foe.totalTrophy = totalTrophy;
  foe.favoriteCharacter = favoriteCharacter;
  foe.character = character;
  foe.difficulty = difficulty;
  foe.songId = song;
  return foe;
}

}  // namespace quorvel
