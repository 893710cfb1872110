#include "rig_file.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <sstream>

#include "engine/objects/near_word.h"
#include "json_source.h"
#include "source_error.h"

namespace art {
namespace {

using Place = std::vector<std::string>;

constexpr std::array lanes = {"left", "down", "up", "right"};  // as the notes number them

struct JointField {
  const char* name;
  double Joint::*value;
  double rest;
};
constexpr JointField jointFields[] = {{"r", &Joint::turn, 0},    {"x", &Joint::x, 0},
                                      {"y", &Joint::y, 0},       {"sx", &Joint::scaleX, 1},
                                      {"sy", &Joint::scaleY, 1}, {"a", &Joint::opacity, 1}};

std::string Quoted(const std::string& text) { return '"' + text + '"'; }

// The text with every "@" read as `word`.
std::string Filled(std::string text, const std::string& word) {
  for (std::size_t at = text.find('@'); at != std::string::npos; at = text.find('@'))
    text.replace(at, 1, word);
  return text;
}

// Reads one file into a rig. What the rig knows already stays, so that a figure's own poses and clips win
// over shared ones.
class Reader {
 public:
  Reader(const JsonSource& source, const Sheet& sheet, Rig& rig)
      : source_(source), sheet_(sheet), rig_(rig) {}

  // The poses of all files come first, so that the clips of one can name those of another.
  void ReadPoses() try {
    source_.CheckKeys(source_.json, {},
                      {"moves", "poses", "dance", "clips", "always", "blink", "icons", "texture", "scale",
                       "size", "foot", "parts"});  // the last ones stand in finished atlases
    for (const auto& [name, pose] : Get("poses").items()) rig_.poses.emplace(name, ReadPose(name, pose));
  } catch (const Json::exception& error) {
    FailAt(error);
  }

  void ReadMoves() try {
    if (source_.json.contains("dance")) ReadDance(Get("dance"));
    for (const auto& [name, clip] : Get("clips").items()) ReadClips(name, clip);
    if (rig_.always.empty()) rig_.always = source_.json.value("always", rig_.always);
    if (source_.json.contains("blink")) ReadBlink(Get("blink"));
    if (source_.json.contains("icons")) ReadIcons(Get("icons"));
  } catch (const Json::exception& error) {
    FailAt(error);
  }

  std::string missing;  // a pose that its moves need

  void CheckClips() const {
    for (const Clip& clip : rig_.clips)
      if (!clip.next.empty() && !rig_.FindClip(clip.next))
        source_.Fail({"clips", clip.name}, Quoted(clip.name) + " leads to the clip " + Quoted(clip.next) +
                                               ", which does not exist");
    for (const std::string& name : rig_.always)
      if (!rig_.FindClip(name)) source_.Fail({"always"}, "there is no clip " + Quoted(name));
  }

 private:
  const Json& Get(const char* key) const {
    static const Json nothing = Json::object();
    return source_.json.contains(key) ? source_.json[key] : nothing;
  }
  [[noreturn]] void Fail(const std::string& reason) const { source_.Fail(place_, reason); }
  [[noreturn]] void FailAt(const Json::exception& error) const {
    std::string reason = error.what();
    Fail("a value of the wrong kind: " + reason.substr(reason.find(']') + 2));
  }

  // ---- poses ----
  Pose Sum(const std::string& sum) {
    try {
      return rig_.Sum(sum);
    } catch (const NoPose& fault) {
      missing = fault.name;
      Fail(fault.what());
    } catch (const std::invalid_argument& fault) {
      Fail(fault.what());
    }
  }

  Pose ReadPose(const std::string& name, const Json& json) {
    place_ = {"poses", name};
    if (json.is_string()) return Sum(json.get<std::string>());
    Pose pose;
    for (const auto& [key, value] : json.items()) {
      place_ = {"poses", name, key};
      if (value.is_string())
        pose.picks[key] = ReadPick(key, value.get<std::string>());
      else
        for (const std::string& part : MovedBy(key)) pose.joints[part] = ReadJoint(value);
    }
    return pose;
  }

  // A slot stands for all of its parts: {"eyes": {"x": 9}} moves whichever eyes are shown.
  std::vector<std::string> MovedBy(const std::string& name) const {
    if (name == Pose::whole || sheet_.Find(name)) return {name};
    std::vector<std::string> parts;
    for (const Part& part : sheet_.parts)
      if (part.slot == name) parts.push_back(part.name);
    if (parts.empty()) Fail("there is no part " + Quoted(name) + " to move" + NearPart(name));
    return parts;
  }

  std::string NearPart(const std::string& name) const {
    std::vector<std::string_view> known;
    for (const Part& part : sheet_.parts) known.push_back(part.name);
    return engine::DidYouMean(name, known);
  }

