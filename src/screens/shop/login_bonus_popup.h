// The screen "login-bonus": a calendar of gifts, one for each day on which the player comes by.
#pragma once
#include "economy/login_bonus.h"
#include "engine/widgets/image.h"
#include "screens/shop/shop_keeper.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class LoginBonusItem : public Component {
 public:
  void Init(const LoginBonusMaster& bonus, const LoginBonusDayMaster& day);
  void Refresh(const LoginBonusMaster& bonus);
  const LoginBonusDayMaster& Day() const { return dayMaster; }

 private:
  LoginBonusDayMaster dayMaster;
  Ref<Label> txtDay, txtNum;
  Ref<Image> iconReward, iconDay;
  Ref<Object> iconRewardClaimed;
  PicturePtr claimed, open, toCome;  // of iconDay

  FIELDS(LoginBonusItem, Component, txtDay, txtNum, iconReward, iconDay, iconRewardClaimed, claimed, open,
         toCome)
};

class LoginBonusPopup : public Page {
 public:
  void Show(const std::string& about) override;
  void Claim();  // the first of the days that are open

 private:
  void Enabled() override;
  void Refresh();

  Ref<Object> container, itemPrefab, btnClaim;
  Ref<Label> loginDayTxt;
  Ref<ShopKeeper> keeper;
  LoginBonusMaster bonus;
  std::vector<Ref<LoginBonusItem>> days;

  FIELDS(LoginBonusPopup, Page, container, itemPrefab, btnClaim, loginDayTxt, keeper)
};

// Counts the days, and opens the calendar once in each run if there is a gift in it. Who has not sung yet is
// left in peace. It belongs to the whole scene of the menus: many players come back into a list of songs.
class LoginBonusController : public Component {
 public:
  static inline Event<> dayBegan;  // while the game was open

 private:
  void Started() override;
  void Enabled() override;
  Routine WaitForTomorrow();
  void UpdateInfo();

  Ref<Object> button, mark;  // the way to the calendar, and that there is a gift to fetch

  FIELDS(LoginBonusController, Component, button, mark)
};

}  // namespace quorvel
