#include "assets.h"

#include <fstream>
#include <map>
#include <set>
#include <stdexcept>
#include <typeindex>
#include <vector>

#include "engine/objects/log.h"
#include "engine/objects/template.h"

namespace engine {

namespace {

using LoadFunction = std::function<std::shared_ptr<Asset>(const std::string&)>;

// In functions, because loaders register themselves before main.
std::map<std::type_index, LoadFunction>& Loaders() {
  static std::map<std::type_index, LoadFunction> loaders;
  return loaders;
}

struct State {
  std::vector<std::filesystem::path> roots;
  std::map<std::pair<std::type_index, std::string>, std::shared_ptr<Asset>> loaded;
};

State& Now() {
  static State state;
  return state;
}

// Asset names come from templates and downloaded songs: they may only lead down from a root.
bool LeadsDown(std::string_view file) {
  std::filesystem::path path(file);
  if (path.empty() || path.is_absolute()) return false;
  for (auto& step : path)
    if (step == "..") return false;
  return true;
}

std::filesystem::path Locate(std::string_view file) {
  if (!LeadsDown(file)) return {};
  std::error_code ignored;
  for (auto& root : Now().roots)
    if (auto path = root / file; std::filesystem::is_regular_file(path, ignored)) return path;
  return {};
}

}  // namespace

void Assets::AddRoot(std::filesystem::path folder) {
  Now().roots.push_back(std::move(folder));
  Templates::readText = [](const std::string& path) { return Read(path + ".json"); };
  Templates::loadAsset = [](const std::string& path, const std::type_info& type) { return Load(path, type); };
}

void Assets::Reset() { Now() = {}; }

bool Assets::Has(std::string_view file) { return !Locate(file).empty(); }

std::string Assets::Read(std::string_view file) {
  std::ifstream in(Locate(file), std::ios::binary);
  if (!in) throw std::runtime_error("there is no file " + std::string(file));
  return {std::istreambuf_iterator<char>(in), {}};
}

std::vector<std::string> Assets::List(const std::string& folder) {
  std::set<std::string> files;  // the roots may hold some of the same names
  for (auto& root : Now().roots) {
    std::error_code ignored;
    for (auto& entry : std::filesystem::directory_iterator(root / folder, ignored))
      if (entry.is_regular_file(ignored)) files.insert(folder + "/" + entry.path().filename().string());
  }
  return {files.begin(), files.end()};
}

std::shared_ptr<Asset> Assets::Load(const std::string& path, const std::type_info& type) {
  auto [at, isNew] = Now().loaded.try_emplace({type, path});
  if (!isNew) return at->second;  // a missing one is reported once and stays missing
  auto loader = Loaders().find(type);
  try {
    if (loader == Loaders().end()) throw std::logic_error(std::string("nothing loads a ") + type.name());
    auto asset = loader->second(path);  // may load others, so `at` is looked up again
    return Now().loaded[{type, path}] = std::move(asset);
  } catch (const std::exception& error) {
    LogError("@" + path + ": " + error.what());
    return nullptr;
  }
}

void Assets::Keep(const std::string& path, const std::type_info& type, std::shared_ptr<Asset> asset) {
  Now().loaded[{type, path}] = std::move(asset);
}

bool Assets::IsLoaded(const std::string& path, const std::type_info& type) {
  return Now().loaded.contains({type, path});
}

void Assets::ReleaseUnused() {
  std::erase_if(Now().loaded, [](auto& entry) { return entry.second.use_count() <= 1; });
}

Assets::Loader::Loader(const std::type_info& type, LoadFunction load) { Loaders()[type] = std::move(load); }

}  // namespace engine
