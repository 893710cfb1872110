#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "engine/media/pictures.h"
#include "engine/objects/template.h"
#include "online/features/player_statistics_canvas_manager.h"
#include "online/features/player_ui.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

class PlayerViews : public ScreenTest {
 protected:
  PlayerViews() {
    for (auto name : {"ann", "bee", "usual", "golden"})
      WriteFile(home / "pictures" / (std::string(name) + ".png"), EncodePng(Bitmap(8, 8)));
    WriteFile(home / "framesdata/ListFrameDataMaster.json",
              R"({"listFrameDataMaster": [{"id": "default", "sprite": "@pictures/usual"},
                                          {"id": "gold", "sprite": "@pictures/golden"}]})");
    Assets::Reset();
    Assets::AddRoot(home);
    Assets::AddRoot("assets");
    auto catalogue = std::make_shared<SongData>();
    Song& song = catalogue->listSong.emplace_back();
    song.myCharacterIcon.name = "pictures/ann";
    song.opCharacterIcon.name = "pictures/bee";
    world.Kept().Add<LevelController>().PrepareListSong(catalogue);
  }
  static std::string PictureOf(const std::string& name) {
    auto shown = FindShown(name);
    if (!shown) return "";
    for (std::string each : {"ann", "bee", "usual", "golden"})
      if (shown->object->Get<Image>()->picture == Assets::Load<Picture>("pictures/" + each)) return each;
    return "another";
  }
};

}  // namespace

TEST_F(PlayerViews, ABadgeFindsAFaceForEveryNumber) {
  Object& canvas = Templates::Instantiate("ui/screen");
  auto badge = Templates::Instantiate("ui/player-badge", &canvas).Get<PlayerUI>();
  Jov::Online::Player lou;
  lou.name = "<size=900>Lou";
  lou.level = 4;
  lou.playerTrophy.totalTrophy = 120;
  for (auto [number, face] : {std::pair{0, "ann"}, {3, "bee"}, {-5, "ann"}}) {
    lou.avatarId = number;
    badge->UpdateUI(lou);
    Play(0.1f);  // it loads beside the game
    EXPECT_EQ(PictureOf("Avatar"), face) << number;
  }
  EXPECT_TRUE(IsTextShown("<size=900>Lou")) << "what others write stays plain";
  EXPECT_TRUE(IsTextShown("Lv. 4"));
  EXPECT_TRUE(IsTextShown("120"));
  badge->UpdateUI(lou, 0);
  EXPECT_TRUE(IsTextShown("0"));

  badge->NextAvatar();
  EXPECT_TRUE(badge->IsMaxAvatar());
  badge->NextAvatar();
  EXPECT_TRUE(badge->IsMinAvatar()) << "they go round";
  badge->PreviousAvatar();
  EXPECT_EQ(badge->CurrentAvatarId(), 1);
}

TEST_F(PlayerViews, APageOpensWithOrWithoutAPicture) {
  PlayerStatisticsCanvasManager::Open("1", "Lou", "gold", "pictures/bee");
  Play(0.1f);
  EXPECT_TRUE(IsTextShown("Lou"));
  EXPECT_EQ(PictureOf("Picture"), "bee");
  PlayerStatisticsCanvasManager::Open("2", "Max", "gold", "custom-2");  // which cannot be fetched
  Play(0.1f);
  EXPECT_TRUE(IsTextShown("Max"));
  EXPECT_EQ(PictureOf("Picture"), "ann") << "the first face, and nobody else's";
}
