/*
 * Brings a file from the web to a local path and hands out its text. A copy that lies there
 * already is used if it passes the check; otherwise the file is downloaded, checked beside the
 * game and written before it is returned. While a download runs, an Underway object stands in a
 * shared list, where FetchedPart looks up its progress by path.
 */
#include "online/client/public_file.h"

#include <algorithm>

#include "content/web_http_client.h"
#include "core/values/local_file_system.h"
#include "engine/assets/bundle_file.h"
#include "engine/media/clip.h"
#include "engine/objects/background.h"
#include "engine/objects/log.h"

namespace quorvel {

static bool IsOfTheWeb(const std::string& url) {
  return url.starts_with("https://") || url.starts_with("http://");
}

// A server may end a file early and say that this was all of it.
static bool IsWhole(const std::string& file) try {
  // A network that wants its visitors to log in answers everything with a page of its own.
  if (file.empty() || file.starts_with('<')) return false;
  // A file that is meant as a bundle is tested by opening it: a std::runtime_error from that means
  // it is not whole.
  if (!BundleFile::IsMeant(file)) return !IsCutOff(file);
  (void)BundleFile(file);
  return true;
} catch (const std::runtime_error&) {
  return false;
}

// None: it is not whole. That is found out beside the game.
static Answer<std::optional<std::string>> OnlyWhole(std::string text) {
  // Shared with the background job, which can then finish reading even if this routine is dropped
  // meanwhile.
  const auto file = std::make_shared<std::string>(std::move(text));
  const auto check = InBackground([file] { return IsWhole(*file); });
  co_await Done(check);
  // The text is moved out only now, after the job has stopped reading it.
  co_return check.Result() ? std::optional(std::move(*file)) : std::nullopt;
}

namespace {
struct Underway {
  std::filesystem::path path;
  float part = 0;

  explicit Underway(std::filesystem::path to) : path(std::move(to)) { all.push_back(this); }
  // The list holds addresses, so a copy would be missing from it.
  Underway(const Underway&) = delete;
  ~Underway() { std::erase(all, this); }
  static inline std::vector<const Underway*> all;
};
}  // namespace

float FetchedPart(const std::filesystem::path& localPath) {
  const auto found = std::ranges::find(Underway::all, localPath, &Underway::path);
  // A running download goes before a file on the disk, which may be an old copy about to be
  // replaced.
  return found != Underway::all.end() ? (*found)->part : LocalFileSystem::Exists(localPath) ? 1.f : 0.f;
}

Answer<std::optional<std::string>> FetchPublicFile(std::string url, std::filesystem::path localPath,
                                                   std::size_t largest) {
  // A kept copy that is not whole falls through to the download and is overwritten.
  if (LocalFileSystem::Exists(localPath))
    if (auto kept = co_await OnlyWhole(co_await LocalFileSystem::ReadBytes(localPath))) co_return kept;
  if (localPath.empty() || !IsOfTheWeb(url)) {
    LogError("nobody fetches " + WithoutSecrets(url));
    co_return std::nullopt;
  }
  Routine answer = WebHttpClient::GetFile(url, largest);
  // Its destructor takes it off the list whichever way the routine ends.
  Underway underway(localPath);
  while (co_await answer.Next())
    if (auto* progress = answer.Item<HttpProgress>()) underway.part = progress->progress;
  if (!answer.Item<HttpSuccessResult>()) co_return std::nullopt;
  auto text = co_await OnlyWhole(answer.TakeItem<HttpSuccessResult>().text);
  if (!text) {
    LogWarning(WithoutSecrets(url) + " has not come whole");
    co_return std::nullopt;
  }
  const bool isKept = co_await LocalFileSystem::WriteBytes(localPath, *text);
  // Success promises a file at the path, so a text that could not be written is not returned.
  if (!isKept) co_return std::nullopt;
  co_return text;
}

}  // namespace quorvel
