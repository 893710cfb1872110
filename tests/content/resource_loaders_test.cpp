#include "content/resource_loaders.h"

#include "content/custom_object_resource.h"
#include "content/file_downloader_client.h"
#include "content/resource_loader_chain.h"
#include "core/values/feature_storages.h"
#include "core/values/player_data.h"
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
  EXPECT_EQ(Ask(loader.Load<Group>())->opacity, 0.5f);
  EXPECT_EQ(Ask(loader.Load<Object>())->name, "lamp");
}

TEST_F(ResourceLoaders, WithoutTheTemplateOrTheWantedPartTheLoadFails) {
  for (auto path : {"nowhere", "lamp"}) {
    ResourcesFolderLoader loader(path);
    EXPECT_FALSE(Ask(loader.Load<Camera>())) << path;
    EXPECT_TRUE(log.Has("Couldn't not load object from " + std::string(path)));
  }
}

TEST_F(ResourceLoaders, ABundleThatWasInstalledIsFoundByItsName) {
  EXPECT_TRUE(WriteFile(home / "game/skins", bundle));
  auto loader = LocalAssetBundleFileLoader::FromStreamingAssets("skins", "lamp");
  EXPECT_TRUE(Ask(loader.Load<Group>()));
  EXPECT_TRUE(Ask(loader.Load<Group>()));
  auto missing = LocalAssetBundleFileLoader::FromStreamingAssets("none", "lamp");
  EXPECT_FALSE(Ask(missing.Load<Group>()));
}

TEST_F(ResourceLoaders, AChainEndsWithTheFirstPlaceThatHasIt) {
  auto chain = ResourceLoaderChain::Create(nullptr);
  chain.Add(AssetPackLoader("pack", "lamp")).Add(ResourcesFolderLoader("lamp"));
  EXPECT_TRUE(Ask(chain.LoadObject()));
  EXPECT_TRUE(Ask(chain.LoadFrom<Group>(1)));
  EXPECT_FALSE(log.Has("LOAD OBJECT FAILED"));
  EXPECT_FALSE(Ask(chain.LoadFrom<Group>(2)));
  EXPECT_TRUE(log.Has("LOAD OBJECT FAILED"));

  std::string told;
  auto telling = ResourceLoaderChain::Create(StepRoutineRunner::Instance());
  for (auto path : {"nowhere", "lamp"}) {
    telling.Add(ResourcesFolderLoader(path));
    telling.LoadObject([&](Ref<Object> lamp) { told += lamp->name; }, [&] { told += "none "; });
    Frame();
  }
  EXPECT_EQ(told, "none lamp");
}

TEST_F(ResourceLoaders, DevelopersSeeALookFromItsInstalledBundle) {
  EXPECT_TRUE(WriteFile(home / "game/skins", bundle));
  CustomObjectResource look;
  look.id = "lamp";
  look.assetBundleFilePath = "skins";
  look.prefabFolder = "nowhere";
  EXPECT_FALSE(Ask(look.LoadNow()));
  PlayerData::IsDebugMode = true;
  EXPECT_TRUE(Ask(look.LoadNow()));
  PlayerData::IsDebugMode = false;
}

// The bundle is closed again, but what was taken out of it stays.
TEST_F(ResourceLoaders, ADownloadedBundleIsKeptForSomeHours) {
  Offer("skins/5/lamps", bundle);
  CloudBundleLoader loader(server.Url() + "/skins/5/lamps?new", "lamp", false);
  EXPECT_FALSE(loader.IsCached());
  const Ref<Group> taken = Ask(loader.Load<Group>());
  EXPECT_TRUE(taken);
  EXPECT_TRUE(loader.IsCached());
  EXPECT_TRUE(Ask(loader.Load<Group>()));
  EXPECT_EQ(server.Asked().size(), 1);

  CachedAssetStorage::SetCachedTime(DateTime::UtcNow() - std::chrono::hours(72), loader.url);
  for (auto& [ignoreAge, loads] : {std::pair(false, false), std::pair(true, true)}) {
    CloudBundleLoader fromCache(loader.url, "lamp", ignoreAge, false);
    EXPECT_EQ(bool(Ask(fromCache.Load<Group>())), loads);
  }
  EXPECT_TRUE(Ask(loader.Load<Group>()));
  EXPECT_EQ(server.Asked().size(), 2);
}

TEST_F(ResourceLoaders, ADownloadThatLacksAnythingGivesNone) {
  Offer("page", "<html>");
  Offer("skins", bundle);
  const std::pair<const char*, const char*> cases[] = {
      {"nowhere", "lamp"}, {"page", "lamp"}, {"skins", "piano"}, {"skins", ""}};
  for (auto& [file, asset] : cases) {
    CloudBundleLoader loader(server.Url() + "/" + file, asset, false);
    EXPECT_FALSE(Ask(loader.Load<Group>())) << asset;
  }
}

// Addresses come from servers.
TEST_F(ResourceLoaders, AnAddressNamesAFileOfTheCacheOrNone) {
  auto path = FileDownloaderClient::GetLocalPath;
  EXPECT_EQ(path("https://one.example/a/b?c/../d", ""), home / "player/Servers/one.example/a/b");
  EXPECT_EQ(path("http://ann:key@Two.example:80/a", ".1"), home / "player/Servers/two.example+80/a.1");
  for (auto address : {"", "/a/b", "https://one.example", "https://one.example/", "https://one.example/../b",
                       "https://one.example/a//b", "https://one.example/a/", "https://../a", "https:///a"})
    EXPECT_EQ(path(address, ""), "") << address;
}

TEST_F(ResourceLoaders, WhatAnotherServerHasUnderTheSamePathTakesNobodysPlace) {
  const backend::LocalServer other({.content = home / "other"});
  Offer("singers/5", bundle);
  WriteFile(home / "other/singers/5", BundleFile::Pack("others", {{"skins/moth.json", "{}"}}));
  CloudBundleLoader lamp(server.Url() + "/singers/5", "lamp", false),
      moth(other.Url() + "/singers/5", "moth", false);
  EXPECT_TRUE(Ask(lamp.Load<Object>()));
  EXPECT_TRUE(Ask(moth.Load<Object>()));
  EXPECT_TRUE(Ask(lamp.Load<Object>()));
  EXPECT_EQ(server.Asked().size(), 1);

  // As earlier versions have left it.
  std::filesystem::create_directories(home / "player/Downloads/singers");
  std::filesystem::rename(FileDownloaderClient::GetLocalPath(lamp.url), home / "player/Downloads/singers/5");
  EXPECT_FALSE(CloudBundleLoader("https://new.example/singers/5", "lamp", false).IsCached());
  EXPECT_TRUE(Ask(lamp.Load<Object>()));
  EXPECT_EQ(server.Asked().size(), 1);
}

}  // namespace
