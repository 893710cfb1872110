#include "content/asset_bundle_center.h"

#include "downloads.h"
#include "engine/objects/template.h"
#include "stage/map_data.h"

using namespace quorvel;

namespace {

class AssetBundleCenterTest : public Downloads {
 protected:
  std::filesystem::path Write(const std::string& file, const std::string& lamp) {
    EXPECT_TRUE(
        WriteFile(home / file, BundleFile::Pack("tilt", {{"lamp.json", R"({"name": ")" + lamp + "\"}"}})));
    return home / file;
  }
  void Open(const std::string& scene) {
    EXPECT_TRUE(WriteFile(home / "game/scenes" / (scene + ".json"), "{}"));
    Scenes::Load(scene);
    world.Frame(0.02f);
  }

  AssetBundleCenter& center = AssetBundleCenter::Instance();
};

}  // namespace

TEST_F(AssetBundleCenterTest, LoadsEachFileOnce) {
  const auto path = Write("a", "Wick");
  const Ref<AssetBundle> first = Ask(center.LoadLocalAssetBundleAsync(path, true, ""));
  ASSERT_TRUE(first);
  EXPECT_EQ(Ask(center.LoadLocalAssetBundleAsync(path, true, "")), first);
  EXPECT_EQ(center.LoadLocalAssetBundle(path, true), first);

  DebugLog::isOn = true;
  center.LogLoadedAssetBundles();
  DebugLog::isOn = false;
  EXPECT_TRUE(log.Has(path.string() + " (Scene: "));
  EXPECT_TRUE(center.UnloadAssetBundle(path, true));
  EXPECT_FALSE(center.IsAssetBundleLoaded(path));
  EXPECT_FALSE(center.UnloadAssetBundle(path, true));
}

TEST_F(AssetBundleCenterTest, OfTwoCopiesOnlyTheLastStays) {
  const auto path = Write("a", "Wick"), copy = Write("copy", "Wick"), other = Write("other", "Hush");
  Ref<AssetBundle> first = center.LoadLocalAssetBundle(path, true);
  Ref<Object> taken = Templates::Load(first->PathOf("lamp"));
  center.LoadLocalAssetBundle(other, true);
  EXPECT_EQ(center.FindBundleWithSameContent(copy), path);
  EXPECT_TRUE(center.LoadLocalAssetBundle(copy, true));
  EXPECT_FALSE(first);
  EXPECT_FALSE(taken);
  EXPECT_THAT(center.GetLoadedAssetBundlePaths(), testing::ElementsAre(other, copy));
  EXPECT_EQ(center.UnloadBundlesWithSameContent(path, true), 1);
}

TEST_F(AssetBundleCenterTest, TellsWhyAFileIsNoGood) {
  const auto path = Write("a", "Wick");
  std::filesystem::resize_file(path, 40);
  EXPECT_FALSE(center.LoadLocalAssetBundle(path, true));
  EXPECT_TRUE(log.Has("a: the song bundle is cut off"));
  EXPECT_FALSE(center.LoadLocalAssetBundle(home / "none", true));
  EXPECT_TRUE(log.Has("none: there is no such file"));
}

TEST_F(AssetBundleCenterTest, ABundleGoesWithTheSceneThatWasOpenedWithIt) {
  Open("Shop");
  Ref<AssetBundle> kept = center.LoadLocalAssetBundle(Write("kept", "Wick"), true);
  Ref<AssetBundle> released = center.LoadLocalAssetBundle(Write("released", "Hush"), false);
  Open("Home");
  EXPECT_TRUE(released);
  Open("Shop");
  EXPECT_TRUE(released);
  Open("Home");
  EXPECT_FALSE(released);
  EXPECT_TRUE(kept);
}

TEST_F(AssetBundleCenterTest, AStageBringsItsOwnCountdownAndHealthBar) {
  const std::string
      stage = R"({"components": [{"type": "MapData", "introAsset": "@count", "healthBarCustom": "@bar"}]})",
      count = R"({"components": [{"type": "IntroData"}]})",
      bar = R"({"components": [{"type": "Slider"}, {"type": "HealthBar", "iconSlider": "/"}]})";
  ASSERT_TRUE(
      WriteFile(home / "a",
                BundleFile::Pack("tilt", {{"stage.json", stage}, {"count.json", count}, {"bar.json", bar}})));
  Ref<AssetBundle> bundle = center.LoadLocalAssetBundle(home / "a", true);
  ASSERT_TRUE(bundle);
  auto map = Templates::Load(bundle->PathOf("stage")).Get<MapData>();
  EXPECT_TRUE(map->introAsset);
  EXPECT_TRUE(map->healthBarCustom);
}
