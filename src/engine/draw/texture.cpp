/*
 * Holds a picture in memory until the graphics card needs it, then moves it there. MakeSizes turns
 * the waiting pixels into the card's form and adds smaller copies; HandOver creates the texture
 * and sends the copies in strips, resuming where an earlier call ran out of time. Name drives that
 * to its end, so drawing gets the whole picture. Targets and letter pages start without pixels,
 * and Update changes a part wherever the picture then is. Nothing here locks, so calls on one
 * texture must not overlap between threads.
 */
#include "texture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <bit>
#include <cstring>
#include <stdexcept>
#include <utility>

#include "engine/assets/memory.h"
#include "engine/draw/window.h"

namespace engine {

namespace {

// The card has the lowest row first.
void TurnOver(Bitmap& picture) {
  // With an odd height the middle row stays: of 5 rows, 0 and 1 change places with 4 and 3.
  for (int y = 0; y < picture.height / 2; ++y)
    std::swap_ranges(picture.At(0, y), picture.At(0, y) + std::size_t(picture.width) * 4,
                     picture.At(0, picture.height - 1 - y));
}

// Colours are multiplied by their opacity: only then do soft edges stay free of fringes when a picture is
// scaled.
void MakeForCard(Bitmap& picture) {
  TurnOver(picture);
  std::uint8_t* pixel = picture.pixels.data();
  for (std::size_t left = picture.pixels.size() / 4; left > 0; --left, pixel += 4)
    for (int part = 0; part < 3; ++part) {
      // Colour 200 at opacity 128 gives 25728, and then 100; at opacity 255 it stays 200.
      unsigned product = pixel[part] * unsigned(pixel[3]) + 128;
      pixel[part] = std::uint8_t((product + (product >> 8)) >> 8);  // divided by 255 and rounded
    }
}

void MakeFromCard(Bitmap& picture) {
  TurnOver(picture);
  std::uint8_t* pixel = picture.pixels.data();
  for (std::size_t left = picture.pixels.size() / 4; left > 0; --left, pixel += 4) {
    unsigned alpha = pixel[3];
    if (alpha == 255) continue;
    // Rounding loses a little: 100 at opacity 128 comes back as 199, not 200. The limit catches
    // colours brighter than their opacity, and zero opacity must not divide.
    for (int part = 0; part < 3; ++part)
      pixel[part] = alpha ? std::uint8_t(std::min(255u, (pixel[part] * 255 + alpha / 2) / alpha)) : 0;
  }
}

// Each pixel is the mean of four.
Bitmap Half(const Bitmap& picture) {
  Bitmap half(std::max(picture.width / 2, 1), std::max(picture.height / 2, 1));
  // With a width or height of 1 the step is zero, so the same pixel is read twice instead of one
  // beyond the picture. An odd last row or column is left out: width 5 becomes 2.
  std::size_t right = picture.width > 1 ? 4 : 0,
              down = picture.height > 1 ? std::size_t(picture.width) * 4 : 0;
  for (int y = 0; y < half.height; ++y) {
    std::uint8_t* to = half.At(0, y);
    const std::uint8_t* from = picture.At(0, y * 2);
    for (int x = 0; x < half.width; ++x, from += 2 * right, to += 4)
      for (std::size_t part = 0; part < 4; ++part)
        to[part] = std::uint8_t(
            (from[part] + from[part + right] + from[part + down] + from[part + right + down] + 2) / 4);
  }
  return half;
}

}  // namespace

// What is as long as the screen fills it, and is never drawn small.
static constexpr int screenLength = 1920;
// From so many of its pixels on for one that is seen, the card takes the next smaller copy.
static constexpr float sharpest = 1.4142f;

// The size is read before the pixels are moved away, because members are initialised in the order
// of their declaration.
Texture::Texture(Bitmap pixels, Room room)
    : width_(pixels.width),
      height_(pixels.height),
      room_(std::move(room)),
      keepsSmaller_(std::max(width_, height_) < screenLength),
      waiting_(std::move(pixels)) {}

Texture::~Texture() {
  // Without a context there is nothing left to delete, and OpenGL must not be called.
  if (!Window::IsOpen()) return;
  if (canvas_) glDeleteFramebuffers(1, &canvas_);
  if (stencil_) glDeleteRenderbuffers(1, &stencil_);
  if (!name_) return;
  deleted += Memory();
  glDeleteTextures(1, &name_);
}

TexturePtr Texture::Target(int width, int height) {
  TexturePtr target(new Texture(std::max(width, 1), std::max(height, 1)));
  target->isTarget_ = true;
  target->keepsSmaller_ = false;
  return target;
}

TexturePtr Texture::ForLetters(int width, int height) {
  TexturePtr page(new Texture(width, height));
  page->isForLetters_ = true;
  page->keepsSmaller_ = false;
  return page;
}

unsigned Texture::Name() const {
  // A texture that is only partly handed over has a name already, so the remaining sizes are
  // checked as well.
  if (!name_ || !sizes_.empty()) HandOver(std::chrono::steady_clock::time_point::max());
  return name_;
}

void Texture::Make() const {
  Window::OpenHidden();
  glGenTextures(1, &name_);
  glBindTexture(GL_TEXTURE_2D, name_);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, keepsSmaller_ ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  if (isForLetters_) return MakeForLetters();
  // If the finest display is 1, a density of 2 drops the largest copy. The storage made below is
  // fixed in size, so a density set later changes nothing.
  isHalved_ = Levels() > 1 && density > 1 && density >= sharpest * Window::FinestDisplay();
  glTexStorage2D(GL_TEXTURE_2D, Levels() - isHalved_, GL_RGBA8, std::max(width_ >> int(isHalved_), 1),
                 std::max(height_ >> int(isHalved_), 1));
}

void Texture::MakeForLetters() const {
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, width_, height_);
  // All four channels read the single stored one, which gives white already multiplied by its
  // opacity.
  for (unsigned part :
       {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
    glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
  UploadOpacity(0, 0, Bitmap(width_, height_));
}

bool Texture::HandOver(std::chrono::steady_clock::time_point until) const {
  if (name_ && waiting_.pixels.empty() && sizes_.empty()) return true;
  // Time is checked only here and between strips; making the texture and its sizes is never
  // interrupted.
  if (std::chrono::steady_clock::now() >= until) return false;
  if (!name_) Make();
  MakeSizes();
  // The largest copy is last. Once it is gone the count no longer matches, so a resumed call does
  // not drop another.
  if (isHalved_ && int(sizes_.size()) == Levels()) {
    GiveBack(std::move(sizes_.back().pixels));
    sizes_.pop_back();
  }
  glBindTexture(GL_TEXTURE_2D, name_);
  for (; !sizes_.empty(); sizes_.pop_front(), rowsThere_ = 0) {
    Bitmap& picture = sizes_.front();
    // Of three copies the smallest goes to level 2 and the last to level 0. A strip holds up to a
    // megabyte: 256 rows at a width of 1024, but at least one row.
    const int level = int(sizes_.size()) - 1, atOnce = std::max((1 << 20) / (picture.width * 4), 1);
    for (int rows; rowsThere_ < picture.height; rowsThere_ += rows) {
      if (std::chrono::steady_clock::now() >= until) return false;
      rows = std::min(atOnce, picture.height - rowsThere_);
      glTexSubImage2D(GL_TEXTURE_2D, level, 0, rowsThere_, picture.width, rows, GL_RGBA, GL_UNSIGNED_BYTE,
                      picture.At(0, rowsThere_));
    }
    GiveBack(std::move(picture.pixels));
  }
  return true;
}

void Texture::MakeSizes() const {
  if (waiting_.pixels.empty()) return;
  // This comes before halving, so that the colour of transparent pixels does not bleed into the
  // means.
  MakeForCard(waiting_);
  sizes_.push_front(std::exchange(waiting_, {}));
  while (int(sizes_.size()) < Levels()) sizes_.push_front(Half(sizes_.front()));
}

int Texture::Levels() const {
  // The number of halvings down to a single pixel, plus one: a longer side of 2 allows only two
  // sizes.
  int most = std::bit_width(unsigned(std::max(width_, height_)));
  return keepsSmaller_ ? std::min(most, 3) : 1;  // with more of them, neighbours on an atlas would mix
}

std::size_t Texture::Memory() const {
  std::size_t pixels = 0;
  // For 100 by 50 with three sizes this is 5000 + 1250 + 300 pixels; halved, the first is not
  // counted.
  for (int level = isHalved_; level < Levels(); ++level)
    pixels += std::size_t(std::max(width_ >> level, 1)) * std::size_t(std::max(height_ >> level, 1));
  return isForLetters_ ? pixels : pixels * 4;
}

unsigned Texture::Canvas() const {
  if (canvas_) return canvas_;
  if (!isTarget_) throw std::logic_error("only a target can be drawn into");
  // This may create the window and its context, so it must precede the calls below.
  unsigned name = Name();
  glGenFramebuffers(1, &canvas_);
  glBindFramebuffer(GL_FRAMEBUFFER, canvas_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name, 0);
  glGenRenderbuffers(1, &stencil_);
  glBindRenderbuffer(GL_RENDERBUFFER, stencil_);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width_, height_);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil_);
  // Clearing respects the scissor, which would leave parts of the new canvas undefined.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  return canvas_;
}

