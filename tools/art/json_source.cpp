#include "json_source.h"

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>

#include "engine/objects/near_word.h"
#include "source_error.h"

namespace art {
namespace {

struct TwiceWritten {
  std::string key;
};

int LineAt(const std::string& text, std::size_t position) {
  auto end = text.begin() + std::ptrdiff_t(std::min(position, text.size()));
  return 1 + int(std::count(text.begin(), end, '\n'));
}

// Of two equal keys only the last one would count.
nlohmann::ordered_json::parser_callback_t KeysOnce() {
  using Json = nlohmann::ordered_json;
  return [open = std::vector<std::set<std::string>>()](int, Json::parse_event_t event, Json& value) mutable {
    if (event == Json::parse_event_t::object_start) open.emplace_back();
    if (event == Json::parse_event_t::object_end) open.pop_back();
    if (event == Json::parse_event_t::key && !open.back().insert(value.get<std::string>()).second)
      throw TwiceWritten{value.get<std::string>()};
    return true;
  };
}

}  // namespace

JsonSource::JsonSource(const std::string& file) : file(file) {
  std::ifstream in(file);
  if (!in) throw SourceError(file, 0, "cannot be read");
  std::ostringstream all;
  all << in.rdbuf();
  text = all.str();
  try {
    json = nlohmann::ordered_json::parse(text, KeysOnce());
  } catch (const nlohmann::json::parse_error& error) {
    std::string reason = error.what();
    throw SourceError(file, LineAt(text, error.byte), reason.substr(reason.find("syntax error")));
  } catch (const TwiceWritten& fault) {
    throw SourceError(file, LineAt(text, text.rfind('"' + fault.key + '"')),
                      "\"" + fault.key + "\" is written twice");
  }
  if (!json.is_object()) throw SourceError(file, 1, "should be an object");
}

// Values do not know their lines: the keys are looked up in the text, one after another.
void JsonSource::Fail(const std::vector<std::string>& place, const std::string& reason) const {
  std::size_t at = 0;
  for (const std::string& key : place) {
    std::size_t found = text.find('"' + key + '"', at);
    if (found == std::string::npos) break;
    at = found;
  }
  throw SourceError(file, LineAt(text, at), reason);
}

void JsonSource::CheckKeys(const nlohmann::ordered_json& object, std::vector<std::string> place,
                           std::initializer_list<std::string_view> known) const {
  for (const auto& [key, value] : object.items()) {
    if (std::ranges::find(known, key) != known.end()) continue;
    place.push_back(key);
    Fail(place, "nothing reads \"" + key + "\"" + engine::DidYouMean(key, known));
  }
}

}  // namespace art
