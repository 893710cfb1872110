#include "content/resource_loaders.h"

#include "core/debug_log.h"
#include "engine/objects/template.h"

namespace quorvel {

// None, with the reason in the log, when there is no such template.
static Ref<Object> FindTemplate(const std::string& path) {
  try {
    return Templates::Load(path);
  } catch (const std::exception& error) {
    LogError(error.what());
    return nullptr;
  }
}

Routine ResourcesFolderLoader::Fetch(Wanted wanted, OnSuccess onSuccess, OnFailed onFailed) {
  DebugLog::Log("START LOAD OBJECT FROM RESOUCE: ", path);
  Ref<Object> root = FindTemplate(path);
  Ref<Entity> found = root && wanted.in ? wanted.in(*root) : nullptr;
  if (!found) {
    LogError("Couldn't not load object from " + path);
    onFailed();
    co_yield LoadFailed();
    co_return;
  }
  const LoadedResult loaded{found, nullptr};
  onSuccess(loaded);
  co_yield loaded;
}

}  // namespace quorvel
