/*
 * Gathers quads, then sorts and draws them, with neighbours sharing calls where they can. Quad
 * stores corners, a sorting item and the state; Render sorts the items, joins them into calls,
 * uploads the corners in drawing order, performs the calls and forgets everything. Filter, Copy
 * and Show instead draw one texture at once through DrawWhole. Both ways refill the same buffers
 * and count on the vertex array staying bound, blending being on and the colour mask being open
 * between them.
 */
#include "renderer.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <stdexcept>

#include "engine/draw/window.h"
#include "engine/objects/log.h"

namespace engine {

namespace {

// Colours are multiplied by their opacity: red at opacity 0.5 gives the bytes 128, 0, 0, 128. A
// glow has 0 as its last byte, so blending keeps all that lies behind and adds the light to it.
std::uint32_t ForCard(const Color& color, bool glow) {
  auto byte = [](float part) { return std::uint32_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
  float a = std::clamp(color.a, 0.f, 1.f);
  return byte(color.r * a) | byte(color.g * a) << 8 | byte(color.b * a) << 16 | (glow ? 0 : byte(a) << 24);
}

// 0 and 1 become 0 and 65535, which reach the shader as exactly 0 and 1. Sample needs this when it
// compares the picture with (0, 0, 1, 1).
std::uint16_t Share(float part) { return std::uint16_t(std::clamp(part, 0.f, 1.f) * 65535 + 0.5f); }

}  // namespace

Renderer& Renderer::The() {
  // The constructor calls OpenGL, so there must be a context before it runs.
  Window::OpenHidden();
  static Renderer renderer;
  return renderer;
}

Renderer::Renderer() {
  glGenVertexArrays(1, &vertexArray_);
  // The vertex array records the attributes and the index buffer. The vertex buffer stays bound as
  // well, since later uploads go to whatever is bound.
  glBindVertexArray(vertexArray_);
  glGenBuffers(1, &vertices_);
  glGenBuffers(1, &indices_);
  glBindBuffer(GL_ARRAY_BUFFER, vertices_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
  auto attribute = [](int place, int size, unsigned type, bool share, std::size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, size, type, share, sizeof(Vertex), reinterpret_cast<const void*>(offset));
  };
  attribute(0, 3, GL_FLOAT, false, offsetof(Vertex, x));
  attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, u));
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
  attribute(3, 4, GL_UNSIGNED_SHORT, true, offsetof(Vertex, whole));
  attribute(4, 1, GL_UNSIGNED_BYTE, false, offsetof(Vertex, plain));
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);  // for colours multiplied by their opacity
  glEnable(GL_BLEND);
}

bool Renderer::IsOutside(const Vec3 corners[4]) {
  // All four corners must lie beyond the same edge, so a quad larger than the picture is kept
  // though none of its corners is inside. Comparing with the distance saves dividing by it: at
  // distance 10, x = 12 is beyond the right edge.
  const auto all = [corners](auto outside) { return std::all_of(corners, corners + 4, outside); };
  return all([](const Vec3& c) { return c.x < -c.z; }) || all([](const Vec3& c) { return c.x > c.z; }) ||
         all([](const Vec3& c) { return c.y < -c.z; }) || all([](const Vec3& c) { return c.y > c.z; });
}

void Renderer::Quad(int order, const DrawState& state, const Texture* texture, const Vec3 corners[4],
                    const Vec2 uv[4], const Rect& whole, const Color& color, bool glow) {
  if (IsOutside(corners)) return;
  const std::uint32_t seen = ForCard(color, glow);
  if (seen == 0) return;  // clear as glass
  // A state that returns after another one gets a second entry. Join compares the states
  // themselves, not their places, so such quads can still share a call.
  if (states_.empty() || !(states_.back() == state)) states_.push_back(state);
  if (state.mask == MaskMode::write) order = INT32_MIN;  // all masks stand before anything looks at them
  // The sum sorts just as the average would.
  float distance = corners[0].z + corners[1].z + corners[2].z + corners[3].z;
  // The item is made before its quad is added, so quads_.size() is the place that the quad will
  // get.
  items_.push_back(
      {order, distance, std::uint32_t(quads_.size()), std::uint32_t(states_.size() - 1), texture});

  // Looks hashes the raw bytes, so the spare ones in plain must be zero too.
  Vertex vertex{};
  vertex.color = seen;
  vertex.plain[0] = !texture;
  vertex.whole[0] = Share(whole.x);
  vertex.whole[1] = Share(whole.y);
  vertex.whole[2] = Share(whole.Right());
  vertex.whole[3] = Share(whole.Top());
  Corners& quad = quads_.emplace_back();
  for (std::size_t i = 0; i < quad.size(); ++i) {
    vertex.x = corners[i].x;
    vertex.y = corners[i].y;
    vertex.distance = corners[i].z;
    vertex.u = uv[i].x;
    vertex.v = uv[i].y;
    quad[i] = vertex;
  }
}

