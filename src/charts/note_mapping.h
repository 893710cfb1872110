// How a stage turns notes of a chart into its own: other lanes, tags and sides, and other looks.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

struct BoxBaseData;

// Which notes an entry is for, and where it puts them.
enum NoteSide { dropped = -1, eitherSide = 0, opponentSide = 1, playerSide = 2 };

struct NoteMappingItem : Record {
  int id = 0, mappingId = 0;  // ID_FOR_ALL_NOTE: of any id; it keeps its id
  std::string tag, mappingTag;
  int noteType = eitherSide, mappingNoteType = eitherSide;

  void ApplyTo(BoxBaseData& note) const;

  FIELDS(NoteMappingItem, Record, id, mappingId, tag, mappingTag, noteType, mappingNoteType)
};

struct NoteMappingPrefab : Record {
  int id = 0;
  std::string tag;
  Ref<Object> prefab, prefabLong;  // templates of the notes that scroll
  bool isShortNoteOnly = false;
  int noteType = eitherSide;

  Ref<Object> GetPrefab(bool isLong) const { return isLong && !isShortNoteOnly ? prefabLong : prefab; }

  FIELDS(NoteMappingPrefab, Record, id, tag, prefab, prefabLong, isShortNoteOnly, noteType)
};

// Lies in a template of its own, which several stages may name, or on the stage itself.
class NoteMappingData : public Component {
 public:
  static constexpr int ID_FOR_ALL_NOTE = -2;

  // None when no entry is for such a note. What the stage has added during play comes first.
  const NoteMappingItem* FindMappingItem(int id, const std::string& tag, bool isPlayerSide) const;
  const NoteMappingPrefab* FindNotePrefab(int id, const std::string& tag, bool isPlayerSide) const;
  Ref<Object> GetNotePrefab(int id, const std::string& tag, bool isPlayerSide, bool isLong) const;

  // Charts write the other side's notes as a second set of lanes; these say which notes change sides.
  void ConvertSideForIds4To7(BoxBaseData& note) const;

  std::vector<NoteMappingItem> list;
  bool isConvertBfToOpId4_7 = true, isConvertOpToBfId4_7 = true;
  float dataOffsetTime = 0;                  // milliseconds that the chart comes late
  std::vector<NoteMappingItem> listRuntime;  // added during play; the stage empties it when it starts
  std::vector<NoteMappingPrefab> listNotePrefab;

  FIELDS(NoteMappingData, Component, list, isConvertBfToOpId4_7, isConvertOpToBfId4_7, dataOffsetTime,
         listRuntime, listNotePrefab)
};

}  // namespace quorvel