  std::string ReadPick(const std::string& slot, const std::string& name) const {
    const Part* part = sheet_.Find(name);
    if (!part || part->slot != slot) Fail("the slot " + Quoted(slot) + " has no part " + Quoted(name));
    return name;
  }

  Joint ReadJoint(const Json& json) const {
    Joint joint;
    for (const auto& [name, number] : json.items()) {
      auto field = std::find_if(std::begin(jointFields), std::end(jointFields),
                                [&](const JointField& field) { return field.name == name; });
      if (field == std::end(jointFields)) Fail(Quoted(name) + " is none of r, x, y, sx, sy and a");
      joint.*field->value = number.get<double>();
    }
    return joint;
  }

  // ---- clips ----

  // Times are beats. "@" is L in the step to the left and R in the other one; "Idle" takes them in turn.
  void ReadDance(const Json& keys) {
    place_ = {"dance"};
    constexpr double step = 0.85;  // it is over a little before the next beat
    const auto written = [](double length, const Json& list) {
      return Json{{"length", length}, {"speedBy", "IdleSpeed"}, {"keys", list}};
    };
    ReadClip("danceLeft", written(step, keys), "", "L");
    ReadClip("danceRight", written(step, keys), "", "R");
    Json both = Json::array();
    for (const int beat : {0, 1})
      for (Json key : keys) {
        key.at(0) = key[0].get<double>() + beat;
        key.at(1) = Filled(key[1].get<std::string>(), beat == 0 ? "L" : "R");
        both.push_back(std::move(key));
      }
    ReadClip("Idle", written(1 + step, both), "", "");
  }

  void ReadClips(const std::string& name, const Json& json) {
    place_ = {"clips", name};
    if (name.find('@') == std::string::npos) return ReadClip(name, json, "", "");
    for (std::size_t lane = 0; lane < lanes.size(); ++lane)
      ReadClip(name, json, std::to_string(lane), lanes[lane]);
  }

  // "@" is the lane's number in names and its pose in keys.
  void ReadClip(const std::string& name, const Json& json, const std::string& number,
                const std::string& lane) {
    source_.CheckKeys(json, place_, {"length", "loop", "next", "speedBy", "keys", "events"});
    Clip clip;
    clip.name = Filled(name, number);
    if (rig_.FindClip(clip.name)) return;
    clip.speedBy = Filled(json.value("speedBy", ""), number);
    clip.length = json.value("length", 0.);
    clip.loop = json.value("loop", false);
    clip.next = json.value("next", "");
    if (json.contains("events")) clip.events = json["events"].get<decltype(clip.events)>();
    for (const Json& key : json.at("keys")) clip.keys.push_back(ReadKey(key, lane));

    bool isInOrder = std::is_sorted(clip.keys.begin(), clip.keys.end(),
                                    [](const Key& a, const Key& b) { return a.time < b.time; });
    if (clip.keys.empty() || !isInOrder || clip.keys.back().time > clip.length || clip.length <= 0)
      Fail("a clip needs keys whose times rise from 0 to its length");
    rig_.clips.push_back(std::move(clip));
  }

  Key ReadKey(const Json& json, const std::string& lane) {
    Key key{json.at(0).get<double>(), Filled(json.at(1).get<std::string>(), lane)};
    if (json.size() > 2) key.ease = json[2].get<std::string>();
    if (!IsEase(key.ease)) Fail("there is no easing " + Quoted(key.ease) + NearEase(key.ease));
    Keep(key.pose);
    return key;
  }

  // The game knows poses only, so a sum becomes one under its own name.
  void Keep(const std::string& sum) {
    if (!rig_.poses.count(sum)) rig_.poses[sum] = Sum(sum);
  }

  // ---- the rest ----
  void ReadBlink(const Json& json) {
    place_ = {"blink"};
    source_.CheckKeys(json, place_, {"slot", "with", "every", "for"});
    rig_.blink.slot = json.at("slot").get<std::string>();
    rig_.blink.with = ReadPick(rig_.blink.slot, json.at("with").get<std::string>());
    if (json.contains("every")) {
      rig_.blink.shortest = json["every"].at(0).get<double>();
      rig_.blink.longest = json["every"].at(1).get<double>();
      if (rig_.blink.shortest <= 0 || rig_.blink.longest < rig_.blink.shortest)
        Fail("\"every\" is a shorter and a longer time");
    }
    rig_.blink.length = json.value("for", rig_.blink.length);
  }

