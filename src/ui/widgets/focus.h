// Leads players without a finger or a mouse from button to button.
#pragma once
#include <optional>
#include <utility>

#include "core/quorvel.h"
#include "engine/draw/screen.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/rect_transform.h"
#include "engine/widgets/widget.h"

namespace quorvel {

// On a button to which the ring goes first when a screen opens, or on the mark of the one that is chosen.
// Where a screen marks none, it is the top of its list, or else the kit's way back.
class FirstChoice : public Component {
 public:
  bool isFallback = false;  // only where nothing else is marked

  FIELDS(FirstChoice, Component, isFallback)
};

// A ring of light that arrow keys and pads move, to buttons, sliders and fields to write into. Their main
// button then touches what it stands around, as a finger would, and nothing that the ring has not shown for a
// moment. It is there as long as keys were pressed last. Whoever comes back from another screen finds it
// where it was. It belongs into scenes and panels in which the arrows mean nothing else.
class Focus : public Component {
 public:
  Ref<Widget> Chosen() const;  // none: the ring does not show

  using Place = std::pair<Ref<Widget>, Vec2>;  // something to press, and where

 private:
  void Created() override { at = Screen::The().Size() * start; }
  void Frame() override;
  Vec2 Direction();
  void Step(Vec2 way);
  std::optional<Place> Find(Vec2 way) const;
  float LengthTo(const Ref<Widget>& widget, Vec2 way) const;
  float FirstnessOf(const Place& place) const;
  void StandOn(const Ref<Widget>& widget, Vec2 place);
  void BringIntoSight() const;
  void Press();
  void Follow();
  void Hide();

  Ref<RectTransform> ring;
  bool comesByItself = false;  // before a key was pressed
  Vec2 start{0.5f, 0.5f};      // the button next to it comes first, in parts of the screen
  Ref<Widget> chosen;
  Ref<Canvas> screen;             // on which that is
  Vec2 at;                        // the middle of what shows of it, on the reported screen
  Vec2 corner;                    // its lower left one
  std::vector<Ref<Widget>> left;  // where other screens have opened, the latest one last
  float heldFor = 0;              // an arrow strikes again and again
  float shownFor = 0;             // since the ring has come to its button by itself
  bool isPressing = false;
  bool awaitsFirst = false;  // its button went, with the screen perhaps, and a list may come later
  float lookedAgo = 0;       // for that one

  FIELDS(Focus, Component, ring, comesByItself, start)
};

}  // namespace quorvel
