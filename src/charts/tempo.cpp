/*
 * Builds a list of tempo changes from either kind of chart and answers what the tempo is at a
 * given time. In both lists each entry starts where the one before it ends, in time as well as in
 * steps and beats, and the lookups rely on that order. A chart that never changes its tempo gives
 * an empty list; BpmByTime then returns the tempo it was handed, and TempoAt returns none.
 */
#include "tempo.h"

#include <fmt/format.h>

#include <algorithm>

namespace quorvel {

std::string BPMInfo::ToString() const {
  return fmt::format(
      "BPMInfo: startTime = {}, endTime = {}, fromBpm = {}, toBpm = {}, curStepAtStartTime = {}, "
      "curBeatAtStartTime = {}, curStepAtEndTime = {}, curBeatAtEndTime = {}",
      startTime, endTime, fromBpm, toBpm, curStepAtStartTime, curBeatAtStartTime, curStepAtEndTime,
      curBeatAtEndTime);
}

// Whatever numbers a file holds, no count passes the open end.
static int Count(double steps) { return int(std::clamp<double>(steps, 0, BPMInfo::openEnd)); }

// Only the counts are opened here; the end time stays as the caller has set it.
static void LeaveOpen(BPMInfo& last) { last.curStepAtEndTime = last.curBeatAtEndTime = BPMInfo::openEnd; }

// ---- our own charts: notes carry the tempo ----

std::vector<BPMInfo> BuildBpmChangesFromNotes(const Notes& notes, int bpm) {
  std::vector<BPMInfo> changes;
  // Only a seed for the first slope, never stored itself.
  BPMInfo last(0, 0, bpm, bpm);
  auto add = [&](float endTime, int toBpm) {
    BPMInfo next(last.endTime, std::max(last.endTime, endTime), last.toBpm, toBpm);
    // Seconds times tempo: a beat lasts 60 / bpm seconds and a step 15 / bpm. From 120 at 0 s to a
    // note at 2 s this is 240, so 16 steps and 4 beats. Fractions are cut off at each change.
    float passed = (next.endTime - next.startTime) * next.fromBpm;
    next.curStepAtStartTime = last.curStepAtEndTime;
    next.curBeatAtStartTime = last.curBeatAtEndTime;
    next.curStepAtEndTime = Count(next.curStepAtStartTime + Count(passed / 15));
    next.curBeatAtEndTime = Count(next.curBeatAtStartTime + Count(passed / 60));
    changes.push_back(last = next);
  };
  // Notes without a tempo fail the comparison too, as an empty optional is never greater than a
  // number.
  for (auto& note : notes)
    if (note->bpm > 0) add(note->start_time, *note->bpm);
  if (changes.empty()) return changes;
  // A level stretch behind the last change, so that its tempo stays in force.
  add(BPMInfo::openEnd, last.toBpm);
  LeaveOpen(changes.back());
  return changes;
}

// ---- standard charts: sections do ----

std::vector<BPMInfo> BuildBpmChangesFromSections(Level& song) {
  std::vector<BPMInfo> changes;
  int bpm = int(TempoOr120(song.bpm));
  // Summed up as a double, so that rounding does not pile up over many sections.
  double time = 0;
  int step = 0, beat = 0;
  for (Note& section : song.notes) {
    if (section.sectionBeats <= 0 || section.sectionBeats > BPMInfo::openEnd) section.sectionBeats = 4;
    // A change to the tempo already in force makes no entry.
    if (section.changeBPM && section.bpm > 0 && section.bpm != bpm) {
      BPMInfo& change = changes.emplace_back(float(time), float(time), bpm, section.bpm);
      change.curStepAtStartTime = step;
      change.curBeatAtStartTime = beat;
      bpm = section.bpm;
    }
    time += BeatLength(bpm) * section.sectionBeats;
    // Each section pushes the end of the latest change further, until the next change takes over.
    if (!changes.empty()) changes.back().endTime = float(time);
    // Two sections of four beats at 120 last 4 s, so a change in the third starts at step 32 and
    // beat 8.
    step = Count(step + section.sectionBeats * 4.0);
    beat = Count(beat + section.sectionBeats);
  }
  if (changes.empty()) return changes;

  // Covers the time before the first change. The entry is copied because the insertion moves the
  // elements of the list.
  if (BPMInfo first = changes.front(); first.startTime > 0)
    changes.insert(changes.begin(), BPMInfo(0, first.startTime, 0, first.fromBpm));
  for (std::size_t i = 0; i + 1 < changes.size(); ++i) {
    changes[i].curStepAtEndTime = changes[i + 1].curStepAtStartTime;
    changes[i].curBeatAtEndTime = changes[i + 1].curBeatAtStartTime;
  }
  LeaveOpen(changes.back());
  return changes;
}

// ---- the tempo at some time ----

float BpmByTime(const std::vector<BPMInfo>& changes, TempoStyle style, float time, int bpm) {
  // Both ends belong to an entry, so on a shared border the earlier one is found. Halfway along a
  // slope from 120 to 150 the result is 135. Entries without length return their new tempo, which
  // avoids a division by zero.
  auto change = std::ranges::find_if(
      changes, [&](const BPMInfo& each) { return each.startTime <= time && time <= each.endTime; });
  if (change == changes.end()) return bpm;
  float length = change->endTime - change->startTime;
  if (style == TempoStyle::jumps || length <= 0) return change->toBpm;
  return change->fromBpm + (time - change->startTime) * (change->toBpm - change->fromBpm) / length;
}

std::optional<TempoNow> TempoAt(const std::vector<BPMInfo>& changes, TempoStyle style, float time) {
  // Finds the first change that starts after this time, so the one before it is in force. Of
  // several with the same start the last one counts.
  auto next = std::ranges::upper_bound(changes, time, {}, &BPMInfo::startTime);
  if (next == changes.begin()) return std::nullopt;
  const BPMInfo& now = *(next - 1);  // the last one stays in force to the end of the song
  return TempoNow{style == TempoStyle::jumps ? now.toBpm : now.fromBpm, now.startTime, now.curStepAtStartTime,
                  now.curBeatAtStartTime};
}

}  // namespace quorvel
