// What an object draws with. The painter walks the scene's tree and knows where the current object stands.
#pragma once
#include <span>

#include "engine/draw/material.h"
#include "engine/draw/picture.h"
#include "engine/objects/object.h"

namespace engine {

struct TextLayout;

struct Tile {  // a piece of a drawing, and of its texture
  Rect area, uv;
};

class Painter {
 public:
  virtual ~Painter() = default;

  // Everything below is in the current object's own space; its placement, order, opacity and clipping apply.
  const Placement& Here() const { return here_; }
  // The length of one pixel of the reported screen: 0.01 in the world, 1 on a canvas.
  float Pixel() const { return pixel_; }
  // Where the camera looks, in the world. Far layers follow it.
  Vec2 Eye() const { return eye_; }
  // How many pixels of the picture one such pixel covers here: text is drawn as sharp as it will be seen.
  virtual float Sharpness() const = 0;
  virtual void Fill(Rect area, const Color& color) = 0;
  virtual void Draw(const Picture& picture, Rect area, const Color& color) = 0;  // a panel keeps its rims
  virtual void Draw(const TextLayout& text, Vec2 lowerLeft) = 0;                 // laid out for this frame
  // Corners run lower left, lower right, upper right, upper left; two equal corners make a triangle.
  virtual void Quad(const Texture* texture, const Vec2 corners[4], Rect uv, const Color& color) = 0;
  // Tiles that lie side by side within `whole`, all of them placed alike.
  virtual void Tiles(const Texture* texture, const Placement& at, const Rect& whole,
                     std::span<const Tile> tiles, const Color& color) = 0;
  // Only what lies between four places of the picture, which runs from (0, 0) to (1, 1).
  virtual void Part(const Picture& picture, Rect area, const Vec2 places[4], const Color& color) = 0;

  // These hold until the current object and all below it are drawn.
  virtual void Clip(Rect area) = 0;            // nothing shows outside
  virtual void Tint(const Color& by) = 0;      // a group's colour and opacity
  virtual void Lift(int orders) = 0;           // a group stands above others as a whole
  virtual void Move(const Placement& by) = 0;  // shows it as if it stood elsewhere in its own space
  virtual void StandUp() = 0;                  // from the plane that it lies in: a tree on a road
  void EnterWorld() {  // a piece of the world stands here on a canvas, and is looked at right here
    pixel_ = 0.01f;
    eye_ = here_.Origin().Flat();
  }

  // These hold until the current component is drawn.
  virtual void Use(const MaterialPtr& material) = 0;
  virtual void Use(MaskMode mask) = 0;
  virtual void Glow(bool on) = 0;  // adds light instead of covering
  virtual void SetOrder(int order) = 0;

 protected:
  Placement here_;
  float pixel_ = 0.01f;
  Vec2 eye_;
};

// A component that can be seen. Of equal order, what stands later in the tree covers what stands before.
class Visual : public Component {
 public:
  int order = 0;
  // Before anything of its object is drawn: to clip, tint, lift or move all of it.
  virtual void Prepare(Painter&) {}
  virtual void Draw(Painter& painter) = 0;

  FIELDS(Visual, Component, order)
};

// One that is coloured as a whole: a picture, a figure. Whoever tints things need not know which it is.
class Tinted : public Visual {
 public:
  Color color;
  MaterialPtr material;

  // What it covers, in the object's own space. A pixel is 0.01 in the world and 1 on a canvas.
  virtual Rect Area(float pixel = 0.01f) const = 0;

  FIELDS(Tinted, Visual, color, material)
};

}  // namespace engine
