/*
 * Checks, keeps and decodes the moving pictures and faces that an address names. Fetch and Copy
 * check the bytes before Keep writes them to a path made from the hash of the address. Load reads
 * them from there, or from the game's assets, and checks and decodes them in the background. InUse
 * shares decoded pictures for as long as somebody holds them, and Refused remembers how the
 * checking and keeping of a download ended, so that Load can say why a picture is missing. Neither
 * map has a lock, so the background work leaves both alone.
 */
#include "content/gif_pictures.h"

#include <algorithm>
#include <map>

#include "content/gallery_utils.h"
#include "content/image_downloader.h"
#include "content/web_http_client.h"
#include "core/values/local_file_system.h"
#include "engine/assets/assets.h"
#include "engine/draw/atlas.h"
#include "engine/draw/window.h"
#include "engine/media/digest.h"
#include "engine/media/gif.h"
#include "engine/media/pictures.h"
#include "engine/media/video.h"
#include "engine/objects/background.h"
#include "engine/objects/log.h"
#include "engine/web/web.h"
#include "engine/widgets/late_picture.h"

namespace quorvel {

namespace {

// ---- what is refused ----

constexpr std::size_t largestFile = 8 << 20;
constexpr int largestSide = 1024, mostPictures = 1000;
constexpr std::size_t mostMemory = 80 << 20;  // of all that one singer needs
constexpr double longest = 60;                // seconds

constexpr const char* damaged = "This picture is damaged, or of another kind.";
constexpr const char* still = "This picture does not move. A GIF, please!";
constexpr const char* tooLarge = "This picture is too large: 1024 x 1024 pixels and 8 MB are the most.";
constexpr const char* tooLong = "This picture goes on for too long: one minute is the most.";
constexpr const char* tooMany = "These are too many pictures for one singer.";
constexpr const char* notFetched = "This picture could not be fetched.";
constexpr const char* noRoom = "There is no room for it. Is the disk full? Make some room and try again.";
constexpr const char* notPicked = "Pick this picture once more: it is no longer on this device.";

// Decoding the whole picture is the check; the bitmap itself is dropped.
GifPictures::Fault CheckStill(std::string_view file) try {
  (void)DecodePicture(file, largestSide);
  return "";
} catch (const TooLarge&) {
  return tooLarge;
} catch (const std::runtime_error&) {
  return damaged;
}

GifPictures::Fault Check(std::string_view file) try {
  if (file.size() > largestFile) return tooLarge;
  // Whatever lacks the GIF signature is refused here, and decoding it only chooses the message. A
  // readable PNG gives "still", and so does one that is 4000 pixels wide, since only "damaged" is
  // passed on.
  if (!file.starts_with("GIF")) return CheckStill(file) == damaged ? damaged : still;
  const GifFacts facts = ReadGifFacts(file);
  if (std::max(facts.width, facts.height) > largestSide) return tooLarge;
  // Too many pictures share the message of too much time: 1,001 of them within 30 seconds are "too
  // long" as well.
  return facts.length > longest || facts.pictures > mostPictures ? tooLong : "";
} catch (const std::runtime_error&) {
  return damaged;
}

// ---- where they are ----

// Servers call many pictures alike, so the whole address counts.
std::filesystem::path PathOf(const std::string& url) {
  return DataFolder() / "characters" / "gif" / "pictures" / Md5(url);
}

std::string Read(const std::string& url) {
  if (LatePicture::IsAddress(url)) return ReadFile(PathOf(url)).value_or("");
  return Assets::Has(url) ? Assets::Read(url) : "";
}

// ---- from a file to the screen ----

GifPictures::Loaded Decode(std::string bytes) try {
  // Checked again although Keep has done so: the game's own pictures never pass through Keep, and
  // a file kept as a still face fails here when it is asked for as a pose.
  if (auto fault = Check(bytes); !fault.empty()) return {nullptr, fault};
  GifPicture picture;
  // The length has to be read before the next line moves the bytes away.
  picture.length = float(ReadGifFacts(bytes).length);
  picture.file = std::make_shared<const std::string>(std::move(bytes));
  Video::Picture first;
  // Only the first picture is decoded. The rest stays packed in the file, which is why Memory
  // counts the file and one bitmap.
  if (!Video(picture.file, largestSide).Next(first)) return {nullptr, damaged};
  auto texture = std::make_shared<Texture>(std::move(first.bitmap), std::move(first.room));
  if (Window::isWanted) texture->MakeSizes();
  picture.first = Picture::Of(std::move(texture));
  return {std::make_shared<const GifPicture>(std::move(picture)), ""};
} catch (const std::runtime_error&) {
  return {nullptr, damaged};
}

// Several poses may have the same one, and so may several singers.
std::map<std::string, std::weak_ptr<const GifPicture>>& InUse() {
  static std::map<std::string, std::weak_ptr<const GifPicture>> pictures;
  // Each call sweeps out what nobody holds any more, including the empty entries that a lookup
  // with [] leaves behind.
  std::erase_if(pictures, [](auto& each) { return each.second.expired(); });
  return pictures;
}

GifPictures::Fault Keep(const std::string& url, const std::string& file, PictureKind kind) {
  // Nothing is written unless the check for this kind passes, so a refused file does not replace
  // one that is kept already.
  if (auto fault = kind == PictureKind::still ? CheckStill(file) : Check(file); !fault.empty()) return fault;
  return WriteFile(PathOf(url), file) ? "" : noRoom;
}

// What was wrong with those that are not here, though somebody has asked for them.
std::map<std::string, GifPictures::Fault>& Refused() {
  static std::map<std::string, GifPictures::Fault> faults;
  return faults;
}

GifPictures::Fault WhyNot(const std::string& url) {
  if (const auto refused = Refused().find(url); refused != Refused().end()) return refused->second;
  return GifPictures::CanBeFetched(url) ? notFetched : notPicked;
}

Answer<PicturePtr> OfGame(std::string name) {
  const PicturePtr picture = name.empty() ? nullptr : Assets::Load<Picture>(name);
  co_return IsStandIn(picture) ? nullptr : picture;
}

Answer<std::string> Download(std::string url) {
  Routine answer = WebHttpClient::Get(url, {}, {}, largestFile);
  co_await answer;
  co_return answer.Item<HttpSuccessResult>() ? answer.TakeItem<HttpSuccessResult>().text : "";
}

}  // namespace

bool GifPictures::CanBeFetched(const std::string& url) {
  return LatePicture::IsAddress(url) && !url.starts_with("file:");
}

bool GifPictures::IsKept(const std::string& url) {
  return LatePicture::IsAddress(url) ? LocalFileSystem::Exists(PathOf(url)) : Assets::Has(url);
}

void GifPictures::Delete(const std::string& url) {
  if (LatePicture::IsAddress(url)) LocalFileSystem::DeleteFile(PathOf(url));
}

Answer<GifPictures::Fault> GifPictures::Fetch(std::string url) {
  // An earlier refusal is forgotten, so that a new try is judged afresh.
  Refused().erase(url);
  if (IsKept(url)) co_return "";
  if (!CanBeFetched(url)) co_return WhyNot(url);
  const std::string file = co_await Download(url);
  // This is not noted in Refused, for WhyNot gives the same answer to a web address without a
  // note.
  if (file.empty()) co_return notFetched;
  auto keeping = InBackground([=] { return Keep(url, file, PictureKind::animated); });
  co_await Done(keeping);
  co_return Refused()[url] = keeping.Result();
}

Answer<GifPictures::Fault> GifPictures::Copy(std::filesystem::path file, PictureKind kind) {
  const std::string url = GalleryUtils::AddressOf(file);
  auto copying = InBackground([=]() -> Fault {
    std::error_code error;
    // The size is asked first, so that a huge file is not read into memory just to be refused. If
    // it cannot be told, reading is tried all the same.
    const auto size = std::filesystem::file_size(file, error);
    return !error && size > largestFile ? tooLarge : Keep(url, ReadFile(file).value_or(""), kind);
  });
  co_await Done(copying);
  // The file may have changed under the same address. Whoever holds the old picture keeps it, but
  // the next Load decodes the new one.
  InUse().erase(url);
  co_return copying.Result();
}

// A few at a time: a description may name any number of them.
Answer<std::map<std::string, GifPictures::Loaded>> GifPictures::Load(std::vector<std::string> urls) {
  constexpr std::size_t atOnce = 8;
  std::map<std::string, Loaded> all;
  // Shrinks with each picture decoded in this call. Of pictures that take 12 MB each, six fit into
  // 80 MB and leave 8, so the seventh is refused, while a later one of 5 MB still fits.
  std::size_t room = mostMemory;
  for (std::size_t next = 0; next < urls.size();) {
    std::map<std::string, Background<Loaded>> decoding;
    for (; next < urls.size() && decoding.size() < atOnce; ++next) {
      const std::string& url = urls[next];
      if (auto shared = InUse()[url].lock())
        all[url] = {shared, ""};
      else if (!all.contains(url) && !decoding.contains(url))
        decoding.emplace(url, InBackground([url] { return Decode(Read(url)); }));
    }
    // The map is sorted, so within a batch the room is given out in the order of the addresses,
    // not in that of the list.
    for (auto& [url, work] : decoding) {
      co_await Done(work);
      Loaded& loaded = all[url] = work.Result();
      // A file that is here but cannot be shown keeps the fault from Decode; only a missing one is
      // explained by WhyNot.
      if (!loaded.picture && !IsKept(url)) loaded.fault = WhyNot(url);
      if (!loaded.picture) continue;
      if (loaded.picture->Memory() > room) {
        loaded = {nullptr, tooMany};
        continue;
      }
      room -= loaded.picture->Memory();
      InUse()[url] = loaded.picture;
    }
  }
  co_return all;
}

Answer<PicturePtr> GifPictures::LoadIcon(std::string url) {
  if (LatePicture::IsAddress(url) && !IsKept(url)) co_return nullptr;
  co_return co_await FetchIcon(url);
}

Answer<PicturePtr> GifPictures::FetchIcon(std::string url) {
  if (LatePicture::IsAddress(url)) return ImageDownloader::DownloadImageCor(url, PathOf(url), true);
  return OfGame(std::move(url));
}

// ==== faces ====

static PicturePtr Part(const Picture& whole, float from, float to) {
  // The copy shares the texture, and only its window changes. Because uv is scaled by the width of
  // the whole, this also works inside an atlas: with x 0.5 and width 0.3, the last third starts at
  // 0.7 and is 0.1 wide.
  auto part = std::make_shared<Picture>(whole);
  part->uv.x += whole.uv.width * from;
  part->uv.width *= to - from;
  part->size.x *= to - from;
  return part;
}

GifFaces::GifFaces(const PicturePtr& picture) : icon(picture), iconFull(picture) {
  if (!picture || picture->size.x < 2 * picture->size.y) return;
  // The shape tells the number of faces: 300 x 100 holds three and 200 x 100 two, where the usual
  // face also serves for winning. Anything narrower is one face, and iconDie stays null.
  const float faces = picture->size.x >= 3 * picture->size.y ? 3 : 2;
  icon = Part(*picture, 0, 1 / faces);
  iconDie = Part(*picture, 1 / faces, 2 / faces);
  iconFull = faces == 3 ? Part(*picture, 2 / faces, 1) : icon;
}

}  // namespace quorvel
