#include "font.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/objects/json.h"
#include "engine/objects/log.h"

namespace engine {

namespace {

std::string& Language() {
  static std::string language;
  return language;
}

int languageTurn = 0;

// Where the system keeps each font file, by file name.
std::map<std::string, std::string> FindFontFiles() {
  namespace fs = std::filesystem;
  std::map<std::string, std::string> found;
  std::vector<fs::path> folders{"/usr/share/fonts", "/usr/local/share/fonts"};
  if (const char* home = std::getenv("HOME")) folders.push_back(fs::path(home) / ".local/share/fonts");
  for (auto& folder : folders) {
    std::error_code error;
    fs::recursive_directory_iterator file(folder, fs::directory_options::skip_permission_denied, error), end;
    for (; !error && file != end; file.increment(error))
      found.try_emplace(file->path().filename().string(), file->path().string());
  }
  return found;
}

const std::string& Locate(const std::string& file) {
  static const auto files = FindFontFiles();
  static const std::string none;
  auto at = files.find(file);
  return at == files.end() ? none : at->second;
}

// Fonts of the same files share their faces, and with them the drawn letters.
std::shared_ptr<FontFace> OpenShared(const std::string& path, const std::string& family) {
  static std::map<std::pair<std::string, std::string>, std::weak_ptr<FontFace>> open;
  auto& known = open[{path, family}];
  auto face = known.lock();
  if (!face) known = face = std::make_shared<FontFace>(path, family);
  return face;
}

// Signs that every font may lend: they say nothing about the look that a text needs.
bool IsNeutral(char32_t c) { return c < 'A' || (c >= 0x2000 && c < 0x2e80) || c >= 0x1f000; }

}  // namespace

Font::Font(FontFiles files) : files_(std::move(files)) { Open(); }

void Font::SetLanguage(const std::string& language) {
  if (Language() == language) return;
  Language() = language;
  ++languageTurn;
}

int Font::Turn() { return languageTurn + GlyphPages::The().Turn(); }

FontPtr Font::Usual() { return Assets::Load<Font>("fonts/body"); }

void Font::Open() {
  language_ = Language();
  std::vector<std::shared_ptr<FontFace>> before = std::move(faces_);  // most of them stay open
  faces_.clear();
  auto family = files_.faces.find(language_);
  for (auto& file : files_.files) {
    const std::string& path = Locate(file);
    if (path.empty()) continue;
    try {
      faces_.push_back(OpenShared(path, family == files_.faces.end() ? "" : family->second));
    } catch (const std::exception& error) {
      LogWarning(error.what());
    }
  }
  if (faces_.empty()) LogError("a text stays invisible: the system has none of the files of its font");
}

std::size_t Font::LookFor(const std::u32string& text) {
  if (language_ != Language()) Open();
  std::size_t look = 0;
  for (char32_t letter : text) {
    if (IsNeutral(letter)) continue;
    std::size_t able = look;
    // Kana alone look as beside kanji: buttons of one screen have one face.
    const char32_t asked = letter >= 0x3041 && letter < 0x3100 ? 0x65e5 : letter;
    while (able < faces_.size() && !faces_[able]->Find(asked).index) ++able;
    if (able < faces_.size()) look = able;
  }
  return look;
}

// A title is read as well without the little pictures in it.
static bool IsEmoji(char32_t c) {
  return (c >= 0x1f000 && c < 0x20000) || (c >= 0x2600 && c < 0x27c0) || c == 0x20e3 ||
         (c >= 0xe0000 && c < 0xe0200);
}

Font::Letter Font::Find(char32_t letter, std::size_t look) {
  if (look < faces_.size())
    if (auto glyph = faces_[look]->Find(letter); glyph.index) return {faces_[look].get(), glyph};
  for (auto& face : faces_)
    if (auto glyph = face->Find(letter); glyph.index) return {face.get(), glyph};
  constexpr char32_t box = 0x25a1;  // stands for a letter that no file has
  return letter == box || IsEmoji(letter) ? Letter() : Find(box, look);
}

float Font::DigitWidth(std::size_t look) {
  float widest = 0;
  for (char32_t digit = '0'; digit <= '9'; ++digit)
    widest = std::max(widest, Find(digit, look).glyph.advance);
  return widest;
}

static const Assets::Loader fonts(typeid(Font), [](const std::string& path) {
  return std::make_shared<Font>(FromJson<FontFiles>(Assets::Read(path + ".json")).value());
});

}  // namespace engine
