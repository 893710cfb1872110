/*
 * Cuts UTF-8 text into letters with TakeLetter, then counts, shortens, checks or replaces them one
 * at a time. A text for a search goes through a table of accented, wide and half-wide letters,
 * loses its accents and apostrophes, and becomes lower case last. The letters of a name are
 * decoded and must lie in the ranges of StandsAlone. E-mail addresses are split at their full
 * stops instead.
 */
#include "core/texts/text_utils.h"

#include <wctype.h>

#include <algorithm>
#include <climits>
#include <clocale>
#include <cwchar>
#include <map>

#include "core/texts/text_translator.h"

namespace quorvel {
namespace {

// The bytes of the next letter. Damaged ones count as letters of their own.
std::string_view TakeLetter(std::string_view& text) {
  // The text must not be empty: one byte is taken without a look, which also brings the callers'
  // loops to an end. Bytes of the form 10xxxxxx join it: "é" is c3 a9, so its length is 2.
  std::size_t length = 1;
  while (length < text.size() && (text[length] & 0xc0) == 0x80) ++length;
  auto letter = text.substr(0, length);
  text.remove_prefix(length);
  return letter;
}

// Most letters are, and long lists are searched as one types.
bool IsPlain(std::string_view letter) { return letter.size() == 1 && (letter[0] & 0x80) == 0; }

// The same on every device, whatever language it is set to.
std::string ChangeCase(std::string_view text, wint_t (*change)(wint_t, locale_t)) {
  static const locale_t everywhere = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  // mbrtowc and wcrtomb are given no locale and go by the thread's, so it is changed for the loop
  // and must be put back before returning.
  locale_t before = uselocale(everywhere);
  std::string changed;
  while (!text.empty()) {
    auto bytes = TakeLetter(text);
    if (IsPlain(bytes)) {
      changed += char(change(wint_t(bytes[0]), everywhere));
      continue;
    }
    std::mbstate_t state{};
    wchar_t letter = 0;
    char written[MB_LEN_MAX];
    // A letter is changed only if it can be read to its last byte. Damaged bytes go into the
    // result as they came.
    if (std::mbrtowc(&letter, bytes.data(), bytes.size(), &state) == bytes.size())
      bytes = {written, std::wcrtomb(written, wchar_t(change(wint_t(letter), everywhere)), &state)};
    changed += bytes;
  }
  uselocale(before);
  return changed;
}

// ---- letters with accents, and the plain ones in their place. An accent may also follow its letter ----
constexpr std::string_view accented[][2] = {{"", "\u0300\u0301\u0302\u0303\u0306\u0308\u0309"},
                                            {"", "\u030a\u030b\u030c\u031b\u0323\u0327\u0328"},
                                            {"a", "áàảãạâấầẩẫậăắằẳẵặäåāąǎ"},
                                            {"ae", "æǽ"},
                                            {"c", "çćĉċč"},
                                            {"d", "đďð"},
                                            {"e", "éèẻẽẹêếềểễệëēĕėęě"},
                                            {"g", "ĝğġģ"},
                                            {"h", "ĥħ"},
                                            {"i", "íìỉĩịîïīĭįı"},
                                            {"j", "ĵ"},
                                            {"k", "ķ"},
                                            {"l", "łĺļľŀ"},
                                            {"n", "ñńņňŉ"},
                                            {"o", "óòỏõọôốồổỗộơớờởỡợöøōŏő"},
                                            {"oe", "œ"},
                                            {"r", "ŕŗř"},
                                            {"s", "śŝşšș"},
                                            {"ss", "ß"},
                                            {"t", "ţťŧț"},
                                            {"th", "þ"},
                                            {"u", "úùủũụưứừửữựûüūŭůűų"},
                                            {"w", "ŵẁẃẅ"},
                                            {"y", "ýỳỷỹỵÿŷ"},
                                            {"z", "źżž"},
                                            {"е", "ё"},
                                            {"и", "й"}};

using Letters = std::map<std::string, std::string, std::less<>>;

Letters PlainLetters() {
  Letters plain;
  for (auto& [letter, letters] : accented)
    for (std::string_view row = letters; !row.empty();) {
      auto each = TakeLetter(row);
      plain[std::string(each)] = letter;
      // The rows hold small letters, and their capitals are derived here: "Ǽ" gives "AE". Where
      // ToUpper leaves a letter as it is, try_emplace keeps the entry just made, so "ß" would stay
      // "ss" and not become "SS".
      plain.try_emplace(TextUtils::ToUpper(each), TextUtils::ToUpper(letter));
    }
  return plain;
}

// ---- what a search takes for the same: in each row, the letter above for the one below ----
constexpr std::string_view alike[][2] = {
    {"'''''", "’‘ʼ´′"},
    {" !\"#$%&'()*+,-./0123456789:;<=>?@[\\]^_`{|}~",
     "　！＂＃＄％＆＇（）＊＋，－．／０１２３４５６７８９：；＜＝＞？＠［＼］＾＿｀｛｜｝～"},
    {"abcdefghijklmnopqrstuvwxyz", "ａｂｃｄｅｆｇｈｉｊｋｌｍｎｏｐｑｒｓｔｕｖｗｘｙｚ"},
    {"abcdefghijklmnopqrstuvwxyz", "ＡＢＣＤＥＦＧＨＩＪＫＬＭＮＯＰＱＲＳＴＵＶＷＸＹＺ"},
    {"ヲァィゥェォャュョッーアイウエオカキクケコサシスセソタチツテトナニヌネノハヒフヘホマミムメモヤユヨラリ"
     "ルレロワン",
     "ｦｧｨｩｪｫｬｭｮｯｰｱｲｳｴｵｶｷｸｹｺｻｼｽｾｿﾀﾁﾂﾃﾄﾅﾆﾇﾈﾉﾊﾋﾌﾍﾎﾏﾐﾑﾒﾓﾔﾕﾖﾗﾘﾙﾚﾛﾜﾝ"},
    {"カキクケコサシスセソタチツテトハヒフヘホハヒフヘホウ",
     "ガギグゲゴザジズゼゾダヂヅデドバビブベボパピプペポヴ"},
    {"かきくけこさしすせそたちつてとはひふへほはひふへほ",
     "がぎぐげござじずぜぞだぢづでどばびぶべぼぱぴぷぺぽ"}};

// Accents may also follow their letter, as a sign of their own.
bool IsAccent(std::string_view letter) {
  // Views compare byte by byte, and UTF-8 keeps the order of the codes, so a range can be tested
  // without decoding.
  return (letter >= "\u0300" && letter <= "\u036f") || letter == "\u3099" || letter == "\u309a" ||
         letter == "ﾞ" || letter == "ﾟ";
}

Letters SearchedLetters() {
  Letters searched = PlainLetters();
  // Both strings of a row are walked in step, so the upper one needs at least as many letters as
  // the lower. Replaced looks a letter up once, so an entry must give its final form: "ガ" leads
  // straight to "カ". In "ｶﾞ" the first becomes "カ", and ToSearchable drops the second.
  for (auto& row : alike)
    for (std::string_view letters = row[0], others = row[1]; !others.empty();)
      searched[std::string(TakeLetter(others))] = TakeLetter(letters);
  return searched;
}

std::string Replaced(std::string_view text, const Letters& by) {
  std::string changed;
  while (!text.empty()) {
    auto letter = TakeLetter(text);
    // Plain letters are not looked up, so an entry for one would have no effect.
    if (IsPlain(letter)) {
      changed += letter;
      continue;
    }
    auto found = by.find(letter);
    changed += found == by.end() ? letter : found->second;
  }
  return changed;
}

// ---- e-mail addresses ----
bool IsLetterOrDigit(char c) {
  return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
}

bool IsMailboxPart(std::string_view part) {
  return !part.empty() && std::ranges::all_of(part, [](char c) {
    return IsLetterOrDigit(c) || std::string_view("!#$%&'*+/=?^_`{|}~-").find(c) != std::string_view::npos;
  });
}

bool IsHostPart(std::string_view part) {
  return !part.empty() && IsLetterOrDigit(part.front()) && IsLetterOrDigit(part.back()) &&
         std::ranges::all_of(part, [](char c) { return IsLetterOrDigit(c) || c == '-'; });
}

// The number of parts between full stops; 0 when one of them is not as it should be.
int CountParts(std::string_view text, bool (*isPart)(std::string_view)) {
  // Text without a full stop is one part. Both checks refuse an empty part, so "", "a..b" and "a."
  // give 0, while "mail.example" gives 2.
  for (int count = 1;; ++count) {
    auto end = std::min(text.find('.'), text.size());
    if (!isPart(text.substr(0, end))) return 0;
    if (end == text.size()) return count;
    text.remove_prefix(end + 1);
  }
}

// 0: it is damaged.
char32_t CodeOf(std::string_view letter) {
  const auto first = static_cast<unsigned char>(letter[0]);
  if (letter.size() == 1) return first < 0x80 ? first : 0;
  constexpr unsigned starts[] = {0xc0, 0xe0, 0xf0};
  // The number of bytes picks the mark that the first one must carry. For "é", c3 less c0 leaves
  // 3, and 3 << 6 | 0x29 is 0xe9.
  if (letter.size() > 4 || first < starts[letter.size() - 2]) return 0;
  char32_t code = first - starts[letter.size() - 2];
  for (char next : letter.substr(1)) code = code << 6 | (static_cast<unsigned char>(next) & 0x3f);
  return code;
}

// Latin, Greek, Cyrillic, Chinese, Japanese and Korean letters, and their signs.
bool StandsAlone(char32_t letter) {
  // Both ends of a range belong to it. 0, which CodeOf gives for damage, lies in none, nor do line
  // breaks or the accents from 0x300 to 0x36f, which join the letter before them.
  constexpr std::pair<char32_t, char32_t> all[] = {
      {0x20, 0x7e},     {0xa1, 0x2ff},    {0x370, 0x481},   {0x48a, 0x52f},   {0x1e00, 0x1fff},
      {0x2010, 0x2027}, {0x3001, 0x3029}, {0x3041, 0x3096}, {0x309b, 0x30ff}, {0x3400, 0x4dbf},
      {0x4e00, 0x9fff}, {0xac00, 0xd7a3}, {0xff01, 0xff9f}};
  return std::ranges::any_of(all,
                             [=](auto& range) { return letter >= range.first && letter <= range.second; });
}

}  // namespace

std::string TextUtils::NameToShow(const std::string& name) {
  if (name == "Anonymous" || name == "You") return Translated(name);  // who has not chosen one yet
  constexpr int mostLetters = 60;                                     // no place has room for more
  std::string_view rest = name;
  bool isBlank = true;
  for (int i = 0; i < mostLetters && !rest.empty(); ++i) {
    const char32_t letter = CodeOf(TakeLetter(rest));
    if (!StandsAlone(letter)) return "???";
    isBlank = isBlank && letter == ' ';
  }
  return isBlank ? "???" : name.substr(0, name.size() - rest.size());
}

std::string TextUtils::FormatNumber(double number, std::string_view style) {
  return Filling(number).Styled(style, TextTranslator::CurrentNumberSigns());
}

std::string TextUtils::FormatPercent(double percent, std::string_view style) {
  // The number goes in as finished text, so the translation of "{0}%" decides where the sign
  // stands.
  return Translated("{0}%", FormatNumber(percent, style));
}

// An accent that follows its letter as a sign of its own counts as one more.
int TextUtils::CountLetters(std::string_view text) {
  int count = 0;
  for (; !text.empty(); ++count) TakeLetter(text);
  return count;
}

std::string TextUtils::ToLine(std::string_view text, int longest) {
  std::string line;
  for (int letters = 0; !text.empty() && letters < longest; ++letters) {
    const std::string_view letter = TakeLetter(text);
    const bool isControl = letter[0] == 0x7f || static_cast<unsigned char>(letter[0]) < ' ';
    // TakeLetter may return a long run of stray bytes as one letter. At most four are kept, so 80
    // letters never take more than 320 bytes. Each control sign becomes a blank: "\r\n" gives two.
    line += isControl ? " " : letter.substr(0, 4);
  }
  return line;
}

std::string TextUtils::ToLower(std::string_view text) { return ChangeCase(text, towlower_l); }
std::string TextUtils::ToUpper(std::string_view text) { return ChangeCase(text, towupper_l); }

std::string TextUtils::RemoveDiacritics(std::string_view text) {
  static const auto plain = PlainLetters();
  return Replaced(text, plain);
}

std::string TextUtils::ToSearchable(std::string_view text) {
  static const auto searched = SearchedLetters();
  std::string found;
  // Replacing comes first, because it turns "’" into the "'" that is dropped below: "L’Été"
  // becomes "L'Ete", "LEte" and then "lete". The string needs a name, as rest looks into it
  // throughout the loop.
  const std::string replaced = Replaced(text, searched);
  for (std::string_view rest = replaced; !rest.empty();)
    if (auto letter = TakeLetter(rest); letter != "'" && !IsAccent(letter)) found += letter;
  return ToLower(found);
}

bool TextUtils::IsValidEmail(std::string_view text) {
  auto at = text.find('@');
  return at != text.npos && CountParts(text.substr(0, at), IsMailboxPart) > 0 &&
         CountParts(text.substr(at + 1), IsHostPart) > 1;
}

}  // namespace quorvel
