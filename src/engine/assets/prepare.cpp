#include "prepare.h"

#include <algorithm>
#include <deque>
#include <future>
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

  void Add(const std::string& name, std::size_t depth = 0) {
    for (auto& kind : Kinds()) {
      const Needed found{&kind, kind.find(name)};
      if (!found.path.empty() && std::ranges::find(needed, found) == needed.end()) needed.push_back(found);
    }
    Read(name, depth);
  }

 private:
  void Read(const std::string& path, std::size_t depth) {
    if (depth > Templates::deepest || !read_.insert(path).second) return;
    for (const char* ending : {".json", ".animator.json"})
      if (Assets::Has(path + ending)) ReadFile(path, Assets::Open(path + ending), depth);
  }

  void ReadFile(const std::string& path, const OpenFile& file, std::size_t depth) {
    std::string_view before;  // the text that stands in front of this one
    for (std::size_t begin = 0, end = 0; (begin = file.bytes.find('"', end)) != file.bytes.npos; ++end) {
      end = std::min(file.bytes.find('"', ++begin), file.bytes.size());
      const std::string_view text = file.bytes.substr(begin, end - begin);
      if (text.starts_with('@')) Add(Assets::Beside(path, std::string(text.substr(1))), depth + 1);
      if (before == "extends") Read(Assets::Beside(path, std::string(text)), depth + 1);
      before = text;
    }
  }

  std::set<std::string> read_;
};

// What is there, but for that which only the main thread can do.
struct Unfinished {
  HeavyAsset::Finish finish;
  std::weak_ptr<Asset> asset;
};
std::deque<Unfinished>& AllUnfinished() {
  static std::deque<Unfinished> all;
  return all;
}

bool IsFinished(const Asset* asset) {
  return std::ranges::none_of(AllUnfinished(), [&](auto& each) { return each.asset.lock().get() == asset; });
}

// Nobody waits for a frame without a display.
void Finish(const HeavyKind& kind, const std::shared_ptr<Asset>& asset) {
  const auto until = Workers::atOnce ? HeavyAsset::Moment::max() : HeavyAsset::Moment::min();
  if (!asset || !kind.finish || !IsFinished(asset.get())) return;
  if (!kind.finish(*asset, until)) AllUnfinished().push_back({kind.finish, asset});
}

// Goes, with what it has brought, as soon as nobody waits for it any more.
struct Loading {
  Needed needed;
  std::shared_future<std::shared_ptr<Asset>> asset = {};
  Background<bool> isOver = {};
};
using LoadingPtr = std::shared_ptr<Loading>;

// Until somebody takes it. Only the main thread looks here.
std::vector<std::weak_ptr<Loading>>& Underway() {
  static std::vector<std::weak_ptr<Loading>> underway;
  return underway;
}
// What no routine waits for, since all that needs it has yet to be made.
std::vector<LoadingPtr>& Expected() {
  static std::vector<LoadingPtr> expected;
  return expected;
}

LoadingPtr FindUnderway(const std::string& path, const std::type_info& type) {
  for (auto& each : Underway()) {
    auto loading = each.lock();
    if (loading && loading->needed.path == path && *loading->needed.kind->type == type) return loading;
  }
  return nullptr;
}

// None for what is there. Whoever needs what is being loaded already waits for the same.
LoadingPtr Begin(const Needed& needed) {
  if (Assets::IsLoaded(needed.path, *needed.kind->type)) return nullptr;
  if (auto loading = FindUnderway(needed.path, *needed.kind->type)) return loading;
  auto loading = std::make_shared<Loading>(needed);
  auto load = [needed] { return needed.kind->load(needed.path); };
  auto work = std::make_shared<std::packaged_task<std::shared_ptr<Asset>()>>(load);
  loading->asset = work->get_future().share();
  loading->isOver = InBackground([work, wanted = std::weak_ptr(loading)] {
    if (!wanted.expired()) (*work)();
    return true;
  });
  Underway().push_back(loading);
  return loading;
}

// Waits for it, if need be. Throws what loading it threw.
std::shared_ptr<Asset> Take(const LoadingPtr& loading) {
  std::erase_if(Underway(), [&](auto& each) { return each.expired() || each.lock() == loading; });
  std::erase(Expected(), loading);
  const Needed& needed = loading->needed;
  HeavyAsset::waits += loading->asset.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
  Finish(*needed.kind, loading->asset.get());
  Assets::Keep(needed.path, *needed.kind->type, loading->asset.get());
  return loading->asset.get();
}

}  // namespace

HeavyAsset::HeavyAsset(const std::type_info& type, Load load, Find find, Finish finish) {
  const HeavyKind kind{&type, std::move(load), std::move(find), std::move(finish)};
  Assets::Loader(type, [kind](const std::string& path) {
    if (auto loading = FindUnderway(path, *kind.type)) return Take(loading);
    auto asset = kind.load(path);
    engine::Finish(kind, asset);
    // Goes like what was prepared. A short sound stays: it is heard in the moment that asks for it.
    if (kind.finish) Assets::Keep(path, *kind.type, asset);
    return asset;
  });
  Kinds().push_back(kind);
}

void HeavyAsset::FinishSome(Moment frameBegan) {
  constexpr std::chrono::milliseconds frame(6), atLeast(1);
  const auto until = std::max(frameBegan + frame, std::chrono::steady_clock::now() + atLeast);
  for (auto& all = AllUnfinished(); !all.empty(); all.pop_front()) {
    const auto asset = all.front().asset.lock();
    if (asset && !all.front().finish(*asset, until)) return;
  }
}

void Expect(const std::vector<std::string>& names) {
  Search search;
  for (auto& name : names) search.Add(name);
  for (auto& needed : search.needed)
    if (auto loading = Begin(needed)) Expected().push_back(std::move(loading));
}

// One that fails says so when the template is made.
Routine Prepare(std::vector<std::string> names) {
  auto search = InBackground([names] {
    Search search;
    for (auto& name : names) search.Add(name);
    return search.needed;
  });
  co_await Done(search);

  std::vector<LoadingPtr> all;
  for (auto& needed : search.Result())
    if (auto loading = Begin(needed)) all.push_back(std::move(loading));

  std::vector<std::shared_ptr<Asset>> there;
  for (auto& loading : all) {
    for (auto& part : all)  // a figure is joined with the picture of its drawing
      if (part->needed.path == loading->needed.path && !part->isOver.IsDone()) co_await Done(part->isOver);
    try {
      there.push_back(Take(loading));
    } catch (const std::exception&) {}
  }
  for (auto& asset : there)
    while (!IsFinished(asset.get())) co_await NextFrame();
}

}  // namespace engine
