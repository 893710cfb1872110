#include "gif.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <map>
#include <stdexcept>

#include "draft.h"

namespace art {
namespace {

constexpr int clear = 0;  // the colour that shows what lies behind

struct Color {
  std::array<std::uint8_t, 3> parts;
  auto operator<=>(const Color&) const = default;
};

bool IsSeen(std::uint32_t pixel) { return pixel >> 24 >= 128; }

// Without its opacity.
Color ColorOf(std::uint32_t pixel) {
  const std::uint32_t opacity = pixel >> 24;
  Color color{};
  for (int part = 0; part < 3; ++part)
    color.parts[part] = std::uint8_t(std::min(255u, (pixel >> (16 - 8 * part) & 0xff) * 255 / opacity));
  return color;
}

// ---- which colours ----

// Halves the widest group of colours where its pixels lie on both sides, until there are enough groups.
class Palette {
 public:
  explicit Palette(const std::vector<Surface>& pictures) {
    std::vector<Color> all;
    for (auto& picture : pictures)
      for (int y = 0; y < picture.Height(); ++y)
        for (int x = y % 2; x < picture.Width(); x += 2)
          if (IsSeen(picture.Row(y)[x])) all.push_back(ColorOf(picture.Row(y)[x]));
    std::vector<Group> groups{Group(all.begin(), all.end())};
    while (groups.size() < 255) {
      auto widest = std::ranges::max_element(groups, {}, &Group::weight);
      if (widest->width == 0) break;
      const auto [first, middle, last] = widest->Halves();
      *widest = Group(first, middle);
      groups.emplace_back(middle, last);
    }
    for (auto& group : groups) colors.push_back(group.Mean());
  }

  int Find(const Color& color) {
    const auto [known, isNew] = found_.try_emplace(color, 0);
    if (isNew)
      known->second =
          int(std::ranges::min_element(colors, {}, [&](auto& each) { return Distance(each, color); }) -
              colors.begin()) +
          1;
    return known->second;
  }
  std::vector<Color> colors;  // which stand behind the clear one

 private:
  using Place = std::vector<Color>::iterator;
  struct Group {
    Group(Place first, Place last) : first(first), last(last) {
      for (int part = 0; part < 3 && first != last; ++part) {
        auto by = [part](const Color& color) { return color.parts[part]; };
        const auto [least, most] =
            std::minmax_element(first, last, [&](auto& a, auto& b) { return by(a) < by(b); });
        if (by(*most) - by(*least) > width) {
          width = by(*most) - by(*least);
          along = part;
        }
      }
      weight = double(width) * width * double(last - first);
    }
    std::array<Place, 3> Halves() const {
      auto less = [this](auto& a, auto& b) { return a.parts[along] < b.parts[along]; };
      std::sort(first, last, less);
      Place middle = std::lower_bound(first, last, first[(last - first) / 2], less);
      if (middle == first) middle = std::upper_bound(first, last, *first, less);
      return {first, middle, last};
    }
    Color Mean() const {
      std::array<long, 3> sum{};
      for (Place at = first; at != last; ++at)
        for (int part = 0; part < 3; ++part) sum[part] += at->parts[part];
      Color mean{};
      for (int part = 0; part < 3 && first != last; ++part)
        mean.parts[part] = std::uint8_t(sum[part] / (last - first));
      return mean;
    }
    Place first, last;
    int along = 0, width = 0;
    double weight = 0;
  };
  static int Distance(const Color& a, const Color& b) {
    int distance = 0;
    for (int part = 0; part < 3; ++part)
      distance += (a.parts[part] - b.parts[part]) * (a.parts[part] - b.parts[part]);
    return distance;
  }
  std::map<Color, int> found_;
};

// ---- the file ----

class File {
 public:
  void Byte(int value) { bytes += char(value); }
  void Number(int value) {
    Byte(value & 0xff);
    Byte(value >> 8);
  }
  void Text(std::string_view text) { bytes += text; }
  void Blocks(const std::string& data) {
    for (std::size_t at = 0; at < data.size(); at += 255) {
      const std::string block = data.substr(at, 255);
      Byte(int(block.size()));
      bytes += block;
    }
    Byte(0);
  }
  std::string bytes;
};

// Rows of pixels that were there before become one code, which grows as there are more of them.
class Packer {
 public:
  std::string Pack(const std::vector<std::uint8_t>& pixels) {
    Begin();
    int row = pixels.at(0);
    for (std::size_t at = 1; at < pixels.size(); ++at) {
      const auto [known, isNew] = codes_.try_emplace({row, pixels[at]}, next_);
      if (!isNew) {
        row = known->second;
        continue;
      }
      Put(row);
      row = pixels[at];
      if (next_++ == 1 << size_) ++size_;
      if (next_ > 4095) Begin();
    }
    Put(row);
    if (next_ == 1 << size_ && size_ < 12) ++size_;
    Put(257);  // the end
    if (held_ > 0) packed_ += char(bits_);
    return packed_;
  }

 private:
  void Begin() {
    Put(256);  // forget all
    codes_.clear();
    next_ = 258;
    size_ = 9;
  }
  void Put(int code) {
    bits_ |= std::uint32_t(code) << held_;
    for (held_ += size_; held_ >= 8; held_ -= 8, bits_ >>= 8) packed_ += char(bits_ & 0xff);
  }

  std::map<std::pair<int, int>, int> codes_;
  int next_ = 258, size_ = 9, held_ = 0;
  std::uint32_t bits_ = 0;
  std::string packed_;
};

void WritePicture(File& file, const Surface& picture, int delay, Palette& palette) {
  file.Text("\x21\xF9\x04\x09");  // cleared away before the next one; it has a clear colour
  file.Number(delay);
  file.Byte(clear);
  file.Byte(0);
  file.Byte(0x2C);
  for (int number : {0, 0, picture.Width(), picture.Height()}) file.Number(number);
  file.Byte(0);
  std::vector<std::uint8_t> pixels;
  for (int y = 0; y < picture.Height(); ++y)
    for (int x = 0; x < picture.Width(); ++x) {
      const std::uint32_t pixel = picture.Row(y)[x];
      pixels.push_back(std::uint8_t(IsSeen(pixel) ? palette.Find(ColorOf(pixel)) : clear));
    }
  file.Byte(8);
  file.Blocks(Packer().Pack(pixels));
}

}  // namespace

void WriteGif(const std::vector<Surface>& pictures, int delay, const std::string& path) {
  Palette palette(pictures);
  File file;
  file.Text("GIF89a");
  file.Number(pictures.at(0).Width());
  file.Number(pictures.at(0).Height());
  file.Byte(0xF7);  // 256 colours for all pictures
  file.Number(0);
  palette.colors.insert(palette.colors.begin(), Color{});
  for (std::size_t at = 0; at < 256; ++at)
    for (std::uint8_t part : (at < palette.colors.size() ? palette.colors[at] : Color{}).parts)
      file.Byte(part);
  palette.colors.erase(palette.colors.begin());
  file.Text({"\x21\xFF\x0BNETSCAPE2.0\x03\x01\0\0\0", 19});  // again and again
  for (auto& picture : pictures) WritePicture(file, picture, delay, palette);
  file.Byte(0x3B);

  Draft draft(path);
  std::ofstream out(draft.Path(), std::ios::binary);
  out << file.bytes;
  out.close();
  if (!out) throw std::runtime_error("cannot write " + path);
  draft.Publish();
}

}  // namespace art
