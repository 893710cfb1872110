/*
 * Reads and writes a file that packs many others. It is a head of fixed size, then the bundle's
 * name, a table of names and sizes, and last the contents in the same order. The constructor
 * checks all of it and leaves entries that point into the bytes it keeps, sorted so that lookups
 * can halve their way to a name. Pack builds the same layout, seals it and reads it back through
 * that constructor.
 */
#include "bundle_file.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/store/files.h"

namespace engine {

namespace {

constexpr std::string_view mark = "QVBUNDLE";
constexpr std::uint32_t version = 1;
// 8 + 4 + 4 + 8 = 24 bytes. The checksum covers only what comes after them.
constexpr std::size_t headSize = mark.size() + 4 + 4 + 8;  // mark, version, checksum, size

[[noreturn]] void Refuse(const std::string& reason) { throw std::runtime_error(reason); }
[[noreturn]] void RefuseDamaged() { Refuse("the song bundle is damaged"); }

// ---- numbers, lowest byte first ----

template <class Number>
void Write(std::string& to, Number number) {
  // 0x0102 in two bytes becomes 02, then 01, whatever the order of the machine.
  for (std::size_t i = 0; i < sizeof number; ++i) to += char(number >> (8 * i) & 0xff);
}

class Cursor {
 public:
  explicit Cursor(std::string_view rest) : rest_(rest) {}

  std::string_view Take(std::uint64_t size) {
    // Compares with what is left and adds nothing, so even a huge size from the file cannot wrap
    // around.
    if (size > rest_.size()) RefuseDamaged();
    std::string_view taken = rest_.substr(0, size);
    rest_.remove_prefix(size);
    return taken;
  }
  template <class Number>
  Number Take() {
    Number number = 0;
    std::string_view bytes = Take(sizeof number);
    // Through uint8_t, since a char may be signed and a byte from 0x80 up would set all the higher
    // bits too.
    for (std::size_t i = 0; i < sizeof number; ++i) number |= Number(std::uint8_t(bytes[i])) << (8 * i);
    return number;
  }
  // The inner Take reads the length from two bytes, the outer one as many bytes of text.
  std::string_view TakeText() { return Take(Take<std::uint16_t>()); }
  std::size_t Left() const { return rest_.size(); }

