#include "engine/driver/script.h"
#include "engine/objects/scene.h"
#include "played_song.h"
#include "ui/ui_commands.h"

using namespace quorvel;

namespace {

// The whole program, with three songs and a stage on which nobody sings.
class Playthrough : public PlayedSong {
 protected:
  void SetUp() override {
    WriteFile(home / "scenes/Game.json",
              R"({"components": [{"type": "Canvas"}, {"type": "Label", "text": "On stage"}]})");
    WriteFile(home / "SongData.json", R"({"listSong": [
      {"id": "salt-and-sparks", "songName": "Salt and Sparks", "singer": "Lantern Quay", "weekId": "lantern-quay", "unlock": true},
      {"id": "rope-and-reel", "songName": "Rope and Reel", "singer": "Lantern Quay", "weekId": "lantern-quay", "unlock": true},
      {"id": "half-past-dusk", "songName": "Half Past Dusk", "singer": "Clock Hill", "weekId": "clock-hill", "unlock": true}]})");
    engine.emplace(Options{.headless = true,
                           .data = home / "player",
                           .seed = 1,
                           .content = {home / "", "assets", "build/content"}});
    AddUiCommands();
    PlayerData::IsAppJustStarted = true;
  }
};

}  // namespace

TEST_F(Playthrough, EveryButtonOfTheMenusLeadsWhereItSays) {
  Scenes::Load("Home");
  EXPECT_TRUE(Script::Play("tests/playthrough/menus.walk"));
}

TEST_F(Playthrough, WeeksAreFoundByFingersKeysAndPads) {
  EXPECT_TRUE(Script::Play("tests/playthrough/weeks.walk"));
}
