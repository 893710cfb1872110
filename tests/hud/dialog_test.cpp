/*
 * Checks how the lines of a dialogue are read from text and spoken letter by letter in a box. The
 * first test works on ReadDialogue alone; the others share a fixture that writes scripts and a
 * small box template below `home` and instantiates the box. A test loads a script, lets time pass
 * in frames, taps, and compares the visible part of the line with what should have been said by
 * then. Where another kind of box is needed, a test writes a template that extends the first and
 * replaces `box` before loading.
 */
#include "hud/dialog.h"

#include <gmock/gmock.h>

#include "core/new_player.h"
#include "core/values/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/objects/template.h"
#include "engine/sound/studio.h"
#include "engine/store/files.h"
#include "hud/recommend_adjust_latency_dialog.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

TEST(DialogueText, ReadsBothFormats) {
  struct Case {
    const char* text;
    std::vector<std::string> said;  // who, how and what
  };
  // In these cases an expression counts where the other line has one too: beside ":x" the word
  // "laugh" stays part of what Pip says, beside ":tock:sigh:Late." it becomes the expression.
  // Later colons belong to the words. The second JSON text lacks its closing brackets and still
  // gives its line.
  for (auto& [text, said] :
       {Case{":pip:Sing!\n\n:tock:It is 10 to 4.\r\n", {"pip||Sing!", "tock||It is 10 to 4."}},
        Case{":pip:laugh:Ten: nine: eight!\n:x\n", {"pip||laugh:Ten: nine: eight!"}},
        Case{":pip:laugh:Ten: nine!\n:tock:sigh:Late.", {"pip|laugh|Ten: nine!", "tock|sigh|Late."}},
        Case{R"({"dialogue": [{"portrait": "miri", "expression": "sigh", "text": "Hm: no."}]})",
             {"miri|sigh|Hm: no."}},
        Case{R"({"dialogue": [{"portrait": "miri", "text": "Hm."})", {"miri||Hm."}}, Case{"", {}}}) {
    std::vector<std::string> read;
    for (auto& line : ReadDialogue(text))
      read.push_back(line.portrait + "|" + line.expression + "|" + line.text);
    EXPECT_EQ(read, said) << text;
  }
}

class DialogTest : public NewPlayer {
 protected:
  DialogTest() {
    Assets::AddRoot("assets");  // its fonts
    Assets::AddRoot(home / "assets");
    Write("maps/quayDialogue.txt", ":pip:Ahoy!\n:skipper:No.");
    Write("maps/quayDialogue-de.txt", ":pip:Ahoi!");
    Write("maps/silentDialogue.txt", "\n");
    // The box starts inactive, so its state tells whether a dialog is open. Its speakers bear the
    // names the scripts use, apart from the capital letter.
    Write("box.json", R"({"active": false, "components": [{"type": "Dialog", "isUseCustomCharacter": true,
      "listCustomPlayer": ["/Pip", "/Skipper"], "dialogText": "/Words"}], "children": [
        {"name": "Pip"}, {"name": "Skipper"}, {"name": "Words", "components": [{"type": "Label"}]}]})");
    box = Templates::Instantiate("box");
  }
  ~DialogTest() override { Assets::Reset(); }

  void Write(const std::string& file, const std::string& text) {
    (void)WriteFile(home / "assets" / file, text);
  }
  // Ends what may still be running, so that a test can load several scripts in a row. The count is
  // cleared after End, because an earlier dialog that is ended here must not be counted for the
  // new one.
  void Load(const std::string& text) {
    box->Get<Dialog>()->End();
    ended = 0;
    box->Get<Dialog>()->Load(text, [this] { ++ended; });
  }
  void Tap() { box->Get<Dialog>()->OnSkip(); }
  void Frames(double seconds) {
    // Time is rounded to whole frames of a sixtieth: 0.12 seconds are 7.2 and so 7 frames.
    for (int i = 0; i < std::lround(seconds * 60); ++i)
      studio.Frame(1 / 60., [&] { studio.world.Frame(1 / 60.f); });
  }
  // The label holds the whole line while `shown` says how much of it is visible, so the text is
  // cut to that. A closed box reads as empty.
  std::string Read() const {
    auto words = box->Find("Words")->Get<Label>();
    return box->IsActive() ? words->text.substr(0, std::size_t(words->shown)) : "";
  }
  bool IsSeen(const char* speaker) const { return box->Find(speaker)->IsActive(); }

  Studio studio;
  Ref<Object> box;
  int ended = 0;
};

