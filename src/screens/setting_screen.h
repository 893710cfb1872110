// The screen "settings". Opened about another screen it leads on to that one: whoever hears music late comes
// to "latency" at once. What belongs to the whole game, not to a song, only shows in the menus.
#pragma once
#include "ui/scenes/screens.h"

namespace quorvel {

class SettingScreen : public Page {
 public:
  void Show(const std::string& about) override;

  void OClearCachedDataButtonClicked();  // what can be fetched again
  void AskToClearData();
  void OnClearData();  // everything that the player has
  void OnRestartApp();
  void OpenPlayerStatisticsScreen();
  void OpenCredits();
  void OnClickEnableDebugMode();  // from the fifth time on

 private:
  void Destroyed() override;

  std::vector<Ref<Object>> onlyInMenus;
  float deviceDelayWhenShown = 0, bluetoothDelayWhenShown = 0;
  int debugTapCount = 0;

  FIELDS(SettingScreen, Page, onlyInMenus)
};

}  // namespace quorvel
