#include "stage/song_detail.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "charts/lanes.h"
#include "core/values/game_config.h"
#include "engine/objects/log.h"

namespace quorvel {

namespace {

// Remembers the player's notes so far, to tell which ones come too soon after them.
class PlayerLanes {
 public:
  PlayerLanes(const NoteGaps& gaps) : gaps_(gaps) {}

  bool Takes(const BoxBaseData& note, bool isSpecial) {
    Lane& lane = lanes_[std::size_t(Lanes::Of(note.note_id))];
    if (isSpecial ? IsTooSoonForTag(note) : IsCovered(note, lane) || IsTooSoon(note, lane)) return false;
    if (lane.isUsed && lane.start == note.start_time) return false;
    lane = {note.start_time, note.length, true};
    if (isSpecial) lastOfTag_[note.note_tag] = note.start_time;
    return true;
  }

 private:
  struct Lane {
    float start = -10, length = -10;
    bool isUsed = false;
  };

  static bool IsCovered(const BoxBaseData& note, const Lane& lane) {
    return note.start_time - lane.start <= GameConfig.TIME_BETWEEN_2_NOTE_CAN_IGNORE ||
           note.start_time < lane.start + lane.length - note.length;
  }
  bool IsTooSoon(const BoxBaseData& note, const Lane& lane) const {
    return lane.isUsed && note.start_time - lane.start < gaps_.minGapNote;
  }
  bool IsTooSoonForTag(const BoxBaseData& note) const {
    auto last = lastOfTag_.find(note.note_tag);
    return last != lastOfTag_.end() && note.start_time - last->second < gaps_.minGapSpecial;
  }

  const NoteGaps& gaps_;
  std::array<Lane, Lanes::count> lanes_;
  std::map<std::string, float> lastOfTag_;
};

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
  PlayerLanes lanes(gaps);
  Count player, foe;
  for (auto& note : notes) {
    if (!note->IsInPlay()) continue;
    if (!note->mustHitSection)
      foe.Add(*note, gaps.boxSpeed);
    else if (lanes.Takes(*note, HasLookOfItsOwn(*note, mapping)))
      player.Add(*note, gaps.boxSpeed);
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
