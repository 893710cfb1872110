/*
 * Looks for, deletes, reads and writes files on the device. Reading and writing run in the
 * background while the calling routine waits; a failed deletion is logged and not thrown.
 */
#include "core/values/local_file_system.h"

#include <stdexcept>

#include "core/debug_log.h"
#include "engine/objects/background.h"

namespace quorvel {

bool LocalFileSystem::Exists(const std::filesystem::path& path) {
  std::error_code ignored;
  return std::filesystem::is_regular_file(path, ignored);
}

void LocalFileSystem::DeleteFile(const std::filesystem::path& path) {
  std::error_code error;
  // A missing file is no error, and a directory is left alone, since Exists accepts regular files
  // only.
  if (Exists(path) && !std::filesystem::remove(path, error))
    LogError(path.string() + " stays: " + error.message());
}

void LocalFileSystem::DeleteDirectory(const std::filesystem::path& path) {
  std::error_code error;
  std::filesystem::remove_all(path, error);
  if (error) LogError(path.string() + " stays: " + error.message());
}

Answer<std::string> LocalFileSystem::ReadBytes(std::filesystem::path path) {
  auto reading = InBackground([path] { return ReadFile(path); });
  co_await Done(reading);
  if (!reading.Result()) throw std::runtime_error("cannot read " + path.string());
  co_return std::move(*reading.Result());
}

Answer<bool> LocalFileSystem::WriteBytes(std::filesystem::path path, std::string bytes) {
  DebugLog::Log(path.string());
  // The bytes are moved into the task, so the parameter must not be used after this line.
  auto writing = InBackground([path, bytes = std::move(bytes)] { return WriteFile(path, bytes); });
  co_await Done(writing);
  co_return bool(writing.Result());
}

}  // namespace quorvel
