#include "rig.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <set>
#include <sstream>

#include "source_error.h"

namespace art {
namespace {

constexpr std::array directions = {"left", "down", "up", "right"};  // the lanes, as the notes number them

// The text with every "@" read as `word`.
std::string Filled(std::string text, const std::string& word) {
  for (std::size_t at = text.find('@'); at != std::string::npos; at = text.find('@'))
    text.replace(at, 1, word);
  return text;
}

std::string Quoted(const std::string& text) { return "\"" + text + "\""; }

}  // namespace

Rig::Source Rig::Source::Read(const std::string& path) {
  std::ifstream file(path);
  if (!file) throw SourceError(path, 0, "cannot be read");
  std::ostringstream text;
  text << file.rdbuf();
  Source source{path, text.str(), {}};
  try {
    source.json = Json::parse(source.text);
  } catch (const Json::parse_error& error) {
    auto before = source.text.begin() + std::ptrdiff_t(std::min(error.byte, source.text.size()));
    std::string reason = error.what();
    throw SourceError(path, 1 + int(std::count(source.text.begin(), before, '\n')),
                      reason.substr(reason.find("syntax error")));
  }
  if (!source.json.is_object()) throw SourceError(path, 1, "should be an object");
  return source;
}

// JSON values do not know their lines: the keys that lead to the fault are looked up in the text, one after
// another.
void Rig::Source::Fail(const std::vector<std::string>& keys, const std::string& reason) const {
  std::size_t at = 0;
  for (const std::string& key : keys) {
    std::size_t found = text.find(Quoted(key), at);
    if (found == std::string::npos) break;
    at = found;
  }
  throw SourceError(path, 1 + int(std::count(text.begin(), text.begin() + std::ptrdiff_t(at), '\n')), reason);
}

Rig::Rig(const std::string& path, const std::string& shared, const std::vector<Part>& parts) : parts(&parts) {
  poses["rest"];
  Source own = Source::Read(path);
  try {
    if (own.json.contains("poses"))
      for (const auto& [name, pose] : own.json["poses"].items()) ReadPose(own, name, pose);
    ReadClips(own);
    if (own.json.contains("moves")) {
      Source moves = Source::Read(shared + "/" + own.json["moves"].get<std::string>() + ".json");
      ReadClips(moves);
      ReadExtras(moves);
      CheckClips(moves);
    }
    ReadExtras(own);
    ReadIcons(own);
    CheckClips(own);
  } catch (const Json::exception& error) {
    std::string reason = error.what();
    throw SourceError(path, 0, "a value of the wrong kind: " + reason.substr(reason.find(']') + 2));
  }
}

const Part* Rig::Find(const std::string& name) const {
  auto part = std::find_if(parts->begin(), parts->end(), [&](const Part& part) { return part.name == name; });
  return part == parts->end() ? nullptr : &*part;
}

bool Rig::HasSlot(const std::string& slot) const {
  return std::any_of(parts->begin(), parts->end(), [&](const Part& part) { return part.slot == slot; });
}

void Rig::ReadPose(const Source& source, const std::string& name, const Json& json) {
  if (json.is_string()) {
    poses[name] = Sum(source, {"poses", name}, json.get<std::string>());
    return;
  }
  Pose pose;
  for (const auto& [key, value] : json.items()) {
    std::vector<std::string> place = {"poses", name, key};
    if (value.is_string()) {
      const Part* pick = Find(value.get<std::string>());
      if (!pick || pick->slot != key)
        source.Fail(place, "the pose " + Quoted(name) + " wants " + value.dump() + " in the slot " +
                               Quoted(key) + ", where it does not exist");
      pose.picks[key] = pick->name;
      continue;
    }
    if (!Find(key))
      source.Fail(place, "the pose " + Quoted(name) + " moves " + Quoted(key) + ", which is no part");
    Joint& joint = pose.joints[key];
    const std::map<std::string, double*> fields = {{"r", &joint.turn},    {"x", &joint.x},
                                                   {"y", &joint.y},       {"sx", &joint.scaleX},
                                                   {"sy", &joint.scaleY}, {"a", &joint.opacity}};
    for (const auto& [field, number] : value.items()) {
      auto known = fields.find(field);
      if (known == fields.end()) source.Fail(place, Quoted(field) + " is none of r, x, y, sx, sy and a");
      *known->second = number.get<double>();
    }
  }
  poses[name] = pose;
}

Pose Rig::Sum(const std::string& sum) const { return Sum(Source{}, {}, sum); }

Pose Rig::Sum(const Source& source, const std::vector<std::string>& keys, const std::string& sum) const {
  Pose total;
  std::istringstream terms(sum);
  for (std::string term; std::getline(terms, term, '+');) {
    std::size_t star = term.find('*');
    auto pose = poses.find(term.substr(0, star));
    if (pose == poses.end()) source.Fail(keys, "there is no pose " + Quoted(term.substr(0, star)));
    double strength = 1;
    if (star != std::string::npos) {
      std::istringstream number(term.substr(star + 1));
      if (!(number >> strength) || !number.eof()) source.Fail(keys, Quoted(term) + " should end in a number");
    }
    total.Add(pose->second, strength);
  }
  return total;
}

void Rig::ReadClips(const Source& source) {
  if (!source.json.contains("clips")) return;
  for (const auto& [name, json] : source.json["clips"].items()) {
    if (name.find('@') == std::string::npos) {
      ReadClip(source, name, name, json, "");
      continue;
    }
    for (std::size_t lane = 0; lane < directions.size(); ++lane)
      ReadClip(source, Filled(name, std::to_string(lane)), name, json, directions[lane]);
  }
}

void Rig::ReadClip(const Source& source, const std::string& name, const std::string& written,
                   const Json& json, const std::string& direction) {
  bool isKnown =
      std::any_of(clips.begin(), clips.end(), [&](const auto& clip) { return clip.first == name; });
  if (isKnown) return;  // the figure's own clip stands before a shared one

  std::vector<std::string> place = {"clips", written};
  Clip clip;
  clip.length = json.value("length", 0.);
  clip.loop = json.value("loop", false);
  clip.next = json.value("next", "");
  clip.events = json.value("events", Json());
  if (clip.length <= 0) source.Fail(place, "the clip " + Quoted(written) + " needs a length");
  for (const Json& entry : json.at("keys")) {
    Key key{entry.at(0).get<double>(), Filled(entry.at(1).get<std::string>(), direction)};
    if (entry.size() > 2) key.ease = entry[2].get<std::string>();
    if (!IsEase(key.ease)) source.Fail(place, "there is no easing " + Quoted(key.ease));
    if (key.time > clip.length || (!clip.keys.empty() && key.time < clip.keys.back().time))
      source.Fail(place, "the keys of " + Quoted(written) + " should rise from 0 to its length");
    if (!poses.count(key.pose)) poses[key.pose] = Sum(source, place, key.pose);
    clip.keys.push_back(key);
  }
  if (clip.keys.empty()) source.Fail(place, "the clip " + Quoted(written) + " needs keys");
  clips.emplace_back(name, std::move(clip));
}

void Rig::ReadExtras(const Source& source) {
  always = source.json.value("always", always);
  if (!source.json.contains("blink")) return;
  blink = source.json["blink"];
  const Part* shut = Find(blink.at("with").get<std::string>());
  if (!shut || shut->slot != blink.at("slot").get<std::string>())
    source.Fail({"blink"}, "the slot " + blink["slot"].dump() + " has no part " + blink["with"].dump());
}

void Rig::ReadIcons(const Source& source) {
  if (!source.json.contains("icons")) return;
  for (const auto& [key, value] : source.json["icons"].items()) {
    if (key == "of") {
      icons.of = value.get<std::string>();
    } else if (key == "with") {
      icons.with = value.get<std::vector<std::string>>();
    } else if (key == "without") {
      icons.without = value.get<std::vector<std::string>>();
    } else if (key == "size") {
      icons.size = value.get<int>();
    } else {
      icons.poses[key] = value.get<std::string>();
      if (!poses.count(icons.poses[key]))
        poses[icons.poses[key]] = Sum(source, {"icons", key}, icons.poses[key]);
    }
  }
  if (!Find(icons.of)) source.Fail({"icons", "of"}, "icons need the part that they show, in \"of\"");
}

void Rig::CheckClips(const Source& source) const {
  std::set<std::string> names;
  for (const auto& [name, clip] : clips) names.insert(name);
  for (const auto& [name, clip] : clips)
    if (!clip.next.empty() && !names.count(clip.next))
      source.Fail({"clips", name},
                  Quoted(name) + " leads to the clip " + Quoted(clip.next) + ", which does not exist");
  for (const Json& name : always)
    if (!names.count(name.get<std::string>())) source.Fail({"always"}, "there is no clip " + name.dump());
}

Pose Rig::At(const Clip& clip, double time) const {
  auto next =
      std::find_if(clip.keys.begin(), clip.keys.end(), [&](const Key& key) { return key.time > time; });
  if (next == clip.keys.begin()) return poses.at(next->pose);
  const Key& from = *std::prev(next);
  if (next == clip.keys.end()) return poses.at(from.pose);
  double way = Eased(from.ease, (time - from.time) / (next->time - from.time));
  return Between(poses.at(from.pose), poses.at(next->pose), way);
}

Json Rig::ForEngine() const {
  auto isMoved = [](double value, double rest) { return std::abs(value - rest) > 1e-6; };
  auto rounded = [](double value) { return std::round(value * 1e4) / 1e4; };

  Json out = Json::object();
  for (const auto& [name, pose] : poses) {
    Json& written = out["poses"][name] = Json::object();
    for (const auto& [part, joint] : pose.joints) {
      const std::tuple<const char*, double, double> fields[] = {
          {"r", joint.turn, 0},    {"x", joint.x, 0},       {"y", joint.y, 0},
          {"sx", joint.scaleX, 1}, {"sy", joint.scaleY, 1}, {"a", joint.opacity, 1}};
      for (const auto& [field, value, rest] : fields)
        if (isMoved(value, rest)) written[part][field] = rounded(value);
    }
    for (const auto& [slot, part] : pose.picks) written[slot] = part;
  }
  for (const auto& [name, clip] : clips) {
    Json& written = out["clips"][name] = {{"length", clip.length}};
    if (clip.loop) written["loop"] = true;
    if (!clip.next.empty()) written["next"] = clip.next;
    for (const Key& key : clip.keys) written["keys"].push_back({key.time, key.pose, key.ease});
    if (!clip.events.is_null()) written["events"] = clip.events;
  }
  if (!always.empty()) out["always"] = always;
  if (!blink.is_null()) out["blink"] = blink;
  return out;
}

}  // namespace art
