// A player who makes a singer out of animated pictures, without reading a description.
#include "selection/looks/character_builder_view.h"

#include "content/gallery_utils.h"
#include "engine/driver/file_dialog.h"
#include "engine/media/pictures.h"
#include "engine/objects/scene.h"
#include "engine/web/web.h"
#include "engine/widgets/button.h"
#include "gif_of.h"
#include "ui/popups/common_popup.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

class OwnSingerScreen : public ScreenTest {
 protected:
  OwnSingerScreen() {
    Assets::AddRoot("build/content");
    Scenes::Load("ModeSelect5");
    Play(0.3f);
    WriteFile(home / "dance.gif", GifOf({red, blue}, 40, 40));
    WriteFile(home / "torn.gif", "no picture");
  }

  CharacterBuilderView& Open(const std::string& id = "") {
    Screens::Close();
    Play(0.5f);
    auto& screen = *Screens::Open<CharacterBuilderView>("own-singer", id);
    Play(0.5f);
    return screen;
  }
  static Object& Part(CharacterBuilderView& screen, const std::string& path) {
    const Ref<Object> found = screen.Owner().Find("Side/List/Rows/" + path);
    if (!found) throw std::runtime_error("there is no " + path);
    return *found;
  }
  void Type(CharacterBuilderView& screen, const std::string& path, const std::string& text) {
    InputField& input = *Part(screen, path).Get<InputField>();
    input.Set(text, false);
    input.onEnd();
    Play(0.1f);
  }
  void Pick(CharacterBuilderView& screen, const std::string& row, const std::string& file) {
    FileDialog::answer = FileDialog::Files{home / file};
    Part(screen, "Described/" + row + "/Row/Pick " + row).Get<Button>()->onTap();
    Play(0.2f);
  }
  static std::optional<CharacterGifData> Saved(const std::string& id) {
    return CharacterGifData::LoadById(id);
  }
};

}  // namespace

TEST_F(OwnSingerScreen, BeginsWithAWholeSingerWhichIsChangedTriedKeptAndUsed) {
  CharacterBuilderView& screen = Open();
  CharacterGif& singer = *screen.Owner().InChildren<CharacterGif>();
  ASSERT_TRUE(singer.HasArt());
  EXPECT_TRUE(singer.Faults().empty());
  EXPECT_TRUE(FindShown("0.Dances"));
  screen.OnLeftButtonClick();
  EXPECT_TRUE(FindShown("8.Misses right"));

  Pick(screen, "Sing0", "dance.gif");
  EXPECT_TRUE(FindShown("1.Sings left")) << "it is seen at once";
  EXPECT_EQ(singer.player->Owner().Get<Sprite>()->picture->size.x, 40);
  Type(screen, "Described/Sing0/Numbers/Scale/Number", "2.5");
  Type(screen, "Described/Sing0/Numbers/Speed/Number", "fast");
  Type(screen, "Name/Row/Address", "Ann");
  screen.UseThisCharacter();
  EXPECT_TRUE(FindShown("On stage now: Ann (You)"));
  std::filesystem::remove(home / "dance.gif");

  const auto ann = Saved("Ann");
  ASSERT_TRUE(ann);
  EXPECT_EQ(ann->animations[1].url, GalleryUtils::AddressOf(home / "dance.gif"));
  EXPECT_EQ(ann->animations[1].scale, 2.5f);
  EXPECT_EQ(ann->animations[1].speed, 1);
  EXPECT_EQ(LookKind::Of(Look::player).InUse(), "Ann");
  EXPECT_TRUE(LookKind::Of(Look::opponent).IsUnlocked("Ann"));

  CharacterBuilderView& again = Open();
  EXPECT_EQ(again.Owner().InChildren<CharacterGif>()->characterData.id, "Ann") << "the one in use";
  EXPECT_TRUE(again.Owner().InChildren<CharacterGif>()->Faults().empty()) << "the game has a copy";
  Screens::Close();
  Screens::Open("look", "Character Ann");
  Play(0.8f);
  EXPECT_TRUE(FindShown("In use"));
}

