// What the tool that imports animations goes by. It is no part of the game, which only keeps its settings
// beside the singers that came of them: ReadDataAsset<AnimatorImporter>("…").
#pragma once
#include "charts/stage_records.h"
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

ENUM(ImportAnimationType, Default, Character, Unused, Note, SplashSkin)

struct AnimatorImporter : Asset, Record {
  Ref<Object> gameOverPrefab, notePrefab, noteLongPrefab, tapAreaPrefab, splashSkinPrefab;
  std::vector<std::string> characterKeywords{"left", "right", "up", "down"};
  std::vector<MappingKey> mappingKeys, animatorToCharacterJsonMapping;
  std::string idleStateName = "Idle";
  MappingKey idleXmlFilter;
  bool isKeepOtherAnim = true, isStripAnim = false;
  int stripAnimStartOffset = 0, stripAnimEndOffset = 0;
  bool isForceImport = true, isForceGameOver = false, isUseJsonCutAnim = true;
  ImportAnimationType animationType = ImportAnimationType::Default;
  bool isForceNoteLong = false, isForceTapArea = false, isUseImage = false;
  int maxIdensityImage = 120, maxIdensityImageOff = 90;
  bool createAtlas = true;
  int sortLayerForAnimation = 20;

  FIELDS(AnimatorImporter, Record, gameOverPrefab, notePrefab, noteLongPrefab, tapAreaPrefab,
         splashSkinPrefab, characterKeywords, mappingKeys, animatorToCharacterJsonMapping, idleStateName,
         idleXmlFilter, isKeepOtherAnim, isStripAnim, stripAnimStartOffset, stripAnimEndOffset, isForceImport,
         isForceGameOver, isUseJsonCutAnim, animationType, isForceNoteLong, isForceTapArea, isUseImage,
         maxIdensityImage, maxIdensityImageOff, createAtlas, sortLayerForAnimation)
};

}  // namespace quorvel
