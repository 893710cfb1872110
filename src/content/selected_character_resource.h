// Singers that the player can choose instead of those that a stage brings along, and whom the player has
// chosen for each role.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"
#include "engine/objects/routine.h"

namespace quorvel {

struct CharacterResource : Record {
  std::string id;  // of its template below characters/; "default-bf" is whoever the stage has

  FIELDS(CharacterResource, Record, id)
};

struct CharacterResourceCollection : Asset, Record {
  std::vector<CharacterResource> characterResources;

  FIELDS(CharacterResourceCollection, Record, characterResources)
};

class CharacterSelection {
 public:
  CharacterSelection() = default;
  explicit CharacterSelection(CharacterResource resource) : resource_(std::move(resource)) {}

  Routine Load() const;  // hands out a LoadedResult with the template, or nothing
  bool IsVoiceEnabled() const;
  int GetCoinMultiplier() const { return 1; }  // what its skills make of the coins of a song

 private:
  CharacterResource resource_;  // without an id: nobody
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
