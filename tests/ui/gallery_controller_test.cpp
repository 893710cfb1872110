#include "ui/widgets/gallery_controller.h"

#include "content/image_utils.h"
#include "engine/driver/file_dialog.h"
#include "ui/screen_test.h"

using namespace quorvel;

TEST_F(ScreenTest, AGalleryShowsWhatWasPickedInTurn) {
  ImageUtils::SaveTextureToInternalPath(home / "wide #1.png", Bitmap(8, 5));
  ImageUtils::SaveTextureToInternalPath(home / "high.png", Bitmap(3, 9));
  WriteFile(home / "torn.png", "no picture");
  GalleryController& gallery = Object::Make("Gallery").Add<GalleryController>();
  gallery.imgBase = gallery.Owner().Add<Image>();
  auto see = [&] {
    Play(0.1f);
    return gallery.imgBase->picture ? gallery.imgBase->picture->size.x : 0;
  };
  FileDialog::answer = FileDialog::Files{home / "wide #1.png", home / "torn.png", home / "high.png"};
  gallery.PickImages();
  EXPECT_EQ(see(), 5);
  gallery.Next();
  EXPECT_EQ(see(), 5) << "a torn one leaves the last one there";
  gallery.Next();
  EXPECT_EQ(see(), 3);
  gallery.Next();
  EXPECT_EQ(see(), 5);
  FileDialog::answer.emplace();
  gallery.PickImages();
  EXPECT_EQ(see(), 5) << "the player has cancelled";
}
