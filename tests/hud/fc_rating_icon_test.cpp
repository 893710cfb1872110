/*
 * Checks when the icon of a grade is visible and which picture it has. A template with two
 * pictures for the grade "A" is written below `home` and instantiated twice, first under an
 * inactive parent and then in the open. The controller is then led through no grade, a known one,
 * an unknown one and a second player, and its state and the log are compared after each step.
 */
#include "engine/media/pictures.h"
#include "engine/objects/template.h"
#include "hud/fc_rating_icon_controller.h"
#include "ui/screen_test.h"

using namespace quorvel;

TEST_F(ScreenTest, TheGradeShowsOnlyWhatIsDrawn) {
  for (auto name : {"old.png", "new.png"}) WriteFile(home / name, EncodePng(Bitmap(8, 8)));
  WriteFile(home / "grade.json", R"({
    "components": [{"type": "FCRatingIconController", "fcRatingIcon": "/Icon", "defaultRatingIcons": [
      {"ratingName": "A", "iconSprite": "@old"}, {"ratingName": "A", "iconSprite": "@new"}]}],
    "children": [{"name": "Icon", "components": [{"type": "RectTransform"}, {"type": "Image"}]}]})");
  Assets::AddRoot(home);
  Object& parent = Object::Make("figures are switched off");
  parent.SetActive(false);
  auto grade = Templates::Instantiate("grade", &parent).Get<FCRatingIconController>();
  // The grade comes while the parent is still off. The controller must know its pictures by then,
  // or it would log that there is none for "A".
  grade->UpdateFCRatingIcon("A");
  EXPECT_FALSE(log.Has("No icon available for accuracy rating: A"));
  parent.SetActive(true);
  grade = Templates::Instantiate("grade").Get<FCRatingIconController>();

  grade->UpdateVisibility(true, false);
  EXPECT_FALSE(grade->IsIconActive()) << "before the first grade";
  grade->UpdateFCRatingIcon("A");
  EXPECT_TRUE(grade->IsIconActive());
  EXPECT_EQ(grade->GetCurrentSprite(), Assets::Load<Picture>("new")) << "the later one counts";
  grade->UpdateFCRatingIcon("Z");
  EXPECT_FALSE(grade->IsIconActive());
  EXPECT_TRUE(log.Has("No icon available for accuracy rating: Z"));
  // An unknown grade hides the icon just until visibility is asked for again.
  grade->UpdateVisibility(true, false);
  EXPECT_TRUE(grade->IsIconActive());
  grade->UpdateVisibility(true, true);
  EXPECT_FALSE(grade->IsIconActive()) << "two players have no room for it";
}
