#include "content/look_downloads.h"

#include <set>

#include "content/asset_bundle_center.h"
#include "content/custom_character_list.h"
#include "content/file_downloader_client.h"
#include "content/look_kinds.h"
#include "content/resource_loaders.h"
#include "core/step_routine_runner.h"
#include "core/values/local_file_system.h"

namespace quorvel {

// Side by side: each of them mostly waits.
static Routine All(std::vector<RoutineHandle> routines) {
  for (auto& routine : routines)
    while (routine) co_await NextFrame();
}

// ==== newer lists ====

static std::string AddressOf(const LookKind& kind) { return kind.address ? GameConfig.*kind.address : ""; }

// Without a connection the last one counts, however old it is. Its pictures are loaded when a list shows
// them.
static Routine RenewList(LookKind kind) {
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
  std::set<std::string> addresses;
  for (auto& kind : lookKinds) addresses.insert(AddressOf(kind));
  addresses.erase("");
  std::vector<RoutineHandle> lists;
  for (auto& address : addresses) lists.push_back(StepRoutineRunner::Instance().Run(RenewLists(address)));
  lists.push_back(StepRoutineRunner::Instance().Run(CustomCharacterList::DownloadCustomCharacterCor()));
  return All(std::move(lists));
}

// ==== what the player has chosen ====

static Routine Preload(CustomObjectResource look) { co_await look.Load(); }

Routine LookDownloads::PreloadAll() {
  std::vector<RoutineHandle> looks;
  for (auto& kind : lookKinds)
    if (auto chosen = kind.IsOn() ? kind.Chosen() : std::nullopt)
      looks.push_back(StepRoutineRunner::Instance().Run(Preload(*chosen)));
  return All(std::move(looks));
}

void LookDownloads::DeleteAllDownloadedAssetFiles() {
  for (auto& kind : lookKinds) {
    if (const auto all = kind.Looks())
      for (auto& look : all->collection) look.DeleteDownloaded();
    for (auto& look : kind.Received()) look.DeleteDownloaded();
    if (!AddressOf(kind).empty())
      LocalFileSystem::DeleteFile(FileDownloaderClient::GetLocalPath(AddressOf(kind)));
  }
}

}  // namespace quorvel
