#include "stage/character.h"

#include <algorithm>

namespace quorvel {

REGISTER(Character, Sing, MissNote)

bool Character::HasTag(const std::string& noteTag) const {
  return tag == noteTag || std::ranges::find(tags, noteTag) != tags.end();
}

void Character::SetSwapDirection(CharacterRole role) {
  if (role == CharacterRole::Girlfriend)
    isSwapCharacter = false;
  else
    isSwapCharacter = isBoyfriendPrefab == (role == CharacterRole::Opponent);
}

int Character::MirrorDirection(int direction) const {
  bool isSideways = direction % 4 == 0 || direction % 4 == 3;
  return isSwapCharacter && isSideways ? direction ^ 3 : direction;
}

void Character::Show(const char* action, int direction) {
  if (!figure || direction < 0) return;
  for (int pose : {direction, direction % 4}) {
    std::string clip = action + std::to_string(MirrorDirection(pose));
    if (figure->Has(clip)) return figure->Play(clip);
  }
}

}  // namespace quorvel
