#include "glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "mended_outline.h"

namespace engine {

namespace {

// Every face keeps it, so that it outlives the last one.
std::shared_ptr<FT_LibraryRec_> SharedLibrary() {
  static const std::shared_ptr<FT_LibraryRec_> library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw std::runtime_error("the font library does not start");
    return std::shared_ptr<FT_LibraryRec_>(made, FT_Done_FreeType);
  }();
  return library;
}

FT_Face OpenFace(FT_Library library, const std::string& file, const std::string& family) {
  FT_Face first = nullptr;
  if (FT_New_Face(library, file.c_str(), 0, &first)) throw std::runtime_error(file + " is no usable font");
  if (family.empty() || family == first->family_name) return first;
  for (long i = 1, n = first->num_faces; i < n; ++i) {
    FT_Face face = nullptr;
    if (FT_New_Face(library, file.c_str(), i, &face)) continue;
    if (family == face->family_name) {
      FT_Done_Face(first);
      return face;
    }
    FT_Done_Face(face);
  }
  return first;
}

// White pixels whose opacity is the glyph, with a blank rim against its neighbours on the page.
Bitmap WithRim(const FT_Bitmap& glyph) {
  Bitmap result(int(glyph.width) + 2, int(glyph.rows) + 2);
  std::ranges::fill(result.pixels, 255);
  for (int y = 0; y < result.height; ++y)
    for (int x = 0; x < result.width; ++x) {
      bool inside = x > 0 && y > 0 && x <= int(glyph.width) && y <= int(glyph.rows);
      result.At(x, y)[3] = inside ? glyph.buffer[(y - 1) * glyph.pitch + x - 1] : 0;
    }
  return result;
}

}  // namespace

// ---- pages ----
GlyphPages& GlyphPages::The() {
  static GlyphPages pages;
  return pages;
}

void GlyphPages::BeginFrame() {
  if (pages_.size() <= most) return;
  pages_.clear();
  ++turn_;
}

GlyphImage GlyphPages::Add(const Bitmap& glyph, Vec2 lowerLeft) {
  if (x_ + glyph.width > side) {
    x_ = 0;
    y_ += rowHeight_;
    rowHeight_ = 0;
  }
  if (pages_.empty() || y_ + glyph.height > side) {
    pages_.push_back(Texture::ForLetters(side, side));
    x_ = y_ = rowHeight_ = 0;
  }
  Texture& page = *pages_.back();
  page.Update(x_, y_, glyph);
  float unit = 1.f / side, width = float(glyph.width), height = float(glyph.height);
  GlyphImage image{&page,
                   {float(x_) * unit, 1 - (float(y_) + height) * unit, width * unit, height * unit},
                   {lowerLeft.x, lowerLeft.y, width, height}};
  x_ += glyph.width;
  rowHeight_ = std::max(rowHeight_, glyph.height);
  return image;
}

// ---- faces ----
FontFace::FontFace(const std::string& file, const std::string& family)
    : library_(SharedLibrary()), face_(OpenFace(library_.get(), file, family)) {
  for (char32_t letter = 0; letter < common_.size(); ++letter) common_[letter] = Look(letter);
}

FontFace::~FontFace() { FT_Done_Face(face_); }

FontFace::Glyph FontFace::Look(char32_t letter) const {
  Glyph glyph{FT_Get_Char_Index(face_, letter), 0};
  if (glyph.index && !FT_Load_Glyph(face_, glyph.index, FT_LOAD_NO_SCALE))
    glyph.advance = float(face_->glyph->metrics.horiAdvance) / float(face_->units_per_EM);
  return glyph;
}

FontFace::Glyph FontFace::Find(char32_t letter) {
  if (letter < common_.size()) return common_[letter];
  auto [at, isNew] = others_.try_emplace(letter);
  if (isNew) at->second = Look(letter);
  return at->second;
}

const GlyphImage& FontFace::Draw(std::uint32_t glyph, int pixels, int outline) {
  if (turn_ != GlyphPages::The().Turn()) {
    turn_ = GlyphPages::The().Turn();
    images_.clear();
  }
  std::uint64_t key = std::uint64_t(glyph) << 32 | std::uint64_t(pixels) << 16 | std::uint64_t(outline);
  auto [at, isNew] = images_.try_emplace(key);
  if (isNew) at->second = Render(glyph, pixels, outline);
  return at->second;
}

GlyphImage FontFace::Render(std::uint32_t glyph, int pixels, int outline) const {
  FT_Set_Pixel_Sizes(face_, 0, unsigned(pixels));
  FT_Glyph shape = nullptr;
  if (FT_Load_Glyph(face_, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
  MendOutline(face_, glyph);
  if (FT_Get_Glyph(face_->glyph, &shape)) return {};
  if (outline > 0) {
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(library_.get(), &stroker);
    FT_Stroker_Set(stroker, outline * 64, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&shape, stroker, false, true);
    FT_Stroker_Done(stroker);
  }
  GlyphImage image;
  if (!FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true)) {
    auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
    if (drawn->bitmap.width > 0)
      image = GlyphPages::The().Add(
          WithRim(drawn->bitmap), {float(drawn->left - 1), float(drawn->top - int(drawn->bitmap.rows) - 1)});
  }
  FT_Done_Glyph(shape);
  return image;
}

}  // namespace engine
