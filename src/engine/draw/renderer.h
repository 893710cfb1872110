// Draws textured quads with OpenGL ES 3.0, as many as possible in one call. A call has one texture: with
// several of them, some drivers would compile its program anew for each kind of neighbours, in the middle of
// a song.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/draw/material.h"
#include "engine/draw/program.h"
#include "engine/draw/texture.h"
#include "engine/objects/shapes.h"

namespace engine {

// What quads must have in common to share a draw call.
struct DrawState {
  const Material* material = nullptr;
  MaskMode mask = MaskMode::none;
  bool clipped = false;
  Rect clip;  // as the camera sees it: from -1 to 1

  bool operator==(const DrawState& o) const {
    return material == o.material && mask == o.mask && clipped == o.clipped &&
           (!clipped || (clip.x == o.clip.x && clip.y == o.clip.y && clip.width == o.clip.width &&
                         clip.height == o.clip.height));
  }
};

class Renderer {
 public:
  static Renderer& The();  // opens a hidden window if there is none

  // Corners are what the camera sees, from -1 to 1: x and y multiplied by the distance, and the distance.
  // They run lower left, lower right, upper right, upper left. `whole` is the picture that the quad is a part
  // of.
  void Quad(int order, const DrawState& state, const Texture* texture, const Vec3 corners[4],
            const Vec2 uv[4], const Rect& whole, const Color& color, bool glow);
  static bool IsOutside(const Vec3 corners[4]);  // the picture shows nothing of it
  void Clear(Texture& target, const Color& color);
  Texture& TheWindow();          // to be drawn into like a texture; nothing can be read from it
  void Render(Texture& target);  // sorts, draws and forgets the quads
  std::size_t Looks() const;     // the same number for the same quads
  void Forget();                 // without drawing them
  void Filter(const Texture& from, const Material& by, Texture& to);  // draws all of it, changed, over `to`
  void Copy(const Texture& from, Texture& to);                        // as large as `to` is
  // With an edge, such as {-1, 0} for the left one, only what stands there, drawn out into a violet night.
  void Show(const Texture& picture, const Rect& inWindow, Vec2 edge = {});

  struct Figures {
    int quads = 0, calls = 0;
  };
  Figures drawn;  // since somebody last set it to {}

 private:
  struct Vertex {
    float x, y, distance, u, v;
    std::uint32_t color;
    std::uint16_t whole[4];  // left, bottom, right, top
    std::uint8_t plain[4];   // the first one is 1 for a colour without a texture
  };
  using Corners = std::array<Vertex, 4>;
  struct Item {
    int order;
    float distance;
    std::uint32_t index, state;
    const Texture* texture;
    bool operator<(const Item& o) const;
  };
  struct Call {
    std::uint32_t state, first, count = 0;
    const Texture* texture = nullptr;
  };

  Renderer();
  void Open(const Texture& target);
  void MakeIndices(std::size_t quads);
  bool Join(Call& call, const Item& item) const;
  void JoinCalls();
  void Perform(const Call& call, const Texture& target);
  void UseMask(MaskMode mode);
  void UseClip(const DrawState& state, const Texture& target);
  void UseProgram(const Material* material, float cutoff, const Texture* drawing);
  static bool Compile(const Shader& shader);
  void DrawWhole(const Texture& texture, const Material* material, Vec2 edge = {});

  std::vector<DrawState> states_;
  std::vector<Item> items_;
  std::vector<Corners> quads_, sorted_;
  std::vector<Call> calls_;
  Program plain_;
  TexturePtr window_;  // stands for it
  unsigned vertexArray_ = 0, vertices_ = 0, indices_ = 0;
  std::size_t indexed_ = 0;
};

}  // namespace engine
