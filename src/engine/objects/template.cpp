#include "template.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

#include "template_builder.h"

namespace engine {

namespace {

std::unordered_map<std::string, Ref<Object>>& Prototypes() {
  static std::unordered_map<std::string, Ref<Object>> prototypes;
  return prototypes;
}

// The files that are being read now: each was needed by the one before.
std::vector<std::string> reading;

class Reading {
 public:
  explicit Reading(const std::string& path) {
    constexpr std::size_t deepest = 50;
    if (std::ranges::find(reading, path) != reading.end()) throw std::runtime_error(path + ": needs itself");
    if (reading.size() >= deepest) throw std::runtime_error(path + ": too many templates need one another");
    reading.push_back(path);
  }
  Reading(const Reading&) = delete;
  ~Reading() { reading.pop_back(); }
};

Node ReadNode(const std::string& path) {
  if (!Templates::readText) throw std::runtime_error(path + ": no folder of templates is set");
  try {
    return ParseJson(Templates::readText(path));
  } catch (const std::exception& error) {
    throw std::runtime_error(path + ": " + error.what());
  }
}

}  // namespace

Object& Templates::Load(const std::string& path) {
  auto loaded = Prototypes().find(path);
  if (loaded != Prototypes().end() && loaded->second) return *loaded->second;
  Reading guard(path);
  Node node = ReadNode(path);
  TemplateBuilder builder(path);
  Object& root = builder.BuildTree(node);
  Prototypes()[path] = root;  // from here on templates that it refers to may refer back to it
  builder.ReadAllFields();
  builder.LeaveOutFaulty();
  return root;
}

void Templates::Forget(const std::string& folder) {
  std::erase_if(Prototypes(), [&](auto& entry) {
    if (!entry.first.starts_with(folder)) return false;
    if (entry.second) entry.second->DestroyNow();
    return true;
  });
}

// A base must be complete before it is copied.
const Object& Templates::LoadToExtend(const std::string& path) {
  if (std::ranges::find(reading, path) != reading.end()) throw std::runtime_error(path + ": needs itself");
  return Load(path);
}

}  // namespace engine
