/*
 * Judges the written value of one attribute and answers with a sentence on what is wrong, or with
 * an empty string. ValueFault trims the value and sends it through a row of checks chosen by the
 * attribute's name; a name that no check asks for passes unread. The checks for lengths, turns,
 * paths and points each put a Scanner over the text and take pieces from its front until it has
 * ended or a piece does not fit. A style is cut into its declarations, and each of them goes
 * through AttributeFault and then back into ValueFault. Nothing is kept between calls.
 */
#include "values.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cstdlib>
#include <cstring>
#include <span>
#include <string_view>

#include "engine/objects/near_word.h"
#include "vocabulary.h"

namespace art {
namespace {

// The words that IsColour takes as they stand, and also those that DidYouMean gets to choose from.
// Comparison is exact, so "Red" is not found, and currentColor needs its second spelling in small
// letters. The words from "none" on name no colour themselves but may stand where one is expected.
constexpr std::string_view colours[] = {"aliceblue",
                                        "antiquewhite",
                                        "aqua",
                                        "aquamarine",
                                        "azure",
                                        "beige",
                                        "bisque",
                                        "black",
                                        "blanchedalmond",
                                        "blue",
                                        "blueviolet",
                                        "brown",
                                        "burlywood",
                                        "cadetblue",
                                        "chartreuse",
                                        "chocolate",
                                        "coral",
                                        "cornflowerblue",
                                        "cornsilk",
                                        "crimson",
                                        "cyan",
                                        "darkblue",
                                        "darkcyan",
                                        "darkgoldenrod",
                                        "darkgray",
                                        "darkgreen",
                                        "darkgrey",
                                        "darkkhaki",
                                        "darkmagenta",
                                        "darkolivegreen",
                                        "darkorange",
                                        "darkorchid",
                                        "darkred",
                                        "darksalmon",
                                        "darkseagreen",
                                        "darkslateblue",
                                        "darkslategray",
                                        "darkslategrey",
                                        "darkturquoise",
                                        "darkviolet",
                                        "deeppink",
                                        "deepskyblue",
                                        "dimgray",
                                        "dimgrey",
                                        "dodgerblue",
                                        "firebrick",
                                        "floralwhite",
                                        "forestgreen",
                                        "fuchsia",
                                        "gainsboro",
                                        "ghostwhite",
                                        "gold",
                                        "goldenrod",
                                        "gray",
                                        "green",
                                        "greenyellow",
                                        "grey",
                                        "honeydew",
                                        "hotpink",
                                        "indianred",
                                        "indigo",
                                        "ivory",
                                        "khaki",
                                        "lavender",
                                        "lavenderblush",
                                        "lawngreen",
                                        "lemonchiffon",
                                        "lightblue",
                                        "lightcoral",
                                        "lightcyan",
                                        "lightgoldenrodyellow",
                                        "lightgray",
                                        "lightgreen",
                                        "lightgrey",
                                        "lightpink",
                                        "lightsalmon",
                                        "lightseagreen",
                                        "lightskyblue",
                                        "lightslategray",
                                        "lightslategrey",
                                        "lightsteelblue",
                                        "lightyellow",
                                        "lime",
                                        "limegreen",
                                        "linen",
                                        "magenta",
                                        "maroon",
                                        "mediumaquamarine",
                                        "mediumblue",
                                        "mediumorchid",
                                        "mediumpurple",
                                        "mediumseagreen",
                                        "mediumslateblue",
                                        "mediumspringgreen",
                                        "mediumturquoise",
                                        "mediumvioletred",
                                        "midnightblue",
                                        "mintcream",
                                        "mistyrose",
                                        "moccasin",
                                        "navajowhite",
                                        "navy",
                                        "oldlace",
                                        "olive",
                                        "olivedrab",
                                        "orange",
                                        "orangered",
                                        "orchid",
                                        "palegoldenrod",
                                        "palegreen",
                                        "paleturquoise",
                                        "palevioletred",
                                        "papayawhip",
                                        "peachpuff",
                                        "peru",
                                        "pink",
                                        "plum",
                                        "powderblue",
                                        "purple",
                                        "rebeccapurple",
                                        "red",
                                        "rosybrown",
                                        "royalblue",
                                        "saddlebrown",
                                        "salmon",
                                        "sandybrown",
                                        "seagreen",
                                        "seashell",
                                        "sienna",
                                        "silver",
                                        "skyblue",
                                        "slateblue",
                                        "slategray",
                                        "slategrey",
                                        "snow",
                                        "springgreen",
                                        "steelblue",
                                        "tan",
                                        "teal",
                                        "thistle",
                                        "tomato",
                                        "transparent",
                                        "turquoise",
                                        "violet",
                                        "wheat",
                                        "white",
                                        "whitesmoke",
                                        "yellow",
                                        "yellowgreen",
                                        "none",
                                        "currentColor",
                                        "currentcolor",
                                        "inherit",
                                        "context-fill",
                                        "context-stroke"};

// ValueFault hands the values of these attributes to IsColour, which also refuses an empty one.
constexpr std::string_view coloured[] = {"fill",        "stroke",         "stop-color",
                                         "flood-color", "lighting-color", "color"};
// Their values go to AreLengths, which reads a whole row of numbers, so stroke-dasharray="4 2"
// passes by the same check as x="4".
constexpr std::string_view measured[] = {"x",
                                         "y",
                                         "width",
                                         "height",
                                         "cx",
                                         "cy",
                                         "r",
                                         "rx",
                                         "ry",
                                         "x1",
                                         "x2",
                                         "y1",
                                         "y2",
                                         "fx",
                                         "fy",
                                         "fr",
                                         "offset",
                                         "opacity",
                                         "fill-opacity",
                                         "stroke-opacity",
                                         "stop-opacity",
                                         "flood-opacity",
                                         "stroke-width",
                                         "stdDeviation",
                                         "stroke-miterlimit",
                                         "font-size",
                                         "dx",
                                         "dy",
                                         "stroke-dashoffset",
                                         "stroke-dasharray"};
// All of these are in `measured` too, so their text has been through AreLengths before its sign is
// looked at.
constexpr std::string_view sizes[] = {"width", "height", "r", "rx", "ry", "stroke-width", "font-size"};
constexpr std::string_view turned[] = {"transform", "gradientTransform", "patternTransform"};

// Compares whole words with upper and lower case kept apart, from the front to the back, so the
// lists need no order.
bool IsOneOf(std::span<const std::string_view> known, std::string_view word) {
  return std::ranges::find(known, word) != known.end();
}

// Cuts blanks from both ends and keeps those inside: in "  red " the first letter is at 2 and the
// last at 4, which makes substr(2, 3).
std::string Trimmed(std::string_view text) {
  constexpr const char* blank = " \t\r\n";
  const auto first = text.find_first_not_of(blank);
  // A text of nothing but blanks has no first letter; it must be caught here, because substr(npos)
  // would throw.
  return first == text.npos ? "" : std::string(text.substr(first, text.find_last_not_of(blank) + 1 - first));
}

// Takes a text from its front: numbers with what may stand between them, and words.
class Scanner {
 public:
  // Keeps only a pointer into the text, so the string must outlive the scanner and stay unchanged.
  // The zero at the end of c_str() is what stops each read.
  explicit Scanner(const std::string& text) : at_(text.c_str()) {}

