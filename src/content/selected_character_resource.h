// Singers that the player can choose instead of those that a stage brings along, and whom the player has
// chosen for each role.
#pragma once
#include "content/custom_object_resource.h"

namespace quorvel {

class CharacterSelection {
 public:
  CharacterSelection() = default;  // nobody
  explicit CharacterSelection(CustomObjectResource resource) : resource_(std::move(resource)) {}

  Answer<Ref<Object>> Load() const { return resource_.Load(); }  // the template, or none
  bool IsVoiceEnabled() const;
  int GetCoinMultiplier() const { return 1; }  // what its skills make of the coins of a song

 private:
  CustomObjectResource resource_;
};

class SelectedCharacterResource {
 public:
  static CharacterSelection Boyfriend();
  static CharacterSelection Opponent();
  static CharacterSelection Girlfriend();

  // Chooses the one at that place, counted round and round. False when there is nobody to choose from.
  static bool RandomBoyfriendSelect(int index);
  static bool RandomOPSelect(int index);
  static bool RandomGirlfriendSelect(int index);
};

}  // namespace quorvel
