#include "catalogue/asset_packs.h"

#include "core/new_player.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"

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
