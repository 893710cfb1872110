// Reads <name>.animator.json, and makes state machines of figures.
#include <algorithm>
#include <stdexcept>

#include "engine/assets/assets.h"
#include "engine/draw/picture.h"
#include "engine/motion/rig.h"
#include "engine/motion/state_machine.h"
#include "engine/objects/json_reader.h"

namespace engine {

namespace {

class MachineFile {
 public:
  explicit MachineFile(const std::string& path)
      : path_(path), file_(ParseJson(Assets::Read(path + ".animator.json"), JsonLimits::drawn)) {}

  std::shared_ptr<StateMachine> Read() {
    machine_->path = path_;
    ReadParameters();
    ReadClips();
    ReadStates();
    ReadWays();
    return std::move(machine_);
  }

 private:
  // A part of the file that may be left out.
  const Node& Get(const char* key) const {
    static const Node none = Node::object();
    return file_.contains(key) ? file_[key] : none;
  }

  void ReadParameters() {
    for (auto& [name, value] : Get("parameters").items())
      machine_->parameters.push_back(
          {name, value.is_boolean() ? float(value.get<bool>()) : value.get<float>()});
  }
  int Parameter(const std::string& name, bool isTrigger) {
    if (auto known = machine_->FindParameter(name)) return *known;
    machine_->parameters.push_back({name, isTrigger ? 0.f : 1.f, isTrigger});
    return int(machine_->parameters.size()) - 1;
  }

  // ---- clips ----
  void ReadClips() {
    for (auto& [name, node] : Get("clips").items()) machine_->clips.push_back(ReadClip(name, node));
    if (!file_.contains("figure")) return;
    auto rig = Assets::Load<const Rig>(Named(file_["figure"]));
    if (!rig) throw std::runtime_error("its figure cannot be used");
    for (auto& clip : rig->clips) machine_->clips.push_back(rig->FindClip(clip.name));
  }

  AnimationClipPtr ReadClip(const std::string& name, const Node& node) {
    auto clip = std::make_shared<PartsClip>();
    clip->name = name;
    clip->length = node.at("length").get<float>();
    if (clip->length <= 0) throw std::runtime_error("it takes some time to play the clip " + clip->name);
    clip->loop = node.value("loop", false);
    if (node.contains("parts"))
      for (auto& [path, fields] : node["parts"].items())
        for (auto& [field, keys] : fields.items()) ReadTrack(*clip, path, field, keys);
    if (node.contains("events"))
      for (const Node& event : node["events"]) clip->events.push_back(ReadEvent(event));
    std::ranges::stable_sort(clip->events, {}, &AnimationClip::Event::time);
    return clip;
  }

  static AnimationClip::Event ReadEvent(const Node& node) {
    const float time = node.at(0).get<float>();
    if (node.at(1).is_object()) return {time, "", node[1].dump()};
    return {time, node[1].get<std::string>()};
  }

  void ReadTrack(PartsClip& clip, const std::string& path, const std::string& field, const Node& keys) {
    auto isPicture = [](const Node& node) {
      return node.is_string() && node.get<std::string>().starts_with('@');
    };
    if (keys.at(0).is_string()) {  // frames, spread over the clip
      PartsClip::Pictures pictures{Part(path, field, true), {}};
      for (std::size_t i = 0; i < keys.size(); ++i)
        pictures.keys.push_back({clip.length * float(i) / float(keys.size()), PictureAt(keys[i])});
      clip.pictures.push_back(std::move(pictures));
    } else if (isPicture(keys.at(0).at(1))) {
      PartsClip::Pictures pictures{Part(path, field, true), {}};
      for (const Node& key : keys) pictures.keys.push_back({key.at(0).get<float>(), PictureAt(key.at(1))});
      clip.pictures.push_back(std::move(pictures));
    } else {
      PartsClip::Values values{Part(path, field, false), {}};
      for (const Node& key : keys) values.track.keys.push_back(ReadKey(key));
      if (!std::ranges::is_sorted(values.track.keys, {}, &Track::Key::time))
        throw std::runtime_error(clip.name + ": the keys of " + field + " must follow each other in time");
      clip.values.push_back(std::move(values));
    }
  }
  std::string Named(const Node& node) const {  // "@characters/pip"
    return Assets::Beside(path_, node.get<std::string>().substr(1));
  }
  PicturePtr PictureAt(const Node& node) const { return Assets::Load<Picture>(Named(node)); }

  static Track::Key ReadKey(const Node& node) {
    const Node& value = node.at(1);
    Track::Key key{node.at(0).get<float>(), {}};
    if (node.size() > 2) key.ease = EaseNamed(node[2].get<std::string>());
    if (value.is_boolean()) {
      key.value.fill(value.get<bool>());
      key.ease = Ease::step;
    } else if (value.is_array()) {
      key.value[3] = 1;  // a colour without opacity is solid
      for (std::size_t i = 0; i < std::min(value.size(), key.value.size()); ++i)
        key.value[i] = value[i].get<float>();
    } else if (value.is_string()) {
      auto color = Color::FromText(value.get<std::string>());
      if (!color) throw std::runtime_error(value.dump() + " is no colour");
      key.value = {color->r, color->g, color->b, color->a};
    } else {
      key.value.fill(value.get<float>());  // one number for a whole row: an even scale
    }
    return key;
  }

