/*
 * Works through lists of shared notes and writes its findings into the notes themselves, so every
 * holder of a note sees them. Thinning, main notes and turns treat the two sides apart, and the
 * first two also split by tag through BySideAndTag. The scans stop at the first note that is too
 * late or compare neighbours, so they need the lists in order of time.
 */
#include "note_groups.h"

#include <algorithm>
#include <array>
#include <limits>
#include <map>

#include "charts/lanes.h"
#include "core/debug_log.h"
#include "core/values/game_config.h"
#include "engine/objects/random.h"

namespace quorvel {

// Only notes of one side and one tag can form a group.
static std::vector<Notes> BySideAndTag(const Notes& notes) {
  // The keys are views into the notes' own tags, so no tag may change while this map lives. Notes
  // are appended in the order they come, which keeps each list in order of time.
  std::map<std::pair<bool, std::string_view>, Notes> lists;
  for (auto& note : notes)
    if (note->IsInPlay()) lists[{note->mustHitSection, note->note_tag}].push_back(note);
  std::vector<Notes> all;
  for (auto& [key, list] : lists) all.push_back(std::move(list));
  return all;
}

// The note at startIndex counts too if its tag fits. A start past the end gives an empty list.
Notes GetNextBoxsByTag(const Notes& notes, const std::string& tag, std::size_t startIndex,
                       std::size_t maxCount) {
  Notes found;
  for (std::size_t i = startIndex; i < notes.size() && found.size() < maxCount; ++i)
    if (notes[i]->note_tag == tag) found.push_back(notes[i]);
  return found;
}

// ---- dense groups ----

// One of the first two stays, and one of the others.
static void ThinOut(const Notes& group) {
  int count = int(group.size());
  // Needs at least three notes, or there would be nothing to draw the second from. Of four notes,
  // 0 or 1 stays and 2 or 3.
  int first = Dice().Int(0, 2), second = Dice().Int(2, count);
  DebugLog::Log("There are ", count, " boxes at same row, keep box ", first, " ", second);
  for (int i = 0; i < count; ++i) {
    group[i]->isCombineNote = true;
    group[i]->isSkip = i != first && i != second;
  }
}

void CombineNotes(const Notes& notes, const std::function<float(float time)>& windowAt) {
  constexpr std::size_t largest = 4, smallest = 3;
  for (const Notes& list : BySideAndTag(notes)) {
    for (std::size_t i = 0; i < list.size(); ++i) {
      const BoxBaseData& note = *list[i];
      // A note that was already thinned out or kept by a group starts no new one, so a second call
      // leaves the survivors alone.
      if (note.isSkip || note.isCombineNote) continue;
      float end = note.start_time + windowAt(note.start_time);
      // The four are picked before the window is applied. Of five notes within one window the
      // first four lose two, and the fifth starts a group of its own that is too small to thin.
      Notes group = GetNextBoxsByTag(list, note.note_tag, i, largest);
      std::erase_if(group, [&](const NotePtr& each) { return each->isSkip || each->start_time > end; });
      if (group.size() >= smallest) ThinOut(group);
    }
  }
}

// ---- notes that are hit together ----

static void ChooseMainNote(const Notes& group) {
  auto endsLater = [](const NotePtr& a, const NotePtr& b) { return a->end_time() < b->end_time(); };
  // Of equally late ends the first in the list wins. The group must not be empty, as the result is
  // read at once.
  auto main = std::ranges::max_element(group, endsLater);
  for (auto& note : group) {
    note->isMainNote = note == *main;
    note->isSetupMainSub = true;
  }
}

void SetupNoteMainOrSub(const Notes& notes, bool tellApart) {
  for (auto& note : notes) {
    note->isMainNote = true;
    note->isSetupMainSub = false;
  }
  if (!tellApart) return;

  // A negative window would let the search for the first near note run past the end of the list;
  // from zero up it stops at the note itself at the latest.
  const float together = std::max(0.f, GameConfig.MIN_TIME_SHOW_MULTI_NOTE_HIT_FADE_EFFECT);
  for (const Notes& list : BySideAndTag(notes)) {
    std::size_t first = 0;  // of the notes that are near
    for (auto& note : list) {
      if (!note->isMainNote) continue;
      while (list[first]->start_time < note->start_time - together) ++first;
      Notes group;
      // Notes that already have a group stay in it. With a window of 0.05 s, notes at 0, 0.04 and
      // 0.08 s give a pair and a third that is its own main note.
      for (std::size_t i = first; i < list.size() && list[i]->start_time <= note->start_time + together; ++i)
        if (!list[i]->isSetupMainSub) group.push_back(list[i]);
      if (!group.empty()) ChooseMainNote(group);
    }
  }
}

// ---- turns ----

void SetupTurnInfo(const Notes& notes) {
  for (bool isPlayerSide : {true, false}) {
    BoxBaseData* before = nullptr;
    int turn = 0;
    for (auto& note : notes) {
      if (note->mustHitSection != isPlayerSide) continue;
      // Cleared before the check below, so that a note that has left play loses an old mark.
      note->isLastNoteOfTurn = false;
      if (!note->IsInPlay()) continue;
      // With a limit of 1 s, notes at 0, 0.5 and 2 s get turns 0, 0 and 1, and the second and
      // third are marked as last.
      if (before && note->start_time - before->start_time > GameConfig.MIN_TIME_BETWEEN_TWO_TURN) {
        before->isLastNoteOfTurn = true;
        ++turn;
      }
      note->turnIndex = turn;
      before = note.get();
    }
    if (before) before->isLastNoteOfTurn = true;
  }
}

// ---- drawing and figures ----

void CalculateOffsetSortingOrderForEachNote(const Notes& original, const Notes& notes, float speed) {
  struct Lane {
    const BoxBaseData* next = nullptr;
    int order = 0;
  };
  std::array<std::array<Lane, Lanes::count>, 2> lanes;                       // of both sides
  // Walks from the latest note to the earliest, so each one can be put above the one that follows
  // it in its lane. Both lists are matched by index.
  for (std::size_t i = std::min(original.size(), notes.size()); i-- > 1;) {  // the first note keeps its place
    BoxBaseData& note = *original[i];
    if (!note.IsInPlay() || notes[i]->isSkip) continue;
    Lane& lane = lanes[note.mustHitSection][std::size_t(Lanes::Of(note.note_id))];
    // Times become distances here. With a box size of 1 and a speed of 2, notes 0.3 s apart are
    // 0.6 apart and touch; three such notes get orders 2, 1 and 0.
    bool touches =
        lane.next && lane.next->start_time * speed - note.start_time * speed < GameConfig.DEFAULT_BOX_SIZE;
    lane.order = touches ? lane.order + 1 : 0;
    lane.next = &note;
    note.offsetSortingOrder = notes[i]->offsetSortingOrder = lane.order;
  }
}

float CalculateAvarageTimeBetweenTwoNote(const Notes& notes) {
  float sum = 0;
  int pairs = 0;
  for (std::size_t i = 1; i < notes.size(); ++i) {
    // A negative id voids both pairs it stands in, so the gap across it is not measured either.
    // Plain notes at 1, 2 and 4 s give 1.5.
    if (notes[i - 1]->note_id < 0 || notes[i]->note_id < 0) continue;
    sum += notes[i]->start_time - notes[i - 1]->start_time;
    ++pairs;
  }
  return pairs ? sum / float(pairs) : std::numeric_limits<float>::quiet_NaN();
}

}  // namespace quorvel
