// Small helpers for the texts that people write: words and numbers, with a reason when they are wrong.
#pragma once
#include <string>
#include <vector>

namespace sound {

using Words = std::vector<std::string>;

// The words of a line; a comment from "//" on is left out.
Words Split(const std::string& line);
std::string Join(const Words& words, std::size_t from = 0);

double Number(const std::string& word);
int WholeNumber(const std::string& word, int lowest, int highest);

// The shortest text of a number: 0.5, not 0.500000.
std::string Text(double number);

}  // namespace sound
