// How a figure moves: its poses, the clips between them and its head icons.
#pragma once
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "pose.h"

namespace art {

struct Key {
  double time = 0;
  std::string pose;
  std::string ease = "linear";  // on the way to the next key
};

struct Clip {
  std::string name;
  double length = 0;
  bool loop = false;
  std::string next;
  std::string speedBy;  // what code sets its speed by
  std::vector<Key> keys;
  std::vector<std::pair<double, std::string>> events;
};

// At random moments the slot shows another part.
struct Blink {
  std::string slot, with;
  double shortest = 2, longest = 5, length = 0.12;
};

// Head icons for the health bar: a part and all that hangs on it, in several poses.
struct IconPlan {
  std::string of;
  std::vector<std::string> with, without;  // parts to add, parts to leave out
  int size = 160;
  std::map<std::string, std::string> poses;  // by the icon's name
};

struct NoPose : std::invalid_argument {
  explicit NoPose(const std::string& name)
      : invalid_argument("there is no pose \"" + name + "\""), name(name) {}
  std::string name;
};

struct Rig {
  std::map<std::string, Pose> poses = {{"rest", {}}};
  std::vector<Clip> clips;
  std::vector<std::string> always;  // clips that play on top of all others
  Blink blink;
  IconPlan icons;

  const Clip* FindClip(const std::string& name) const;
  Pose At(const Clip& clip, double time) const;  // what the clip shows then

  // "left*1.2+light" is a fifth more than left, with the light swollen. Throws for what is no sum of poses.
  Pose Sum(const std::string& sum) const;
};

}  // namespace art
