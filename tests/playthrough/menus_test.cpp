#include <gtest/gtest.h>

#include "core/player_data.h"
#include "engine/driver/engine.h"
#include "engine/driver/script.h"
#include "engine/objects/scene.h"
#include "engine/store/files.h"
#include "scratch_folder.h"
#include "ui/ui_commands.h"

using namespace engine;

// The whole program, with three songs and a stage on which nobody sings.
TEST(Playthrough, EveryButtonOfTheMenusLeadsWhereItSays) {
  ScratchFolder home;
  WriteFile(home / "scenes/Game.json",
            R"({"components": [{"type": "Canvas"}, {"type": "Label", "text": "On stage"}]})");
  WriteFile(home / "SongData.json", R"({"listSong": [
    {"id": "salt-and-sparks", "songName": "Salt and Sparks", "singer": "Lantern Quay", "weekId": "lantern-quay", "unlock": true},
    {"id": "rope-and-reel", "songName": "Rope and Reel", "singer": "Lantern Quay", "weekId": "lantern-quay", "unlock": true},
    {"id": "half-past-dusk", "songName": "Half Past Dusk", "singer": "Clock Hill", "weekId": "clock-hill", "unlock": true}]})");
  Engine engine({.headless = true,
                 .data = home / "player",
                 .seed = 1,
                 .content = {home / "", "assets", "build/content"}});
  quorvel::AddUiCommands();
  quorvel::PlayerData::IsAppJustStarted = true;
  Scenes::Load("Home");
  EXPECT_TRUE(Script::Play("tests/playthrough/menus.walk"));
}