  // Blanks go first, so a text that has only blanks or commas left counts as ended. An empty text
  // has ended at once, which is why the checks built on this accept it.
  bool HasEnded() {
    SkipBlanks();
    return *at_ == 0;
  }
  // Takes one letter only, since path commands may stand side by side, as in "zM". Anything else
  // stays where it is for the next read.
  char Letter() {  // none: 0
    SkipBlanks();
    return std::isalpha(Next()) ? *at_++ : char(0);
  }
  // Takes letters and the percent sign, so that a unit such as % comes out like px. Blanks before
  // it are skipped, so "10 px" reads like "10px". With no letter ahead the word is empty, and the
  // text stays in place but for the blanks.
  std::string Word() {
    std::string word;
    for (SkipBlanks(); std::isalpha(Next()) || *at_ == '%';) word += *at_++;
    return word;
  }
  // Moves on only if the sign is there. The pointer after ++ is never null, so the second half
  // just does the step and counts as true.
  bool Take(char sign) {
    SkipBlanks();
    return *at_ == sign && ++at_;
  }
  // Leaves the scanner right behind the number, so numbers need nothing between them: "10-5" gives
  // 10 and -5, and "1.5.5" gives 1.5 and .5. In "2em" the e has no digits after it, so strtod
  // stops at 2 and "em" is left for Word.
  bool Number() {
    SkipBlanks();
    // Turns away a leading letter, which strtod might otherwise take as the start of inf or nan.
    // At the end of the text strchr finds its own closing zero and lets it through; strtod then
    // reads nothing, and the answer is still false.
    if (!std::isdigit(Next()) && !std::strchr("+-.", *at_)) return false;
    char* end = nullptr;
    std::strtod(at_, &end);
    const bool isRead = end != at_;
    at_ = end;
    return isRead;
  }
  // Takes exactly one character: "0110" gives the flags 0 and 1 and leaves 10 as the next number,
  // where Number would swallow all four digits.
  bool Flag() {  // of an arc, which nothing need part from the next number
    SkipBlanks();
    return (*at_ == '0' || *at_ == '1') && ++at_;
  }

