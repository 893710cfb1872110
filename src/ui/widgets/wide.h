// Screens are laid out for an upright screen. These say what differs on a wide one.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"
#include "engine/widgets/image.h"

namespace quorvel {

// The screen lies down, and what the object hangs on with it.
bool IsWide(const Object& object);

// Its object lies elsewhere at times. What is left out stays as it is.
// `apart` takes it out of the column in which it stands otherwise. `whole` is for things of the world: on a
// screen taller than 9:16 they shrink, so that their sides stay in sight.
class OtherPlace : public Component {
  void Created() override;
  void Apply();
  virtual bool IsWanted() const { return false; }

  using Pair = std::vector<float>;
  Pair position, scale, anchorMin, anchorMax, pivot, sizeDelta;
  bool apart = false, whole = false;

  struct {
    Vec2 position, scale, anchorMin, anchorMax, pivot, sizeDelta;
    bool apart = false;
  } upright;

  FIELDS(OtherPlace, Component, position, scale, anchorMin, anchorMax, pivot, sizeDelta, apart, whole)
};

// While the screen is wide: {"type": "WidePlace", "position": [-300, 0], "sizeDelta": [600, 700]}
class WidePlace : public OtherPlace {
  bool IsWanted() const override { return IsWide(Owner()); }

  FIELDS(WidePlace, OtherPlace)
};

// Where people play with their fingers, and not with keys or pads.
class TouchPlace : public OtherPlace {
  bool IsWanted() const override;

  FIELDS(TouchPlace, OtherPlace)
};

// Its image shows another picture while the screen is wide, which is loaded only then:
//   {"type": "WidePicture", "picture": "ui/loading-wide"}
class WidePicture : public Component {
  void Created() override;
  void Enabled() override { Apply(); }
  void Apply();

  std::string picture;
  PicturePtr upright;

  FIELDS(WidePicture, Component, picture)
};

// Scales its object so that a drawing of this size fills the rectangle above it, whatever its shape. An image
// or a film has the size of its picture, also of one that comes late.
class FillsParent : public Component {
  void Created() override;
  void Enabled() override { Apply(); }
  void Frame() override;
  void Apply();

  Vec2 size{1200, 1280};
  bool isInside = false;  // all of it is seen, and the rest of the rectangle stays free

  FIELDS(FillsParent, Component, size, isInside)
};

}  // namespace quorvel
