#include "rig.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace art {
namespace {

double Factor(const std::string& term) {
  std::size_t star = term.find('*');
  if (star == std::string::npos) return 1;
  std::istringstream number(term.substr(star + 1));
  double factor = 1;
  if (!(number >> factor) || !number.eof())
    throw std::invalid_argument("\"" + term + "\" should end in a number");
  return factor;
}

}  // namespace

const Clip* Rig::FindClip(const std::string& name) const {
  auto clip = std::find_if(clips.begin(), clips.end(), [&](const Clip& clip) { return clip.name == name; });
  return clip == clips.end() ? nullptr : &*clip;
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

Pose Rig::Sum(const std::string& sum) const {
  Pose total;
  std::istringstream terms(sum);
  for (std::string term; std::getline(terms, term, '+');) {
    std::string name = term.substr(0, term.find('*'));
    auto pose = poses.find(name);
    if (pose == poses.end()) throw NoPose(name);
    total.Add(pose->second, Factor(term));
  }
  return total;
}

}  // namespace art
