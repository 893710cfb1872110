/*
 * Turns a dialogue resource into its lines: a text that begins with a brace is read as JSON, any
 * other is cut at its colons by ReadLines. Blank lines and carriage returns are dropped first, so
 * they neither count as speech nor disturb the choice of format.
 */
#include "hud/dialogue_text.h"

#include <algorithm>
#include <sstream>

#include "engine/objects/json.h"
#include "engine/objects/log.h"

namespace quorvel {

struct Dialogue : Record {
  std::vector<DialogueLine> dialogue;
  FIELDS(Dialogue, Record, dialogue)
};

static std::vector<std::string> WrittenLines(const std::string& text) {
  std::vector<std::string> lines;
  std::istringstream all(text);
  for (std::string line; std::getline(all, line);) {
    if (line.ends_with('\r')) line.pop_back();
    if (line.find_first_not_of(" \t") != std::string::npos) lines.push_back(line);
  }
  return lines;
}

// All before the next colon; the rest stays.
static std::string Take(std::string& line) {
  // Without a colon the whole line is the field and nothing remains.
  const std::size_t end = std::min(line.find(':'), line.size());
  std::string field = line.substr(0, end);
  line.erase(0, end + 1);
  return field;
}

static std::vector<DialogueLine> ReadLines(const std::string& text) {
  auto lines = WrittenLines(text);
  // A single line with fewer than three colons makes the whole text one without expressions.
  const bool hasExpression =
      std::ranges::all_of(lines, [](auto& line) { return std::ranges::count(line, ':') > 2; });
  const std::size_t colons = hasExpression ? 3 : 2;
  std::vector<DialogueLine> said;
  for (auto& line : lines) {
    // Too short to hold more than its colons.
    if (line.size() <= colons) continue;
    DialogueLine& next = said.emplace_back();
    // Drops the leading colon: ":pip:Wait: now!" becomes "pip" and "Wait: now!", as later colons
    // stay in the text.
    line.erase(0, 1);
    next.portrait = Take(line);
    if (hasExpression) next.expression = Take(line);
    next.text = line;
  }
  return said;
}

std::vector<DialogueLine> ReadDialogue(const std::string& text) {
  if (!text.starts_with('{')) return ReadLines(text);
  Dialogue read;
  FromDamagedJson(Dialogue::Class(), &read, text,
                  [](const std::string& fault) { LogError("A dialogue is damaged: " + fault); });
  return read.dialogue;
}

}  // namespace quorvel
