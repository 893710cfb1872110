// A view onto the scene. Cameras draw one after another, lowest depth first.
#pragma once
#include "engine/draw/material.h"
#include "engine/draw/picture.h"
#include "engine/draw/projection.h"
#include "engine/objects/object.h"

namespace engine {

// One unit of the world is 100 pixels of the reported screen when size is 9.6 (half the height in units).
// A camera looks towards growing z. One in perspective stands before the plane z = 0, at a negative z.
class Camera : public Component {
 public:
  int depth = 0;
  bool perspective = false;
  float size = 9.6f;
  float fieldOfView = 60, pitch = 0;  // perspective only, in degrees; a positive pitch looks down
  int layers = -1;                    // one bit for each Object::layer that it sees
  // Sees only its own object and all below it, which other cameras leave out: a canvas. If the object has an
  // area, this area fills the picture, whatever `size` says.
  bool ownTree = false;
  Color clear{0, 0, 0, 1};
  bool clears = true;
  // Over its whole picture, one after another. Without `clears` that is all that has been drawn so far.
  std::vector<MaterialPtr> effects;
  TexturePtr target;  // none: the screen

  static Ref<Camera> Main();                 // the first active one that draws the world on the screen
  static const std::vector<Camera*>& All();  // the active ones, in drawing order
  static bool HasOwn(const Object& tree);    // no other camera sees it, not even while its own is off

  Vec2 WorldToScreen(Vec3 point) const;
  Vec3 ScreenToWorld(Vec2 point) const;  // on the plane z = 0
  Projection View() const;
  Vec2 PictureSize() const;  // of its target or the reported screen

 private:
  void Created() override;
  void Destroyed() override;
  void Enabled() override;
  void Disabled() override;
  Projection Flat(const Placement& fromWorld, float aspect) const;
  Projection Deep(const Placement& fromWorld, float aspect) const;

  FIELDS(Camera, Component, depth, perspective, size, fieldOfView, pitch, layers, ownTree, clear, clears,
         effects)
};

}  // namespace engine
