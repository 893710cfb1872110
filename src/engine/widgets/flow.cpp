/*
 * Works out where the children of a row, column or grid stand and how long they are, anew at each
 * question, as no result is stored. Content measures what the children need, Line shares out what
 * is left, and Columns and CellOf count for the grid. AnchorOf brings this together through
 * CornerOf. Children that are inactive or marked apart take no part in the order.
 */
#include "flow.h"

#include <algorithm>

namespace engine {

REGISTER(Flow)

namespace {

template <class Function>
void EachInOrder(const Object& parent, Function function) {
  for (const Object* child : parent.Children())
    if (const RectTransform* rect = RectTransform::Of(child); rect && child->IsActive() && !rect->apart)
      function(*rect);
}

int CountOf(const Object& parent) {
  int count = 0;
  EachInOrder(parent, [&](const RectTransform&) { ++count; });
  return count;
}

float WithGaps(int count, float length, float spacing) {
  // There is one gap less than children: three of 100 with a spacing of 10 need 330 - 10 = 320.
  return count > 0 ? float(count) * (length + spacing) - spacing : 0;
}

}  // namespace

// What the children of a row or column need along it, before they share the rest.
struct Flow::Line {
  // Two children of 100 with a spacing of 20 have a length of 220; inside 500 that leaves a rest
  // of 280.
  Line(const Flow& flow, Axis axis) {
    EachInOrder(flow.Owner(), [&](const RectTransform& child) {
      length += child.OwnLength(axis) + flow.spacing;
      shares += On(axis, child.Spread());
    });
    if (length > 0) length -= flow.spacing;
    // Not below zero: children that need more than there is keep their lengths and reach beyond
    // the edge.
    rest = shares > 0 ? std::max(flow.Inner(axis) - length, 0.f) : 0;
  }
  // Shares that add up to less than 1 leave room free: a lone child with 0.5 gets half of the
  // rest, while two with 1 each get half and fill it.
  float Share(float of) const { return rest * of / std::max(shares, 1.f); }

  float length = 0, shares = 0, rest = 0;
};

// ---- sizes ----
float Flow::Content(Axis axis) const {
  if (way == Way::grid) {
    int count = CountOf(Owner()), across = Columns(count);
    // The number of rows is rounded up: seven children in three columns give (7 + 2) / 3 = 3.
    return WithGaps(axis == Axis::x ? std::min(across, count) : (count + across - 1) / across, On(axis, cell),
                    spacing);
  }
  float length = 0;
  EachInOrder(Owner(), [&](const RectTransform& child) {
    float own = child.OwnLength(axis);
    length = RunsAlong(axis) ? length + own + spacing : std::max(length, own);
  });
  // Along the line the last gap is taken off again; across it, the longest child decides.
  return RunsAlong(axis) && length > 0 ? length - spacing : length;
}

static float Both(const Padding& padding, Axis axis) {
  return axis == Axis::x ? padding.left + padding.right : padding.bottom + padding.top;
}

float Flow::OwnLength(Axis axis) const {
  bool fits = axis == Axis::x ? fitWidth : fitHeight;
  return fits ? Content(axis) + Both(padding, axis) : On(axis, sizeDelta);
}

float Flow::Inner(Axis axis) const { return Length(axis) - Both(padding, axis); }

int Flow::Columns(int children) const {
  if (columns > 0) return columns;
  // Has to return before Inner is asked, because a width that fits the children follows from this
  // very count.
  if (fitWidth) return std::max(children, 1);
  // The added spacing makes up for the gap that the last cell lacks: 320 inside, cells of 100 and
  // gaps of 10 give 330 / 110 = 3.
  return std::max(1, int((Inner(Axis::x) + spacing) / std::max(cell.x + spacing, 1.f)));
}

struct Flow::Cell {
  int row = 0, column = 0;
  bool shares = false;  // the whole width, with those beside it
  float width = 0;
};

Flow::Cell Flow::CellOf(const RectTransform& child) const {
  int index = 0, count = 0;
  EachInOrder(Owner(), [&](const RectTransform& other) {
    if (&other == &child) index = count;
    ++count;
  });
  // The seventh child in three columns has index 6, so it stands in row 2 with min(3, 7 - 6) = 1
  // cell in that row.
  const int across = Columns(count), row = index / across, beside = std::min(across, count - row * across);
  const bool shares = fillsRows && beside < across;
  // Two cells that share 320 with a gap of 10 get 330 / 2 - 10 = 155 each, and 155 + 10 + 155 is
  // 320 again.
  const float width = shares ? (Inner(Axis::x) + spacing) / float(beside) - spacing : cell.x;
  return {row, index % across, shares, width};
}

float Flow::LengthOf(const RectTransform& child, Axis axis) const {
  if (child.apart) return RectTransform::LengthOf(child, axis);
  if (way == Way::grid) return axis == Axis::x && fillsRows ? CellOf(child).width : On(axis, cell);
  float spread = On(axis, child.Spread());
  if (spread == 0) return child.OwnLength(axis);
  // Along the line the spread is a share of the rest; across it, a part of the whole inner length,
  // whatever the siblings take.
  return child.OwnLength(axis) + (RunsAlong(axis) ? Line(*this, axis).Share(spread) : Inner(axis) * spread);
}

// ---- places ----
Vec2 Flow::AnchorOf(const RectTransform& child) const {
  if (child.apart) return RectTransform::AnchorOf(child);
  Vec2 size = Size();  // asked once, because it may follow from all that stands inside
  Vec2 corner{padding.left + CornerOf(child, Axis::x, size.x - Both(padding, Axis::x)),
              padding.bottom + CornerOf(child, Axis::y, size.y - Both(padding, Axis::y))};
  // From the flow's pivot to the child's: a corner at 10, a child of 100 and a flow of 400, both
  // with pivot 0.5, give 10 + 50 - 200 = -140.
  return corner + child.pivot * child.Size() - pivot * size;
}

float Flow::CornerOf(const RectTransform& child, Axis axis, float room) const {
  if (way == Way::grid) return PlaceInGrid(child, axis, room);
  if (RunsAlong(axis)) return PlaceInLine(child, axis, room);
  return (room - LengthOf(child, axis)) * On(axis, align);
}

// The first child of a row stands on the left, the first of a column on top.
float Flow::PlaceInLine(const RectTransform& child, Axis axis, float room) const {
  Line line(*this, axis);
  float before = 0;
  bool passed = false;
  EachInOrder(Owner(), [&](const RectTransform& other) {
    // Turns true at the child itself, so only those ahead of it are added up.
    passed |= &other == &child;
    if (!passed) before += other.OwnLength(axis) + line.Share(On(axis, other.Spread())) + spacing;
  });
  // Once the shares reach 1, this equals the room unless the children overflow it, and align moves
  // nothing.
  float length = line.length + line.Share(line.shares);
  float start = (room - length) * On(axis, align);
  // Heights count upwards, so a column is measured down from its upper end: in a block of 200 that
  // starts at 0, a first child of 50 begins at 150.
  return axis == Axis::x ? start + before : start + length - before - LengthOf(child, axis);
}

float Flow::PlaceInGrid(const RectTransform& child, Axis axis, float room) const {
  const Cell place = CellOf(child);
  const float length = Content(axis), start = (room - length) * On(axis, align);
  // A row that shares the width fills it, so it begins at 0 and ignores align.
  if (axis == Axis::x) return (place.shares ? 0 : start) + float(place.column) * (place.width + spacing);
  // Row 0 is the top one, and each further row lies one cell and one gap lower.
  return start + length - cell.y - float(place.row) * (cell.y + spacing);
}

}  // namespace engine
