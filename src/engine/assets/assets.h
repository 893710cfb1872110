// Finds what the game shows and plays by path, loads it once and shares it.
// Two roots stand behind a path: assets/ as people edit it, and what the content build rendered from it.
#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/objects/reflect.h"
#include "engine/objects/room.h"

namespace engine {

class BundleFile;

// The bytes of a file. Those of a bundle are no copy, and stay as long as this does.
struct OpenFile {
  std::string_view bytes;
  std::shared_ptr<const void> keeper;

  operator std::string_view() const { return bytes; }
};

class Assets {
 public:
  static void AddRoot(std::filesystem::path folder);  // searched in the order they were added
  // These can also be asked from other threads.
  static bool Has(std::string_view file);       // "ui/kit.png"
  static OpenFile Open(std::string_view file);  // throws when it is missing
  static std::string Read(std::string_view file) { return std::string(Open(file).bytes); }
  // "Audio/tap.ogg" for "Audio/tap": with the first of these endings that there is. Empty: with none of them.
  static std::string WithEnding(const std::string& path, std::initializer_list<const char*> endings);
  static std::vector<std::string> List(const std::string& folder);  // "texts": its files, by name

  // "characters/pip", "ui/kit/button.go". A missing or damaged one is logged and gives none.
  template <class T>
  static std::shared_ptr<T> Load(const std::string& path) {
    return std::static_pointer_cast<T>(Load(path, typeid(T)));
  }
  static std::shared_ptr<Asset> Load(const std::string& path, const std::type_info& type);
  // One that was prepared beside the game. From now on Load gives it.
  template <class T>
  static void Keep(const std::string& path, std::shared_ptr<T> asset) {
    Keep(path, typeid(T), std::move(asset));
  }
  static void Keep(const std::string& path, const std::type_info& type, std::shared_ptr<Asset> asset);
  static bool IsLoaded(const std::string& path, const std::type_info& type);
  // Of what was prepared: forgets what nobody shows or plays any more, with the templates of bundles that are
  // gone. Call it when all that was prepared last is in use.
  static void ReleaseUnused();
  static void Reset();  // no roots, no bundles, nothing loaded: for tests

  // ---- bundles: their files are found below a folder of their own, "tilt!/maps/tilt.json" ----
  // `from` is where the bundle lies: roots before that one still count more, so that an edited file is seen.
  static std::string Mount(std::shared_ptr<const BundleFile> bundle, const std::filesystem::path& from);
  static void Unmount(const std::string& folder, bool forgetsLoaded);
  static bool IsInBundle(std::string_view path) { return path.find("!/") != path.npos; }
  // What a file means by a name: in a bundle its neighbours come first.
  static std::string Beside(std::string_view file, const std::string& name);
  // For what the file unpacks to. Of a bundle, nobody knows who made it.
  static Room RoomFor(std::string_view file) { return IsInBundle(file) ? Room::ForStrangers() : Room(); }
  static std::filesystem::path Find(std::string_view file);  // where one of a root lies; empty: nowhere

  // Each kind of asset brings its loader, once: Assets::Loader sound(typeid(Clip), [](const std::string&
  // path) …)
  struct Loader {
    Loader(const std::type_info& type, std::function<std::shared_ptr<Asset>(const std::string& path)> load);
  };
};

}  // namespace engine
