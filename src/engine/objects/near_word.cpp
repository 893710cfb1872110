#include "near_word.h"

#include <algorithm>
#include <cctype>
#include <cstdint>
#include <vector>

namespace engine {

// How many letters must be changed, added, dropped or swapped with their neighbour. Case does not count.
static std::size_t Distance(std::string_view a, std::string_view b) {
  auto same = [](char x, char y) { return std::tolower(std::uint8_t(x)) == std::tolower(std::uint8_t(y)); };
  std::vector<std::size_t> beforeLast(b.size() + 1), last(b.size() + 1), row(b.size() + 1);
  for (std::size_t j = 0; j <= b.size(); ++j) row[j] = j;
  for (std::size_t i = 1; i <= a.size(); ++i) {
    beforeLast.swap(last);
    last.swap(row);
    row[0] = i;
    for (std::size_t j = 1; j <= b.size(); ++j) {
      row[j] = std::min({last[j] + 1, row[j - 1] + 1, last[j - 1] + !same(a[i - 1], b[j - 1])});
      bool swapped = i > 1 && j > 1 && same(a[i - 1], b[j - 2]) && same(a[i - 2], b[j - 1]);
      if (swapped) row[j] = std::min(row[j], beforeLast[j - 2] + 1);
    }
  }
  return row[b.size()];
}

std::string DidYouMean(std::string_view word, std::span<const std::string_view> known) {
  constexpr std::size_t longest = 64;  // nobody misspells a word of this length
  if (word.size() > longest) return "";
  std::string_view best;
  std::size_t least = word.size() / 3 + 2;  // a third of the letters may be wrong, in short words one
  for (std::string_view candidate : known) {
    if (candidate.empty() || candidate.size() > longest) continue;
    std::size_t distance = Distance(word, candidate);
    if (distance >= least || distance >= candidate.size()) continue;
    least = distance;
    best = candidate;
  }
  return best.empty() ? "" : "; did you mean " + std::string(best) + "?";
}

}  // namespace engine
