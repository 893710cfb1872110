#include "content/look_downloads.h"

#include "content/asset_bundle_center.h"
#include "content/bundle_limits.h"
#include "content/look_kinds.h"
#include "core/values/feature_storages.h"
#include "downloads.h"
#include "engine/draw/picture.h"

using namespace quorvel;

namespace {

const LookKind& hits = LookKind::Of(Look::hits);

class LookDownloadsTest : public Downloads {
 protected:
  LookDownloadsTest() {
    GameConfig.TOUCH_EFFECT_CLOUD_URL = server.Url() + "/lists/hits";
    Write("toucheffects/TouchEffectResourceCollection.json",
          R"({"collection": [{"id": "default-touch-effect"}]})");
    hits.Use("comet");
  }
  ~LookDownloadsTest() override { hits.SetLooks(nullptr); }

  void Write(const std::string& file, const std::string& text) {
    EXPECT_TRUE(WriteFile(home / "game" / file, text));
  }
  // A list with one more look, whose template lies in a bundle of its own.
  void OfferComet(const std::string& bundle) {
    Offer(
        "lists/hits",
        BundleFile::Pack(
            "hits",
            {{"toucheffects/TouchEffectResourceCollection.json",
              R"({"collection": [{"id": "default-touch-effect"}, {"id": "comet", "prefabFolder": "toucheffects",
                                         "iconSprite": "toucheffects/comet.icon", "cloudAssetUrl": ")" +
                  server.Url() + R"(/looks/comet"}]})"},
             {"toucheffects/comet.icon.png", "a picture"}}));
    Offer("looks/comet", bundle);
  }
  const std::string comet = BundleFile::Pack("comet", {{"toucheffects/comet.json", R"({"name": "tail"})"}});
  bool IsThereForASong() { return bool(Ask(hits.Load())); }
};

TEST_F(LookDownloadsTest, ANewerListBringsLooksWithTheirPicturesAndTemplates) {
  OfferComet(comet);
  Run(LookDownloads::CheckAndDownloadResources());
  const auto all = hits.Looks();
  ASSERT_EQ(all->collection.size(), 2);
  EXPECT_TRUE(Assets::Has(all->collection[1].iconSprite + ".png"));
  EXPECT_FALSE(all->collection[1].IsDownloaded());
  Run(LookDownloads::PreloadAll());
  EXPECT_TRUE(all->collection[1].IsDownloaded());
  EXPECT_TRUE(IsThereForASong());
}

TEST_F(LookDownloadsTest, AListMaySayItselfWhereANewerOneLies) {
  const std::string address = std::exchange(GameConfig.TOUCH_EFFECT_CLOUD_URL, "");
  Write("toucheffects/TouchEffectResourceCollection.json",
        R"({"cloudAssetUrl": ")" + address + R"(", "collection": [{"id": "default-touch-effect"}]})");
  OfferComet(comet);
  Run(LookDownloads::CheckAndDownloadResources());
  EXPECT_EQ(hits.Looks()->collection.size(), 2);
}

TEST_F(LookDownloadsTest, OneThatNoListNamesAnyMoreMayStillBeThereByItself) {
  EXPECT_FALSE(hits.Chosen());
  Write("toucheffects/items/comet.json", R"({"id": "comet", "prefabFolder": "toucheffects"})");
  EXPECT_EQ(hits.Chosen()->TemplatePath(), "toucheffects/comet");
  hits.Use("../comet");
  EXPECT_FALSE(hits.Chosen());
}

TEST_F(LookDownloadsTest, ASingerFromTheServerIsKnownByOneNameAndFoundInItsBundleByAnother) {
  const LookKind& singers = LookKind::Of(Look::player);
  CustomObjectResource ann;
  ann.id = "1077";
  ann.assetId = "ann";
  ann.prefabFolder = "characters";
  ann.cloudAssetUrl = server.Url() + "/looks/ann";
  Offer("looks/ann", BundleFile::Pack("ann", {{"characters/ann.json", R"({"name": "Ann"})"}}));
  singers.Receive({ann});
  singers.Use("1077");
  Run(LookDownloads::PreloadAll());
  const Ref<Object> loaded = Ask(singers.Load());
  ASSERT_TRUE(loaded);
  EXPECT_EQ(loaded->name, "Ann");
}

