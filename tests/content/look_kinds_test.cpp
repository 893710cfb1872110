#include "content/look_kinds.h"

#include <gtest/gtest.h>

#include "core/values/kept_values.h"
#include "core/values/main_storage.h"
#include "scratch_folder.h"

using namespace quorvel;

TEST(LookKinds, RememberTheChoiceUnderTheKeysOfThePlayersFiles) {
  ScratchFolder home;
  Preferences preferences(home / "values");
  for (auto& kind : lookKinds) {
    EXPECT_EQ(&LookKind::Of(kind.look), &kind);
    EXPECT_EQ(kind.InUse(), kind.usual);
    EXPECT_TRUE(kind.IsUnlocked(kind.usual));
    EXPECT_TRUE(kind.Unlock("mine"));
    EXPECT_FALSE(kind.Unlock("mine"));
    kind.Use("mine");
    EXPECT_TRUE(kind.IsCustomInUse());
  }
  for (std::string key : {"", "GF-", "OP-", "NOTE-", "MAP-", "SONG-", "countdown-", "combotext-",
                          "combotexteachturn-", "healthbar-", "toucheffect-", "customPause-"}) {
    EXPECT_EQ(Kept<std::string>(key + "InUseCharacter"), "mine") << key;
    EXPECT_EQ(Kept<int>(key + "UnlockCharactermine"), 1) << key;
  }
  LookKind::Of(Look::notes).Reset();
  EXPECT_EQ(LookKind::Of(Look::notes).InUse(), "default-note");
}

TEST(LookKinds, AGuestSingsSharedSongsUntilSomebodyElseIsChosen) {
  ScratchFolder home;
  Preferences preferences(home / "values");
  const LookKind& player = LookKind::Of(Look::player);
  CustomObjectResource guest;
  guest.id = "guest";
  guest.cloudAssetUrl = "https://guests/guest";
  player.Receive({guest});
  const std::function<void()> ways[] = {[&] { player.Use("pip"); }, [&] { player.Reset(); }};
  for (auto& choose : ways) {
    player.Use("guest");
    EXPECT_EQ(MainStorage::GetSelectedCloudSongCharacter().assetBundleUrl, guest.cloudAssetUrl);
    choose();
    EXPECT_TRUE(MainStorage::GetSelectedCloudSongCharacter().IsDefault());
  }
}

TEST(LookKinds, ASingerWhosePriceWasForgottenIsNotFree) {
  const auto singers = std::make_shared<BaseCustomObjectCollection>();
  singers->collection.resize(2);
  singers->collection[1].unlockType = UnlockType::BY_GEM;
  const LookKind& player = LookKind::Of(Look::player);
  player.SetLooks(singers);
  EXPECT_EQ(player.Looks()->collection[1].Price(), 200);
  player.SetLooks(nullptr);
}
