// What opens by itself waits for a menu and for its turn.
#include "ui/scenes/menu_queue.h"
#include "content/reward_type.h"
#include "core/modes.h"

#include "catalogue/level_controller.h"
#include "engine/objects/scene.h"
#include "screen_test.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/common_popup.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

class OpensByItself : public ScreenTest {
 protected:
  OpensByItself() {
    for (const char* name : {"Game", "Menu", "Home"})
      WriteFile(home / "scenes" / (name + std::string(".json")), "{}");
    for (const char* name : {"gift", "update"})
      WriteFile(home / "screens" / (name + std::string(".json")),
                R"({"extends": "ui/popup", "components": [{"type": "Page", "isWhole": false}]})");
    WriteFile(home / "screens/draw.json", R"({"extends": "ui/page"})");
    Assets::Reset();
    Assets::AddRoot(home);
    Assets::AddRoot("assets");
    Object::Make("Level").Add<LevelController>();
    GoTo("Menu");
  }
  void GoTo(const std::string& scene) {
    Scenes::Load(scene);
    Play(0.2f);
  }
  void Sing() {
    LevelController::ins->StartGame(GameMode::FreePlay, "", false);
    GoTo("Game");
  }
  void GetCoins() {
    RewardData coins;
    coins.rewardType = RewardType::GET_COIN;
    coins.num = 10;
    RewardReceivedPopup::Instance().Show(RewardSystem::HandleReceivedReward(coins));
    Play(0.5f);
  }
  // What lies open, from the top.
  std::string Open() {
    std::string open;
    for (const char* name : {"gift", "update"})
      if (FindShown(name)) open += name + std::string(" ");
    return open + (IsTextShown("x10") ? "coins " : "") + (IsTextShown("Sure?") ? "question" : "");
  }

  MenuQueue& queue = MenuQueue::Instance();
};

}  // namespace

TEST_F(OpensByItself, OneAfterTheOtherAndEachOnce) {
  CommonPopup::ins().Show("", "Sure?", {{"OK", {}}}, false);
  for (const char* screen : {"update", "gift", "update"}) queue.OpenScreen(screen);
  Play(0.3f);
  EXPECT_EQ(Open(), "question");
  Tap("OK");
  Play(0.3f);
  EXPECT_EQ(Open(), "update ");
  GetCoins();  // for something that the player has done there
  EXPECT_EQ(Open(), "update coins ");
  Screens::Close();
  Play(0.3f);
  EXPECT_EQ(Open(), "coins ");
  Tap("Continue");
  Play(0.3f);
  EXPECT_EQ(Open(), "gift ");
  Screens::Close();
  Play(0.3f);
  EXPECT_EQ(Open(), "");
}

TEST_F(OpensByItself, NeverOverASongNorTheTitle) {
  GetCoins();
  EXPECT_EQ(Open(), "coins ");
  Sing();  // as when a foe is found
  queue.OpenScreen("gift");
  GetCoins();
  EXPECT_EQ(Open(), "");
  GoTo("Home");
  EXPECT_EQ(Open(), "");
  GoTo("Menu");
  Play(0.3f);
  for (int told = 0; told < 2; ++told) {
    EXPECT_EQ(Open(), "coins ");
    Tap("Continue");
    Play(0.3f);
  }
  EXPECT_EQ(Open(), "gift ");
}

TEST_F(OpensByItself, WhatADrawBringsIsToldThereAlsoOverAResult) {
  Sing();
  GetCoins();  // for the song
  Screens::Open("draw");
  Play(0.3f);
  EXPECT_EQ(Open(), "");
  GetCoins();
  EXPECT_EQ(Open(), "coins ");
}
