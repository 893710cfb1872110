// Small things that stages and the looks of notes carry.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/picture.h"
#include "engine/objects/component.h"

namespace quorvel {

ENUM(CharacterRole, Boyfriend, Opponent, Girlfriend)

// What a stage does while the player's health or accuracy lies in a band. `max` belongs to the next one.
struct GameValueChangeEventData : Record {
  float min = 0, max = 0;
  Event<> trigger;

  FIELDS(GameValueChangeEventData, Record, min, max, trigger)
};

// Templates of all that makes up one look.
class NoteThemeData : public Component {
 public:
  Ref<Object> tapArea, shortNote, longNote;
  bool IsWhole() const { return tapArea && shortNote && longNote; }

  FIELDS(NoteThemeData, Component, tapArea, shortNote, longNote)
};

// Renames an animation while it is imported.
struct MappingKey : Record {
  std::string key = "idle", notKey, mappingKey;

  FIELDS(MappingKey, Record, key, notKey, mappingKey)
};

}  // namespace quorvel