TEST_F(LookDownloadsTest, ASongWaitsForNoServerAndTheNextOneHasTheLook) {
  OfferComet(comet);
  Run(LookDownloads::CheckAndDownloadResources());
  EXPECT_FALSE(IsThereForASong());
  for (int frames = 0; frames < 500 && !hits.Chosen()->IsDownloaded(); ++frames) Frame();
  EXPECT_TRUE(IsThereForASong());
}

TEST_F(LookDownloadsTest, WhatIsDamagedGivesWayAndIsFetchedAnew) {
  for (const std::string& damaged : {std::string("<html>"), BundleFile::Pack("comet", {})}) {
    OfferComet(damaged);
    Run(LookDownloads::CheckAndDownloadResources());
    Run(LookDownloads::PreloadAll());
    EXPECT_FALSE(IsThereForASong());
    Offer("looks/comet", comet);
    Run(LookDownloads::PreloadAll());
    EXPECT_TRUE(IsThereForASong());
    hits.Chosen()->LetGo();
    hits.Chosen()->DeleteDownloaded();
  }
}

TEST_F(LookDownloadsTest, AListIsRenewedThoughTheLastOneIsInUse) {
  OfferComet(comet);
  Run(LookDownloads::CheckAndDownloadResources());
  Offer("lists/hits",
        BundleFile::Pack("hits", {{"toucheffects/TouchEffectResourceCollection.json",
                                   R"({"collection": [{"id": "a"}, {"id": "b"}, {"id": "c"}]})"}}));
  CachedAssetStorage::SetCachedTime(DateTime::UtcNow() - std::chrono::hours(72),
                                    GameConfig.TOUCH_EFFECT_CLOUD_URL);
  Run(LookDownloads::CheckAndDownloadResources());
  EXPECT_EQ(hits.Looks()->collection.size(), 3);
}

TEST_F(LookDownloadsTest, WithoutAListFromTheServerTheOneOfTheGameStays) {
  for (std::string list : {"", "<html>"}) {
    if (!list.empty()) Offer("lists/hits", list);
    Run(LookDownloads::CheckAndDownloadResources());
    EXPECT_EQ(hits.Looks()->collection.size(), 1);
    EXPECT_FALSE(IsThereForASong());
  }
  OfferComet(comet);
  Run(LookDownloads::CheckAndDownloadResources());
  EXPECT_EQ(hits.Looks()->collection.size(), 2) << "the damaged one was thrown away";
}

// Whatever a look of ours uses, one from a server may use, too.
TEST_F(LookDownloadsTest, ALookFromAServerMayConsistOfAllThatOursDo) {
  Assets::Reset();
  Assets::AddRoot("assets");
  Assets::AddRoot("build/content");
  for (auto& kind : lookKinds) {
    if (!kind.address || kind.look == Look::partner) continue;
    const auto all = Assets::Load<BaseCustomObjectCollection>(kind.collection);
    const CustomObjectResource& look = all->collection.at(1);
    std::vector<OpenFile> files;
    std::vector<BundleFile::Entry> entries;
    for (auto& each : Assets::List(look.prefabFolder))
      if (each.starts_with(look.TemplatePath()))
        entries.push_back({each, files.emplace_back(Assets::Open(each)).bytes});
    const auto packed = std::make_shared<const BundleFile>(BundleFile::Pack("look", entries));
    AssetBundle& bundle = AssetBundle::Use(packed, home / "look", BundleLimits());
    log.lines.clear();
    EXPECT_NO_THROW(Templates::Load(bundle.PathOf(look.TemplatePath()))) << kind.selectId;
    EXPECT_THAT(log.lines, testing::IsEmpty()) << kind.selectId;
    bundle.Unload(true);
  }
}

}  // namespace
