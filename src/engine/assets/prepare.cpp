#include "prepare.h"

#include <algorithm>
#include <set>

#include "engine/objects/background.h"
#include "engine/objects/template.h"

namespace engine {

namespace {

struct HeavyKind {
  const std::type_info* type;
  HeavyAsset::Load load;
  HeavyAsset::Find find;
  HeavyAsset::Finish finish;
};

// In a function, because they register themselves before main.
std::vector<HeavyKind>& Kinds() {
  static std::vector<HeavyKind> kinds;
  return kinds;
}

struct Needed {
  const HeavyKind* kind;
  std::string path;
  bool operator==(const Needed&) const = default;
};

// Goes through the texts of templates without making them, so that it can be done on any thread.
class Search {
 public:
  std::vector<Needed> needed;  // in the order in which it is named: a stage comes before its singers

  void Read(const std::string& path, std::size_t depth = 0) {
    if (depth > Templates::deepest || !read_.insert(path).second || !Assets::Has(path + ".json")) return;
    const OpenFile file = Assets::Open(path + ".json");
    std::string_view before;  // the text that stands in front of this one
    for (std::size_t begin = 0, end = 0; (begin = file.bytes.find('"', end)) != file.bytes.npos; ++end) {
      end = std::min(file.bytes.find('"', ++begin), file.bytes.size());
      const std::string_view text = file.bytes.substr(begin, end - begin);
      if (text.starts_with('@')) Note(Assets::Beside(path, std::string(text.substr(1))), depth);
      if (before == "extends") Read(Assets::Beside(path, std::string(text)), depth + 1);
      before = text;
    }
  }

 private:
  void Note(const std::string& name, std::size_t depth) {
    for (auto& kind : Kinds()) {
      const Needed found{&kind, kind.find(name)};
      if (!found.path.empty() && std::ranges::find(needed, found) == needed.end()) needed.push_back(found);
    }
    Read(name, depth + 1);
  }

  std::set<std::string> read_;
};

// The part of a frame that may be spent here, so that what is seen meanwhile moves on. Nobody waits for a
// frame without a display.
HeavyAsset::Moment EndOfShare() {
  if (Workers::atOnce) return HeavyAsset::Moment::max();
  return std::chrono::steady_clock::now() + std::chrono::milliseconds(8);
}

struct Loading {
  Needed needed;
  Background<std::shared_ptr<Asset>> asset;
};

// None for what is there. Whoever needs what is being loaded already waits for the same.
std::shared_ptr<Loading> Begin(const Needed& needed) {
  static std::vector<std::weak_ptr<Loading>> underway;
  std::erase_if(underway, [](auto& each) { return each.expired(); });
  for (auto& each : underway)
    if (auto loading = each.lock(); loading->needed == needed) return loading;
  if (Assets::IsLoaded(needed.path, *needed.kind->type)) return nullptr;
  auto load = [needed] { return needed.kind->load(needed.path); };
  std::shared_ptr<Loading> loading(new Loading{needed, InBackground(load)});
  underway.push_back(loading);
  return loading;
}

}  // namespace

HeavyAsset::HeavyAsset(const std::type_info& type, Load load, Find find, Finish finish) {
  Assets::Loader(type, load);
  Kinds().push_back({&type, std::move(load), std::move(find), std::move(finish)});
}

// One that fails says so when the template is made.
Routine Prepare(std::vector<std::string> templates) {
  auto search = InBackground([templates] {
    Search search;
    for (auto& path : templates) search.Read(path);
    return search.needed;
  });
  co_await Done(search);

  std::vector<std::shared_ptr<Loading>> all;
  for (auto& needed : search.Result())
    if (auto loading = Begin(needed)) all.push_back(std::move(loading));

  auto until = EndOfShare();
  for (auto& loading : all) {
    auto& [needed, asset] = *loading;
    if (!asset.IsDone()) {
      co_await Done(asset);
      until = EndOfShare();
    }
    if (asset.Failed()) continue;
    if (!Assets::IsLoaded(needed.path, *needed.kind->type))
      Assets::Keep(needed.path, *needed.kind->type, asset.Result());
    if (Assets::Load(needed.path, *needed.kind->type) != asset.Result()) continue;  // somebody did not wait
    while (!needed.kind->finish(*asset.Result(), until)) {
      co_await NextFrame();
      until = EndOfShare();
    }
  }
}

}  // namespace engine
