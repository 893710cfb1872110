/*
 * Answers the calls of a storage service from the device's own disk. Each lambda resolves its path
 * with PlaceOf, does its work inside Try, and calls one of its two callbacks before it returns. A
 * refused path is thrown, so it reaches the caller as an ordinary failure with a line in the log.
 */
#include "online/client/mock_storage.h"

#include "core/debug_log.h"
#include "core/values/local_file_system.h"

namespace quorvel {

static std::filesystem::path PlaceOf(const std::string& path) {
  const auto home = std::filesystem::weakly_canonical(DataFolder());
  const auto place = std::filesystem::weakly_canonical(home / path);
  // Both paths are canonical, so .. is already resolved: with home /a/data, ../x becomes /a/x,
  // which differs before home ends.
  const bool isInside = std::ranges::mismatch(home, place).in1 == home.end();
  if (!isInside) throw std::runtime_error(path + " is none of the player's");
  return place;
}

// What `act` finds out. Nothing, and a line in the log, where it cannot.
static auto Try(const char* what, const auto& act) -> decltype(act()) {
  try {
    return act();
  } catch (const std::exception& error) {
    DebugLog::LogError("MockStorage: Error ", what, " file: ", error.what());
    return {};
  }
}

void MockStorage::Answer(IRemoteStorage& storage) {
  storage.standIn = "MockStorage";
  storage.Delete.answer = [](const std::string& path, const auto& onSuccess, const Then& onFailed) {
    const bool isGone = Try("deleting", [&] {
      const auto place = PlaceOf(path);
      return LocalFileSystem::Exists(place) && std::filesystem::remove(place);
    });
    isGone ? onSuccess({}) : onFailed();
  };
  storage.Read.answer = [](const std::string& path, const auto& onSuccess, const Then& onFailed) {
    const auto bytes = Try("reading", [&] { return ReadFile(PlaceOf(path)); });
    bytes ? onSuccess(*bytes) : onFailed();
  };
  // The folder plays no part, and success tells the path as given, not the place on disk.
  storage.Write.answer = [](auto& /*folder*/, const std::string& path, const std::string& bytes,
                            const auto& onSuccess, const Then& onFailed) {
    const bool isKept = Try("writing", [&] { return WriteFile(PlaceOf(path), bytes); });
    isKept ? onSuccess(path) : onFailed();
  };
}

}  // namespace quorvel
