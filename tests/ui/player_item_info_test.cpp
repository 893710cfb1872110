#include "ui/money/player_item_info_ui.h"

#include "core/time/game_time_manager.h"
#include "core/time/time_helper.h"
#include "engine/objects/template.h"
#include "online/client/player_info_controller.h"
#include "ui/screen_test.h"

using namespace quorvel;
using namespace std::chrono_literals;

TEST_F(ScreenTest, TheEnergyCounterTellsWhenAllOfItIsBack) {
  GameTimeManager::Instance().Initialize({2027, 1, 31, 12h});
  Object& canvas = Templates::Instantiate("ui/screen");
  auto counter = Templates::Instantiate("ui/energy", &canvas).Get<PlayerEnergyItemInfoUI>();
  ItemMaster oars;
  oars.id = "oars";
  oars.maxNum = 2;  // eight at most

  counter->SetItemInfo(oars);
  EXPECT_TRUE(IsTextShown("8/8")) << "who never had any begins with all of it";
  EXPECT_TRUE(PlayerInfoController::Instance().UseItem(oars, 7));
  counter->SetItemInfo(oars);
  Play(1.1f);
  EXPECT_TRUE(IsTextShown("1/8") && IsTextShown("01:09:5")) << DescribeShown();

  PlayerData::SetPlayerItem("oars", 0);
  counter->SetItemInfo(oars);
  EXPECT_EQ(PlayerData::GetPlayerItem("oars"), 0) << "a look brings nothing back";

  counter->Owner().SetActive(false);
  PlayerData::SetPlayerItem("oars", 7);
  counter->Owner().SetActive(true);
  oars.id = "sails";
  counter->SetItemInfo(oars);
  Play(1.1f);
  EXPECT_TRUE(IsTextShown("8/8")) << "nothing more is heard of the one before";
}
