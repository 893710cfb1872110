#include "play/player_commands.h"

#include <gtest/gtest.h>

#include "catalogue/level_controller.h"
#include "core/new_player.h"
#include "core/values/player_data.h"
#include "engine/assets/assets.h"
#include "engine/driver/console.h"
#include "engine/objects/world.h"
#include "engine/sound/mixer.h"
#include "engine/store/files.h"

using namespace quorvel;

namespace {
class PlayerCommands : public NewPlayer {
 protected:
  PlayerCommands() { AddPlayerCommands(); }
  LogCapture log;
  Mixer mixer;
  World world;
};
}  // namespace

TEST_F(PlayerCommands, StoreAValueAsWhatItIs) {
  for (auto line : {"dsp whole 12", "dsp part 1.5", "dsp text lamp", "dgpp text"})
    EXPECT_TRUE(Console::Run(line));
  EXPECT_EQ(Kept<int>("whole"), 12);
  EXPECT_EQ(Kept<float>("part"), 1.5f);
  EXPECT_TRUE(log.Has("(int)text=0"));
  EXPECT_TRUE(log.Has("(string)text=lamp"));
}

TEST_F(PlayerCommands, OpenAllOfOneKind) {
  WriteFile(home / "characters/collections/girlfriends.json",
            R"({"collection": [{"id": "miri"}, {"id": "pip"}]})");
  Assets::Reset();
  Assets::AddRoot(home);
  EXPECT_TRUE(Console::Run("duac 1"));
  EXPECT_TRUE(log.Has("Unlock all GF character"));
  EXPECT_TRUE(PlayerData::IsCharacterUnlocked("GF-", "miri") &&
              PlayerData::IsCharacterUnlocked("GF-", "pip"));
  EXPECT_FALSE(PlayerData::IsCharacterUnlocked("", "miri"));
  EXPECT_FALSE(Console::Run("duac 11"));
  Assets::Reset();
}