  int Part(const std::string& path, const std::string& field, bool isPicture) {
    auto& parts = machine_->parts;
    auto known = std::ranges::find_if(parts, [&](auto& p) { return p.path == path && p.field == field; });
    if (known == parts.end()) known = parts.insert(known, {path, field, isPicture});
    return int(known - parts.begin());
  }

  // ---- states and ways ----
  void ReadStates() {
    if (!file_.contains("states"))  // the clips are the states
      for (auto& clip : machine_->clips) machine_->states.push_back({clip->name, clip});
    for (auto& [name, node] : Get("states").items()) {
      StateMachine::State state{name, machine_->FindClip(node.value("clip", name))};
      if (!state.clip && node.contains("clip"))
        throw std::runtime_error(name + ": there is no clip " + node["clip"].dump());
      state.speed = node.value("speed", 1.f);
      state.blend = node.value("blend", 0.f);
      if (node.contains("speedBy")) state.speedBy = Parameter(node["speedBy"], false);
      machine_->states.push_back(std::move(state));
    }
    if (machine_->states.empty()) throw std::runtime_error("it has no states");
    if (file_.contains("start")) machine_->start = State(file_["start"]);
  }
  int State(const std::string& name) const {
    if (auto state = machine_->FindState(name)) return *state;
    throw std::runtime_error("there is no state " + name);
  }

  void ReadWays() {
    for (auto& [name, node] : Get("states").items()) {
      if (node.contains("on")) machine_->fromAnywhere.push_back(ReadWay(name, node, "on", 0));
    }
    for (const Node& node : Get("ways")) {
      auto way = ReadWay(node.at("to"), node, "when", node.contains("when") ? 0.f : 1.f);
      (node.contains("from") ? machine_->states[State(node["from"])].ways : machine_->fromAnywhere)
          .push_back(way);
    }
    for (auto& [name, node] : Get("states").items())
      if (node.contains("next"))
        machine_->states[State(name)].ways.push_back(ReadWay(node["next"], Node::object(), "", 1));
  }
  // Without conditions a way opens when the clip is over.
  StateMachine::Way ReadWay(const std::string& to, const Node& node, const char* conditions, float after) {
    int state = State(to);
    StateMachine::Way way{state, {}, node.value("after", after), machine_->states[state].blend};
    if (node.contains("blend")) way.blend = node["blend"];
    if (!node.contains(conditions)) return way;
    const Node& list = node[conditions];
    if (list.is_string())
      way.conditions.push_back(ReadCondition(list));
    else
      for (const Node& condition : list) way.conditions.push_back(ReadCondition(condition));
    return way;
  }
  // "ready", "!ready", "level > 3"
  StateMachine::Condition ReadCondition(const std::string& text) {
    using Condition = StateMachine::Condition;
    static constexpr std::pair<std::string_view, Condition::Test> tests[] = {{" == ", Condition::equals},
                                                                             {" != ", Condition::differs},
                                                                             {" > ", Condition::above},
                                                                             {" < ", Condition::below}};
    for (auto [sign, test] : tests)
      if (auto at = text.find(sign); at != text.npos)
        return {test, Parameter(text.substr(0, at), false), std::stof(text.substr(at + sign.size()))};
    if (text.starts_with('!')) return {Condition::equals, Parameter(text.substr(1), false), 0};
    return {Condition::differs, Parameter(text, true), 0};
  }

  const std::string path_;
  Node file_;
  std::shared_ptr<StateMachine> machine_ = std::make_shared<StateMachine>();
};

// "characters/pip/Idle": a clip of whatever plays under the first part of the path.
std::shared_ptr<AnimationClip> LoadClip(const std::string& path) {
  auto slash = path.rfind('/');
  auto machine = Assets::Load<const StateMachine>(path.substr(0, slash));
  auto clip = machine ? machine->FindClip(path.substr(slash + 1)) : nullptr;
  if (!clip) throw std::runtime_error("there is no such clip");
  return std::const_pointer_cast<AnimationClip>(clip);
}

std::shared_ptr<StateMachine> LoadMachine(const std::string& path) {
  if (Assets::Has(path + ".animator.json")) return MachineFile(path).Read();
  if (auto rig = Assets::Load<const Rig>(path))
    return std::const_pointer_cast<StateMachine>(StateMachine::Of(rig));
  throw std::runtime_error("there is no state machine and no figure");
}

const Assets::Loader machines(typeid(StateMachine), LoadMachine);
const Assets::Loader clips(typeid(AnimationClip), LoadClip);

}  // namespace

}  // namespace engine
