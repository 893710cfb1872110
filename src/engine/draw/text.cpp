#include "text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

// One letter on its way onto the page.
struct Mark {
  char32_t letter;
  Color color;
  Font::Letter shape;
  float advance;
};

// ---- reading ----
// The next letter of UTF-8 text. Damaged bytes read as U+FFFD, one each.
char32_t Next(std::string_view& text) {
  auto byte = [&](std::size_t i) { return i < text.size() ? std::uint8_t(text[i]) : 0u; };
  unsigned first = byte(0);
  std::size_t length = first < 0x80 ? 1 : first >= 0xf0 ? 4 : first >= 0xe0 ? 3 : first >= 0xc0 ? 2 : 0;
  char32_t letter = length == 1 ? first : first & (0x7fu >> length);
  for (std::size_t i = 1; i < length; ++i) {
    if ((byte(i) & 0xc0) != 0x80) length = 0;
    letter = letter << 6 | (byte(i) & 0x3f);
  }
  text.remove_prefix(std::max<std::size_t>(length, 1));
  return length ? letter : 0xfffd;
}

// Takes a colour tag off the text. Anything else that looks like a tag is meant to be read.
bool TakeTag(std::string_view& text, const Color& usual, Color& color) {
  constexpr std::string_view opening = "<color=#", closing = "</color>";
  if (text.starts_with(closing)) {
    color = usual;
    text.remove_prefix(closing.size());
    return true;
  }
  std::size_t end = opening.size() + 6;
  if (!text.starts_with(opening) || text.size() <= end || text[end] != '>') return false;
  unsigned value = 0;
  auto digits = text.substr(opening.size(), 6);
  if (std::from_chars(digits.data(), digits.data() + 6, value, 16).ptr != digits.data() + 6) return false;
  color = {float(value >> 16) / 255, float(value >> 8 & 255) / 255, float(value & 255) / 255, usual.a};
  text.remove_prefix(end + 1);
  return true;
}

bool IsInvisible(char32_t c) {  // joiners and marks that only choose between looks
  return (c < ' ' && c != '\n') || (c >= 0x200b && c <= 0x200f) || c == 0xfeff ||
         (c >= 0xfe00 && c <= 0xfe0f);
}

// ---- breaking lines ----
bool Contains(std::u32string_view set, char32_t c) { return set.find(c) != set.npos; }

bool EndsPhrase(char32_t c) {  // never begins a line
  return Contains(
      U"!),.:;?]}%»’”…—、。，．：；？！）」』】〕〉》ー々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ", c);
}
bool BeginsPhrase(char32_t c) { return Contains(U"([{«‘“（「『【〔〈《¿¡", c); }  // never ends a line

bool StandsAlone(char32_t c) {  // Chinese and Japanese letters, which need no spaces
  return (c >= 0x2e80 && c < 0xac00 && !(c >= 0x3130 && c < 0x3190)) || (c >= 0xf900 && c < 0xfb00) ||
         (c >= 0xff00 && c < 0xffa0) || c >= 0x20000;
}

bool IsHiragana(char32_t c) { return c >= 0x3041 && c < 0x30a0; }
bool IsKana(char32_t c) { return c >= 0x3041 && c < 0x3100; }
bool Honours(char32_t c) { return c == U'お' || c == U'ご'; }
bool IsIdeograph(char32_t c) { return StandsAlone(c) && c >= 0x3400 && !IsKana(c) && c < 0xff00; }

// Japanese has no spaces, and yet words that readers want whole. One begins behind punctuation, and where
// another script follows hiragana: that was a particle, or the end of a verb. A single one between ideographs
// may also stand within a word (取り消し), and お and ご belong to what they honour (お知らせ).
bool BeginsWord(std::u32string_view text, std::size_t place) {
  auto at = [&](std::size_t i) { return i < text.size() ? text[i] : U' '; };
  const char32_t before = text[place - 1], after = text[place];
  if (BeginsPhrase(after) || Contains(U"、。，．：；！？!?…", before)) return true;
  if (Contains(U"）」』】〕〉》", before)) return !IsHiragana(after);
  if (!IsHiragana(before) || Honours(before)) return false;
  if (IsHiragana(after)) return Honours(after) && IsIdeograph(at(place + 1));
  return Contains(U"のをにはがでとへもやかうくぐすつぶむるたなだ", before) || !IsIdeograph(at(place - 2)) ||
         !IsIdeograph(after);
}

