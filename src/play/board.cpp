/*
 * Measures where the lanes, the line, the tap area and the exit of a board lie in the world, and
 * uses that to move the notes and to find lanes and targets. Created records the places once;
 * after the board has moved or changed its scale, RecordPlaces has to run again before MoveNotes.
 */
#include "play/board.h"

#include <algorithm>
#include <cmath>

#include "play/lane_target.h"
#include "play/lanes.h"
#include "play/note_object.h"

namespace quorvel {

REGISTER(Board)

void Board::Created() {
  if (line) lineHeight = line->position.y;
  tapHeight = tapArea ? tapArea->position.y : lineHeight;
  RecordPlaces();
}

// Names the first part that is missing; an empty text means that the board is complete.
std::string Board::Missing() const {
  const bool hasLanes = std::ranges::count_if(lanes, [](auto& lane) { return bool(lane); }) >= Lanes::count;
  if (!hasLanes) return "a place for each of four \"lanes\"";
  if (!notes) return "\"notes\", which holds them";
  if (!line) return "a \"line\"";
  return exit ? "" : "an \"exit\"";
}

void Board::RecordPlaces() {
  size = Owner().WorldPlacement().yy;
  lineY = Lanes::WhereIs(line).y;
  tapY = tapArea ? Lanes::WhereIs(tapArea).y : lineY;
  exitY = Lanes::WhereIs(exit).y;
  if (!lanes.empty()) entryY = Lanes::WhereIs(lanes[0]).y;
}

void Board::MoveNotes(float distance) {
  if (!notes) return;
  // From a world height to one within the parent: 3 in the world, with the parent at 1 and size 2,
  // gives 1.
  notes->position.y = (Way().Beyond(lineY, distance) - Lanes::WhereIs(notes->Parent()).y) / size;
}

// ---- lanes ----

float Board::LaneX(int lane) const { return Lanes::WhereIs(lanes[std::size_t(lane)]).x; }

// Gives -1 if there are no lanes. Between two that are equally near, the lower number wins.
int Board::NearestLane(float x) const {
  int nearest = -1;
  float least = 0;
  for (int lane = 0; lane < int(lanes.size()); ++lane) {
    const float distance = std::abs(LaneX(lane) - x);
    if (nearest >= 0 && distance >= least) continue;
    nearest = lane;
    least = distance;
  }
  return nearest;
}

std::vector<Ref<LaneTarget>> Board::Targets(int lane) const {
  std::vector<Ref<LaneTarget>> targets;
  for (auto& row : {line, tapArea}) {
    if (!row || lane < 0 || lane >= std::ssize(row->Children())) continue;
    if (auto target = row->Children()[std::size_t(lane)]->Get<LaneTarget>()) targets.push_back(target);
  }
  return targets;
}

}  // namespace quorvel
