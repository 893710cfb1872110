/*
 * Looks up what a stage has set for a note by id, tag and side, all through one search over
 * different lists. The pointers that come back point into those lists, so they hold only until the
 * list is changed.
 */
#include "note_mapping.h"

#include "engine/objects/object.h"

namespace quorvel {

REGISTER(NoteMappingData)

template <class Entry>
static const Entry* Find(const std::vector<Entry>& entries, int id, const std::string& tag,
                         bool isPlayerSide) {
  // The first entry that fits wins, so one for a single id must stand before one for all ids with
  // the same tag.
  int side = isPlayerSide ? playerSide : opponentSide;
  for (auto& entry : entries)
    if ((entry.id == id || entry.id == NoteMappingData::ID_FOR_ALL_NOTE) && entry.tag == tag &&
        (entry.noteType == eitherSide || entry.noteType == side))
      return &entry;
  return nullptr;
}

const NoteMappingItem* NoteMappingData::FindMappingItem(int id, const std::string& tag,
                                                        bool isPlayerSide) const {
  // Even a general entry added during play beats an exact one from the fixed list.
  auto* item = Find(listRuntime, id, tag, isPlayerSide);
  return item ? item : Find(list, id, tag, isPlayerSide);
}

const NoteMappingPrefab* NoteMappingData::FindNotePrefab(int id, const std::string& tag,
                                                         bool isPlayerSide) const {
  return Find(listNotePrefab, id, tag, isPlayerSide);
}

Ref<Object> NoteMappingData::GetNotePrefab(int id, const std::string& tag, bool isPlayerSide,
                                           bool isLong) const {
  auto* found = FindNotePrefab(id, tag, isPlayerSide);
  return found ? found->GetPrefab(isLong) : nullptr;
}

}  // namespace quorvel