// Whether a new line may begin with the letter at that place.
bool MayBreakBefore(std::u32string_view text, std::size_t place, bool isJapanese) {
  const char32_t before = text[place - 1], after = text[place];
  if (after == ' ' || EndsPhrase(after) || BeginsPhrase(before)) return false;
  if (before == ' ') return place < 2 || !BeginsPhrase(text[place - 2]);  // French has a space behind «
  if (before == '-') return true;
  return isJapanese ? BeginsWord(text, place) : StandsAlone(before) || StandsAlone(after);
}

// Whether a sentence ends before that place; in Chinese and Japanese, a part of one is as good.
bool EndsThought(std::u32string_view text, std::size_t place) {
  while (place > 0 && Contains(U" )’”»」』）〉》", text[place - 1])) --place;
  return place > 0 && Contains(U".!?。！？；，、", text[place - 1]);
}

// ---- one text ----
class Typesetter {
 public:
  void Read(Font& font, std::string_view text, const TextStyle& style);
  void Place(TextLayout& into, const TextStyle& style, float width, float sharpness);
  std::size_t Letters() const { return marks_.size(); }
  LetterPlace Find(std::size_t letter, const TextStyle& style, float width) const;

 private:
  std::size_t LineEnd(std::size_t start, float limit) const;
  std::size_t NextLine(std::size_t end) const;
  float Width(std::size_t start, std::size_t end) const;
  int Measure(TextLayout& into, const TextStyle& style, float limit) const;
  float Balance(TextLayout& measured, const TextStyle& style, float limit);
  void PlaceLines(const TextStyle& style, float limit, float room, float height);
  void AddLine(std::size_t start, std::size_t end, Vec2 pen, const TextStyle& style);
  void Layer(TextLayout& into, int outline, const Vec2& offset, const Color* color) const;

  struct Pen {
    std::size_t mark;
    Vec2 at;
  };
  std::vector<Mark> marks_;
  std::u32string letters_;
  bool isJapanese_ = false;
  bool keepsThoughts_ = false;  // lines rather end with a sentence than far to the right
  std::vector<Pen> pens_;
  int pixels_ = 0;  // the size in which letters are drawn
  float unit_ = 0;  // what one of their pixels measures
};

void Typesetter::Read(Font& font, std::string_view text, const TextStyle& style) {
  marks_.clear();
  letters_.clear();
  keepsThoughts_ = false;
  Color color = style.color;
  constexpr std::size_t most = 20'000;  // more than many screens hold
  while (!text.empty() && marks_.size() < most) {
    if (style.tags && text[0] == '<' && TakeTag(text, style.color, color)) continue;
    char32_t letter = Next(text);
    if (IsInvisible(letter)) continue;
    letters_.push_back(letter);
    marks_.push_back({letter, color, {}, 0});
  }
  isJapanese_ = std::ranges::any_of(letters_, IsKana);
  std::size_t look = font.LookFor(letters_);
  float digit = style.evenDigits ? font.DigitWidth(look) : 0;
  constexpr float gap = 0.3f;  // between words whose outlines would fill a narrower one
  for (auto& mark : marks_) {
    if (mark.letter == '\n') continue;
    mark.shape = font.Find(mark.letter, look);
    bool even = digit > 0 && mark.letter >= '0' && mark.letter <= '9';
    mark.advance = (even ? digit : mark.shape.glyph.advance) * style.size;
    if (mark.letter == ' ' && style.outline > 0) mark.advance = std::max(mark.advance, gap * style.size);
  }
}

