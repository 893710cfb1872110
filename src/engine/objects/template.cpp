#include "template.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

#include "template_builder.h"
#include "world.h"

namespace engine {

namespace {

struct Prototype {
  Ref<Object> root;
  std::set<std::string> users;  // the files that extend or name it; empty: the game itself
};
std::unordered_map<std::string, Prototype>& Prototypes() {
  static std::unordered_map<std::string, Prototype> prototypes;
  return prototypes;
}

// Of these, the scene alone made copies.
std::set<std::string> ofScene;

// The files that are being read now: each was needed by the one before.
std::vector<std::string> reading;

class Reading {
 public:
  explicit Reading(const std::string& path) {
    if (std::ranges::find(reading, path) != reading.end()) throw std::runtime_error(path + ": needs itself");
    if (reading.size() >= Templates::deepest)
      throw std::runtime_error(path + ": too many templates need one another");
    reading.push_back(path);
  }
  Reading(const Reading&) = delete;
  ~Reading() { reading.pop_back(); }
};

std::string ReadText(const std::string& path) try {
  if (!Templates::readText) throw std::runtime_error("no folder of templates is set");
  return Templates::readText(path);
} catch (const std::exception& error) {
  throw std::runtime_error(path + ": " + error.what());
}

Node ReadNode(const std::string& path) {
  const std::string text = ReadText(path);
  try {
    return ParseJson(text, JsonLimits::drawn);
  } catch (const DamagedJson& damage) {
    throw std::runtime_error(path + ".json:" + std::to_string(LineAt(text, damage.at)) + ": " +
                             damage.what());
  } catch (const std::exception& error) {
    throw std::runtime_error(path + ": " + error.what());
  }
}

}  // namespace

Object& Templates::Load(const std::string& path) {
  Prototype& prototype = Prototypes()[path];
  ofScene.erase(path);
  prototype.users.insert(reading.empty() ? "" : reading.back());
  if (prototype.root) return *prototype.root;
  Reading guard(path);
  Node node = ReadNode(path);
  TemplateBuilder builder(path);
  Object& root = builder.BuildTree(node);
  prototype.root = root;  // from here on templates that it refers to may refer back to it
  builder.ReadAllFields();
  builder.LeaveOutFaulty();
  return root;
}

Object& Templates::Instantiate(const std::string& path, Object* parent) {
  const auto found = Prototypes().find(path);
  const bool isKept =
      (parent && parent->IsBelow(World::The().Kept())) ||
      (found != Prototypes().end() && found->second.users.contains("") && !ofScene.contains(path));
  Object& prototype = Load(path);
  if (!isKept) ofScene.insert(path);
  return Object::Copy(prototype, parent);
}

Event<> Templates::ReadCall(const std::string& file, const std::string& place, const std::string& call,
                            Object& player) {
  Event<> event;
  TemplateBuilder(file, player).ReadCall(place, ParseJson(call), event);
  return event;
}

template <class Test>
static std::size_t ForgetAll(Test test) {
  return std::erase_if(Prototypes(), [&](auto& entry) {
    if (!test(entry.first, entry.second)) return false;
    if (entry.second.root) entry.second.root->DestroyNow();
    return true;
  });
}

void Templates::Forget(const std::string& folder) {
  ForgetAll([&](auto& path, auto&) { return path.starts_with(folder); });
}

void Templates::ForgetUnused() {
  auto isThere = [](auto& user) { return user.empty() || Prototypes().contains(user); };
  while (ForgetAll([&](auto&, auto& prototype) { return std::ranges::none_of(prototype.users, isThere); })) {}
}

void Templates::LetGo(const std::string& path) {
  if (auto found = Prototypes().find(path); found != Prototypes().end()) found->second.users.erase("");
}

void Templates::LetGoOfScene() {
  for (auto& path : std::exchange(ofScene, {})) LetGo(path);
}

// Nobody else can let go of it.
void Templates::Keep(const std::string& path) {
  Load(path);
  Prototypes()[path].users.insert(path);
}

// A base must be complete before it is copied.
const Object& Templates::LoadToExtend(const std::string& path) {
  if (std::ranges::find(reading, path) != reading.end()) throw std::runtime_error(path + ": needs itself");
  return Load(path);
}

}  // namespace engine
