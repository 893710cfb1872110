// A font as templates name it: "@fonts/title". It is a list of font files of the system, where each fills
// what those before it lack.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/glyphs.h"
#include "engine/objects/reflect.h"

namespace engine {

// assets/fonts/title.json
struct FontFiles : Record {
  std::vector<std::string> files;            // by file name, wherever the system keeps its fonts
  std::map<std::string, std::string> faces;  // the family to take from a collection, by language

  FIELDS(FontFiles, Record, files, faces)
};

class Font : public Asset {
 public:
  explicit Font(FontFiles files);        // files that the system lacks are left out
  static std::shared_ptr<Font> Usual();  // "fonts/body"
  // Chinese, Japanese and Korean write some signs differently.
  static void SetLanguage(const std::string& language);
  static int Turn();  // changes whenever letters that were laid out may look otherwise, or be gone

  struct Letter {
    FontFace* face = nullptr;  // none: no file has it
    FontFace::Glyph glyph;
  };
  // A text keeps one look: the first file that has all its letters comes first for each of them.
  std::size_t LookFor(const std::u32string& text);
  Letter Find(char32_t letter, std::size_t look);
  float DigitWidth(std::size_t look);  // of the widest digit, for text of the size 1

 private:
  void Open();
  FontFiles files_;
  std::string language_;
  std::vector<std::shared_ptr<FontFace>> faces_;
};
using FontPtr = std::shared_ptr<Font>;

}  // namespace engine
