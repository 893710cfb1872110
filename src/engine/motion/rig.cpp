/*
 * Finds clips and poses by name and works out how the joints stand. Sample overwrites a stance
 * with one moment of a clip, Add lays a pose or another stance on top, and Approach draws the
 * joints towards a second stance. A stance keeps joints by bone and picks by slot, where -1 means
 * that nothing was chosen.
 */
#include "rig.h"

#include <algorithm>

namespace engine {

std::shared_ptr<const Rig::Clip> Rig::FindClip(std::string_view name) const {
  auto found = std::ranges::find(clips, name, &Clip::name);
  if (found == clips.end()) return nullptr;
  // The pointer shares ownership of the whole rig, so a clip in use keeps its rig alive.
  return {shared_from_this(), &*found};
}

const Rig::Pose* Rig::FindPose(std::string_view name) const {
  auto found = poseNames.find(name);
  return found == poseNames.end() ? nullptr : &poses[found->second];
}

// ---- stances ----

static void Put(Rig::Joint& joint, const Rig::Joint& more, float weight) {
  joint.turn += more.turn * weight;
  joint.x += more.x * weight;
  joint.y += more.y * weight;
  // Scales multiply: a scale of 3 at weight 0.5 makes the joint 2 times as large, and weight 0
  // changes nothing.
  joint.scaleX *= 1 + (more.scaleX - 1) * weight;
  joint.scaleY *= 1 + (more.scaleY - 1) * weight;
  joint.opacity *= 1 + (more.opacity - 1) * weight;
}

void Rig::Stance::Add(const Pose& pose, float weight) {
  for (auto& [bone, joint] : pose.moves) Put(joints[bone], joint, weight);
  // A pick cannot be half made, so it counts from half the weight on.
  if (weight < 0.5f) return;
  for (auto& [slot, bone] : pose.picks) picks[slot] = bone;
}

void Rig::Stance::Add(const Stance& other) {
  for (std::size_t i = 0; i < joints.size(); ++i) Put(joints[i], other.joints[i], 1);
  for (std::size_t i = 0; i < picks.size(); ++i)
    if (other.picks[i] >= 0) picks[i] = other.picks[i];
}

// Shares of poses that make up a whole lie between these.
static void Share(const Rig::Pose& pose, float part, std::vector<Rig::Joint>& joints) {
  for (auto& [bone, move] : pose.moves) {
    Rig::Joint& joint = joints[bone];
    joint.turn += move.turn * part;
    joint.x += move.x * part;
    joint.y += move.y * part;
    // Added rather than multiplied, so that shares mix evenly: halfway between scales 2 and 4, a
    // joint at 1 gets 0.5 and 1.5, which makes 3.
    joint.scaleX += (move.scaleX - 1) * part;
    joint.scaleY += (move.scaleY - 1) * part;
    joint.opacity += (move.opacity - 1) * part;
  }
}

// Between two keys the parts move, and the alternatives stay those of the first.
void Rig::Sample(const Clip& clip, double time, Stance& into) const {
  std::ranges::fill(into.joints, Joint());
  std::ranges::fill(into.picks, -1);
  const float at = clip.Within(time);
  // The first key later than `at`, so the keys must be in order of time and there must be at least
  // one. Before the first key and after the last, that key holds alone.
  const auto next = std::ranges::upper_bound(clip.keys, at, {}, &Clip::Key::time);
  const Clip::Key& key = next == clip.keys.begin() ? *next : *std::prev(next);
  for (auto& [slot, bone] : poses[key.pose].picks) into.picks[slot] = bone;
  const bool isOnTheWay = next != clip.keys.begin() && next != clip.keys.end();
  // The next key is later than `at` and this one is not, so the divisor is above 0.
  const float way = isOnTheWay ? Eased(key.ease, (at - key.time) / (next->time - key.time)) : 0;
  Share(poses[key.pose], 1 - way, into.joints);
  if (isOnTheWay) Share(poses[next->pose], way, into.joints);
}

// Part 0 changes nothing and 1 gives the other's joints; picks stay as they are.
void Rig::Stance::Approach(const Stance& other, float part) {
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