 private:
  // The ctype functions are undefined for negative values, and a char of a UTF-8 letter can be
  // negative; hence the cast.
  int Next() const { return static_cast<unsigned char>(*at_); }
  // A comma counts as a blank, so "3,4", "3 4" and "3 , 4" read alike. The closing zero is
  // neither, which ends the loop.
  void SkipBlanks() {
    while (std::isspace(Next()) || *at_ == ',') ++at_;
  }
  const char* at_;
};

// Expects trimmed text: a blank behind "rgb(1,2,3)" would hide the closing bracket. What stands
// between the brackets is not read.
bool IsColour(const std::string& text) {
  // A url may be followed by a colour to fall back on, as in "url(#a) red", so it need not end
  // with a bracket as rgb and hsl must.
  if (text.starts_with("url(") || text.starts_with("rgb") || text.starts_with("hsl"))
    return text.back() == ')' || text.starts_with("url(");
  if (!text.starts_with('#')) return IsOneOf(colours, text);
  // For a lone "#" this is true, as there is no character to object to; the size below refuses it.
  const bool isHex = std::ranges::all_of(text.substr(1), [](unsigned char c) { return std::isxdigit(c); });
  // The sizes count the #: three or four digits of one per channel, or six or eight of two per
  // channel, the fourth channel being opacity. "#ff00f" has size 6 and fails.
  return isHex && (text.size() == 4 || text.size() == 5 || text.size() == 7 || text.size() == 9);
}

// Reads a row of numbers, each with its unit if it has one. An empty text passes.
bool AreLengths(const std::string& text) {
  // The empty unit lets a bare number pass, because Word returns "" when no letter follows.
  static constexpr std::string_view units[] = {"",   "px", "%",  "mm", "cm", "in",
                                               "pt", "pc", "em", "ex", "rem"};
  Scanner scanner(text);
  if (IsOneOf(std::array<std::string_view, 4>{"none", "auto", "inherit", "medium"}, text)) return true;
  // The number must be read before its unit. "10px 5%" gives 10 with px, then 5 with %; in "10abc"
  // the word abc is no unit and ends the check.
  while (!scanner.HasEnded())
    if (!scanner.Number() || !IsOneOf(units, scanner.Word())) return false;
  return true;
}

// rotate(12 40 50) translate(3,4)
bool AreTurns(const std::string& text) {
  static constexpr std::string_view turns[] = {"matrix", "translate", "scale", "rotate", "skewX", "skewY"};
  Scanner scanner(text);
  if (text == "none") return true;
  // Each round takes one whole turn: for "rotate(12 40 50)" the word, the opening bracket, three
  // numbers and the closing bracket.
  while (!scanner.HasEnded()) {
    if (!IsOneOf(turns, scanner.Word()) || !scanner.Take('(')) return false;
    // How many numbers stand in the brackets is not checked. If the closing bracket is missing,
    // Number fails at the end of the text, so the loop cannot run on forever.
    while (!scanner.Take(')'))
      if (!scanner.Number()) return false;
  }
  return true;
}

// Takes the numbers that one command needs, once; IsPath calls it again for each further set.
// False if the command is unknown or a number is missing.
bool IsStep(Scanner& scanner, char command) {
  static constexpr std::string_view commands = "mlhvcsqta";
  // Goes by position with `commands` above: c is at 4 and takes 6 numbers, a is at 8 and takes 7.
  // A new letter needs its count at the same place. z is absent, since it takes none and IsPath
  // deals with it.
  static constexpr std::array numbers = {2, 2, 1, 1, 6, 4, 4, 2, 7};
  // Small and capital letters differ only in where they measure from, not in how many numbers they
  // take.
  const auto known = commands.find(char(std::tolower(command)));
  if (known == commands.npos) return false;
  for (int i = 0; i < numbers[known]; ++i) {
    // The fourth and fifth values of an arc are its two flags, which may be written without a gap.
    const bool isFlag = commands[known] == 'a' && (i == 3 || i == 4);
    if (!(isFlag ? scanner.Flag() : scanner.Number())) return false;
  }
  return true;
}

// M10 20 30 40z: a command counts until the next one.
bool IsPath(const std::string& text) {
  Scanner scanner(text);
  // `command` is the one in force, 0 before the first. In "M10 20 30 40z" the first round reads M
  // with 10 20, the second finds no letter and reads 30 40 under M again, and the third takes the
  // z.
  for (char command = 0; !scanner.HasEnded();) {
    const char next = scanner.Letter();
    // A path must begin with m or M; one that starts with a number has `next` 0 and fails here
    // too.
    if (command == 0 && std::tolower(next) != 'm') return false;
    if (next) command = next;
    // z is good only with its own letter in this round. Were it allowed to repeat like the others,
    // "z 5" would never end, as z takes nothing from the text.
    if (std::tolower(command) == 'z' ? !next : !IsStep(scanner, command)) return false;
  }
  return true;
}

// Numbers must come in pairs: "0,0 10" fails, because 10 has no partner.
bool ArePoints(const std::string& text) {
  Scanner scanner(text);
  while (!scanner.HasEnded())
    if (!scanner.Number() || !scanner.Number()) return false;
  return true;
}

// What lies elsewhere is not drawn, since a drawing is built from its own text.
bool IsInside(const std::string& text) {
  return text.empty() || text.starts_with('#') || text.starts_with("data:");
}

// fill:#f00;stroke:none
std::string StyleFault(std::string_view text) {
  while (!text.empty()) {
    const std::string_view one = text.substr(0, text.find(';'));
    // The last declaration may have no semicolon, and remove_prefix must not go past the end. In
    // "fill:#f00;stroke:none" the first round removes 10 characters, the second 11 and not 12.
    // `one` stays good, as only the view moves.
    text.remove_prefix(std::min(text.size(), one.size() + 1));
    const auto colon = one.find(':');
    // Empty declarations, as in "a:b;;" or after a last semicolon, are passed over before the
    // missing colon could be held against them.
    if (Trimmed(one).empty()) continue;
    if (colon == one.npos) return "\"" + Trimmed(one) + "\" is no style: one looks like fill:red";
    // Only the first colon parts name and value, so the value may have colons of its own.
    const std::string name = Trimmed(one.substr(0, colon));
    // The name's fault stands first and is the one told if both are wrong. The first fault ends
    // the search, and later declarations are not looked at.
    for (const std::string& fault :
         {AttributeFault(name), ValueFault(name, std::string(one.substr(colon + 1)))})
      if (!fault.empty()) return fault;
  }
  return "";
}

}  // namespace

// The order of the checks decides which fault is told, since the first one returns.
std::string ValueFault(const std::string& attribute, const std::string& written) {
  // Goes on untrimmed, because StyleFault trims each name and ValueFault each value.
  if (attribute == "style") return StyleFault(written);
  const std::string text = Trimmed(written);
  // Builds the common start of the messages. The value is cut to 60 characters, so that a long
  // path does not flood the message.
  const auto isNo = [&](const char* kind) {
    return attribute + ": \"" + text.substr(0, 60) + "\" is no " + kind;
  };
  // Holds for every attribute but style. The # must come right behind the bracket: in "url(#glow)"
  // url is 0 and # is at 4, which passes. With a quote or a file name in between, # is further on
  // or absent, and both differ from url + 4.
  if (const auto url = text.find("url("); url != text.npos && text.find_first_of('#', url) != url + 4)
    return isNo("part of this drawing: one looks like url(#name)");
  if (IsOneOf(coloured, attribute) && !IsColour(text))
    return isNo("colour") + engine::DidYouMean(text, colours);
  if (IsOneOf(measured, attribute) && !AreLengths(text)) return isNo("number");
  // Only the first character needs a look, since the text is trimmed; an x or dx may be negative,
  // a size may not.
  if (IsOneOf(sizes, attribute) && text.starts_with('-')) return isNo("size");
  if (IsOneOf(turned, attribute) && !AreTurns(text)) return isNo("turn: one looks like rotate(12 40 50)");
  if (attribute == "d" && !IsPath(text)) return isNo("path: a command or a number is wrong in it");
  if (attribute == "points" && !ArePoints(text)) return isNo("row of points");
  if (attribute == "href" && !IsInside(text)) return isNo("part of the drawing: embed it");
  return "";
}

}  // namespace art
