#include "texture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "engine/draw/window.h"

namespace engine {

namespace {

// The card gets the lowest row first, and colours already multiplied by their opacity: only then do soft
// edges stay free of fringes when a picture is scaled.
std::vector<std::uint8_t> ForCard(const Bitmap& picture) {
  std::vector<std::uint8_t> result(picture.pixels.size());
  std::size_t row = std::size_t(picture.width) * 4;
  for (int y = 0; y < picture.height; ++y) {
    const std::uint8_t* from = &picture.pixels[y * row];
    std::uint8_t* to = &result[(picture.height - 1 - y) * row];
    for (std::size_t i = 0; i < row; i += 4) {
      unsigned alpha = from[i + 3];
      for (int part = 0; part < 3; ++part) to[i + part] = std::uint8_t((from[i + part] * alpha + 127) / 255);
      to[i + 3] = std::uint8_t(alpha);
    }
  }
  return result;
}

Bitmap FromCard(int width, int height, const std::vector<std::uint8_t>& pixels) {
  Bitmap result(width, height);
  std::size_t row = std::size_t(width) * 4;
  for (int y = 0; y < height; ++y) {
    const std::uint8_t* from = &pixels[(height - 1 - y) * row];
    std::uint8_t* to = &result.pixels[y * row];
    std::memcpy(to, from, row);
    for (std::size_t i = 0; i < row; i += 4) {
      unsigned alpha = from[i + 3];
      if (alpha == 255) continue;
      for (int part = 0; part < 3; ++part)
        to[i + part] = alpha ? std::uint8_t(std::min(255u, (from[i + part] * 255 + alpha / 2) / alpha)) : 0;
    }
  }
  return result;
}

}  // namespace

Texture::Texture(Bitmap pixels) : width_(pixels.width), height_(pixels.height), waiting_(std::move(pixels)) {}

Texture::~Texture() {
  if (!Window::IsOpen()) return;
  if (canvas_) glDeleteFramebuffers(1, &canvas_);
  if (stencil_) glDeleteRenderbuffers(1, &stencil_);
  if (name_) glDeleteTextures(1, &name_);
}

TexturePtr Texture::Target(int width, int height) {
  TexturePtr target(new Texture(std::max(width, 1), std::max(height, 1)));
  target->isTarget_ = true;
  target->keepsSmaller_ = false;
  return target;
}

unsigned Texture::Name() const {
  if (name_) return name_;
  Window::OpenHidden();
  glGenTextures(1, &name_);
  glBindTexture(GL_TEXTURE_2D, name_);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, keepsSmaller_ ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  const void* pixels = nullptr;
  std::vector<std::uint8_t> ready;
  if (!waiting_.pixels.empty()) pixels = (ready = ForCard(waiting_)).data();
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
  if (keepsSmaller_) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 2);  // at more, neighbours on an atlas would mix
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  waiting_ = {};
  return name_;
}

unsigned Texture::Canvas() const {
  if (canvas_) return canvas_;
  if (!isTarget_) throw std::logic_error("only a target can be drawn into");
  unsigned name = Name();
  glGenFramebuffers(1, &canvas_);
  glBindFramebuffer(GL_FRAMEBUFFER, canvas_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name, 0);
  glGenRenderbuffers(1, &stencil_);
  glBindRenderbuffer(GL_RENDERBUFFER, stencil_);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width_, height_);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil_);
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  return canvas_;
}

void Texture::Update(int left, int top, const Bitmap& part) {
  if (left < 0 || top < 0 || left + part.width > width_ || top + part.height > height_)
    throw std::out_of_range("the new part reaches out of the texture");
  if (part.pixels.empty()) return;
  keepsSmaller_ = false;
  if (name_) return Upload(left, top, part);
  if (waiting_.pixels.empty()) waiting_ = Bitmap(width_, height_);
  for (int y = 0; y < part.height; ++y)
    std::memcpy(waiting_.At(left, top + y), &part.pixels[std::size_t(y) * part.width * 4],
                std::size_t(part.width) * 4);
}

void Texture::Upload(int left, int top, const Bitmap& part) const {
  auto ready = ForCard(part);
  glBindTexture(GL_TEXTURE_2D, name_);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexSubImage2D(GL_TEXTURE_2D, 0, left, height_ - top - part.height, part.width, part.height, GL_RGBA,
                  GL_UNSIGNED_BYTE, ready.data());
}

Bitmap Texture::Read() const {
  glBindFramebuffer(GL_FRAMEBUFFER, Canvas());
  std::vector<std::uint8_t> pixels(std::size_t(width_) * height_ * 4);
  glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  return FromCard(width_, height_, pixels);
}

}  // namespace engine
