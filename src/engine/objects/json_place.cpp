#include "json_place.h"

#include <algorithm>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace engine {

static std::size_t AfterSpace(std::string_view text, std::size_t at) {
  return std::min(text.find_first_not_of(" \t\r\n", at), text.size());
}

// `at` is the first quotation mark.
static std::size_t AfterWord(std::string_view text, std::size_t at) {
  for (++at; at < text.size() && text[at] != '"'; ++at)
    if (text[at] == '\\') ++at;
  return std::min(at + 1, text.size());
}

// The comma or bracket behind the value that begins here.
static std::size_t AfterValue(std::string_view text, std::size_t at) {
  int depth = 0;
  while (at < text.size()) {
    const char c = text[at];
    const bool closes = c == ']' || c == '}';
    if (depth == 0 && (closes || c == ',')) break;
    depth += (c == '[' || c == '{') - closes;
    at = c == '"' ? AfterWord(text, at) : at + 1;
  }
  return at;
}

std::size_t FindTwice(std::string_view text) {
  std::vector<std::set<std::string_view>> open(1);  // the keys of each list and object around this place
  for (std::size_t at = 0; at < text.size(); ++at) {
    const char c = text[at];
    if (c == '{' || c == '[') open.emplace_back();
    if ((c == '}' || c == ']') && open.size() > 1) open.pop_back();
    if (c != '"') continue;
    const std::size_t end = AfterWord(text, at), next = AfterSpace(text, end);
    const bool isKey = next < text.size() && text[next] == ':';
    if (isKey && !open.back().insert(text.substr(at, end - at)).second) return at;
    at = end - 1;
  }
  return text.npos;
}

int LineAt(std::string_view text, std::size_t position) {
  return 1 + int(std::ranges::count(text.substr(0, position), '\n'));
}

namespace {
struct Entry {
  std::size_t begin, value;  // which are the same in a list
};
}  // namespace

// In the list or object that begins here.
static std::optional<Entry> FindEntry(std::string_view text, std::size_t at, const JsonStep& step) {
  const bool hasKeys = step.key.data();
  if (at >= text.size() || text[at] != (hasKeys ? '{' : '[')) return {};
  for (std::size_t index = 0; at < text.size() && text[at] != ']' && text[at] != '}'; ++index) {
    const std::size_t begin = AfterSpace(text, at + 1);  // behind a bracket or a comma
    const std::size_t afterKey = hasKeys ? AfterWord(text, begin) : begin;
    const std::size_t value = hasKeys ? AfterSpace(text, text.find(':', afterKey) + 1) : begin;
    const bool isWanted = hasKeys ? text.substr(begin, afterKey - begin) == '"' + std::string(step.key) + '"'
                                  : index == step.index;
    if (isWanted) return Entry{begin, value};
    at = AfterValue(text, value);
  }
  return {};
}

int LineOf(std::string_view text, std::span<const JsonStep> way) {
  Entry last{AfterSpace(text, 0), AfterSpace(text, 0)};
  for (auto& step : way) {
    const auto next = FindEntry(text, last.value, step);
    if (!next) break;
    last = *next;
  }
  return LineAt(text, last.begin);
}

}  // namespace engine