void Texture::Update(int left, int top, const Bitmap& part) {
  if (left < 0 || top < 0 || left + part.width > width_ || top + part.height > height_)
    throw std::out_of_range("the new part reaches out of the texture");
  if (part.pixels.empty()) return;
  // Sizes already made must arrive first: they were counted with the smaller copies, and later
  // strips would overwrite the new part. Letter pages go to the card at once, since HandOver sends
  // four channels.
  if (!sizes_.empty() || isForLetters_) (void)Name();
  keepsSmaller_ = false;
  if (name_) return Upload(left, top, part);
  if (waiting_.pixels.empty()) waiting_ = Bitmap(width_, height_);
  // Copied unconverted, because MakeSizes later converts the whole picture once.
  for (int y = 0; y < part.height; ++y)
    std::memcpy(waiting_.At(left, top + y), &part.pixels[std::size_t(y) * part.width * 4],
                std::size_t(part.width) * 4);
}

void Texture::Upload(int left, int top, Bitmap part) const {
  // The part is taken by value because this rewrites it.
  MakeForCard(part);
  glBindTexture(GL_TEXTURE_2D, name_);
  if (isForLetters_) return UploadOpacity(left, height_ - top - part.height, part);
  // The smaller copies do not get the change, so the card must stop using them.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  // Rows count from below here: 20 rows at top 10 in a height of 100 start at 70.
  glTexSubImage2D(GL_TEXTURE_2D, 0, left, height_ - top - part.height, part.width, part.height, GL_RGBA,
                  GL_UNSIGNED_BYTE, part.pixels.data());
}

// Expects rows in the card's order, with `low` counted from the bottom; only the fourth byte of
// each pixel is sent.
void Texture::UploadOpacity(int left, int low, const Bitmap& part) const {
  std::vector<std::uint8_t> opacity(part.pixels.size() / 4);
  for (std::size_t i = 0; i < opacity.size(); ++i) opacity[i] = part.pixels[i * 4 + 3];
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);  // rows of any length; those of pictures fit this, too
  glTexSubImage2D(GL_TEXTURE_2D, 0, left, low, part.width, part.height, GL_RED, GL_UNSIGNED_BYTE,
                  opacity.data());
}

Bitmap Texture::Read() const {
  // Canvas binds only when it creates the framebuffer, so it is bound here each time. For anything
  // but a target it throws.
  glBindFramebuffer(GL_FRAMEBUFFER, Canvas());
  Bitmap picture(width_, height_);
  glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  MakeFromCard(picture);
  return picture;
}

}  // namespace engine
