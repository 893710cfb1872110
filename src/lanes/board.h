// A set of lanes: where its notes appear, cross their line and leave, and who plays them. Upright play has
// one board. In landscape the opponent has a second one on the same line; two players have one each, of which
// one rises. Every note and every press knows its board, so that a layout is a template.
#pragma once
#include <array>
#include <vector>

#include "charts/lanes.h"
#include "charts/note_filter.h"
#include "core/quorvel.h"
#include "engine/draw/material.h"
#include "engine/objects/object.h"

namespace quorvel {

class BoxBase;
class TouchEffect;

ENUM(Side, both, player, opponent)

// The way that notes go. Places of the world are compared along it, in the board's own units: notes that rise
// obey the rules of those that fall, in a mirror, and a board that is shown smaller plays the same.
class Scroll {
 public:
  constexpr Scroll(bool rises, float size) : sign_(rises ? 1.f : -1.f), size_(size) {}
  float Past(float y, float line) const { return (y - line) * sign_ / size_; }  // before the line: below 0
  float Beyond(float line, float distance) const { return line + distance * sign_ * size_; }
  Vec2 Facing() const { return {1, -sign_}; }  // the scale of what trails behind a note
  bool IsUpward() const { return sign_ * size_ > 0; }

 private:
  float sign_, size_;
};

class Board : public Component {
 public:
  Side side = Side::both;          // whose notes come here
  Side hands = Side::player;       // whose notes wait for hands; all others sing by themselves
  std::vector<Ref<Object>> lanes;  // where the notes of each lane appear: left, down, up, right
  Ref<Object> notes;               // holds and moves them
  Ref<Object> line;                // the targets on which they are met
  Ref<Object> tapArea;             // the targets under the hands, where those are not the same
  Ref<Object> exit;                // there notes have left the screen
  bool rises = false;
  bool followsSetting = false;     // settings place the line, not the template
  MaskMode mask = MaskMode::none;  // of the scene, by which its notes keep to their part of the screen
  bool hasTargets = true;          // which looks replace; false: its line is a thing of its own

  FIELDS(Board, Component, side, hands, lanes, notes, line, tapArea, exit, rises, followsSetting, mask,
         hasTargets)

  bool Has(bool isOpponent) const { return IsOf(side, isOpponent); }
  bool IsForHands(bool isOpponent) const { return Has(isOpponent) && IsOf(hands, isOpponent); }
  std::string Missing() const;  // what its template forgot; empty: it can be played
  bool IsPlayed() const { return IsForHands(false) || IsForHands(true); }
  Scroll Way() const { return {rises, size}; }

  // ---- where it is now. Recorded once in each frame, since every note asks for it ----
  void RecordPlaces();
  float lineY = 0, tapY = 0, entryY = 0, exitY = 0;
  float size = 1;                  // of its units in the world; below 0 when it is turned round
  void MoveNotes(float distance);  // beyond the line

  // ---- lanes ----
  float LaneX(int lane) const;
  int NearestLane(float x) const;  // -1: there are none

  // ---- as the template has it: on a screen of the shape that the scene was laid out for ----
  float lineHeight = 0, tapHeight = 0;

  // ---- the last notes that came for hands ----
  NoteFilter filter;
  std::array<Ref<BoxBase>, Lanes::count> lastNotes;
  std::array<Ref<TouchEffect>, Lanes::count> splashes;  // of the last perfect hits

 private:
  void Created() override;
  static bool IsOf(Side side, bool isOpponent) {
    return side == Side::both || (side == Side::opponent) == isOpponent;
  }
};

}  // namespace quorvel
