#include "lanes/board.h"

#include <algorithm>
#include <cmath>

#include "charts/lanes.h"
#include "core/data/data_check.h"

namespace quorvel {

REGISTER(Board)

static const TemplateRule boards([](const Object& prototype) -> std::string {
  for (auto& board : prototype.AllInChildren<Board>(true))
    if (const std::string missing = board->Missing(); !missing.empty())
      return board->Owner().Path() + ": a board needs " + missing;
  return "";
});

static Vec3 WhereIs(const Ref<Object>& thing) { return thing ? thing->WorldPlacement().Origin() : Vec3(); }

void Board::Created() {
  if (line) lineHeight = line->position.y;
  tapHeight = tapArea ? tapArea->position.y : lineHeight;
  RecordPlaces();
}

std::string Board::Missing() const {
  const bool hasLanes = std::ranges::count_if(lanes, [](auto& lane) { return bool(lane); }) >= Lanes::count;
  if (!hasLanes) return "a place for each of four \"lanes\"";
  if (!notes) return "\"notes\", which holds them";
  if (!line) return "a \"line\"";
  if (!exit) return "an \"exit\"";
  // Notes move up or down in the world, and would stand still in one that lies.
  const bool isUpright = std::abs(Owner().WorldPlacement().yy) > 0.01f;
  return isUpright ? "" : "lanes that lead up or down: its \"rotation\" lays them on their side";
}

void Board::RecordPlaces() {
  size = Owner().WorldPlacement().yy;
  lineY = WhereIs(line).y;
  tapY = tapArea ? WhereIs(tapArea).y : lineY;
  exitY = WhereIs(exit).y;
  if (!lanes.empty()) entryY = WhereIs(lanes[0]).y;
}

void Board::MoveNotes(float distance) {
  if (!notes) return;
  notes->position.y = (Way().Beyond(lineY, distance) - WhereIs(notes->Parent()).y) / size;
}

// ---- lanes ----

float Board::LaneX(int lane) const { return WhereIs(lanes[std::size_t(lane)]).x; }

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

}  // namespace quorvel
