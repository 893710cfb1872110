#include "catalogue/asset_packs.h"

#include <thread>

#include "core/new_player.h"
#include "engine/media/pictures.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"

using namespace quorvel;

using AssetPacks = NewPlayer;
TEST_F(AssetPacks, AnEntryFollowsItsPack) {
  World world;
  Templates::readText = [](const std::string&) {
    return R"({"components": [{"type": "AssetPackInfoController", "assetPackNameLabel": "/Name",
        "assetPackStatusLabel": "/Status", "assetPackDownloadLabel": "/Size", "assetPackDownloadButton": "/Get",
        "assetPackProgressBar": "/Bar"}],
      "children": [{"name": "Name", "components": [{"type": "Label"}]},
        {"name": "Status", "components": [{"type": "Label"}]}, {"name": "Size", "components": [{"type": "Label"}]},
        {"name": "Get", "components": [{"type": "Button"}]},
        {"name": "Bar", "components": [{"type": "ProgressBar", "slider": "/Bar", "percentLabel": "/Bar"},
                                       {"type": "Slider"}, {"type": "Label"}]}]})";
  };
  Object& entry = Templates::Instantiate("entry");
  auto controller = entry.Get<AssetPackInfoController>();
  auto text = [&](const char* part) { return entry.Find(part)->Get<Label>()->text; };

  controller->SetAssetPack("week-5", true);
  EXPECT_EQ(text("Status"), "Pending");
  controller->gameAssetPack->AssetPackSize = 3 << 19;
  controller->gameAssetPack->IsAssetPackSizeValid = true;
  controller->PermissionResult(false);
  EXPECT_EQ(text("Size"), "Download 1.5 MB");
  EXPECT_EQ(controller->status, AssetPackStatus::PACKSTATUS_NEEDS_PERMISSION);
  controller->PermissionResult(true);
  EXPECT_EQ(text("Bar"), "0.0% - 1MB");
  world.Frame(0.1f);
  EXPECT_EQ(text("Status"), "Ready");
  EXPECT_FALSE(entry.Find("Get")->IsActive());
  EXPECT_FALSE(entry.Find("Bar")->IsActive());
}

TEST_F(AssetPacks, BringTheirPicturesToAll) {
  World world;
  Templates::readText = [](const std::string&) {
    return R"({"components": [{"type": "AssetPackInfoController", "assetPackStatusLabel": "/Status",
        "assetPackDownloadButton": "/Get", "assetPackProgressBar": "/Get"}],
      "children": [{"name": "Status", "components": [{"type": "Label"}]},
        {"name": "Get", "components": [{"type": "Button"}, {"type": "ProgressBar"}]}]})";
  };
  auto& pictures = Object::Make("GameAssetManager").Add<GameAssetManager>();
  auto controller = Templates::Instantiate("entry").Get<AssetPackInfoController>();
  WriteFile(home / "pack", BundleFile::Pack("pack", {{"faces/pip.png", EncodePng(Bitmap(3, 3))}}));
  AssetBundle& pack = AssetBundle::Use(BundleFile::Open(home / "pack"), home / "pack", TemplateLimits());
  controller->Run(controller->LoadSprites(pack));
  for (int frames = 0; frames < 500 && controller->status != AssetPackStatus::PACKSTATUS_READY; ++frames) {
    world.Frame(0.02f);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  ASSERT_TRUE(pictures.GetSpriteAsset("faces/pip"));
  EXPECT_EQ(pictures.GetSpriteAsset("faces/pip")->texture->Width(), 3);
}
