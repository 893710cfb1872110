#include "assets.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <set>
#include <stdexcept>
#include <typeindex>
#include <vector>

#include "engine/assets/bundle_file.h"
#include "engine/assets/loaded.h"
#include "engine/assets/near_asset.h"
#include "engine/objects/log.h"
#include "engine/objects/near_word.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"

namespace engine {

namespace {

using LoadFunction = std::function<std::shared_ptr<Asset>(const std::string&)>;

// In functions, because loaders register themselves before main.
std::map<std::type_index, LoadFunction>& Loaders() {
  static std::map<std::type_index, LoadFunction> loaders;
  return loaders;
}

struct Mounted {
  std::shared_ptr<const BundleFile> file;
  std::size_t rootsBefore;  // that count more than the bundle
};

using Roots = std::vector<std::filesystem::path>;

struct State {
  std::shared_ptr<const Roots> roots = std::make_shared<Roots>();  // another list with each change
  std::map<std::pair<std::type_index, std::string>, std::shared_ptr<Asset>> loaded;
  std::set<std::string> prepared;  // by path
  // What found no room, with the whole bundle that it is from, and the scene that was so full.
  std::map<std::string, Ref<Object>, std::less<>> crowdedOut;
  std::map<std::string, Mounted, std::less<>> bundles;  // by folder, "tilt!/"
  std::map<std::string, int> mountedSoFar;              // by name
};

State& Now() {
  static State state;
  return state;
}
std::mutex foldersMutex;  // other threads read files while the game opens and closes bundles

std::shared_ptr<const Roots> RootsNow() {
  std::lock_guard lock(foldersMutex);
  return Now().roots;
}

// ---- files ----

// Asset names come from templates and downloaded songs: they may only lead down from a root.
bool LeadsDown(std::string_view file) {
  std::filesystem::path path(file);
  if (path.empty() || path.is_absolute()) return false;
  for (auto& step : path)
    if (step == "..") return false;
  return true;
}

std::filesystem::path FindInRoots(std::string_view file, std::size_t onlyFirst = SIZE_MAX) {
  if (!LeadsDown(file)) return {};
  const auto roots = RootsNow();
  std::error_code ignored;
  for (std::size_t i = 0; i < std::min(onlyFirst, roots->size()); ++i)
    if (auto path = (*roots)[i] / file; std::filesystem::is_regular_file(path, ignored)) return path;
  return {};
}

// "tilt!/" of "tilt!/maps/tilt"; empty for what is in no bundle.
std::string_view BundleOf(std::string_view path) {
  const auto end = path.find("!/");
  return end == path.npos ? "" : path.substr(0, end + 2);
}

std::optional<Mounted> FindBundle(std::string_view folder) {
  std::lock_guard lock(foldersMutex);
  auto found = Now().bundles.find(folder);
  return found == Now().bundles.end() ? std::nullopt : std::optional(found->second);
}

// One of the two is there, or none.
struct Place {
  std::filesystem::path path;
  const BundleFile::Entry* packed = nullptr;
  std::shared_ptr<const BundleFile> bundle = {};

  explicit operator bool() const { return packed || !path.empty(); }
};

Place Locate(std::string_view file) {
  const std::string_view folder = BundleOf(file);
  if (folder.empty()) return {FindInRoots(file)};
  auto bundle = FindBundle(folder);
  if (!bundle) return {};
  const std::string_view name = file.substr(folder.size());
  if (auto edited = FindInRoots(name, bundle->rootsBefore); !edited.empty()) return {edited};
  return {{}, bundle->file->Find(name), bundle->file};
}

}  // namespace

void Assets::AddRoot(std::filesystem::path folder) {
  auto roots = std::make_shared<Roots>(*RootsNow());
  roots->push_back(std::move(folder));
  {
    std::lock_guard lock(foldersMutex);
    Now().roots = std::move(roots);
  }
  Templates::readText = [](const std::string& path) { return Read(path + ".json"); };
  Templates::loadAsset = [](const std::string& path, const std::type_info& type) { return Load(path, type); };
}

void Assets::Reset() {
  State gone;  // outside the lock, since what goes may ask for files
  std::lock_guard lock(foldersMutex);
  std::swap(Now(), gone);
}

bool Assets::Has(std::string_view file) { return bool(Locate(file)); }

OpenFile Assets::Open(std::string_view file) {
  Place place = Locate(file);
  if (place.packed) return {place.packed->content, place.bundle};
  auto text = place ? ReadFile(place.path) : std::nullopt;
  if (!text) throw std::runtime_error("there is no file " + std::string(file) + NearAsset(std::string(file)));
  auto keeper = std::make_shared<const std::string>(std::move(*text));
  return {*keeper, keeper};
}

std::string Assets::WithEnding(const std::string& path, std::initializer_list<const char*> endings) {
  for (const char* ending : endings)
    if (Has(path + ending)) return path + ending;
  return "";
}

std::filesystem::path Assets::Find(std::string_view file) { return Locate(file).path; }

std::vector<std::string> Assets::List(const std::string& folder) {
  std::set<std::string> files;  // the roots may hold some of the same names
  const auto roots = RootsNow();
  for (auto& root : *roots) {
    std::error_code ignored;
    for (auto& entry : std::filesystem::directory_iterator(root / folder, ignored))
      if (entry.is_regular_file(ignored)) files.insert(folder + "/" + entry.path().filename().string());
  }
  return {files.begin(), files.end()};
}

// "stages/quay" of "stages/quay.atlas.json"
static std::string WithoutEnding(const std::string& file) {
  const auto name = file.rfind('/');
  return file.substr(0, file.find('.', name == file.npos ? 0 : name));
}

std::string NearAsset(const std::string& path) {
  const std::string folder = path.substr(0, path.rfind('/') + 1), wanted = WithoutEnding(path);
  std::vector<std::string> files = Assets::List(path.substr(0, path.rfind('/')));
  for (auto& file : files) file = WithoutEnding(file);
  std::erase(files, wanted);  // another kind of file
  std::vector<std::string_view> known(files.begin(), files.end());
  for (auto& file : known) file.remove_prefix(folder.size());
  const std::string near = DidYouMean(std::string_view(wanted).substr(folder.size()), known),
                    lead = "; did you mean ";
  return near.empty() ? "" : lead + folder + near.substr(lead.size());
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
    const std::string_view bundle = BundleOf(path);
    if (dynamic_cast<const NoRoom*>(&error))
      Now().crowdedOut[bundle.empty() ? path : std::string(bundle)] = World::The().ActiveScene();
    LogError("@" + path + ": " + error.what());
    return nullptr;
  }
}

