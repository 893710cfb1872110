#include "engine/objects/template.h"
#include "ui/popups/popup.h"
#include "ui/screen_test.h"
#include "ui/widgets/check_box_animation.h"
#include "ui/widgets/text_animation.h"

using namespace quorvel;

class Animations : public ScreenTest {};

TEST_F(Animations, PicturesFollowEachOther) {
  WriteFile(
      home / "flip.json",
      R"({"components": [{"type": "Sprite"}, {"type": "ImageAnimate", "timeChange": 0.1, "isLoop": false}]})");
  Assets::AddRoot(home);
  auto& flip = *Templates::Instantiate("flip").Get<ImageAnimate>();
  for (int i = 0; i < 3; ++i) flip.spriteList.push_back(std::make_shared<Picture>());
  auto shown = [&] {
    return std::ranges::find(flip.spriteList, flip.Owner().Get<Sprite>()->picture) - flip.spriteList.begin();
  };
  std::string seen;
  for (int i = 0; i < 6; ++i) {
    Play(0.1f);
    seen += std::to_string(shown());
  }
  EXPECT_EQ(seen, "001222") << "the first one stays twice as long";
  EXPECT_FALSE(flip.IsPlaying());
  flip.UpdateSprite(7);
  EXPECT_EQ(shown(), 1);
}

TEST_F(Animations, ALyricIsTypedAndGoes) {
  WriteFile(
      home / "lyric.json",
      R"({"active": false, "components": [{"type": "Label"}, {"type": "TextAnimation", "textUI": "/", "timeDisplayBeforeHide": 2}]})");
  Assets::AddRoot(home);
  auto& lyric = *Templates::Instantiate("lyric").Get<TextAnimation>();
  auto& label = *lyric.Owner().Get<Label>();
  lyric.Play("<color=#FF0000>twenty letters, they</color>");
  Play(0.5f);
  EXPECT_NEAR(label.shown, 10, 1);
  Play(0.6f);
  EXPECT_EQ(label.shown, 20);
  lyric.Play("the next one");  // the end of the first does not cut it short
  Play(2.4f);
  EXPECT_EQ(label.text, "the next one");
  Play(0.3f);
  EXPECT_EQ(label.text, "");
}

TEST_F(Animations, ABoxIsTickedAlsoWhileTheGameIsPaused) {
  Object& box = Templates::Instantiate("ui/check-box");
  auto& check = *box.Get<CheckBoxAnimation>();
  std::string told;
  check.onEnable.Add(check, [&] { told += "on "; });
  check.onDisable.Add(check, [&] { told += "off "; });
  check.Init(false);
  check.Toggle();
  EXPECT_TRUE(box.Find("On")->Get<ImageAnimate>()->IsPlaying());
  EXPECT_FALSE(box.Find("Off")->IsActive());
  Time().scale = 0;
  check.Toggle();
  EXPECT_FALSE(box.Find("Off")->Get<ImageAnimate>()->IsPlaying());
  EXPECT_TRUE(box.Find("Off")->IsActive());
  EXPECT_EQ(told, "off on off ");
  Time().scale = 1;
}

TEST_F(Animations, APanelComesAndGoesOrStaysWhereItIsPut) {
  WriteFile(home / "panel.json", R"({"children": [
      {"name": "Away", "position": [0, 900], "components": [{"type": "RectTransform"}]},
      {"name": "Here", "position": [0, 100], "components": [{"type": "RectTransform"}]},
      {"name": "Panel", "active": false, "components": [
        {"type": "RectTransform"}, {"type": "Popup", "hidePos": "/Away", "showPos": "/Here"}]}]})");
  Assets::AddRoot(home);
  Object& panel = *Templates::Instantiate("panel").Find("Panel");
  panel.SetActive(true);
  Frame();
  auto& popup = *panel.Get<Popup>();
  popup.showPopup();
  Play(0.3f);
  EXPECT_NEAR(panel.position.y, 100, 0.1);
  popup.hidePopup();
  popup.MoveGuiElement(30, 40);  // on its way
  Play(0.3f);
  EXPECT_EQ(panel.position, Vec3(30, 40, 0));
  popup.ReShow();
  Play(0.5f);
  EXPECT_TRUE(popup.isShow());
  EXPECT_NEAR(panel.position.y, 100, 0.1);
}
