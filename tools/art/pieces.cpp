#include "pieces.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <utility>

namespace art {
namespace {

constexpr int tile = 78;      // with its rim and the gap to the next a multiple of 8
constexpr int reach = 4;      // pixels around a piece that count when it is drawn small
constexpr int visible = 3;    // of 255: nobody sees a smaller difference
constexpr int gain = 100000;  // so many pixels less must be kept before a part is worth tiling

using Pixel = std::array<int, 4>;

// The picture goes on beyond its edges as it ends there.
Pixel At(const Surface& picture, int x, int y) {
  std::uint32_t pixel =
      picture.Row(std::clamp(y, 0, picture.Height() - 1))[std::clamp(x, 0, picture.Width() - 1)];
  return {int(pixel & 255), int(pixel >> 8 & 255), int(pixel >> 16 & 255), int(pixel >> 24)};
}

int Rounded(int length, int step) { return (length + step - 1) / step; }

Piece Take(const Surface& picture, const Box& area, int shrink, int rim) {
  Piece piece{area, shrink, rim, {}};
  piece.picture =
      Surface(Rounded(area.width, shrink) + 2 * piece.rim, Rounded(area.height, shrink) + 2 * piece.rim);
  const int count = shrink * shrink;
  for (int y = 0; y < piece.picture.Height(); ++y)
    for (int x = 0; x < piece.picture.Width(); ++x) {
      Pixel sum{};
      for (int i = 0; i < count; ++i) {
        Pixel pixel = At(picture, area.x + (x - piece.rim) * shrink + i % shrink,
                         area.y + (y - piece.rim) * shrink + i / shrink);
        for (std::size_t part = 0; part < 4; ++part) sum[part] += pixel[part];
      }
      std::uint32_t mean = 0;
      for (std::size_t part = 0; part < 4; ++part)
        mean |= std::uint32_t((sum[part] + count / 2) / count) << 8 * part;
      piece.picture.Row(y)[x] = mean;
    }
  cairo_surface_mark_dirty(piece.picture.Get());
  return piece;
}

// Whether the piece, enlarged the way graphics cards do it, looks like the picture that it was taken from.
bool LooksTheSame(const Piece& piece, const Surface& picture) {
  auto place = [&](int pixel) {  // the kept pixel before it, and how far it is on the way to the next
    double at = (pixel + .5) / piece.shrink - .5 + piece.rim;
    return std::pair(int(at), at - int(at));
  };
  for (int y = 0; y < piece.area.height; ++y)
    for (int x = 0; x < piece.area.width; ++x) {
      auto [left, right] = place(x);
      auto [top, bottom] = place(y);
      Pixel a = At(piece.picture, left, top), b = At(piece.picture, left + 1, top);
      Pixel c = At(piece.picture, left, top + 1), d = At(piece.picture, left + 1, top + 1);
      Pixel wanted = At(picture, piece.area.x + x, piece.area.y + y);
      for (std::size_t i = 0; i < 4; ++i) {
        double upper = a[i] + (b[i] - a[i]) * right, lower = c[i] + (d[i] - c[i]) * right;
        if (std::abs(upper + (lower - upper) * bottom - wanted[i]) >= visible) return false;
      }
    }
  return true;
}

// Smaller than its area, if nobody sees it.
std::optional<Piece> Shrunk(const Surface& picture, const Box& area) {
  for (int shrink : {4, 2})
    if (Piece piece = Take(picture, area, shrink, reach / shrink); LooksTheSame(piece, picture)) return piece;
  return {};
}

bool IsClear(const Surface& picture, const Box& area) {
  for (int y = area.y; y < area.y + area.height; ++y)
    for (int x = area.x; x < area.x + area.width; ++x)
      if (picture.Row(y)[x] != 0) return false;
  return true;
}

std::vector<Piece> Tiles(const Surface& picture) {
  std::vector<Piece> tiles;
  for (int y = 0; y < picture.Height(); y += tile)
    for (int x = 0; x < picture.Width(); x += tile) {
      Box area{x, y, std::min(tile, picture.Width() - x), std::min(tile, picture.Height() - y)};
      if (IsClear(picture, area)) continue;
      std::optional<Piece> shrunk = Shrunk(picture, area);
      tiles.push_back(shrunk ? std::move(*shrunk) : Take(picture, area, 1, reach));
    }
  return tiles;
}

int Room(const std::vector<Piece>& pieces) {
  int room = 0;
  for (const Piece& piece : pieces) room += piece.picture.Width() * piece.picture.Height();
  return room;
}

}  // namespace

Piece Whole(const Surface& picture) {
  cairo_surface_flush(picture.Get());
  return Take(picture, {0, 0, picture.Width(), picture.Height()}, 1, 0);
}

std::vector<Piece> Pieces(const Part& part, bool mayTile) {
  const Surface& picture = part.picture;
  std::vector<Piece> whole;
  whole.push_back(Whole(picture));
  if (std::optional<Piece> shrunk = Shrunk(picture, whole[0].area)) {
    whole[0] = std::move(*shrunk);
  } else if (mayTile && part.parent != "none") {
    std::vector<Piece> tiles = Tiles(picture);
    if (Room(tiles) + gain < Room(whole)) return tiles;
  }
  return whole;
}

void PutBack(const Surface& atlas, Point place, const Box& area, int shrink, Surface& picture) {
  Brush brush(picture);
  cairo_rectangle(brush, area.x, area.y, area.width, area.height);
  cairo_clip(brush);
  cairo_translate(brush, area.x, area.y);
  cairo_scale(brush, shrink, shrink);
  cairo_set_source_surface(brush, atlas.Get(), -place.x, -place.y);
  cairo_pattern_set_filter(cairo_get_source(brush), CAIRO_FILTER_BILINEAR);
  cairo_paint(brush);
}

}  // namespace art