static void ForgetLoaded(const std::string& folder) {
  Templates::Forget(folder);
  std::erase_if(Now().loaded, [&](auto& entry) { return entry.first.second.starts_with(folder); });
}

// In the next scene there may be room for it.
static void ForgetCrowdedOut() {
  std::erase_if(Now().crowdedOut, [](auto& each) {
    if (!each.second) ForgetLoaded(each.first);
    return !each.second;
  });
}

void Assets::Keep(const std::string& path, const std::type_info& type, std::shared_ptr<Asset> asset) {
  Now().loaded[{type, path}] = std::move(asset);
  Now().prepared.insert(path);
}

bool Assets::IsLoaded(const std::string& path, const std::type_info& type) {
  return Now().loaded.contains({type, path});
}

// How often we hold each ourselves: a part of a drawing keeps all of it.
using Held = std::map<std::weak_ptr<Asset>, long, std::owner_less<>>;

static Held HeldByUs() {
  Held held;
  for (auto& entry : Now().loaded) ++held[entry.second];
  return held;
}

std::vector<LoadedAsset> AllLoaded() {
  const Held held = HeldByUs();
  std::vector<LoadedAsset> all;
  for (auto& [name, asset] : Now().loaded)
    if (asset) all.push_back({name.second, asset.get(), asset.use_count() > held.at(asset)});
  return all;
}

// Templates let go of their assets at the end of the frame.
void Assets::ReleaseUnused() {
  Templates::ForgetUnused();
  World::Post([] {
    auto& loaded = Now().loaded;
    auto& prepared = Now().prepared;
    const Held held = HeldByUs();
    // A drawing goes with its parts and its figure, or not at all: they share one picture.
    std::set<std::string_view> inUse;
    for (auto& [name, asset] : loaded)
      if (asset && asset.use_count() > held.at(asset)) inUse.insert(name.second);
    std::set<std::weak_ptr<Asset>, std::owner_less<>> unused;
    for (auto& [name, asset] : loaded)
      if (asset && prepared.contains(name.second) && !inUse.contains(name.second)) unused.insert(asset);
    std::erase_if(prepared, [&](auto& path) { return !inUse.contains(path); });
    std::erase_if(loaded, [&](auto& entry) { return unused.contains(entry.second); });
    ForgetCrowdedOut();
  });
}

// ==== bundles ====

// The objects of an earlier one of that name may still be there, so each gets a folder of its own.
std::string Assets::Mount(std::shared_ptr<const BundleFile> bundle, const std::filesystem::path& from) {
  const Roots& roots = *Now().roots;
  auto holdsIt = [&](auto& root) { return std::ranges::mismatch(root, from).in1 == root.end(); };
  const auto root = std::ranges::find_if(roots, holdsIt);
  const std::size_t rootsBefore = root == roots.end() ? 0 : std::size_t(root - roots.begin());
  const int earlier = Now().mountedSoFar[bundle->Name()]++;
  const std::string folder = bundle->Name() + (earlier ? ":" + std::to_string(earlier + 1) : "") + "!/";
  std::lock_guard lock(foldersMutex);
  Now().bundles[folder] = {std::move(bundle), rootsBefore};
  return folder;
}

void Assets::Unmount(const std::string& folder, bool forgetsLoaded) {
  if (forgetsLoaded) ForgetLoaded(folder);
  std::lock_guard lock(foldersMutex);
  Now().bundles.erase(folder);
}

std::string Assets::Beside(std::string_view file, const std::string& name) {
  const std::string folder(BundleOf(file));
  auto bundle = folder.empty() ? std::nullopt : FindBundle(folder);
  if (!bundle) return name;
  // "characters/eel/icon" is a part of "characters/eel".
  const bool isOwn = bundle->file->Holds(name) || bundle->file->Holds(name.substr(0, name.rfind('/')));
  return isOwn || IsInBundle(name) ? folder + name : name;
}

Assets::Loader::Loader(const std::type_info& type, LoadFunction load) { Loaders()[type] = std::move(load); }

}  // namespace engine
