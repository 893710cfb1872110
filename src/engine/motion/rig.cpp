#include "rig.h"

#include <algorithm>

namespace engine {

std::shared_ptr<const Rig::Clip> Rig::FindClip(std::string_view name) const {
  auto found = std::ranges::find(clips, name, &Clip::name);
  if (found == clips.end()) return nullptr;
  return {shared_from_this(), &*found};
}

const Rig::Pose* Rig::FindPose(std::string_view name) const {
  auto found = poseNames.find(name);
  return found == poseNames.end() ? nullptr : &poses[found->second];
}

void Rig::Pose::Add(const Pose& other, float weight) {
  for (std::size_t i = 0; i < joints.size(); ++i) {
    Joint& joint = joints[i];
    const Joint& more = other.joints[i];
    joint.turn += more.turn * weight;
    joint.x += more.x * weight;
    joint.y += more.y * weight;
    joint.scaleX *= 1 + (more.scaleX - 1) * weight;
    joint.scaleY *= 1 + (more.scaleY - 1) * weight;
    joint.opacity *= 1 + (more.opacity - 1) * weight;
  }
  for (std::size_t i = 0; i < picks.size(); ++i)
    if (other.picks[i] >= 0 && weight >= 0.5f) picks[i] = other.picks[i];
}

// Between two keys the parts move, and the alternatives stay those of the first.
void Rig::Sample(const Clip& clip, double time, Pose& into) const {
  float at = clip.Within(time);
  auto next = std::ranges::upper_bound(clip.keys, at, {}, &Clip::Key::time);
  if (next == clip.keys.begin()) {
    into = poses[next->pose];
    return;
  }
  const Clip::Key& key = *std::prev(next);
  into = poses[key.pose];
  if (next == clip.keys.end()) return;
  into.Approach(poses[next->pose], Eased(key.ease, (at - key.time) / (next->time - key.time)));
}

void Rig::Pose::Approach(const Pose& other, float part) {
  auto mix = [part](float& value, float to) { value += (to - value) * part; };
  for (std::size_t i = 0; i < joints.size(); ++i) {
    Joint& joint = joints[i];
    const Joint& to = other.joints[i];
    mix(joint.turn, to.turn);
    mix(joint.x, to.x);
    mix(joint.y, to.y);
    mix(joint.scaleX, to.scaleX);
    mix(joint.scaleY, to.scaleY);
    mix(joint.opacity, to.opacity);
  }
}

}  // namespace engine
