// What an object draws with. The painter walks the scene's tree and knows where the current object stands.
#pragma once
#include "engine/draw/material.h"
#include "engine/draw/picture.h"
#include "engine/objects/object.h"

namespace engine {

struct TextLayout;

enum class MaskMode { none, inside, outside, write };

class Painter {
 public:
  virtual ~Painter() = default;

  // Everything below is in the current object's own space; its placement, order, opacity and clipping apply.
  const Placement& Here() const { return here_; }
  virtual void Fill(Rect area, const Color& color) = 0;
  virtual void Draw(const Picture& picture, Rect area, const Color& color) = 0;
  virtual void Draw(const TextLayout& text, Vec2 lowerLeft) = 0;
  // Corners run lower left, lower right, upper right, upper left; two equal corners make a triangle.
  virtual void Quad(const Texture* texture, const Vec2 corners[4], Rect uv, const Color& color) = 0;

  // These hold until the current object and all below it are drawn.
  virtual void Clip(Rect area) = 0;        // nothing shows outside
  virtual void Tint(const Color& by) = 0;  // a group's colour and opacity

  // These hold until the current component is drawn.
  virtual void Use(const MaterialPtr& material) = 0;
  virtual void Use(MaskMode mask) = 0;
  virtual void Glow(bool on) = 0;  // adds light instead of covering
  virtual void SetOrder(int order) = 0;

 protected:
  Placement here_;
};

// A component that can be seen. Of equal order, what stands later in the tree covers what stands before.
class Visual : public Component {
 public:
  int order = 0;
  virtual void Draw(Painter& painter) = 0;

  FIELDS(Visual, Component, order)
};

}  // namespace engine