std::size_t Typesetter::LineEnd(std::size_t start, float limit) const {
  float x = 0;
  std::size_t lastChance = start, lastThought = start;
  for (std::size_t i = start; i < marks_.size(); ++i) {
    char32_t letter = marks_[i].letter;
    if (letter == '\n') return i;
    if (i > start && MayBreakBefore(letters_, i, isJapanese_)) {
      lastChance = i;
      if (keepsThoughts_ && EndsThought(letters_, i)) lastThought = i;
    }
    x += marks_[i].advance;
    if (limit > 0 && x > limit + 0.01f && letter != ' ')
      return lastThought > start  ? lastThought
             : lastChance > start ? lastChance
                                  : std::max(i, start + 1);  // a long word is cut
  }
  return marks_.size();
}

std::size_t Typesetter::NextLine(std::size_t end) const {
  return end < marks_.size() && marks_[end].letter == '\n' ? end + 1 : end;
}

float Typesetter::Width(std::size_t start, std::size_t end) const {  // spaces at the end take no room
  while (end > start && marks_[end - 1].letter == ' ') --end;
  float width = 0;
  for (std::size_t i = start; i < end; ++i) width += marks_[i].advance;
  return width;
}

// How much room the lines take when they are broken at the limit. Returns how many end in the middle of a
// thought.
int Typesetter::Measure(TextLayout& into, const TextStyle& style, float limit) const {
  into.characters = int(marks_.size());
  into.lines = 0;
  into.size = {};
  into.cutsWord = false;
  int torn = 0;
  bool more = !marks_.empty();
  for (std::size_t start = 0; more;) {
    std::size_t end = LineEnd(start, limit);
    into.size.x = std::max(into.size.x, Width(start, end));
    ++into.lines;
    more = end < marks_.size();  // a line break at the very end begins an empty line
    if (more && marks_[end].letter != '\n') {
      if (!MayBreakBefore(letters_, end, isJapanese_)) into.cutsWord = true;
      if (!EndsThought(letters_, end)) ++torn;
    }
    start = NextLine(end);
  }
  into.size.y = float(into.lines) * style.lineHeight * style.size;
  return torn;
}

// A few centred lines look best when each says something whole, and they are about equally long: breaks them
// as early as their number allows.
float Typesetter::Balance(TextLayout& measured, const TextStyle& style, float limit) {
  constexpr int steps = 5;
  const int lines = measured.lines;
  keepsThoughts_ = true;
  int torn = Measure(measured, style, limit);
  if (measured.lines > lines) {
    keepsThoughts_ = false;
    torn = Measure(measured, style, limit);
  }
  float tooNarrow = limit / 2;
  for (int i = 0; i < steps; ++i) {
    float middle = (tooNarrow + limit) / 2;
    const bool tearsMore = Measure(measured, style, middle) > torn;
    (measured.lines > lines || measured.cutsWord || tearsMore ? tooNarrow : limit) = middle;
  }
  Measure(measured, style, limit);
  return limit;
}

void Typesetter::Place(TextLayout& into, const TextStyle& style, float width, float sharpness) {
  into.quads.clear();
  float limit = style.wrap ? width : 0;
  Measure(into, style, limit);
  if (limit > 0 && style.align == Align::center && into.lines > 1 && into.lines < 5 && !into.cutsWord)
    limit = Balance(into, style, limit);
  if (sharpness <= 0) return;

  pixels_ = std::clamp(int(std::lround(style.size * sharpness)), 4, 320);
  unit_ = style.size / float(pixels_);
  PlaceLines(style, limit, width > 0 ? width : into.size.x, into.size.y);
  int outline =
      style.outline > 0 ? int(std::clamp(std::round(style.outline / unit_), 1.f, float(pixels_))) : 0;
  if (style.shadow != Vec2()) Layer(into, outline, style.shadow, &style.shadowColor);
  if (outline) Layer(into, outline, {}, &style.outlineColor);
  Layer(into, 0, {}, nullptr);
}

