/*
 * Brings pictures from the web to the screen, and reads and writes files in the player's data
 * folder. Load tries the pictures seen lately, then a kept file that is fresh, then a download
 * that waits for its turn in ImageQueue, and at last a kept file that is old. Files are read and
 * decoded in the background; HandOver then passes the texture on over several frames if need be
 * and adds it to SeenImages. Functions that take a path in the data folder send it through
 * InDataFolder before they touch the disk.
 */
#include "content/image_downloader.h"

#include <algorithm>
#include <climits>
#include <sstream>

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
  // A hit moves to the end and the others keep their order, so [a, b, c] becomes [b, c, a] when a
  // is found. What has not been asked for longest is therefore dropped first.
  std::rotate(found, found + 1, seen_.end());
  return seen_.back().picture;
}

void SeenImages::Add(const std::string& url, const PicturePtr& picture) {
  std::erase_if(seen_, [&](auto& each) { return each.url == url; });
  seen_.push_back({url, picture});
  std::size_t pixels = 0;
  // Adds up pixels from the latest backwards, so it has to be called once for each picture and in
  // that order. Four of 2048 x 2048 make exactly the limit and stay; a fifth goes.
  auto isTooMuch = [&](auto& each) {
    constexpr std::size_t most = 16 << 20;  // 64 MB
    pixels += std::size_t(each.picture->texture->Width()) * std::size_t(each.picture->texture->Height());
    return pixels > most;
  };
  // The base of a reverse iterator lies just behind its element, so the picture that breaks the
  // limit is erased along with all older ones. If none breaks it, base is begin and nothing is
  // erased.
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
  // The first call in a frame sets the end, and later calls in that frame get the same one. All
  // pictures thus share three milliseconds instead of having three each.
  if (std::exchange(frame, Time().frame) != Time().frame)
    end = std::chrono::steady_clock::now() + std::chrono::milliseconds(3);
  return end;
}

// Each round works until the frame's share is used up, and goes on in the next frame while the
// texture is not finished. Without an open window nothing is waited for.
Answer<PicturePtr> HandOver(std::string url, PicturePtr picture) {
  if (!picture) co_return nullptr;
  while (Window::IsOpen() && !picture->texture->HandOver(EndOfShare())) co_await NextFrame();
  // Added only now, so that Find does not give out a texture that is still being handed over.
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

PicturePtr FindSeen(const Wanted& wanted) {
  // With hours at 0 the picture is wanted anew, so one in memory does not count either.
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
  // The time is set only after the file has been written. Otherwise a failed write would make an
  // old file count as fresh.
  if (writing.Result()) CachedAssetStorage::SetCachedTime(DateTime::UtcNow(), url);
}

Answer<PicturePtr> Download(Wanted wanted) {
  if (!LatePicture::IsAddress(wanted.url)) co_return nullptr;  // there is no server
  // The place must live until this routine ends: the queue holds it only weakly, and letting go of
  // it frees the turn. It also keeps the bare pointer in the next line valid.
  const auto place = ImageQueue::Instance().QueueUp(wanted.url, wanted.waiting);
  co_await Until([here = place.get()] { return here->isNext; });
  // The queue holds back a second request for an address until the first has let go of its place,
  // and by then HandOver has added the picture.
  if (auto seen = FindSeen(wanted)) co_return seen;  // another image waited for the same one

  constexpr std::size_t largest = 8 << 20;
  Routine answer = WebHttpClient::Get(wanted.url, {}, {}, largest);
  co_await answer;
  if (!answer.Item<HttpSuccessResult>()) co_return nullptr;
  // Shared, because decoding and Keep both read these bytes, and Keep may outlast this routine.
  const auto file = std::make_shared<std::string>(answer.TakeItem<HttpSuccessResult>().text);
  auto decoding = InBackground([file] { return Decode(*file); });
  co_await Done(decoding);
  if (!decoding.Result()) DebugLog::LogError(WithoutSecrets(wanted.url), " is no picture");
  // Only what could be decoded is kept; a broken answer would otherwise come back from the disk
  // next time.
  if (decoding.Result() && !wanted.file.empty())
    StepRoutineRunner::Instance().Run(Keep(wanted.url, wanted.file, file));
  co_return co_await HandOver(wanted.url, decoding.Result());
}

Answer<PicturePtr> Load(Wanted wanted) {
  if (auto seen = FindSeen(wanted)) co_return seen;
  // With 24 hours allowed, a file of 30 hours is not fresh: the web is asked first, and the file
  // serves only if that fails. With "forever" the age is not looked at.
  const bool isFresh = wanted.hours == forever || !CachedAssetStorage::IsExpired(wanted.url, wanted.hours);
  if (isFresh)
    if (auto kept = co_await LoadKept(wanted)) co_return kept;
  if (auto downloaded = co_await Download(wanted)) co_return downloaded;
  // A fresh file has been tried above already, so there is nothing left to fall back on.
  if (isFresh) co_return nullptr;
  co_return co_await LoadKept(wanted);  // an old one is better than none
}

// The value only serves to run the lambda while statics are initialised, which connects
// LatePicture to Load.
const bool answers = [] {
  LatePicture::fromWeb = [](std::string url, Ref<Image> waiting) {
    if (url.starts_with(ImageDownloader::ofSinger)) return ImageDownloader::FaceOf(url);
    return Load({url, FileOf(url), GameConfig.NUM_HOUR_EXPIRE_SONGDATA, waiting});
  };
  return true;
}();

}  // namespace