TEST_F(DialogTest, ATapShowsTheWholeLineAndTheNextOneGoesOn) {
  Load("maps/quayDialogue");
  Frames(0.12);
  EXPECT_EQ(Read(), "Ah");
  EXPECT_TRUE(IsSeen("Pip"));
  Tap();
  EXPECT_EQ(Read(), "Ahoy!");
  Tap();
  // Long enough for "No." to be said to its end. The next tap then closes the box instead of
  // completing the line.
  Frames(1);
  EXPECT_EQ(Read(), "No.");
  EXPECT_TRUE(IsSeen("Skipper") && !IsSeen("Pip"));
  EXPECT_EQ(ended, 0);
  Tap();
  EXPECT_FALSE(box->IsActive());
  EXPECT_EQ(ended, 1);
}

TEST_F(DialogTest, ATapIsNotDoubledWhereTheBoxGoesOnByItself) {
  Write("tip.json", R"({"extends": "box", "components": [{"type": "Dialog", "autoRun": true}]})");
  box = Templates::Instantiate("tip");
  Load("maps/quayDialogue");
  Frames(1);
  // The line has been said and the box is about to go on by itself. The tap goes on at once; if
  // the waiting step came as well, "No." would be gone half a second later.
  Tap();
  Frames(0.5);
  EXPECT_EQ(Read(), "No.");
  Frames(1);
  EXPECT_EQ(ended, 1);
}

TEST_F(DialogTest, SpeaksThePlayersLanguageOrEnglish) {
  struct Case {
    const char *language, *text, *said;
  };
  const auto& codes = GameConfig.LANGUAGES_CODE;
  // Without a script of its own a language gets the common one, here French. With no script at
  // all, the box apologises in the player's language. A script of blank lines opens nothing and
  // ends at once.
  for (auto& [language, text, said] :
       {Case{"de", "maps/quayDialogue", "Ahoi!"}, Case{"fr", "maps/quayDialogue", "Ahoy!"},
        Case{"de", "maps/nothing", "Entschuldige, mir fehlen die Worte."},
        Case{"en", "maps/silentDialogue", ""}}) {
    // The setting is a position in the list of codes, so the languages of the cases must be in it.
    SettingController::CurrentLanguage = int(std::ranges::find(codes, language) - codes.begin());
    Load(text);
    Frames(3);
    EXPECT_EQ(Read(), said) << language;
    EXPECT_EQ(ended, *said ? 0 : 1) << "nothing to say is said at once";
  }
}

TEST_F(DialogTest, AYesLeadsToTheSettingsAndOnToTheNextLine) {
  Write("hint.json", R"({"extends": "box", "components": [{"type": "RecommendAdjustLatencyDialog",
      "buttonYes": "/Yes", "buttonNo": "/No", "buttonContinue": "/On"}],
      "children": [{"name": "Yes"}, {"name": "No"}, {"name": "On", "active": false}]})");
  box = Templates::Instantiate("hint");
  Load("maps/quayDialogue");
  Frames(0.1);  // it is still being said
  box->Get<RecommendAdjustLatencyDialog>()->OnClickYes();
  Frames(1);
  Screens::Close();
  EXPECT_TRUE(Screens::IsAnyOpen()) << "below the screen that helps";
  Screens::Close();
  // The answer cut the first line short and led to the second, and the button to go on took the
  // place of the two answers.
  EXPECT_EQ(Read(), "No.");
  EXPECT_TRUE(IsSeen("On") && !IsSeen("Yes") && !IsSeen("No"));
}
