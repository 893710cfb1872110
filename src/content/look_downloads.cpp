/*
 * Hands routines that fetch files to the shared runner and gives back another routine that only
 * waits for them, so the fetching has been handed over before the caller awaits anything. Newer
 * lists should come before preloading, because the player's choice is looked up in them. Kinds
 * that share an address share one routine, which renews their lists one after another.
 */
#include "content/look_downloads.h"

#include <set>

#include "content/asset_bundle_center.h"
#include "content/custom_character_list.h"
#include "content/file_downloader_client.h"
#include "content/look_kinds.h"
#include "content/resource_loaders.h"
#include "core/step_routine_runner.h"
#include "core/texts/text_translator.h"

namespace quorvel {

struct Fetched {
  const char* name;  // what players read meanwhile
  RoutineHandle routine;
};

// Side by side: each of them mostly waits.
static Routine All(std::vector<Fetched> all) {
  // Waiting goes in the order of the vector. If the first needs 90 frames and the second 40, the
  // second is passed without a wait and its text is replaced at once.
  for (auto& each : all) {
    LookDownloads::beingFetched = Translated(each.name);
    while (each.routine) co_await NextFrame();
  }
}

// ==== newer lists ====

static std::string AddressOf(const LookKind& kind) {
  if (!kind.address) return "";  // the game alone has these
  // An address in the settings goes first. When that is empty, the list in use can itself name
  // where its successor lies.
  const std::string& named = GameConfig.*kind.address;
  const auto all = named.empty() ? kind.Looks() : nullptr;
  return all ? all->cloudAssetUrl : named;
}

// What players read while one of them comes.
static const char* TextOf(const LookKind& kind) {
  switch (kind.look) {
    case Look::bar: return "Downloading data health bars...";
    case Look::notes: return "Downloading data notes...";
    case Look::hits: return "Downloading data touch effects...";
    case Look::words:
    case Look::turns: return "Downloading data combo texts...";
    case Look::countdown: return "Downloading data count down start game...";
    default: return "Downloading data characters...";
  }
}

// Without a connection the last one counts, however old it is. Its pictures are loaded when a list shows
// them.
static Routine RenewList(LookKind kind) {
  // "notes/ListNoteResourceCollection" gives "ListNoteResourceCollection"; without a slash, npos +
  // 1 is 0 and the path stays whole. It is not null here, since rows without a collection have no
  // address either and get no routine.
  const std::string address = AddressOf(kind), path = kind.collection,
                    name = path.substr(path.rfind('/') + 1);
  CloudBundleLoader newest(address, name, false), last(address, name, true, false);
  auto all = co_await newest.Load<BaseCustomObjectCollection>();
  if (!all) all = co_await last.Load<BaseCustomObjectCollection>();
  if (!all || all->collection.empty()) co_return;
  AssetBundleCenter::Instance().KeepOpen(FileDownloaderClient::GetLocalPath(address));
  kind.SetLooks(all);
}

// One file may hold several lists.
static Routine RenewLists(std::string address) {
  for (auto& kind : lookKinds)
    if (AddressOf(kind) == address) co_await RenewList(kind);
}

Routine LookDownloads::CheckAndDownloadResources() {
  auto& runner = StepRoutineRunner::Instance();
  // Starting with "" keeps out kinds without an address. The three kinds of singer use one
  // setting, so when it is filled only the first of them starts a routine.
  std::set<std::string> addresses{""};
  std::vector<Fetched> lists;
  for (auto& kind : lookKinds)
    if (const std::string address = AddressOf(kind); addresses.insert(address).second)
      lists.push_back({TextOf(kind), runner.Run(RenewLists(address))});
  lists.push_back({"Downloading data custom characters...",
                   runner.Run(CustomCharacterList::DownloadCustomCharacterCor())});
  return All(std::move(lists));
}

// ==== what the player has chosen ====

static Routine Preload(CustomObjectResource look) { co_await look.Load(); }

Routine LookDownloads::PreloadAll() {
  std::vector<Fetched> looks;
  for (auto& kind : lookKinds)
    if (auto chosen = kind.IsOn() ? kind.Chosen() : std::nullopt)
      looks.push_back({"Preload custom skins ...", StepRoutineRunner::Instance().Run(Preload(*chosen))});
  return All(std::move(looks));
}

void LookDownloads::DeleteAllDownloadedAssetFiles() {
  for (auto& kind : lookKinds) {
    if (const auto all = kind.Looks())
      for (auto& look : all->collection) look.DeleteDownloaded();
    // Received looks stand in no list, so they need a pass of their own.
    for (auto& look : kind.Received()) look.DeleteDownloaded();
    FileDownloaderClient::DeleteCachedFile(AddressOf(kind));
  }
  for (auto& singer : CustomCharacterList::LooksOfOthers()) singer.DeleteDownloaded();
}

}  // namespace quorvel
