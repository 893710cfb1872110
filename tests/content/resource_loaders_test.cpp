#include "content/resource_loaders.h"

#include "content/file_downloader_client.h"
#include "core/feature_storages.h"
#include "downloads.h"
#include "engine/draw/camera.h"
#include "engine/draw/group.h"

using namespace quorvel;

namespace {

class ResourceLoaders : public Downloads {
 protected:
  ResourceLoaders() { EXPECT_TRUE(WriteFile(home / "game/lamp.json", lamp)); }

  static inline const std::string lamp = R"({"components": [{"type": "Group", "opacity": 0.5}]})";
  const std::string bundle =
      BundleFile::Pack("skins", {{"skins/Lamp.json", lamp}, {"skins/moth.json", "{}"}});
};

TEST_F(ResourceLoaders, ATemplateIsHandedOutAsWhatWasAskedFor) {
  ResourcesFolderLoader loader("lamp");
  float heard = 0;
  auto items = Run(loader.Load<Group>([&](Ref<Group> group) { heard = group->opacity; }));
  EXPECT_EQ(Find<LoadedResult>(items).value().As<Group>()->opacity, 0.5f);
  EXPECT_EQ(heard, 0.5f);
  EXPECT_EQ(Find<LoadedResult>(Run(loader.LoadObject())).value().As<Object>()->name, "lamp");
}

TEST_F(ResourceLoaders, WithoutTheTemplateOrTheWantedPartTheLoadFails) {
  for (auto path : {"nowhere", "lamp"}) {
    bool failed = false;
    ResourcesFolderLoader loader(path);
    EXPECT_TRUE(Find<LoadFailed>(Run(loader.Load<Camera>({}, [&] { failed = true; })))) << path;
    EXPECT_TRUE(failed) << path;
    EXPECT_TRUE(log.Has("Couldn't not load object from " + std::string(path)));
  }
}

TEST_F(ResourceLoaders, ABundleThatWasInstalledIsFoundByItsName) {
  EXPECT_TRUE(WriteFile(home / "game/skins", bundle));
  auto loader = LocalAssetBundleFileLoader::FromStreamingAssets("skins", "lamp");
  EXPECT_TRUE(Find<LoadedResult>(Run(loader.Load<Group>())));
  EXPECT_TRUE(Find<LoadedResult>(Run(loader.Load<Group>())));
  auto missing = LocalAssetBundleFileLoader::FromStreamingAssets("none", "lamp");
  EXPECT_TRUE(Find<LoadFailed>(Run(missing.Load<Group>())));
}

// The bundle is closed again, but what was taken out of it stays.
TEST_F(ResourceLoaders, ADownloadedBundleIsKeptForSomeHours) {
  Ref<Group> taken;
  WebServer server({Found(bundle), Found(bundle)});
  CloudBundleLoader loader(server.url + "/skins/5/lamps?new", "lamp", false);
  auto load = [&] { Run(loader.Load<Group>([&](Ref<Group> group) { taken = group; })); };
  EXPECT_FALSE(loader.IsCached());
  load();
  EXPECT_TRUE(taken);
  EXPECT_TRUE(loader.IsCached());
  server.asked.clear();
  load();
  EXPECT_EQ(server.asked, "");

  CachedAssetStorage::SetCachedTime(DateTime::UtcNow() - std::chrono::hours(72), loader.url);
  for (auto& [ignoreAge, loads] : {std::pair(false, false), std::pair(true, true)}) {
    CloudBundleLoader fromCache(loader.url, "lamp", ignoreAge, false);
    bool loaded = false;
    Run(fromCache.Load<Group>([&](auto) { loaded = true; }));
    EXPECT_EQ(loaded, loads);
  }
  load();
  EXPECT_NE(server.asked, "");
}

TEST_F(ResourceLoaders, WhatADownloadLacksIsToldByItsItems) {
  struct Case {
    std::string answer, asset;
    bool callsOnFailed;
  };
  const Case cases[] = {{notFound, "lamp", true},
                        {Found("<html>"), "lamp", false},
                        {Found(bundle), "piano", false},
                        {Found(bundle), "", true}};
  for (auto& one : cases) {
    WebServer server({one.answer});
    CloudBundleLoader loader(server.url + "/skins-" + one.asset, one.asset, false);
    bool isCalled = false;
    EXPECT_TRUE(Find<LoadFailed>(Run(loader.Load<Group>({}, [&] { isCalled = true; })))) << one.asset;
    EXPECT_EQ(isCalled, one.callsOnFailed) << one.asset;
  }
}

// Addresses come from servers.
TEST_F(ResourceLoaders, AnAddressNamesAFileOfTheCacheOrNone) {
  auto path = FileDownloaderClient::GetLocalPath;
  EXPECT_EQ(path("https://one.example/a/b?c/../d"), home / "player/Downloads/a/b");
  EXPECT_EQ(path("https://two.example:80/a/b"), path("https://one.example/a/b"));
  for (auto address : {"", "/a/b", "https://one.example", "https://one.example/", "https://one.example/../b",
                       "https://one.example/a//b", "https://one.example/a/"})
    EXPECT_EQ(path(address), "") << address;
}

}  // namespace
