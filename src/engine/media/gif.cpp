#include "engine/media/gif.h"

#include <cstddef>
#include <cstdint>
#include <stdexcept>

namespace engine {

namespace {

class Bytes {
 public:
  explicit Bytes(std::string_view all) : rest_(all) {}
  bool HasEnded() const { return rest_.empty(); }
  std::string_view Take(std::size_t count) {
    if (count > rest_.size()) throw std::runtime_error("the file is cut off");
    const std::string_view taken = rest_.substr(0, count);
    rest_.remove_prefix(count);
    return taken;
  }
  int Byte() { return static_cast<unsigned char>(Take(1)[0]); }
  int Number() {
    const int low = Byte();
    return low | Byte() << 8;
  }
  void SkipBlocks() {
    while (const int size = Byte()) Take(std::size_t(size));
  }
  void SkipColors(int flags) {
    if (flags & 0x80) Take(3u << ((flags & 7) + 1));
  }

 private:
  std::string_view rest_;
};

enum Kind { extension = 0x21, picture = 0x2C, end = 0x3B };
constexpr int control = 0xF9;  // the extension that tells how long the next picture is seen

// Hundredths of a second. Hardly any is meant that short, so all players take a tenth instead.
int Delay(Bytes& bytes) {
  constexpr int shortest = 2, usual = 10;
  bytes.Take(2);  // the block's size, flags
  const int delay = bytes.Number();
  bytes.Take(1);
  return delay < shortest ? usual : delay;
}

void SkipPicture(Bytes& bytes) {
  bytes.Take(8);  // where it lies, and how large it is
  bytes.SkipColors(bytes.Byte());
  bytes.Take(1);
  bytes.SkipBlocks();
}

}  // namespace

GifFacts ReadGifFacts(std::string_view file) {
  if (!file.starts_with("GIF87a") && !file.starts_with("GIF89a"))
    throw std::runtime_error("this is no animated GIF picture");
  Bytes bytes(file.substr(6));
  GifFacts facts;
  facts.width = bytes.Number();
  facts.height = bytes.Number();
  const int flags = bytes.Byte();
  bytes.Take(2);
  bytes.SkipColors(flags);

  int delay = 10;
  std::int64_t hundredths = 0;
  while (!bytes.HasEnded()) {  // many files lack the mark of the end
    const int kind = bytes.Byte();
    if (kind == end) break;
    if (kind == extension) {
      if (bytes.Byte() == control) delay = Delay(bytes);
      bytes.SkipBlocks();
    } else if (kind == picture) {
      SkipPicture(bytes);
      ++facts.pictures;
      hundredths += delay;
    } else {
      throw std::runtime_error("the file is damaged");
    }
  }
  if (facts.pictures == 0 || facts.width == 0 || facts.height == 0)
    throw std::runtime_error("there is no picture in the file");
  facts.length = double(hundredths) / 100;
  return facts;
}

}  // namespace engine
