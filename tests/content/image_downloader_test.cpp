#include "content/image_downloader.h"

#include "content/file_downloader_client.h"
#include "core/values/feature_storages.h"
#include "downloads.h"
#include "engine/media/pictures.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/late_picture.h"

using namespace quorvel;

namespace {

class ImageDownloads : public Downloads {
 protected:
  // A square, so that its side tells which one it is.
  static std::string Square(int side) { return EncodePng(Bitmap(side, side)); }

  Image& AddImage(Vec2 at) {
    Object& object = Object::Make("icon", &canvas);
    object.position = at;
    object.Add<RectTransform>();
    return object.Add<Image>();
  }
  int SideAfter(Image& image, int frames) {
    for (; !image.picture && frames > 0; --frames) Frame();
    return image.picture ? image.picture->texture->Width() : 0;
  }
  Object& canvas = Object::Make("canvas").Add<Canvas>().Owner();
};

}  // namespace

TEST_F(ImageDownloads, ThePictureOnTheDeviceHelpsOutWhereverItCan) {
  struct Case {
    const char* name;
    std::string kept;
    int hoursAgo, shown;
    std::size_t asked;
    std::optional<Fault> fault = {};
  };
  const Case cases[] = {
      {"new", "", 0, 2, 1},           {"kept", Square(1), 1, 1, 0},
      {"old", Square(1), 72, 2, 1},   {"offline", Square(1), 72, 1, 1, Fault::cut},
      {"damaged", "<html>", 1, 2, 1}, {"page", "", 0, 0, 1, Fault::page},
  };
  for (auto& [name, kept, hoursAgo, shown, asked, fault] : cases) {
    Offer(name, Square(2));
    if (fault) server.faults.Set("/" + std::string(name), *fault);
    const std::string url = server.Url() + "/" + name;
    const auto file = FileDownloaderClient::GetLocalPath(url);
    if (!kept.empty()) {
      EXPECT_TRUE(WriteFile(file, kept));
      CachedAssetStorage::SetCachedTime(DateTime::UtcNow() - std::chrono::hours(hoursAgo), url);
    }
    const auto before = server.Asked().size();
    Image& image = AddImage({});
    LatePicture::Show(image, url);
    EXPECT_EQ(SideAfter(image, shown ? 5000 : 200), shown) << name;
    EXPECT_EQ(server.Asked().size() - before, asked) << name;
    for (int frame = 0; frame < 5000 && shown && !std::filesystem::exists(file); ++frame) Frame();
    EXPECT_EQ(std::filesystem::exists(file), shown > 0) << name;
    EXPECT_EQ(bool(ImageDownloader::Find(url)), shown > 0) << name;
  }
}

TEST_F(ImageDownloads, AreKeptByTheirWholeAddress) {
  backend::Listener faces([](const backend::Request& request) {
    return backend::Reply{.body = Square(request.Query("who") == "a" ? 1 : 2)};
  });
  auto show = [&](const std::string& who) {
    Image& image = AddImage({});
    LatePicture::Show(image, faces.url + "/img?who=" + who);
    return SideAfter(image, 5000);
  };
  EXPECT_EQ(show("a") + 10 * show("b"), 21);
  for (int frame = 0; frame < 200; ++frame) Frame();  // both are written
  world.Kept().Find("SeenImages")->DestroyNow();      // a restart
  EXPECT_EQ(show("a") + 10 * show("b"), 21);
  EXPECT_EQ(faces.Asked().size(), 2u);
}

TEST_F(ImageDownloads, ThoseInViewComeFirstAndFewAtATime) {
  server.faults.Set("/", Fault::stall);
  for (int i = 0; i < 20; ++i)
    LatePicture::Show(AddImage({0, i < 15 ? -5000.f : 0.f}), server.Url() + "/" + std::to_string(i));
  for (int frame = 0; frame < 200; ++frame) Frame();
  std::set<std::string> asked;
  for (auto& request : server.Asked()) asked.insert(request.path);
  EXPECT_THAT(asked, testing::UnorderedElementsAre("/15", "/16", "/17", "/18", "/19", "/0", "/1", "/2"));
}

// A list uses its rows again and again while it is scrolled.
TEST_F(ImageDownloads, OnlyTheLastPictureThatWasWantedShows) {
  Offer("slow", Square(1));
  Offer("quick", Square(2));
  server.faults.Set("/slow", Fault::slow, "0.1");
  Image& image = AddImage({});
  LatePicture::Show(image, server.Url() + "/slow");
  for (int frame = 0; server.Asked().empty() && frame < 5000; ++frame) Frame();
  LatePicture::Show(image, server.Url() + "/quick");
  for (int frame = 0; frame < 200; ++frame) Frame();
  EXPECT_EQ(SideAfter(image, 1), 2);
}

TEST_F(ImageDownloads, AreHandedToWhoeverAsks) {
  Offer("face", Square(3));
  PicturePtr face;
  ImageDownloader::LoadImgFromURL(server.Url() + "/face", [&](PicturePtr come) { face = come; });
  for (int frame = 0; !face && frame < 5000; ++frame) Frame();
  EXPECT_EQ(face->texture->Width(), 3);
}

TEST_F(ImageDownloads, AFileComesIntoThePlayersDataAndNowhereElse) {
  Offer("tilt.json", "[1]");
  Offer("face", Square(3));
  Offer("page", "<html>");
  int told = 0;
  auto get = [&](const char* file, const char* path, const char* type, bool isTold) {
    const auto count = [&](bool) { ++told; };
    ImageDownloader::download(server.Url() + "/" + file, path, type,
                              isTold ? std::function<void(bool)>(count) : nullptr);
    for (int frames = 0; frames < 60; ++frames) Frame();
  };
  EXPECT_TRUE(ImageDownloader::writeText("/tilt.json", "[0]"));
  get("tilt.json", "/tilt.json", "json", false);
  EXPECT_EQ(ImageDownloader::loadText("tilt.json"), "[0]") << "what is there stays";
  get("tilt.json", "/tilt.json", "json", true);
  EXPECT_EQ(ImageDownloader::loadText("tilt.json"), "[1]");
  get("face", "/faces/pip.png", "image", true);
  EXPECT_EQ(ImageDownloader::loadSprite("faces/pip.png")->texture->Width(), 3);
  EXPECT_EQ(told, 2);
  Image& view = AddImage({});
  EXPECT_TRUE(ImageDownloader::loadImage(view, "/faces/pip.png"));
  EXPECT_FALSE(ImageDownloader::loadImage(view, "/tilt.json"));
  EXPECT_EQ(SideAfter(view, 0), 3) << "it shows what it did";

  for (auto path : {"../tilt.json", "/preferences-1.txt", "/remote-config.json", "", "/a/../../b"}) {
    get("tilt.json", path, "json", true);
    EXPECT_FALSE(ImageDownloader::isFileExist(path)) << path;
  }
  get("page", "/faces/none.png", "image", true);
  get("nowhere", "/none.json", "json", true);
  EXPECT_FALSE(ImageDownloader::isFileExist("/faces/none.png"));
  EXPECT_FALSE(ImageDownloader::isFileExist("/none.json"));
  EXPECT_EQ(told, 2);
}
