// Small helpers for the texts that people write: words and numbers, with a reason when they are wrong.
#pragma once
#include <map>
#include <string>
#include <vector>

namespace sound {

using Words = std::vector<std::string>;

// The words of a line; a comment from "//" on is left out.
Words Split(const std::string& line);
std::string Join(const Words& words, std::size_t from = 0);

double Number(const std::string& word);
double Number(const std::string& word, double lowest, double highest);
int WholeNumber(const std::string& word, int lowest, int highest);

// "; did you mean verse?", of names in a list or of the keys of a map; mostly empty.
std::string Nearest(const std::string& word, const std::vector<std::string>& names);
template <class Value>
std::string Nearest(const std::string& word, const std::map<std::string, Value>& named) {
  std::vector<std::string> names;
  for (auto& [name, value] : named) names.push_back(name);
  return Nearest(word, names);
}

// The shortest text of a number: 0.5, not 0.500000.
std::string Text(double number);

}  // namespace sound
