// What is done with texts that players see and write, in all languages of the game.
#pragma once
#include <string>
#include <string_view>

namespace quorvel {

class TextUtils {
 public:
  // ---- numbers, as the player's language writes them ----
  static std::string FormatNumber(double number, std::string_view style);  // a style of core/format.h
  static std::string FormatThousands(double number) { return FormatNumber(number, "#,###0"); }  // "1,234,567"
  static std::string FormatPercent(double percent, std::string_view style = "0");               // "95%"

  static std::string ToLower(std::string_view text);
  static std::string ToUpper(std::string_view text);
  static std::string RemoveDiacritics(std::string_view text);  // "Đường" becomes "Duong"
  static int CountLetters(std::string_view text);
  // As a search compares it: nobody has to write capitals, accents and apostrophes, or letters as wide.
  static std::string ToSearchable(std::string_view text);
  // The name of another player, or "???" for one that cannot be drawn rightly: letters of some scripts join,
  // and pictures are no letters.
  static std::string NameToShow(const std::string& name);
  // What somebody else wrote and we show as one line: without line breaks, and no longer than anybody reads.
  static std::string ToLine(std::string_view text, int longest = 80);
  static bool IsValidEmail(std::string_view text);
};

}  // namespace quorvel
