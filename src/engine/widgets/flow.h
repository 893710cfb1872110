// Rectangles that stand in order instead of each at its own place.
#pragma once
#include "engine/widgets/rect_transform.h"

namespace engine {

ENUM(Way, row, column, grid)

struct Padding : Record {
  float left = 0, bottom = 0, right = 0, top = 0;

  FIELDS(Padding, Record, left, bottom, right, top)
};

// A rectangle whose children stand in a row, in a column or in a grid. The position of a child then counts
// from its place, so it can still jump or shake there. Children whose anchors lie apart share what is left of
// a row or column. Every child asks for its place anew: more than a hundred belong into a ListView.
class Flow : public RectTransform {
 public:
  Way way = Way::column;
  float spacing = 0;
  Padding padding;
  Vec2 align{0.5f, 0.5f};  // where the children stand if there is room: (0, 1) is the upper left
  bool fitWidth = false, fitHeight = false;  // as large as the children need
  Vec2 cell{100, 100};                       // of a grid
  int columns = 0;                           // of a grid; 0: as many as fit
  bool fillsRows = false;                    // the cells of a row that is not full share its width

  float OwnLength(Axis axis) const override;

 protected:
  float LengthOf(const RectTransform& child, Axis axis) const override;
  Vec2 AnchorOf(const RectTransform& child) const override;

 private:
  struct Line;
  bool RunsAlong(Axis axis) const { return way == (axis == Axis::x ? Way::row : Way::column); }
  float Content(Axis axis) const;
  float Inner(Axis axis) const;  // the length inside the padding
  // Where a child begins inside the padding, which leaves so much room for all.
  float CornerOf(const RectTransform& child, Axis axis, float room) const;
  float PlaceInLine(const RectTransform& child, Axis axis, float room) const;
  float PlaceInGrid(const RectTransform& child, Axis axis, float room) const;
  int Columns(int children) const;
  struct Cell;
  Cell CellOf(const RectTransform& child) const;

  FIELDS(Flow, RectTransform, way, spacing, padding, align, fitWidth, fitHeight, cell, columns, fillsRows)
};

}  // namespace engine