  void ReadIcons(const Json& json) {
    place_ = {"icons"};
    source_.CheckKeys(json, place_, {"of", "with", "without", "size", "poses"});
    IconPlan& icons = rig_.icons;
    icons.of = json.at("of").get<std::string>();
    icons.with = json.value("with", icons.with);
    icons.without = json.value("without", icons.without);
    icons.size = json.value("size", icons.size);
    icons.poses = json.at("poses").get<decltype(icons.poses)>();
    for (const auto& [icon, pose] : icons.poses) Keep(pose);
    source_.CheckKeys(json["poses"], {"icons", "poses"}, {"neutral", "winning", "losing"});
    for (const auto* parts : {&icons.with, &icons.without})
      for (const std::string& part : *parts)
        if (!sheet_.Find(part)) Fail("there is no part " + Quoted(part) + " for the icons");
    if (!sheet_.Find(icons.of)) Fail("there is no part " + Quoted(icons.of) + " to make icons of");
  }

  const JsonSource& source_;
  const Sheet& sheet_;
  Rig& rig_;
  Place place_;  // what is being read, for faults
};

// A fault in shared moves is nearly always something that the figure lacks, or calls otherwise.
void TakeShared(void (Reader::*what)(), const std::string& name, const JsonSource& own,
                const std::string& folder, const Sheet& sheet, Rig& rig) {
  std::string missing, asked;
  try {
    JsonSource shared(folder + "/" + name + ".json");
    asked = shared.text;
    Reader reader(shared, sheet, rig);
    try {
      (reader.*what)();
    } catch (const SourceError&) {
      missing = reader.missing;
      throw;
    }
  } catch (const SourceError& fault) {
    const Json poses = own.json.value("poses", Json::object());
    const std::string_view wanted[] = {missing};
    for (const auto& [pose, unused] : poses.items())
      if (const std::string near = engine::DidYouMean(pose, wanted);
          !missing.empty() && !near.empty() && asked.find(pose) == asked.npos)
        own.Fail({"poses", pose}, "nothing asks for the pose " + Quoted(pose) + near);
    own.Fail({"moves"}, "the moves " + Quoted(name) + " do not fit: " + fault.what());
  }
}

// The game takes them in their order, as long as there is a next one.
void CheckLamps(const JsonSource& own, const Rig& rig) {
  const auto isThere = [&](int lamp) { return rig.poses.contains("unlit" + std::to_string(lamp)); };
  constexpr int most = 99;
  for (int lamp = 2; lamp <= most; ++lamp)
    if (isThere(lamp) && !isThere(lamp - 1))
      own.Fail({"poses", "unlit" + std::to_string(lamp)},
               "the pose \"unlit" + std::to_string(lamp - 1) + "\" is missing before this one");
}

Json Written(const Pose& pose) {
  auto rounded = [](double value) { return std::round(value * 1e4) / 1e4; };
  Json json = Json::object();
  for (const auto& [part, joint] : pose.joints)
    for (const JointField& field : jointFields)
      if (double value = rounded(joint.*field.value); value != field.rest) json[part][field.name] = value;
  for (const auto& [slot, part] : pose.picks) json[slot] = part;
  return json;
}

Json Written(const Clip& clip) {
  Json json{{"length", clip.length}};
  if (clip.loop) json["loop"] = true;
  if (!clip.next.empty()) json["next"] = clip.next;
  if (!clip.speedBy.empty()) json["speedBy"] = clip.speedBy;
  for (const Key& key : clip.keys) json["keys"].push_back({key.time, key.pose, key.ease});
  for (const auto& [time, name] : clip.events) json["events"].push_back({time, name});
  return json;
}

}  // namespace

Rig ReadRig(const std::string& file, const std::string& sharedFolder, const Sheet& sheet) {
  Rig rig;
  JsonSource own(file);
  Reader reader(own, sheet, rig);
  for (auto what : {&Reader::ReadPoses, &Reader::ReadMoves}) {
    (reader.*what)();
    std::istringstream moves(own.json.value("moves", ""));  // "heavy singer": how it dances, then all else
    for (std::string name; moves >> name;) TakeShared(what, name, own, sharedFolder, sheet, rig);
  }
  reader.CheckClips();
  CheckLamps(own, rig);
  return rig;
}

Json Written(const Rig& rig) {
  Json json = Json::object();
  for (const auto& [name, pose] : rig.poses) json["poses"][name] = Written(pose);
  for (const Clip& clip : rig.clips) json["clips"][clip.name] = Written(clip);
  if (!rig.always.empty()) json["always"] = rig.always;
  if (const Blink& blink = rig.blink; !blink.slot.empty())
    json["blink"] = {{"slot", blink.slot},
                     {"with", blink.with},
                     {"every", {blink.shortest, blink.longest}},
                     {"for", blink.length}};
  return json;
}

}  // namespace art
