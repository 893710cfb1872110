// The letters of one font file, drawn once for each size and kept on shared textures.
#pragma once
#include <array>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/draw/texture.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace engine {

// A drawn glyph: where it lies on its page, and around the pen in pixels of its size.
struct GlyphImage {
  const Texture* page = nullptr;  // none for a blank
  Rect uv, area;
};

// The textures that all glyphs share, filled row by row.
class GlyphPages {
 public:
  static GlyphPages& The();
  GlyphImage Add(const Bitmap& glyph, Vec2 lowerLeft);
  void BeginFrame();                  // throws all pages away when they have become many
  int Turn() const { return turn_; }  // changes whenever the pages were thrown away

 private:
  static constexpr int side = 1024;
  static constexpr std::size_t most = 16;  // 16 MB
  std::vector<TexturePtr> pages_;
  int x_ = 0, y_ = 0, rowHeight_ = 0, turn_ = 0;
};

class FontFace {
 public:
  struct Glyph {
    std::uint32_t index = 0;  // 0: the file lacks the letter
    float advance = 0;        // for text of the size 1
  };

  // `family` chooses a face of a collection; without it the first one counts. Throws when the file is
  // damaged.
  FontFace(const std::string& file, const std::string& family);
  ~FontFace();
  FontFace(const FontFace&) = delete;

  Glyph Find(char32_t letter);
  // For text of so many pixels, grown all round by the outline.
  const GlyphImage& Draw(std::uint32_t glyph, int pixels, int outline);

 private:
  Glyph Look(char32_t letter) const;
  GlyphImage Render(std::uint32_t glyph, int pixels, int outline) const;

  std::shared_ptr<FT_LibraryRec_> library_;
  FT_FaceRec_* face_ = nullptr;
  std::array<Glyph, 128> common_;
  std::unordered_map<char32_t, Glyph> others_;
  std::unordered_map<std::uint64_t, GlyphImage> images_;
  int turn_ = 0;
};

}  // namespace engine
