// Walks the scene for a camera and hands all that it sees to the renderer.
#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/painter.h"
#include "engine/draw/renderer.h"

namespace engine {

class ScenePainter : public Painter {
 public:
  explicit ScenePainter(Renderer& renderer) : renderer_(renderer) {}
  void Paint(const Camera& camera, const Texture& picture);

  float Sharpness() const override;
  void Fill(Rect area, const Color& color) override;
  void Draw(const Picture& picture, Rect area, const Color& color) override;
  void Draw(const TextLayout& text, Vec2 lowerLeft) override;
  void Quad(const Texture* texture, const Vec2 corners[4], Rect uv, const Color& color) override;
  void Tiles(const Texture* texture, const Placement& at, const Rect& whole, std::span<const Tile> tiles,
             const Color& color) override;
  void Part(const Picture& picture, Rect area, const Vec2 places[4], const Color& color) override;
  void Clip(Rect area) override;
  void Tint(const Color& by) override { scope_.tint = scope_.tint * by; }
  void Lift(int orders) override { scope_.lift += orders; }
  void Move(const Placement& by) override;
  void StandUp() override;
  void Use(const MaterialPtr& material) override { state_.material = material.get(); }
  void Use(MaskMode mask) override { state_.mask = mask; }
  void Glow(bool on) override { glow_ = on; }
  void SetOrder(int order) override { order_ = order; }

 private:
  // What an object hands down to those below it.
  struct Scope {
    Projection view;
    Color tint;
    int lift = 0;
    bool clipped = false;
    Rect clip;
  };

  void Visit(Object& object);
  void ShowVisuals(const Object& object);
  void Show(Visual& visual, void (Visual::*part)(Painter&));
  void Stand() { hereInView_ = scope_.view.On(here_); }
  void Add(const Texture* texture, const Vec2 corners[4], const Vec2 uv[4], const Rect& whole,
           const Color& color);
  void DrawPanel(const Picture& picture, const Rect& area, const Color& color);

  Renderer& renderer_;
  const Camera* camera_ = nullptr;
  float height_ = 0;  // of the picture, in pixels
  Projection hereInView_;
  Scope scope_;
  std::vector<Visual*> visuals_;  // of the current object
  DrawState state_;
  bool glow_ = false;
  int order_ = 0;
};

}  // namespace engine