void ImageDownloader::LoadFromUrl(Image& image, std::string url, std::filesystem::path localPath,
                                  int cachedHours) {
  if (!LatePicture::IsAddress(url)) return LatePicture::Show(image, url);
  // The number is only a switch: 1 and 500 both give the time from the game's configuration.
  const int hours = cachedHours > 0 ? GameConfig.NUM_HOUR_EXPIRE_SONGDATA : 0;
  LatePicture::Show(image, [=](Ref<Image> waiting) { return Load({url, localPath, hours, waiting}); });
}

Answer<PicturePtr> ImageDownloader::DownloadImageCor(std::string url, std::filesystem::path localPath,
                                                     bool allowCache) {
  // No image waits here, so the queue treats the request as if it were in view.
  return Load({std::move(url), std::move(localPath), allowCache ? forever : 0, nullptr});
}

static Routine HandTo(std::string url, std::function<void(PicturePtr)> callback) {
  if (auto picture = co_await ImageDownloader::DownloadImageCor(url, {}, false)) callback(picture);
}

void ImageDownloader::LoadImgFromURL(std::string url, std::function<void(PicturePtr)> callback) {
  StepRoutineRunner::Instance().Run(HandTo(std::move(url), std::move(callback)));
}

// ==== files of the player's data ====

// Empty: no path of such a file. It may come from a downloaded catalogue, and the player's values lie there,
// too.
static std::filesystem::path InDataFolder(const std::string& path) {
  std::filesystem::path file = DataFolder();
  // Leading slashes are dropped, as joining an absolute path would replace the folder. A path of
  // slashes alone leaves no steps, and the result is then empty because it equals the folder
  // itself.
  std::istringstream steps(path.substr(std::min(path.find_first_not_of('/'), path.size())));
  bool isSound = true;
  for (std::string step; std::getline(steps, step, '/'); file /= step) isSound = isSound && IsFileName(step);
  const std::string name = file.filename().string();
  // Only the last step is compared, so such a name is refused in subfolders too.
  const bool isOwn = name.starts_with("preferences") || name.starts_with("remote-config");
  return isSound && !isOwn && file != DataFolder() ? file : std::filesystem::path();
}

bool ImageDownloader::isFileExist(const std::string& path) {
  const auto file = InDataFolder(path);
  return !file.empty() && LocalFileSystem::Exists(file);
}

std::string ImageDownloader::loadText(const std::string& path) {
  const auto file = InDataFolder(path);
  const auto text = file.empty() ? std::nullopt : ReadFile(file);
  if (!text) LogError(path + " cannot be read");
  return text.value_or("");
}

bool ImageDownloader::writeText(const std::string& path, const std::string& text) {
  const auto file = InDataFolder(path);
  return !file.empty() && WriteFile(file, text);
}

PicturePtr ImageDownloader::loadSprite(const std::string& path) {
  const PicturePtr picture = Decode(loadText(path));
  if (!picture) LogError(path + " is no picture");
  return picture;
}

bool ImageDownloader::loadImage(Image& view, const std::string& path) {
  const PicturePtr picture = loadSprite(path);
  if (picture) view.picture = picture;
  return bool(picture);
}

// As a PNG, whatever it was.
static std::string AsPng(const std::string& file) try {
  return EncodePng(DecodePicture(file));
} catch (const std::exception&) {
  return "";
}

static Routine FetchFile(std::string url, std::filesystem::path path, bool isImage,
                         std::function<void(bool)> callback) {
  Log("Downloading...");
  Routine answer = WebHttpClient::GetFile(url);
  co_await answer;
  if (!answer.Item<HttpSuccessResult>()) co_return LogError(WithoutSecrets(url) + " cannot be had");
  auto writing = InBackground([path, isImage, file = answer.TakeItem<HttpSuccessResult>().text] {
    const std::string content = isImage ? AsPng(file) : file;
    // A picture that cannot be decoded arrives here as empty text, like an empty answer. Neither
    // is written, so a file that was there stays.
    return !content.empty() && WriteFile(path, content);
  });
  co_await Done(writing);
  if (!writing.Result()) co_return LogError(WithoutSecrets(url) + " is of no use");
  Log("Downloaded finish" + path.string());
  // Reached only on success: a failure is logged, and the callback is not called.
  if (callback) callback(true);
}

void ImageDownloader::download(std::string url, const std::string& imagePath, const std::string& type,
                               std::function<void(bool)> callback) {
  const auto path = InDataFolder(imagePath);
  if (path.empty()) return LogError(imagePath + " is no file of the player's data");
  if (!callback && LocalFileSystem::Exists(path)) return Log("File exists :: " + path.string());
  StepRoutineRunner::Instance().Run(FetchFile(std::move(url), path, type == "image", std::move(callback)));
}

PicturePtr ImageDownloader::Find(const std::string& url) { return SeenImages::Instance().Find(url); }

}  // namespace quorvel