// Lowest order first, then the farthest, then as they came.
bool Renderer::Item::operator<(const Item& o) const {
  if (order != o.order) return order < o.order;
  if (distance != o.distance) return distance > o.distance;
  // std::sort may swap equals; the index leaves no two items equal.
  return index < o.index;
}

Texture& Renderer::TheWindow() {
  const Vec2 size = Window::Pixels();
  const int width = int(size.x), height = int(size.y);
  // Open knows this texture by its address and binds the window itself instead. A new size
  // replaces it, so ask for it again rather than keep the reference.
  if (!window_ || window_->Width() != width || window_->Height() != height)
    window_ = Texture::Target(width, height);
  return *window_;
}

void Renderer::Open(const Texture& target) {
  glBindFramebuffer(GL_FRAMEBUFFER, &target == window_.get() ? 0 : target.Canvas());
}

void Renderer::Clear(Texture& target, const Color& color) {
  Open(target);
  // glClear keeps to the scissor box, and a clip left on would spare the rest.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::Render(Texture& target) {
  if (!std::is_sorted(items_.begin(), items_.end())) std::sort(items_.begin(), items_.end());
  JoinCalls();
  if (!items_.empty()) {
    Open(target);
    glViewport(0, 0, target.Width(), target.Height());
    glDisable(GL_SCISSOR_TEST);
    if (std::ranges::any_of(states_, [](auto& state) { return state.mask != MaskMode::none; }))
      glClear(GL_STENCIL_BUFFER_BIT);
    MakeIndices(items_.size());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(sorted_.size() * sizeof(Corners)), sorted_.data(),
                 GL_STREAM_DRAW);
    for (auto& call : calls_) Perform(call, target);
    // Opens the colour mask again, which glClear obeys and DrawWhole does not set.
    UseMask(MaskMode::none);
    glDisable(GL_SCISSOR_TEST);
  }
  drawn.quads += int(items_.size());
  drawn.calls += int(calls_.size());
  Forget();
}

std::size_t Renderer::Looks() const {
  // Ask after the last Quad and before Render, which empties these lists. The factor 31 makes the
  // sequence of the items count.
  const std::string_view corners(reinterpret_cast<const char*>(quads_.data()),
                                 quads_.size() * sizeof(Corners));
  std::size_t all = std::hash<std::string_view>()(corners);
  for (auto& item : items_) all = all * 31 + std::hash<const void*>()(item.texture) + std::size_t(item.order);
  return all;
}

void Renderer::Forget() {
  states_.clear();
  items_.clear();
  quads_.clear();
}

bool Renderer::Join(Call& call, const Item& item) const {
  if (!(states_[call.state] == states_[item.state])) return false;
  // A call of plain quads takes on the first texture that comes along. Plain, A, plain, A in one
  // state make a single call; B then begins another.
  if (call.texture && item.texture && call.texture != item.texture) return false;
  if (item.texture) call.texture = item.texture;
  return true;
}

// Neighbours in the drawing order share a call while they can.
void Renderer::JoinCalls() {
  calls_.clear();
  sorted_.clear();
  for (auto& item : items_) {
    // A new call starts with count 0 at the end of sorted_; the lines below add its first quad.
    // Each call is thus one unbroken run.
    if (calls_.empty() || !Join(calls_.back(), item))
      calls_.push_back({item.state, std::uint32_t(sorted_.size()), 0, item.texture});
    ++calls_.back().count;
    sorted_.push_back(quads_[item.index]);
  }
}

