// How a figure moves: the poses and clips of `<name>.rig.json`, checked against the parts of its drawing.
//
// A pose moves parts ("r" turn, "x" "y" shift, "sx" "sy" scale, "a" opacity) and picks alternatives. Wherever
// a pose is named, a sum may stand: "left*1.2+light" is a fifth more than left, with the light swollen.
//
// `"moves": "singer"` takes over the clips of `singer.json` from the shared folder; own clips win. A clip
// named "Sing@" stands for four, "Sing0" to "Sing3": in its keys "@" reads "left", "down", "up", "right".
#pragma once
#include <nlohmann/json.hpp>

#include <string>
#include <vector>

#include "part.h"
#include "pose.h"

namespace art {

using Json = nlohmann::ordered_json;

struct Key {
  double time = 0;
  std::string pose, ease = "linear";
};

struct Clip {
  double length = 0;
  bool loop = false;
  std::string next;
  std::vector<Key> keys;
  Json events;
};

// Head icons for the health bar: a part and all that hangs on it, in three poses.
struct IconPlan {
  std::string of;
  std::vector<std::string> with, without;  // parts to add, parts to leave out
  int size = 160;
  std::map<std::string, std::string> poses;  // icon name to pose
};

class Rig {
 public:
  Rig() = default;
  Rig(const std::string& path, const std::string& shared, const std::vector<Part>& parts);

  const std::map<std::string, Pose>& Poses() const { return poses; }
  const std::vector<std::pair<std::string, Clip>>& Clips() const { return clips; }
  const IconPlan& Icons() const { return icons; }

  Pose Sum(const std::string& sum) const;        // a pose or a sum of poses
  Pose At(const Clip& clip, double time) const;  // what the clip shows then
  Json ForEngine() const;                        // "poses", "clips", "always" and "blink"

 private:
  struct Source {
    std::string path, text;
    Json json;
    static Source Read(const std::string& path);
    [[noreturn]] void Fail(const std::vector<std::string>& keys, const std::string& reason) const;
  };

  void ReadPose(const Source& source, const std::string& name, const Json& json);
  void ReadClips(const Source& source);
  void ReadClip(const Source& source, const std::string& name, const std::string& written, const Json& json,
                const std::string& direction);
  void ReadExtras(const Source& source);
  void ReadIcons(const Source& source);
  void CheckClips(const Source& source) const;
  Pose Sum(const Source& source, const std::vector<std::string>& keys, const std::string& sum) const;
  const Part* Find(const std::string& part) const;
  bool HasSlot(const std::string& slot) const;

  const std::vector<Part>* parts = nullptr;
  std::map<std::string, Pose> poses;
  std::vector<std::pair<std::string, Clip>> clips;
  IconPlan icons;
  Json always = Json::array(), blink;
};

}  // namespace art
