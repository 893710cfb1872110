/*
 * Reads a JSON file whole and turns whatever is wrong with it into a SourceError that names file
 * and line. The text is kept beside the parsed values, because lines can be found only there.
 */
#include "json_source.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "engine/objects/json_place.h"
#include "engine/objects/json_reader.h"
#include "engine/objects/near_word.h"
#include "source_error.h"

namespace art {

JsonSource::JsonSource(const std::string& file) : file(file) {
  std::ifstream in(file);
  if (!in) throw SourceError(file, 0, "cannot be read");
  std::ostringstream all;
  all << in.rdbuf();
  text = all.str();
  try {
    json = engine::ParseJson(text);
  } catch (const engine::DamagedJson& damage) {
    throw SourceError(file, engine::LineAt(text, damage.at), damage.what());
  } catch (const std::exception& error) {
    throw SourceError(file, 1, error.what());
  }
  if (const std::size_t at = engine::FindTwice(text); at != text.npos)
    throw SourceError(file, engine::LineAt(text, at),
                      text.substr(at, text.find('"', at + 1) + 1 - at) + " is written twice");
  if (!json.is_object()) throw SourceError(file, 1, "should be an object");
}

// Values do not know their lines: the keys are looked up in the text, one after another.
void JsonSource::Fail(const std::vector<std::string>& place, const std::string& reason) const {
  // Stays at the last key that was found, so a key missing from the text still gives the line of
  // the object round it.
  std::size_t at = 0;
  for (const std::string& key : place) {
    std::size_t found = text.find('"' + key + '"', at);
    if (found == std::string::npos) break;
    at = found;
  }
  throw SourceError(file, engine::LineAt(text, at), reason);
}

// Looks at the object's own keys only, not at those of objects inside it. `place` is a copy, so
// the unknown key can be added to it.
void JsonSource::CheckKeys(const nlohmann::ordered_json& object, std::vector<std::string> place,
                           std::initializer_list<std::string_view> known) const {
  for (const auto& [key, value] : object.items()) {
    if (std::ranges::find(known, key) != known.end()) continue;
    place.push_back(key);
    Fail(place, "nothing reads \"" + key + "\"" + engine::DidYouMean(key, known));
  }
}

}  // namespace art
