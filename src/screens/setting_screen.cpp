/*
 * Show settles which audio output and tap line count, and notes the delay of both outputs;
 * Destroyed compares these with the delays at the end and reports a change. In between the rows of
 * the screen do the setting, and the methods here answer its other buttons. Clearing all data runs
 * in a fixed order: the stored data goes, the session's flags and levels are reset, and the scene
 * "Home" is loaded last, so that it starts from the emptied state.
 */
#include "screens/setting_screen.h"

#include <cmath>

#include "ads/analytics.h"
#include "catalogue/level_controller.h"
#include "content/look_downloads.h"
#include "core/device_model.h"
#include "core/texts/text_translator.h"
#include "core/values/local_file_system.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/driver/engine.h"
#include "engine/objects/scene.h"
#include "engine/sound/mixer.h"
#include "engine/store/files.h"
#include "online/features/player_statistics_canvas_manager.h"
#include "play/game_controller.h"
#include "play/game_input_manager.h"
#include "screens/setting_rows.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(SettingScreen, OClearCachedDataButtonClicked, AskToClearData, OnRestartApp,
         OpenPlayerStatisticsScreen, OpenCredits, OnClickEnableDebugMode)

using Settings = SettingController;

// ==== coming and going ====

void SettingScreen::Show(const std::string& about) {
  const bool isWireless = GameConfig.ADJUST_LATENCY_ENABLE >= 1 && Mixer::The().Output().wireless;
  Settings::CurrentAudioOutputDeviceSelected = isWireless ? "bluetooth" : "";
  // Place 3 needs a custom position. If that is gone, the configured default takes over before a
  // row can show the setting.
  const bool hasLostItsLine = Settings::TapAreaPositionSetting == 3 && !Settings::HasCustomTapAreaPosition();
  if (hasLostItsLine) Settings::TapAreaPositionSetting = GameConfig.TAP_AREA_POS_SETTING;
  deviceDelayWhenShown = Settings::GetTimeNoteDelay("");
  bluetoothDelayWhenShown = Settings::GetTimeNoteDelay("bluetooth");
  for (auto& part : onlyInMenus) part->SetActive(!GameController::THIS);
  if (!about.empty()) Screens::Open(about);
}

// Others with the same device may be spared the search.
static bool TellDelay(const std::string& output, float before, const std::string& name) {
  const float now = Settings::GetTimeNoteDelay(output);
  if (now == before) return false;
  Analytics::SendDesignEvent("AdjustLatency:" + DeviceModel() + ":" + name, std::nearbyint(now));
  return true;
}

void SettingScreen::Destroyed() {
  // `||` stops at the first report, so at most one is sent: if both delays were changed, only that
  // of the device is told.
  TellDelay("", deviceDelayWhenShown, "device") ||
      TellDelay("bluetooth", bluetoothDelayWhenShown, "bluetooth");
}

// ==== what is kept on the device ====

void SettingScreen::OClearCachedDataButtonClicked() {
  if (LevelController::ins) LevelController::ins->ClearAllCachedSongAssets();
  LookDownloads::DeleteAllDownloadedAssetFiles();
  MainStorage::SetCachedSongDataTime(DateTime());
  MainStorage::SetCachedSongDataAdsTime(DateTime());
  LocalFileSystem::DeleteDirectory(DataFolder() / "CloudBannerImage");
  ToastTranslated("Successfully");
}

void SettingScreen::AskToClearData() {
  // The popup holds a Ref instead of `this`, because the screen may be gone when the player
  // answers. In that case nothing is deleted.
  auto clear = [screen = Ref<SettingScreen>(*this)] {
    CommonPopup::ins().Hide();
    if (!screen) return;
    screen->OnClearData();
    // These live in memory and the program keeps running, so deleting what is stored would not
    // reset them.
    PlayerData::IsAppJustStarted = true;
    PlayerData::LoginBonusShownThisSession = PlayerData::FreeReviveOfferShown = false;
    if (LevelController::ins) LevelController::ins->BeginAnew();
    screen->OnRestartApp();
  };
  CommonPopup::ins().Show("", Translated("Delete everything you have won and start from the beginning?"),
                          {{Translated("No"), {}}, {Translated("Yes"), clear}}, true);
}

void SettingScreen::OnClearData() {
  Preferences::The().DeleteAll();
  // Earlier versions kept some of it in files, which would be read again.
  std::error_code ignored;
  // With the error code, a folder that cannot be opened gives an empty loop instead of an
  // exception.
  for (auto& file : std::filesystem::directory_iterator(DataFolder(), ignored))
    if (file.path().extension() == ".dat") std::filesystem::remove(file.path(), ignored);
  JOV::GameInputManager::Instance().Owner().Destroy();  // it remembers the keys, and the next one asks anew
}

void SettingScreen::OnRestartApp() { Scenes::Load("Home"); }

// ==== who plays ====

void SettingScreen::OpenPlayerStatisticsScreen() {
  PlayerStatisticsCanvasManager::Open("", MainStorage::GetPlayerName(), PlayerData::GetCurrentLocalFrameId(),
                                      MainStorage::GetPlayerAvatarId());
}

void SettingScreen::OpenCredits() {
  // The built-in credits stand in when no address is configured or the link does not open.
  if (GameConfig.CREDIT_URL.empty() || !OpenLink(GameConfig.CREDIT_URL)) Screens::Open("credits");
}

void SettingScreen::OnClickEnableDebugMode() {
  const int enough = 5;
  // The order matters: while the mode is not allowed by the configuration, taps are not even
  // counted.
  if (GameConfig.DEBUG_MODE_ENABLE < 1 || ++debugTapCount < enough) return;
  ToastTranslated("Debug mode enabled!");
  PlayerData::IsDebugMode = true;
  OnRestartApp();
}

}  // namespace quorvel
