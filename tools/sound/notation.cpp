#include "notation.h"

#include <algorithm>
#include <regex>
#include <sstream>
#include <stdexcept>

#include "harmony.h"
#include "words.h"

namespace sound {

namespace {

std::string Where(int step, int stepsPerBar) {
  return "bar " + std::to_string(step / stepsPerBar + 1) + ", step " + std::to_string(step % stepsPerBar + 1);
}

// Pitch and steps, then if wanted an accent !, a lane < v ^ > and a :syllable.
Note ReadNote(const std::string& word) {
  static const std::regex form(R"(([a-g][#b]?[0-9])\.([0-9]+)(!?)([<v^>]?)(?::([a-z]*[aeiou]))?)");
  static const std::string lanes = "<v^>";
  std::smatch match;
  if (!std::regex_match(word, match, form))
    throw std::runtime_error("'" + word + "' is no note; a note looks like a4.2 or a4.4!^:la");
  Note note;
  note.key = KeyOf(match[1]);
  note.length = WholeNumber(match[2], 1, 256);
  note.accent = match[3].length() > 0;
  if (match[4].length()) note.lane = int(lanes.find(match[4].str()));
  note.syllable = match[5];
  return note;
}

}  // namespace

std::vector<Note> ReadMelody(const std::string& text, int steps, int stepsPerBar) {
  std::vector<Note> notes;
  int at = 0, row = -1;
  const auto take = [&](const std::string& word) {
    if (word == "|") {
      if (at % stepsPerBar != 0)
        throw std::runtime_error("a bar line stands inside " + Where(at, stepsPerBar));
    } else if (word == "~") {
      at = steps;
    } else if (word.starts_with("-.")) {
      at += WholeNumber(word.substr(2), 1, steps);
    } else {
      notes.push_back(ReadNote(word));
      notes.back().step = at;
      notes.back().line = row;
      at += int(notes.back().length);
    }
    if (at > steps) throw std::runtime_error("the line is longer than the section");
  };
  std::istringstream rows(text);
  for (std::string words; std::getline(rows, words);) try {
      ++row;
      std::ranges::for_each(Split(words), take);
    } catch (const std::exception& fault) {
      throw RowFault(row, fault.what());
    }
  if (at < steps) throw RowFault(row, "the line already ends before " + Where(at, stepsPerBar));
  return notes;
}

std::string ReadPattern(const std::string& text, int steps) {
  std::string pattern;
  for (std::string word : Split(text)) {
    if (word == "|") continue;
    std::size_t star = word.find('*');
    int times = star == std::string::npos ? 1 : WholeNumber(word.substr(star + 1), 1, steps);
    word.resize(std::min(star, word.size()));
    while (times-- > 0) pattern += word;
  }
  auto size = std::size_t(steps);
  if (pattern.ends_with('~')) {
    pattern.pop_back();
    if (pattern.size() <= size) pattern.resize(size, '.');
  }
  if (pattern.empty() || size % pattern.size() != 0)
    throw std::runtime_error("a pattern of " + std::to_string(pattern.size()) +
                             " steps does not fill the section's " + std::to_string(steps) + " evenly");
  std::string whole;
  while (whole.size() < size) whole += pattern;
  return whole;
}

}  // namespace sound
