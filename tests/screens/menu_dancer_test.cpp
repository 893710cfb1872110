/*
 * Checks that a dancer in the menu plays its special clip when its drawing is first met and the
 * idle clip after that. What has been greeted is remembered by drawing and not by object, as
 * FirstStep makes a new guest at each call.
 */
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "scratch_folder.h"
#include "screens/menu_music.h"

using namespace quorvel;

namespace {

RigPtr RigNamed(const std::string& drawing) {
  auto rig = std::make_shared<Rig>();
  rig->drawing = drawing;
  rig->poses.resize(1);
  for (const char* name : {"Idle", "cheer"}) {
    Rig::Clip& clip = rig->clips.emplace_back();
    clip.name = name;
    clip.length = 1;
    // The clip points back to its rig without owning it, so the figure has to keep the shared
    // pointer.
    clip.rig = rig.get();
    clip.keys = {{0, 0, Ease::linear}};
  }
  return rig;
}

// What somebody of this drawing does first when a menu opens.
std::string FirstStep(const std::string& drawing) {
  Object& guest = Templates::Instantiate("guest");
  const Ref<Figure> figure = guest.Get<Figure>();
  // The template names no rig, so one must be set before the first Tick chooses a clip.
  figure->rig = RigNamed(drawing);
  guest.Get<MenuDancer>()->Tick(120);
  return figure->Playing()->name;
}

}  // namespace

TEST(MenuDancer, GreetsOnceInAVisit) {
  World world;
  const ScratchFolder home;
  WriteFile(home / "guest.json",
            R"({"components": [{"type": "Figure"}, {"type": "MenuDancer", "special": "cheer"}]})");
  Assets::AddRoot(home);
  EXPECT_EQ(FirstStep("volta"), "cheer");
  EXPECT_EQ(FirstStep("volta"), "Idle") << "the menu was opened again";
  EXPECT_EQ(FirstStep("tock"), "cheer");
  // The asset root is dropped while its folder still exists.
  Assets::Reset();
}