void Renderer::MakeIndices(std::size_t quads) {
  if (quads <= indexed_) return;
  // The pattern is the same for every frame, so the buffer only grows, with room to spare: 5000
  // quads make it hold 10000. Quad 1 gets 4, 5, 6 and 4, 6, 7, two triangles that share a
  // diagonal.
  indexed_ = std::max<std::size_t>(quads * 2, 4096);
  std::vector<std::uint32_t> indices;
  indices.reserve(indexed_ * 6);
  for (std::uint32_t quad = 0; quad < indexed_; ++quad)
    for (std::uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(quad * 4 + corner);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
}

void Renderer::Perform(const Call& call, const Texture& target) {
  const DrawState& state = states_[call.state];
  if (call.texture) glBindTexture(GL_TEXTURE_2D, call.texture->Name());
  // Discarded pixels write no stencil, so the cutoff of 0.5 gives a mask the shape of its picture
  // rather than of its quad.
  UseProgram(state.material, state.mask == MaskMode::write ? 0.5f : 0, call.texture);
  UseMask(state.mask);
  UseClip(state, target);
  // The offset is in bytes: 6 indices of 4 bytes make 24 for each quad, so a call that begins at
  // quad 10 starts at 240.
  glDrawElements(GL_TRIANGLES, GLsizei(call.count * 6), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(std::size_t(call.first) * 24));
}

void Renderer::UseMask(MaskMode mode) {
  bool writes = mode == MaskMode::write;
  glColorMask(!writes, !writes, !writes, !writes);
  if (mode == MaskMode::none) return glDisable(GL_STENCIL_TEST);
  glEnable(GL_STENCIL_TEST);
  // Writing puts 1 where a mask is drawn, over the 0 from the clearing in Render. Inside then
  // passes at 1, outside at 0.
  glStencilFunc(writes ? GL_ALWAYS : GL_EQUAL, mode == MaskMode::outside ? 0 : 1, 1);
  glStencilOp(GL_KEEP, GL_KEEP, writes ? GL_REPLACE : GL_KEEP);
}

void Renderer::UseClip(const DrawState& state, const Texture& target) {
  if (!state.clipped) return glDisable(GL_SCISSOR_TEST);
  // The clip runs from -1 to 1: in a target 800 wide, -0.5 to 0.5 becomes 200 to 600. Edges are
  // rounded, not widths, so clips that share an edge meet exactly. glScissor refuses negative
  // sizes, hence the limit at 0.
  auto pixel = [](float part, int pixels) { return int(std::lround((part + 1) / 2 * float(pixels))); };
  int left = pixel(state.clip.x, target.Width()), right = pixel(state.clip.Right(), target.Width());
  int bottom = pixel(state.clip.y, target.Height()), top = pixel(state.clip.Top(), target.Height());
  glEnable(GL_SCISSOR_TEST);
  glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
}

void Renderer::UseProgram(const Material* material, float cutoff, const Texture* drawing) {
  if (!material || !Compile(*material->shader_)) return plain_.Use(cutoff);
  material->shader_->program_->Use(cutoff, material->values_, drawing);
}

// A shader with a fault is reported once; what it should colour is drawn plainly.
bool Renderer::Compile(const Shader& shader) {
  // A faulty shader is remembered, so it is not compiled again at each call.
  if (shader.program_ || shader.isFaulty_) return !shader.isFaulty_;
  try {
    shader.program_ = std::make_shared<Program>(shader);
  } catch (const std::exception& error) {
    LogError(std::string("a shader is left out: ") + error.what());
    shader.isFaulty_ = true;
  }
  return !shader.isFaulty_;
}

// One texture, or an edge of it, over all that is drawn into.
void Renderer::DrawWhole(const Texture& texture, const Material* material, Vec2 edge) {
  const bool isWhole = edge.x == 0 && edge.y == 0;
  const Color dusk{0.55f, 0.4f, 0.9f}, night{0.17f, 0.12f, 0.34f};  // whatever colour ran out there
  const std::uint32_t light = ForCard(isWhole ? Color{} : dusk, false), dark = ForCard(night, false);
  Vertex corners[4]{};
  for (int i = 0; i < 4; ++i) {
    const float x = i == 1 || i == 2 ? 1.f : -1.f, y = i >= 2 ? 1.f : -1.f;
    // With an edge of 1 across, u is 1 at all four corners, so the last column of the texture is
    // stretched over the whole width. The corners on the outer side are dark, and the colour fades
    // towards them.
    const float u = edge.x != 0 ? edge.x : x, v = edge.y != 0 ? edge.y : y;
    const bool outside = edge.x == x || edge.y == y;
    corners[i] = {x,           y, 1, (u + 1) / 2, (v + 1) / 2, outside ? dark : light, {0, 0, 65535, 65535},
                  {0, 0, 0, 0}};
  }
  MakeIndices(1);
  glBufferData(GL_ARRAY_BUFFER, sizeof corners, corners, GL_STREAM_DRAW);
  glBindTexture(GL_TEXTURE_2D, texture.Name());
  UseProgram(material, 0, &texture);
  glDisable(GL_SCISSOR_TEST);
  glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr);
}

void Renderer::Filter(const Texture& from, const Material& by, Texture& to) {
  // Blending stays on, so the result goes over what the target holds. The two textures must
  // differ, as OpenGL does not define reading from what is being drawn into.
  Open(to);
  glViewport(0, 0, to.Width(), to.Height());
  DrawWhole(from, &by);
}

void Renderer::Copy(const Texture& from, Texture& to) {
  Open(to);
  glViewport(0, 0, to.Width(), to.Height());
  // Without blending, clear parts replace what was there as well. Render counts on it being on
  // again afterwards.
  glDisable(GL_BLEND);
  DrawWhole(from, nullptr);
  glEnable(GL_BLEND);
}

void Renderer::Show(const Texture& picture, const Rect& inWindow, Vec2 edge) {
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  // The quad fills just the viewport, so the window around it stays as it was.
  glViewport(int(inWindow.x), int(inWindow.y), int(inWindow.width), int(inWindow.height));
  glDisable(GL_BLEND);
  DrawWhole(picture, nullptr, edge);
  glEnable(GL_BLEND);
}

}  // namespace engine
