/*
 * Cuts lines into words and turns words into checked numbers; a word that fails throws an error
 * that quotes it. Both range checks go through the plain Number first, so they too refuse trailing
 * letters, infinity and NaN.
 */
#include "words.h"

#include <cmath>
#include <iterator>
#include <sstream>
#include <stdexcept>

#include "engine/objects/near_word.h"

namespace sound {

Words Split(const std::string& line) {
  Words words;
  std::istringstream in(line);
  // Only a word that begins with // ends the line: "a b//c" gives a and b//c.
  for (std::string word; in >> word && !word.starts_with("//");) words.push_back(word);
  return words;
}

std::string Join(const Words& words, std::size_t from) {
  std::string text;
  for (std::size_t i = from; i < words.size(); ++i) text += (i > from ? " " : "") + words[i];
  return text;
}

double Number(const std::string& word) {
  std::size_t end = 0;
  double value = 0;
  try {
    value = std::stod(word, &end);
  } catch (const std::exception&) {
    end = 0;
  }
  // stod stops at the first character it can't use: "12px" gives 12 with end at 2, short of size
  // 4.
  if (end == 0 || end != word.size() || !std::isfinite(value))
    throw std::runtime_error("'" + word + "' is no number");
  return value;
}

double Number(const std::string& word, double lowest, double highest) {
  const double value = Number(word);
  if (value < lowest || value > highest)
    throw std::runtime_error("'" + word + "' is no number from " + Text(lowest) + " to " + Text(highest));
  return value;
}

int WholeNumber(const std::string& word, int lowest, int highest) {
  double value = Number(word);
  // "3.0" passes as 3. Checking the range before the cast ensures that the value fits an int.
  if (value != std::floor(value) || value < lowest || value > highest)
    throw std::runtime_error("'" + word + "' is no whole number from " + std::to_string(lowest) + " to " +
                             std::to_string(highest));
  return int(value);
}

std::string Nearest(const std::string& word, const std::vector<std::string>& names) {
  const std::vector<std::string_view> known(names.begin(), names.end());
  return engine::DidYouMean(word, known);
}

std::string Text(double number) {
  std::ostringstream out;
  // Three decimals at most: 0.12345 becomes 0.123.
  out << std::round(number * 1000) / 1000;
  return out.str();
}

}  // namespace sound