 private:
  std::string_view rest_;
};

// ---- CRC-32, as in PNG and ZIP files ----

constexpr auto remainders = [] {
  std::array<std::uint32_t, 256> table{};
  for (std::uint32_t byte = 0; byte < table.size(); ++byte) {
    std::uint32_t rest = byte;
    for (int bit = 0; bit < 8; ++bit) rest = rest >> 1 ^ (rest & 1 ? 0xedb88320 : 0);
    table[byte] = rest;
  }
  return table;
}();

std::uint32_t Checksum(std::string_view bytes) {
  std::uint32_t rest = ~0u;
  for (char byte : bytes) rest = remainders[(rest ^ std::uint8_t(byte)) & 0xff] ^ rest >> 8;
  return ~rest;
}

// ---- names ----

// "Level/tilt_Inst.ogg": steps that lead down, each a plain file name.
bool IsAllowed(std::string_view name) {
  for (;;) {
    const auto slash = name.find('/');
    if (!IsFileName(name.substr(0, slash))) return false;
    if (slash == name.npos) return true;
    name.remove_prefix(slash + 1);
  }
}

}  // namespace

// ==== reading ====

std::shared_ptr<const BundleFile> BundleFile::Open(const std::filesystem::path& path) {
  auto bytes = ReadFile(path);
  if (!bytes) Refuse("there is no such song bundle");
  return std::make_shared<BundleFile>(std::move(*bytes));
}

bool BundleFile::IsMeant(std::string_view bytes) { return bytes.starts_with(mark); }

// Everything that could be wrong by accident is found before the first name is read.
BundleFile::BundleFile(std::string bytes) : bytes_(std::move(bytes)) {
  if (!IsMeant(bytes_)) Refuse("this is no song bundle");
  Cursor at(std::string_view(bytes_).substr(mark.size()));
  if (at.Left() < headSize - mark.size()) RefuseDamaged();
  if (at.Take<std::uint32_t>() != version) Refuse("the song bundle was made for a newer version of the game");
  const auto checksum = at.Take<std::uint32_t>();
  const auto size = at.Take<std::uint64_t>();
  // Comes before the checksum, which would fail as well but could not tell how much is missing:
  // 750 bytes of 1000 give 75 %. Size is above zero here, so the division holds.
  if (size > bytes_.size())
    Refuse("the song bundle is cut off: only " + std::to_string(100 * bytes_.size() / size) +
           " % of it is there");
  if (size < bytes_.size() || checksum != Checksum(std::string_view(bytes_).substr(headSize)))
    RefuseDamaged();

  name_ = at.TakeText();
  if (!IsFileName(name_)) RefuseDamaged();
  // All names and sizes stand before the first content, so the sizes wait here until the table is
  // read.
  std::vector<std::uint64_t> sizes(at.Take<std::uint16_t>());
  for (auto& itsSize : sizes) {
    entries_.push_back({std::string(at.TakeText()), {}});
    itsSize = at.Take<std::uint64_t>();
    if (!IsAllowed(entries_.back().name)) RefuseDamaged();
  }
  // Views into bytes_, not copies: they last as long as this object, which is why it cannot be
  // copied.
  for (std::size_t i = 0; i < sizes.size(); ++i) entries_[i].content = at.Take(sizes[i]);
  // Finds a neighbour that is equal or smaller, so names must strictly rise. That rules out
  // doubles, and the binary searches in Find and Holds rely on it.
  const bool isInOrder =
      std::ranges::adjacent_find(entries_, std::greater_equal(), &Entry::name) == entries_.end();
  if (at.Left() > 0 || !isInOrder) RefuseDamaged();
}

const BundleFile::Entry* BundleFile::Find(std::string_view name) const {
  auto found = std::ranges::lower_bound(entries_, name, {}, &Entry::name);
  return found != entries_.end() && found->name == name ? &*found : nullptr;
}

std::string BundleFile::AssetOf(const std::filesystem::path& file) {
  auto asset = file;
  if (asset.extension() == ".json") asset.replace_extension();  // it may name its kind, too
  return asset.replace_extension().string();
}

bool BundleFile::Holds(const std::string& asset) const {
  // For "a", the search starts at "a.", passes "a.icon.png", whose asset is "a.icon", and stops at
  // "a.json".
  const std::string begin = asset + ".";
  auto entry = std::ranges::lower_bound(entries_, begin, {}, &Entry::name);
  while (entry != entries_.end() && entry->name.starts_with(begin) && AssetOf(entry->name) != asset) ++entry;
  return entry != entries_.end() && entry->name.starts_with(begin);
}

// ==== writing ====

static void WriteText(std::string& to, const std::string& text) {
  Write(to, std::uint16_t(text.size()));
  to += text;
}

std::string BundleFile::Pack(const std::string& name, std::vector<Entry> entries) {
  std::ranges::sort(entries, {}, &Entry::name);
  std::string bytes(mark);
  Write(bytes, version);
  // Leaves zeros for checksum and size, which Seal can only fill in once all the rest is there.
  bytes.resize(headSize);
  WriteText(bytes, name);
  Write(bytes, std::uint16_t(entries.size()));
  for (auto& entry : entries) {
    WriteText(bytes, entry.name);
    Write(bytes, std::uint64_t(entry.content.size()));
  }
  for (auto& entry : entries) bytes += entry.content;
  Seal(bytes);
  (void)BundleFile(bytes);  // refuses what nobody could read
  return bytes;
}

void BundleFile::Seal(std::string& bytes) {
  if (bytes.size() < headSize) return;
  std::string seal;
  Write(seal, Checksum(std::string_view(bytes).substr(headSize)));
  Write(seal, std::uint64_t(bytes.size()));
  // The seal is 12 bytes long and replaces bytes 12 to 23, the end of the head.
  bytes.replace(headSize - seal.size(), seal.size(), seal);
}

}  // namespace engine
