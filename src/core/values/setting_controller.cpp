#include "core/values/setting_controller.h"

#include <algorithm>
#include <cstdlib>

#include "core/values/languages.h"
#include "engine/draw/camera.h"
#include "engine/draw/window.h"
#include "engine/driver/engine.h"

namespace quorvel {

float SettingController::GetTimeNoteDelay(Id output) {
  float usual = output.empty() ? GameConfig.DEFAULT_LATENCY_TIME : GameConfig.DEFAULT_LATENCY_BLUETOOTH_TIME;
  return Kept("timeNoteDelay" + output, usual);
}

void SettingController::SetTimeNoteDelay(float milliseconds, Id output) {
  Keep("timeNoteDelay" + output, milliseconds);
}

// ---- the line on which notes are tapped ----

float SettingController::GetCustomTapAreaPosition() {
  if (GameConfig.CUSTOM_TAP_AREA_POSITION_ENABLE < 1) return noPosition;
  return Kept("custom_tap_area_position2", noPosition);
}

// The height that the player chose on an upright screen, as it would be on one of 9 to 16, to two decimals. A
// wide one shows upright songs as large as that.
static float InWorld(const Camera& camera, float y) {
  constexpr float usual = 0.5625f, usualHeight = 1920;
  const Vec2 picture = camera.PictureSize();
  const bool isWide = picture.x > picture.y;
  const float aspect = isWide ? usual : picture.x / picture.y;
  if (isWide) y *= picture.y / usualHeight;
  return std::trunc(camera.ScreenToWorld({0, y}).y * aspect / usual * 100) / 100;
}

float SettingController::TapAreaPosition(const Camera* camera) {
  int place = TapAreaPositionSetting;
  if (!camera) camera = Camera::Main().Get();
  if (place == 3 && camera && HasCustomTapAreaPosition()) return InWorld(*camera, GetCustomTapAreaPosition());
  if (place == 1) return GameConfig.LINE_POS_Y;
  if (place == 2) return GameConfig.LINE_POS_Y_HIGH;
  return GameConfig.LINE_POS_Y_LOW;
}

// ---- the device ----

std::optional<int> SettingController::maxFPS() {
  if (!cachedMaxFPS && Window::RefreshRate() > 0) cachedMaxFPS = Window::RefreshRate();
  return cachedMaxFPS;
}

int SettingController::UsualFPS() {
  return std::min(GameConfig.DEFAULT_FPS, maxFPS().value_or(GameConfig.DEFAULT_FPS));
}

void SettingController::SetFPS() { Engine::SetFrameRate(FPS); }

// ---- language ----

// What is stored may be out of the list, when it was shorter or longer once.
static const std::string& InLanguageList(const std::vector<std::string>& list) {
  int place = SettingController::CurrentLanguage;
  return list.at(place >= 0 && place < std::ssize(list) ? std::size_t(place) : 1);
}
std::string SettingController::CurrentLanguageName() { return InLanguageList(GameConfig.LANGUAGES_NAME); }
std::string SettingController::CurrentLanguageCode() { return InLanguageList(GameConfig.LANGUAGES_CODE); }

// "de_DE.UTF-8" becomes "de".
static std::string SystemLanguage() {
  for (auto variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (auto* value = std::getenv(variable); value && *value) return std::string(value).substr(0, 2);
  return "en";
}

bool SettingController::ChooseLanguage(Id code) {
  const auto& codes = GameConfig.LANGUAGES_CODE;
  const auto found = std::ranges::find(codes, code);
  if (found == codes.end()) return false;
  CurrentLanguage = int(found - codes.begin());
  Keep("CurrentLanguageCode", code);
  return true;
}

// The place of an added language changes with the others that are there.
void SettingController::SettingDefaultLanguage() {
  AddLanguages();
  std::string wanted = Kept<std::string>("CurrentLanguageCode");
  if (wanted.empty()) wanted = CurrentLanguage.IsSet() ? CurrentLanguageCode() : SystemLanguage();
  const auto speaks = [&](auto& code) { return code == wanted || code.substr(0, 2) == wanted; };
  const auto found = std::ranges::find_if(GameConfig.LANGUAGES_CODE, speaks);
  ChooseLanguage(found == GameConfig.LANGUAGES_CODE.end() ? "en" : *found);
}

// Vibration and quality need no word here: whoever vibrates or draws asks for them.
void SettingController::ApplySetting() {
  SettingDefaultLanguage();
  SetFPS();
  CurrentVolume = float(VolumeLevel) / MAX_VOLUME_LEVEL;
  ApplyVolume();
}

}  // namespace quorvel