TEST_F(OwnSingerScreen, GivesAnotherBodyFeetAndAFaceOfItsOwn) {
  CharacterBuilderView& screen = Open();
  Pick(screen, "Idle", "dance.gif");
  const CharacterGif& singer = *screen.Owner().InChildren<CharacterGif>();
  EXPECT_NEAR(singer.footTranform->position.y, -0.2f, 1e-4) << "the lower edge of 40 pixels";
  EXPECT_EQ(singer.icon->size.x, 40);
  const_cast<CharacterGif&>(singer).Sing(2);
  EXPECT_EQ(singer.player->Owner().Get<Sprite>()->picture->size.x, 40) << "its one picture serves all poses";

  WriteFile(home / "poster.gif", GifOf({red, blue}, 40, 800));
  Pick(screen, "Idle", "poster.gif");
  EXPECT_EQ(singer.characterData.animations[0].scale, 0.5f) << "no taller than other singers";
}

TEST_F(OwnSingerScreen, TellsWhatIsWrongWithAPicture) {
  CharacterBuilderView& screen = Open();
  Pick(screen, "Sing0", "torn.gif");
  EXPECT_TRUE(FindShown("This picture is damaged, or is not a type we can read."));
  EXPECT_TRUE(screen.Owner().InChildren<CharacterGif>()->Faults().empty()) << "the former one stays";
  WriteFile(home / "still.png", EncodePng(Bitmap(9, 9)));
  Pick(screen, "Sing0", "still.png");
  EXPECT_TRUE(FindShown("This picture doesn't move. A GIF, please!"));
  WriteFile(home / "photo.png", EncodePng(Bitmap(1025, 1)));
  FileDialog::answer = FileDialog::Files{home / "photo.png"};
  Part(screen, "Described/Health Icon/Row/Pick").Get<Button>()->onTap();
  Play(0.2f);
  EXPECT_TRUE(FindShown("This picture is too large: the limit is 1024 x 1024 pixels and 8 MB."));
  Type(screen, "Described/Sing0/Row/Address", "file:///etc/passwd");
  const Object& fault = Part(screen, "Described/Sing0/Fault");
  EXPECT_TRUE(fault.IsActive());
  EXPECT_EQ(fault.Get<Label>()->text, "Choose this picture again: it is no longer on this device.");
}

TEST_F(OwnSingerScreen, ShowsWhatIsPickedWhileAServerKeepsItWaiting) {
  WebClient web;  // whose answers never come, since nobody asks it for them
  CharacterBuilderView& screen = Open();
  Type(screen, "Described/Idle/Row/Address", "http://127.0.0.1:9/slow.gif");
  Pick(screen, "Sing0", "dance.gif");
  EXPECT_TRUE(FindShown("1.Sings left"));
  EXPECT_EQ(screen.Owner().InChildren<CharacterGif>()->player->Owner().Get<Sprite>()->picture->size.x, 40);
}

TEST_F(OwnSingerScreen, GivesAPictureToTheSingerForWhomItWasAsked) {
  CharacterBuilderView& screen = Open();
  for (const char* name : {"Ann", "Ben"}) {
    Type(screen, "Name/Row/Address", name);
    screen.OnSaveButtonClick();
  }
  const std::string sample = Saved("Ann")->animations[1].url;
  FileDialog::answer = FileDialog::Files{home / "dance.gif"};
  Part(screen, "Described/Sing0/Row/Pick Sing0").Get<Button>()->onTap();  // the screen still shows Ben
  Part(screen, "Name/Row/Address").Get<InputField>()->Set("Ann", false);
  screen.OnLoadButtonClick();
  Play(0.2f);
  const CharacterGifData& shown = screen.Owner().InChildren<CharacterGif>()->characterData;
  EXPECT_EQ(shown.id, "Ann");
  EXPECT_EQ(shown.animations[1].url, sample);
  EXPECT_EQ(Saved("Ben")->animations[1].url, GalleryUtils::AddressOf(home / "dance.gif"));
}