void Typesetter::PlaceLines(const TextStyle& style, float limit, float room, float height) {
  constexpr float halfCapital = 0.36f;  // capitals stand in the middle of their line
  float lineHeight = style.lineHeight * style.size;
  float y = height - lineHeight / 2 - halfCapital * style.size;
  pens_.clear();
  for (std::size_t start = 0; start < marks_.size(); y -= lineHeight) {
    std::size_t end = LineEnd(start, limit);
    float free = room - Width(start, end);
    float x = style.align == Align::left ? 0 : style.align == Align::right ? free : free / 2;
    AddLine(start, end, {x, y}, style);
    start = NextLine(end);
  }
}

// Behind the last letter, too, where the next one will stand.
LetterPlace Typesetter::Find(std::size_t letter, const TextStyle& style, float width) const {
  const float limit = style.wrap ? width : 0;
  LetterPlace place;
  std::size_t start = 0, end = LineEnd(start, limit);
  while (end < marks_.size() && NextLine(end) <= letter) {
    start = NextLine(end);
    end = LineEnd(start, limit);
    ++place.line;
  }
  const float free = width - Width(start, end);
  place.along = style.align == Align::left ? 0 : style.align == Align::right ? free : free / 2;
  for (std::size_t i = start; i < letter; ++i) place.along += marks_[i].advance;
  return place;
}

void Typesetter::AddLine(std::size_t start, std::size_t end, Vec2 pen, const TextStyle& style) {
  for (std::size_t i = start; i < end; ++i) {
    const Mark& mark = marks_[i];
    if (style.shown >= 0 && i >= std::size_t(style.shown)) return;
    float spare =
        mark.advance - mark.shape.glyph.advance * style.size;  // a narrow digit stands in the middle
    if (mark.shape.face) pens_.push_back({i, {pen.x + spare / 2, pen.y}});
    pen.x += mark.advance;
  }
}

// All letters once: as shadow, as outline, or in their own colours.
void Typesetter::Layer(TextLayout& into, int outline, const Vec2& offset, const Color* color) const {
  for (auto& pen : pens_) {
    const Mark& mark = marks_[pen.mark];
    const GlyphImage& image = mark.shape.face->Draw(mark.shape.glyph.index, pixels_, outline);
    if (!image.page) continue;
    Rect area{pen.at.x + offset.x + image.area.x * unit_, pen.at.y + offset.y + image.area.y * unit_,
              image.area.width * unit_, image.area.height * unit_};
    into.quads.push_back({image.page, area, image.uv, color ? *color : mark.color});
  }
}

}  // namespace

static Typesetter typesetter;  // keeps its room from text to text

void LayOut(TextLayout& into, Font& font, std::string_view utf8, const TextStyle& style, float width,
            float sharpness) {
  typesetter.Read(font, utf8, style);
  typesetter.Place(into, style, width, sharpness);
}

LetterPlace FindLetter(Font& font, std::string_view utf8, std::size_t byte, const TextStyle& style,
                       float width) {
  typesetter.Read(font, utf8.substr(0, byte), style);
  const std::size_t letter = typesetter.Letters();
  typesetter.Read(font, utf8, style);
  return typesetter.Find(letter, style, width);
}

float SizeToFit(Font& font, std::string_view utf8, TextStyle style, Vec2 box, float smallest) {
  static TextLayout measured;
  auto fits = [&](float size) {
    style.size = size;
    LayOut(measured, font, utf8, style, box.x);
    return !measured.cutsWord && measured.size.x <= box.x && measured.size.y <= box.y;
  };
  constexpr float most = 10'000;  // beyond it, halving would not get on
  float largest = std::min(style.size, most);
  if (largest <= smallest || fits(largest)) return largest;
  while (largest - smallest > 1) {
    float middle = (largest + smallest) / 2;
    (fits(middle) ? smallest : largest) = middle;
  }
  return std::floor(smallest);
}

}  // namespace engine
