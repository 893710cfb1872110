#include "content/image_downloader.h"

#include <algorithm>
#include <climits>

#include "content/custom_character_list.h"
#include "content/file_downloader_client.h"
#include "content/image_queue.h"
#include "content/web_http_client.h"
#include "core/debug_log.h"
#include "core/step_routine_runner.h"
#include "core/values/feature_storages.h"
#include "core/values/game_config.h"
#include "core/values/local_file_system.h"
#include "engine/draw/window.h"
#include "engine/media/digest.h"
#include "engine/media/pictures.h"
#include "engine/objects/background.h"
#include "engine/widgets/late_picture.h"

namespace quorvel {

namespace {

// ==== what was seen lately: a list that is scrolled back shows it at once ====

class SeenImages : public SingletonComponent<SeenImages> {
 public:
  PicturePtr Find(const std::string& url);
  void Add(const std::string& url, const PicturePtr& picture);

 private:
  struct Seen {
    std::string url;
    PicturePtr picture;
  };
  std::vector<Seen> seen_;  // the latest at the end

  FIELDS(SeenImages, Component)
};
REGISTER(SeenImages)

PicturePtr SeenImages::Find(const std::string& url) {
  auto found = std::ranges::find(seen_, url, &Seen::url);
  if (found == seen_.end()) return nullptr;
  std::rotate(found, found + 1, seen_.end());
  return seen_.back().picture;
}

void SeenImages::Add(const std::string& url, const PicturePtr& picture) {
  std::erase_if(seen_, [&](auto& each) { return each.url == url; });
  seen_.push_back({url, picture});
  std::size_t pixels = 0;
  auto isTooMuch = [&](auto& each) {
    constexpr std::size_t most = 16 << 20;  // 64 MB
    pixels += std::size_t(each.picture->texture->Width()) * std::size_t(each.picture->texture->Height());
    return pixels > most;
  };
  seen_.erase(seen_.begin(), std::find_if(seen_.rbegin(), seen_.rend(), isTooMuch).base());
}

// ==== from a file to the screen ====

// Any file may come from outside, and may show nothing.
PicturePtr Decode(std::string_view file) try {
  constexpr int largestSide = 2048;  // the screen has 1920
  auto texture = std::make_shared<Texture>(DecodePicture(file, largestSide));
  if (Window::isWanted) texture->MakeSizes();
  return Picture::Of(std::move(texture));
} catch (const std::exception&) {
  return nullptr;
}

// However many arrive at once, a frame lasts no longer.
std::chrono::steady_clock::time_point EndOfShare() {
  static std::uint64_t frame = 0;
  static std::chrono::steady_clock::time_point end;
  if (std::exchange(frame, Time().frame) != Time().frame)
    end = std::chrono::steady_clock::now() + std::chrono::milliseconds(3);
  return end;
}

Answer<PicturePtr> HandOver(std::string url, PicturePtr picture) {
  if (!picture) co_return nullptr;
  while (Window::IsOpen() && !picture->texture->HandOver(EndOfShare())) co_await NextFrame();
  SeenImages::Instance().Add(url, picture);
  co_return picture;
}

// ==== where it comes from ====

constexpr int forever = INT_MAX;

// "/img?who=a" and "/img?who=b" are two pictures.
std::filesystem::path FileOf(const std::string& url) {
  const auto query = url.find('?');
  return FileDownloaderClient::GetLocalPath(url, query == url.npos ? "" : "." + Md5(url.substr(query)));
}

struct Wanted {
  std::string url;
  std::filesystem::path file;  // where it is kept; empty: nowhere
  int hours;                   // for which the file counts
  Ref<Image> waiting;
};

bool IsAddress(const std::string& url) { return url.find("://") != url.npos; }

PicturePtr FindSeen(const Wanted& wanted) {
  return wanted.hours > 0 ? SeenImages::Instance().Find(wanted.url) : nullptr;
}

Answer<PicturePtr> LoadKept(Wanted wanted) {
  if (wanted.hours <= 0 || !LocalFileSystem::Exists(wanted.file)) co_return nullptr;
  auto reading = InBackground([file = wanted.file] { return Decode(ReadFile(file).value_or("")); });
  co_await Done(reading);
  co_return co_await HandOver(wanted.url, reading.Result());
}

// Nobody waits for the disk.
Routine Keep(std::string url, std::filesystem::path path, std::shared_ptr<std::string> file) {
  auto writing = InBackground([path, file] { return WriteFile(path, *file); });
  co_await Done(writing);
  if (writing.Result()) CachedAssetStorage::SetCachedTime(DateTime::UtcNow(), url);
}

Answer<PicturePtr> Download(Wanted wanted) {
  if (!IsAddress(wanted.url)) co_return nullptr;  // there is no server
  const auto place = ImageQueue::Instance().QueueUp(wanted.url, wanted.waiting);
  co_await Until([here = place.get()] { return here->isNext; });
  if (auto seen = FindSeen(wanted)) co_return seen;  // another image waited for the same one

  constexpr std::size_t largest = 8 << 20;
  Routine answer = WebHttpClient::Get(wanted.url, {}, {}, largest);
  co_await answer;
  if (!answer.Item<HttpSuccessResult>()) co_return nullptr;
  const auto file = std::make_shared<std::string>(answer.TakeItem<HttpSuccessResult>().text);
  auto decoding = InBackground([file] { return Decode(*file); });
  co_await Done(decoding);
  if (!decoding.Result()) DebugLog::LogError(WithoutSecrets(wanted.url), " is no picture");
  if (decoding.Result() && !wanted.file.empty())
    StepRoutineRunner::Instance().Run(Keep(wanted.url, wanted.file, file));
  co_return co_await HandOver(wanted.url, decoding.Result());
}

Answer<PicturePtr> Load(Wanted wanted) {
  if (auto seen = FindSeen(wanted)) co_return seen;
  const bool isFresh = wanted.hours == forever || !CachedAssetStorage::IsExpired(wanted.url, wanted.hours);
  if (isFresh)
    if (auto kept = co_await LoadKept(wanted)) co_return kept;
  if (auto downloaded = co_await Download(wanted)) co_return downloaded;
  if (isFresh) co_return nullptr;
  co_return co_await LoadKept(wanted);  // an old one is better than none
}

const bool answers = [] {
  LatePicture::fromWeb = [](std::string url, Ref<Image> waiting) {
    if (url.starts_with(CustomCharacterList::face)) return CustomCharacterList::LoadFace(url);
    return Load({url, FileOf(url), GameConfig.NUM_HOUR_EXPIRE_SONGDATA, waiting});
  };
  return true;
}();

}  // namespace

void ImageDownloader::LoadFromUrl(Image& image, std::string url, std::filesystem::path localPath,
                                  int cachedHours) {
  if (url.empty()) return LatePicture::Show(image, url);
  const int hours = cachedHours > 0 ? GameConfig.NUM_HOUR_EXPIRE_SONGDATA : 0;
  LatePicture::Show(image, [=](Ref<Image> waiting) { return Load({url, localPath, hours, waiting}); });
}

Answer<PicturePtr> ImageDownloader::DownloadImageCor(std::string url, std::filesystem::path localPath,
                                                     bool allowCache) {
  return Load({std::move(url), std::move(localPath), allowCache ? forever : 0, nullptr});
}

PicturePtr ImageDownloader::Find(const std::string& url) { return SeenImages::Instance().Find(url); }

}  // namespace quorvel
