#include "stage/song_detail.h"

#include <algorithm>
#include <cmath>

#include "charts/note_filter.h"
#include "core/values/game_config.h"
#include "engine/objects/log.h"

namespace quorvel {

namespace {

struct Count {
  int notes = 0, touches = 0;

  void Add(const BoxBaseData& note, float boxSpeed) {
    const float size = GameConfig.DEFAULT_BOX_SIZE;
    ++notes;
    touches += note.IsLongNote() ? int(std::ceil(std::max(note.length * boxSpeed, size) / size)) : 1;
  }
};

bool HasLookOfItsOwn(const BoxBaseData& note, const Ref<NoteMappingData>& mapping) {
  return !note.note_tag.empty() && mapping &&
         mapping->GetNotePrefab(note.note_id, note.note_tag, note.mustHitSection, note.IsLongNote());
}

}  // namespace

SongDetail GetSongDetail(const Notes& notes, bool swapSides, Ref<NoteMappingData> mapping,
                         const NoteGaps& gaps) {
  NoteFilter filter;
  filter.minTimeBetweenTwoNote = gaps.minGapNote;
  filter.minTimeBetweenTwoSpecialNote = gaps.minGapSpecial;
  Count player, foe;
  for (auto& note : notes) {
    if (!note->IsInPlay()) continue;
    const bool isSpecial = HasLookOfItsOwn(*note, mapping);
    if (note->mustHitSection && !filter.Passes(*note, isSpecial, true)) continue;
    if (note->mustHitSection) filter.Remember(*note, isSpecial);
    (note->mustHitSection ? player : foe).Add(*note, gaps.boxSpeed);
  }
  Log("COMBINE NOTE: " + std::to_string(foe.touches) + ", " + std::to_string(player.touches) + ", " +
      std::to_string(foe.notes) + ", " + std::to_string(player.notes));

  if (swapSides) std::swap(player, foe);
  const bool isOneSided = player.touches == 0 || foe.touches == 0;
  if (isOneSided) player = foe = {std::max(player.notes, foe.notes), std::max(player.touches, foe.touches)};
  return {player.touches, foe.touches, player.notes, foe.notes, isOneSided};
}

int GetMaxNoteByTag(const Notes& notes, const std::string& tag, int kind, float window) {
  std::vector<const BoxBaseData*> chosen;
  for (auto& note : notes)
    if (note->note_tag == tag && (kind == anyNote || kind == int(note->IsLongNote())))
      chosen.push_back(note.get());
  constexpr std::size_t enough = 200;  // no eye tells more apart, and counting them all could take minutes
  int most = 1;
  for (std::size_t first = 0; first < chosen.size(); ++first) {
    std::size_t next = first + 1;
    while (next < chosen.size() && next - first < enough &&
           chosen[next]->start_time - chosen[first]->end_time() < window)
      ++next;
    most = std::max(most, int(next - first));
  }
  return most + 1;
}

}  // namespace quorvel
