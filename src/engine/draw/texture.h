// Pixels that the graphics card draws from. They wait in memory until first drawn, so loading needs no
// window.
#pragma once
#include <chrono>
#include <deque>
#include <memory>

#include "engine/media/bitmap.h"
#include "engine/objects/room.h"
#include "engine/objects/shapes.h"

namespace engine {

class Texture;
using TexturePtr = std::shared_ptr<Texture>;

class Texture {
 public:
  explicit Texture(Bitmap pixels, Room room = {});
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  static TexturePtr Target(int width, int height);      // to draw into; transparent at first
  static TexturePtr ForLetters(int width, int height);  // white: the card keeps nothing but the opacity

  // Its pixels for each one of the game's screen. The card gets no more of them than a display can show.
  float density = 1;

  int Width() const { return width_; }
  int Height() const { return height_; }
  void Update(int left, int top, const Bitmap& part);  // a part of the picture, in its own rows and columns
  Bitmap Read() const;                                 // what was drawn into a target
  std::size_t Memory() const;                          // here or on the card
  static inline std::size_t deleted = 0;               // so much of it, since somebody last asked

  // Otherwise the first picture that needs it waits for both.
  void MakeSizes() const;  // on any thread
  // To the graphics card, on the main thread: as much as can be done until then. True once all is there.
  bool HandOver(std::chrono::steady_clock::time_point until) const;

 private:
  friend class Renderer;
  Texture(int width, int height) : width_(width), height_(height) {}
  unsigned Name() const;    // OpenGL's; hands over the waiting pixels
  void Make() const;        // there, with nothing on it
  unsigned Canvas() const;  // the framebuffer of a target
  int Levels() const;       // how many sizes the card keeps
  void Upload(int left, int top, Bitmap part) const;
  void MakeForLetters() const;
  void UploadOpacity(int left, int low, const Bitmap& part) const;

  int width_, height_;
  Room room_;  // for its pixels, here or on the card
  bool isTarget_ = false, isForLetters_ = false;
  bool keepsSmaller_ = true;       // smaller copies, for drawing it small; a picture that changes has none
  mutable bool isHalved_ = false;  // on the card
  mutable Bitmap waiting_;
  mutable std::deque<Bitmap> sizes_;  // the same, as the card takes it: the smallest first
  mutable int rowsThere_ = 0;         // of the first one, which it does not have whole
  mutable unsigned name_ = 0, canvas_ = 0, stencil_ = 0;
};

}  // namespace engine
