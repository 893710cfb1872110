#include "moves.h"

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>
#include <sstream>
#include <vector>

#include "source_files.h"
#include "words.h"

namespace sound {

namespace {

using Json = nlohmann::json;
using Names = std::vector<std::string>;

// Nothing where it is missing or damaged: whoever draws is told of that.
Json Read(const std::string& file) {
  std::ifstream in(SourceFile(file));
  const Json json = Json::parse(in, nullptr, false);
  return json.is_object() ? json : Json::object();
}

// "stages/lantern-quay", which the template shows or the one that it extends.
std::string DrawingOf(const std::string& thing) {
  constexpr int deepest = 10;
  std::string path = thing;
  for (int i = 0; i < deepest && !path.empty(); ++i) {
    const Json json = Read(path + ".json");
    for (const Json& component : json.value("components", Json::array()))
      if (const std::string rig = component.value("rig", ""); rig.starts_with('@')) return rig.substr(1);
    path = json.value("extends", "");
  }
  return "";
}

// "Sing@" stands for one clip in each lane.
void AddLanes(const std::string& name, Names& names) {
  const auto lane = name.find('@');
  if (lane == name.npos) return names.push_back(name);
  for (const char* number : {"0", "1", "2", "3"}) names.push_back(std::string(name).replace(lane, 1, number));
}

// Its own ones and those that it shares with others, under "poses" or "clips".
Names NamesIn(const std::string& drawing, const char* kind) {
  const Json own = Read(drawing + ".rig.json");
  std::vector<Json> all = {own};
  std::istringstream moves(own.value("moves", ""));
  for (std::string name; moves >> name;) all.push_back(Read("shared/" + name + ".json"));
  Names names;
  for (const Json& source : all) {
    const Json named = source.value(kind, Json::object());
    for (const auto& [name, unused] : named.items()) AddLanes(name, names);
    if (source.contains("dance")) names.insert(names.end(), {"danceLeft", "danceRight", "Idle"});
  }
  return names;
}

void Need(const std::string& thing, const char* kind, const std::string& name) {
  const std::string drawing = DrawingOf(thing);
  const Names names = NamesIn(drawing, kind);
  if (names.empty() || std::ranges::find(names, name) != names.end()) return;
  throw std::runtime_error("'" + name + "' is none of the " + kind + " in assets/" + drawing + ".rig.json" +
                           Nearest(name, names));
}

}  // namespace

void NeedPose(const std::string& thing, const std::string& pose) { Need(thing, "poses", pose); }
void NeedClip(const std::string& thing, const std::string& clip) { Need(thing, "clips", clip); }

}  // namespace sound