TEST_F(OwnSingerScreen, KeepsNoNameThatIsTakenByTheGameOrCannotBeAFile) {
  CharacterBuilderView& screen = Open();
  for (auto name : {"volta", "Miri/../x", "a,b", "default-gf"}) {
    Type(screen, "Name/Row/Address", name);
    screen.OnSaveButtonClick();
    EXPECT_FALSE(Saved(name)) << name;
  }
  EXPECT_TRUE(CustomCharacterList::LoadCharacterList().empty());
}

TEST_F(OwnSingerScreen, LosesNothingThatAPlayerHasMade) {
  CharacterBuilderView& screen = Open();
  Type(screen, "Name/Row/Address", "Ben");
  Pick(screen, "Sing0", "dance.gif");
  screen.OnBack();
  CommonPopup::ins().OnClickButton2();
  EXPECT_FALSE(screen.IsOpen());
  const auto ben = Saved("Ben");
  ASSERT_TRUE(ben) << "the name that was typed before the picture came";

  CharacterBuilderView& other = Open();
  Type(other, "Name/Row/Address", "Ben");
  other.OnSaveButtonClick();
  EXPECT_EQ(Saved("Ben")->ToJson(), ben->ToJson()) << "it is another singer's name";
  Pick(other, "Sing1", "dance.gif");
  Type(other, "Name/Row/Address", "Cleo");
  other.OnRemoveButtonClick();
  other.OnBack();
  EXPECT_TRUE(other.IsOpen()) << "what was never saved cannot be removed, and is not forgotten either";
  CommonPopup::ins().Hide();
  Type(other, "Name/Row/Address", "Ben");
  other.OnLoadButtonClick();
  CommonPopup::ins().OnClickButton1();
  EXPECT_EQ(other.Owner().InChildren<CharacterGif>()->characterData.ToJson(), ben->ToJson());
  other.OnBack();
  EXPECT_FALSE(other.IsOpen()) << "nothing to ask";
}

TEST_F(OwnSingerScreen, TakesADescriptionFromElsewhere) {
  CharacterBuilderView& screen = Open();
  const auto before = screen.Owner().InChildren<CharacterGif>()->characterData.ToJson();
  Part(screen, "Text/Row/Address").Get<InputField>()->Set("{\"id\": ", false);
  screen.OnUpdateButtonClick();
  screen.OnSaveButtonClick();
  EXPECT_EQ(screen.Owner().InChildren<CharacterGif>()->characterData.ToJson(), before);
  EXPECT_TRUE(CustomCharacterList::LoadCharacterList().empty());

  screen.OnLeftButtonClick();  // the last of nine
  Part(screen, "Text/Row/Address")
      .Get<InputField>()
      ->Set(R"({"id": "Cleo", "animations": [{"name": "Idle", "url": "characters/wicklet/Sing2.gif"}]})",
            false);
  screen.OnUpdateButtonClick();
  Play(0.2f);
  EXPECT_TRUE(FindShown("0.Dances"));
  screen.OnSaveButtonClick();
  EXPECT_TRUE(Saved("Cleo")->footPosition.empty());
  screen.UseThisCharacter();
  EXPECT_FALSE(LookKind::Of(Look::player).IsCustomInUse()) << "who does not sing can only be a companion";
  screen.OnSwitchCharacterType();
  screen.UseThisCharacter();
  EXPECT_EQ(LookKind::Of(Look::partner).InUse(), "Cleo");
  screen.OnRemoveButtonClick();
  EXPECT_FALSE(LookKind::Of(Look::partner).IsCustomInUse());
  screen.OnLoadButtonClick();
  EXPECT_EQ(screen.Owner().InChildren<CharacterGif>()->characterData.id, "Cleo") << "its file stays";
}
