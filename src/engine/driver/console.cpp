/*
 * Keeps the table of developer commands and runs typed lines against it. `Do` splits a line with
 * `Words`, finds the command by its first word and passes the rest on; the wrapper made by
 * `Reading` then checks their number with `Expect` and converts each through `Read`. Failures
 * travel as exceptions, which `Run` turns into a log line and false, while `Do` lets them reach
 * its caller.
 */
#include "console.h"

#include <algorithm>
#include <stdexcept>

#include "engine/objects/log.h"
#include "engine/objects/near_word.h"
#include "engine/objects/read_text.h"

namespace engine {

// Built on first use, so that initialisers which add commands before main find a table, in
// whatever order they run.
static std::vector<Console::Command>& All() {
  static std::vector<Console::Command> commands;
  return commands;
}

const std::vector<Console::Command>& Console::Commands() { return All(); }

void Console::Add(Command command) {
  auto same = std::ranges::find(All(), command.word, &Command::word);
  if (same == All().end())
    All().push_back(std::move(command));
  else
    *same = std::move(command);
}

bool Console::Run(std::string_view line) {
  try {
    Do(line);
    return true;
  } catch (const std::exception& reason) {
    LogError(std::string(line) + ": " + reason.what());
    return false;
  }
}

void Console::Do(std::string_view line) {
  auto words = Words(line);
  // A blank line counts as success, and `words[0]` below needs at least one word.
  if (words.empty()) return;
  auto command = std::ranges::find(All(), words[0], &Command::word);
  if (command == All().end()) {
    std::vector<std::string_view> known;
    for (auto& each : All()) known.push_back(each.word);
    throw std::runtime_error("unknown command" + DidYouMean(words[0], known) + "; help lists them all");
  }
  // Adding may move the table's entries, and replacing overwrites one; either would destroy the
  // function while it runs, so a copy is called.
  auto run = command->run;  // the command may add others
  run(std::span(words).subspan(1));
}

void Console::Expect(std::size_t given, std::size_t wanted) {
  if (given != wanted)
    throw std::runtime_error("takes " + std::to_string(wanted) + " arguments, not " + std::to_string(given));
}

template <class Number>
static Number Need(const std::string& text, const char* kind) {
  const auto number = ReadNumber<Number>(text);
  return number ? *number : throw std::runtime_error("\"" + text + "\" is no " + kind);
}
template <>
int Console::Read(const std::string& text) {
  return Need<int>(text, "whole number");
}
template <>
float Console::Read(const std::string& text) {
  return Need<float>(text, "number");
}
template <>
std::string Console::Read(const std::string& text) {
  return text;
}

// `open` tells whether the last word still takes letters, `quoted` whether blanks belong to it. So
// a"b c"d gives the single word ab cd, and "" alone gives an empty word. A quote that is never
// closed holds to the end of the line.
std::vector<std::string> Words(std::string_view line) {
  std::vector<std::string> words;
  bool quoted = false, open = false;
  for (char c : line) {
    if (c == '"') {
      quoted = !quoted;
      if (quoted && !open) words.emplace_back();
      open = true;
    } else if (!quoted && (c == ' ' || c == '\t' || c == '\r')) {
      open = false;
    } else {
      if (!open) words.emplace_back();
      open = true;
      words.back() += c;
    }
  }
  return words;
}

static const bool helpAdded = [] {
  Console::Add("help", "lists all commands", [] {
    for (auto& command : Console::Commands()) Log(command.word + "  " + command.description);
  });
  return true;
}();

}  // namespace engine
