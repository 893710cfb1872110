/*
 * Checks how screens opened by name lie over a scene, hide what is beneath them and lead back, and
 * how a button depends on the file of its screen. The tests write small JSON templates into the
 * home folder, open them through Screens or a tap, and ask which texts show. Time passes only by
 * Frame and Play, so each check sees the state after the frames run before it.
 */
#include "ui/scenes/screens.h"

#include "engine/draw/label.h"
#include "engine/objects/scene.h"
#include "engine/objects/template.h"
#include "engine/widgets/back_key.h"
#include "screen_test.h"

using namespace quorvel;

namespace {

// Shows what it is about.
struct Notebook : Page {
  void Show(const std::string& about) override { Owner().Get<Label>()->SetText(about); }
  FIELDS(Notebook, Page)
};
REGISTER(Notebook)

class ScreensTest : public ScreenTest {
 protected:
  ScreensTest() {
    // A second root beside the game's assets: the templates written here can extend the game's
    // own, such as ui/popup.
    Assets::AddRoot(home);
    Write("screens/notes.json", R"({"components": [{"type": "Notebook"}, {"type": "Label"},
      {"type": "BackKey", "onBack": [{"on": "/", "do": "Page.Close"}]}]})");
    // With isWhole false the page hides nothing beneath it, so Anna stays readable under Psst. The
    // notes page leaves it out and hides the start text.
    Write("screens/hint.json", R"({"extends": "ui/popup", "components": [{"type": "Page", "isWhole": false}],
      "children": [{"name": "Panel", "children": [
        {"extends": "ui/text", "name": "Words", "components": [{"type": "Label", "text": "Psst"}]}]}]})");
  }
  void Write(const std::string& file, const std::string& text) { ASSERT_TRUE(WriteFile(home / file, text)); }
  void Back() {
    BackKey::Press();
    Frame();
  }
};

TEST_F(ScreensTest, LieOverEachOtherAndLeadBack) {
  Templates::Instantiate("ui/start-text");
  const auto ann = Screens::Open<Notebook>("notes", "Ann");
  EXPECT_EQ(Screens::Open<Notebook>("notes", "Anna"), ann);  // asked twice
  Screens::Open("hint");
  Play(0.3f);
  EXPECT_TRUE(IsTextShown("Anna") && IsTextShown("Psst"));
  EXPECT_FALSE(IsTextShown("Tap to start"));
  // The hint now lies between, so this is a second notes page and not a new text for the first:
  // Anna is back once Ben is closed.
  Screens::Open("notes", "Ben");
  Frame();
  EXPECT_FALSE(IsTextShown("Anna") || IsTextShown("Psst"));
  EXPECT_TRUE(IsTextShown("Ben"));
  Back();
  EXPECT_TRUE(IsTextShown("Anna") && IsTextShown("Psst"));
  Back();
  EXPECT_TRUE(Screens::IsCovered());
  Screens::Open("hint");  // while the one before still fades
  Play(0.3f);
  EXPECT_TRUE(IsTextShown("Psst"));
  Screens::Open("notes", "Cleo");
  Frame();
  EXPECT_FALSE(IsTextShown("Psst"));
  // One press for each open page: Cleo, the hint, Anna. The last one also empties the reference
  // held in ann.
  Back();
  Back();
  Back();
  EXPECT_FALSE(Screens::IsAnyOpen() || Screens::IsCovered());
  EXPECT_FALSE(ann);
  EXPECT_TRUE(IsTextShown("Tap to start"));
}

TEST_F(ScreensTest, AButtonShowsWhileItsScreenExists) {
  auto openScene = [&] {
    Scenes::Load("Menu");
    Play(0.1f);
  };
  Write("scenes/Menu.json", R"({"children": [{"extends": "ui/screen", "name": "Screen", "children": [
    {"extends": "ui/button", "name": "Attic", "components": [{"type": "Opens", "screen": "attic", "about": "gems"}]}]}]})");
  openScene();
  EXPECT_FALSE(FindShown("Attic"));
  EXPECT_FALSE(Screens::Open("attic"));
  EXPECT_TRUE(log.Has("There is no screen \"attic\""));
  EXPECT_FALSE(Screens::Open("nots"));
  EXPECT_TRUE(log.Has("did you mean notes?"));

  // The button is looked for again after the scene is loaded anew, now that the file exists. Its
  // "about" travels through Notebook's Show into the label.
  Write("screens/attic.json", R"({"components": [{"type": "Notebook"}, {"type": "Label"}]})");
  openScene();
  Tap("Attic");
  EXPECT_TRUE(IsTextShown("gems"));
}

}  // namespace
