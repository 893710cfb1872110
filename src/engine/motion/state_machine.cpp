#include "state_machine.h"

#include <algorithm>

#include "engine/motion/figure.h"
#include "engine/objects/place_in.h"

namespace engine {

bool StateMachine::Condition::Holds(float now) const {
  switch (test) {
    case equals: return now == value;
    case differs: return now != value;
    case above: return now > value;
    case below: return now < value;
  }
  return false;
}

const PicturePtr& PartsClip::Pictures::At(float time) const {
  auto next = std::ranges::upper_bound(keys, time, {}, [](auto& key) { return key.first; });
  return next == keys.begin() ? next->second : std::prev(next)->second;
}

std::optional<int> StateMachine::FindState(std::string_view name) const {
  return PlaceIn(states, std::ranges::find(states, name, &State::name));
}
std::optional<int> StateMachine::FindParameter(std::string_view name) const {
  return PlaceIn(parameters, std::ranges::find(parameters, name, &Parameter::name));
}

AnimationClipPtr StateMachine::FindClip(std::string_view name) const {
  auto found = std::ranges::find_if(clips, [&](auto& clip) { return clip->name == name; });
  return found == clips.end() ? nullptr : *found;
}

std::shared_ptr<const StateMachine> StateMachine::Of(const RigPtr& rig) {
  auto machine = std::make_shared<StateMachine>();
  auto parameter = [&](const std::string& name, float value, bool isTrigger) {
    if (auto known = machine->FindParameter(name)) return *known;
    machine->parameters.push_back({name, value, isTrigger});
    return int(machine->parameters.size()) - 1;
  };
  for (auto& clip : rig->clips) {
    int trigger = parameter(clip.name, 0, true), state = int(machine->states.size());
    machine->clips.push_back(rig->FindClip(clip.name));
    machine->states.push_back(
        {clip.name, machine->clips.back(), 1, parameter(clip.speedBy, 1, false), Figure::quickly, {}});
    machine->fromAnywhere.push_back({state, {{Condition::differs, trigger, 0}}, 0, Figure::quickly});
    if (clip.name == "Idle") machine->start = state;
  }
  for (auto& state : machine->states)
    if (auto next = machine->FindState(state.clip->next))
      state.ways.push_back({*next, {}, 1, Figure::quickly});
  return machine;
}

}  // namespace engine
