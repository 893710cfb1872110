/*
 * Asks for files through dialogs whose desktop programs are small shell scripts in a scratch
 * folder, or which a script of the engine answers beforehand. Pick runs the question as a routine
 * on a canvas and lets frames pass until it has ended, then hands back what was picked.
 */
#include "engine/driver/file_dialog.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>

#include "engine/draw/window.h"
#include "engine/driver/engine.h"
#include "engine/driver/script.h"
#include "engine/store/files.h"
#include "engine/widgets/canvas.h"
#include "scratch_folder.h"

using namespace engine;

namespace {

// The answer is written through the reference after the wait, so its target must outlive the
// routine. Pick sees to that by staying until the routine is over.
Routine Ask(FileDialog dialog, std::reference_wrapper<FileDialog::Files> into) {
  into.get() = co_await dialog.Ask();
}

class Dialogs : public testing::Test {
 protected:
  Dialogs() {
    // With the scratch folder as the whole PATH, dialog programs installed on the machine can't be
    // found.
    setenv("PATH", (desktop / "").c_str(), 1);
    Window::isWanted = true;
  }
  ~Dialogs() override {
    setenv("PATH", path.c_str(), 1);
    Window::isWanted = false;
  }
  void HaveDesktop(const std::string& program, const std::string& script) {
    WriteFile(desktop / program, "#!/bin/sh\n" + script);
    std::filesystem::permissions(desktop / program, std::filesystem::perms::owner_all);
  }
  FileDialog::Files Pick(FileDialog dialog) {
    FileDialog::Files picked;
    const RoutineHandle asking = Object::Make("player").Add<Canvas>().Run(Ask(std::move(dialog), picked));
    while (asking) engine.NextFrame();
    return picked;
  }

  // Members are set up before the constructor's body runs, so this still gets the old PATH, which
  // the destructor puts back.
  const std::string path = std::getenv("PATH");
  ScratchFolder desktop, data;
  Engine engine{{.headless = true, .data = data, .seed = 1}};
};

}  // namespace

TEST_F(Dialogs, AreThoseOfTheDesktop) {
  EXPECT_FALSE(FileDialog::IsAvailable());
  EXPECT_EQ(Pick({"Pictures", "image/gif"}), FileDialog::Files());
  // The program answers with its own second and fifth arguments, so the picked path shows which
  // title and which patterns it was given.
  HaveDesktop("kdialog", "echo \"/$2/$5\"");
  EXPECT_TRUE(FileDialog::IsAvailable());
  EXPECT_EQ(Pick({"Pictures", "image/gif"}), FileDialog::Files{"/Pictures/*.gif *.GIF"});
  EXPECT_THAT(Pick({"Songs", "audio/*"}).front().string(), testing::HasSubstr(" *.MP3 "));
  // Both programs are there now, and the answer has to come from this one. It prints a path on
  // each line, so the blank in "/a b.gif" divides nothing.
  HaveDesktop("zenity", "echo '/a b.gif'\necho /c.gif");
  EXPECT_EQ(Pick({"Pictures", "image/gif", true}), (FileDialog::Files{"/a b.gif", "/c.gif"}));
  HaveDesktop("zenity", "exit 1");
  EXPECT_EQ(Pick({"Pictures", "image/gif"}), FileDialog::Files()) << "the player has cancelled";
}

TEST_F(Dialogs, AreAnsweredByScripts) {
  Window::isWanted = false;
  // The answer is laid down before the question is put, and the quotes keep the blank in the
  // second path.
  EXPECT_TRUE(Script::Play("walk", "pick /a.gif \"/b c.gif\""));
  EXPECT_EQ(Pick({"Pictures", "image/gif", true}), (FileDialog::Files{"/a.gif", "/b c.gif"}));
  EXPECT_FALSE(FileDialog::IsAvailable()) << "it was the answer to one question";
}
