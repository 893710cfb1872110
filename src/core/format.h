// Texts with placeholders, as designers and translators write them:
//
//   Format("{0:00}:{1:00}", 3, 7)                                03:07
//   Format("Do you want to try {song_name}?", Named("song_name", title))
//
// Behind a colon stands how a number looks:
//   00 or D2   at least two digits            #,###0   whole, with commas between the thousands
//   0.00 or F2 two decimals                   0.#      one decimal, unless it is 0
// Format writes for files, servers and the log, the same everywhere. What players read is Translated
// (core/texts/text_translator.h), numbers included.
// Texts may come from anywhere: a placeholder that nothing fills stays as it is, and what fills one is never
// searched for others.
#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

#include "core/quorvel.h"

namespace quorvel {

// With which signs a language writes 1,234.5.
struct NumberSigns {
  std::string thousands = ",", point = ".";
};

// What stands in place of a placeholder.
struct Filling {
  Filling(const char* text) : text(text) {}
  Filling(std::string_view text) : text(text) {}
  Filling(const std::string& text) : text(text) {}
  Filling(std::integral auto number) : text(std::to_string(number)), isNumber(true) {}
  Filling(double number);
  Filling(float number);

  std::string Styled(std::string_view style, const NumberSigns& signs = {}) const;

  std::string name;  // none: it goes by its place among the others
  std::string text;
  bool isNumber = false;
};

inline Filling Named(std::string name, Filling filling) {
  filling.name = std::move(name);
  return filling;
}

std::string FormatWith(std::string_view text, const std::vector<Filling>& fillings,
                       const NumberSigns& signs = {});
std::string Format(std::string_view text, const auto&... fillings) { return FormatWith(text, {fillings...}); }

}  // namespace quorvel
