// The cast as the character test shows it: who there is, how they sound on each lane, and what they sing.
#pragma once
#include "engine/draw/picture.h"
#include "engine/media/clip.h"
#include "engine/objects/object.h"

namespace quorvel {
using namespace engine;

struct CharacterSongData : Record {
  std::string songId;
  std::vector<int> instOffsets;  // as in CharacterData, for this song alone

  FIELDS(CharacterSongData, Record, songId, instOffsets)
};

struct CharacterData : Record {
  std::string characterID;
  std::string characterName;    // as players know it
  std::string characterPrefab;  // "characters/pip"
  PicturePtr characterIcon;
  std::vector<ClipPtr> voices;         // an instrument for each lane; none: the usual one
  std::vector<int> commonInstOffsets;  // the key at which each of them was recorded
  std::vector<CharacterSongData> instOffsets;
  std::vector<std::string> songIds;  // the first is open with the character

  const std::vector<int>& GetInstOffsets(const std::string& songId) const;

  FIELDS(CharacterData, Record, characterID, characterName, characterPrefab, characterIcon, voices,
         commonInstOffsets, instOffsets, songIds)
};

// Lies in a template of its own, "characters/CharacterConfig".
class CharacterConfig : public Component {
 public:
  std::vector<CharacterData> characterData;

  FIELDS(CharacterConfig, Component, characterData)
};

// What shows one of them in the list.
class CharacterItem {
 public:
  virtual ~CharacterItem() = default;
  virtual void SetInfo(int index, const CharacterData& character) = 0;
};

class ListCharacterController : public Component {
 public:
  void LoadListCharacter();  // once
  void UnlockCharacterDefault() const;

  Ref<CharacterConfig> characterConfig;
  Ref<Object> itemPrefab, container;

  FIELDS(ListCharacterController, Component, characterConfig, itemPrefab, container)

 private:
  bool isLoaded = false;
};

}  // namespace quorvel
