// What the player has set, and what follows from it.
#pragma once
#include "core/game_config.h"
#include "core/player_option.h"
#include "engine/objects/event.h"

namespace quorvel {

// SettingController::isVibration = false;
// if (SettingController::IsShowComboStatus()) ...
class SettingController {
 public:
  // ---- sound ----
  static constexpr PlayerSwitch isSfxOn{"isSfxOn"};
  static constexpr PlayerSwitch isBgMusicOn{"isBgMusicOn"};
  static constexpr PlayerSwitch IsGunSFXOn{"isGunSFXOn"};
  static constexpr int MAX_VOLUME_LEVEL = 10;
  static constexpr PlayerOption<int> VolumeLevel{"volume_level", [] { return MAX_VOLUME_LEVEL; }};
  static inline float CurrentVolume = 1;  // from 0 to 1
  static inline Event<> volumeChanged;    // for all that sounds
  static void ApplyVolume() { volumeChanged(); }

  // How late the player hears, in milliseconds. Outputs are told apart by an end of the key: "" is the
  // device's own speaker, "bluetooth" any without a cable.
  static inline std::string CurrentAudioOutputDeviceSelected;
  static float GetTimeNoteDelay(Id output);
  static void SetTimeNoteDelay(float milliseconds, Id output) {
    Keep("timeNoteDelay" + output, milliseconds);
  }

  // ---- what is shown during a song ----
  static constexpr PlayerSwitch IsShowHUD{"is_show_hud"};  // without it, none of the next four
  static constexpr PlayerSwitch IsShowRating{"is_show_rating"};
  static constexpr PlayerSwitch IsShowCombo{"is_show_combo"};
  static constexpr PlayerSwitch IsShowSongLength{"is_show_song_length"};
  static constexpr PlayerSwitch IsShowFPS{"is_show_fps"};
  static bool IsShowRatingStatus() { return IsShowRating && IsShowHUD; }
  static bool IsShowComboStatus() { return IsShowCombo && IsShowHUD; }
  static bool IsShowSongLengthStatus() { return IsShowSongLength && IsShowHUD; }
  static bool IsShowFPSStatus() { return IsShowFPS && IsShowHUD; }
  static constexpr PlayerSwitch isDisplayOpNote{"isDisplayOpNote"};  // the opponent's notes
  static constexpr PlayerSwitch IsShowNoteSplash{"is_show_note_splash"};
  static constexpr PlayerSwitch IsTouchEffectRepeatingEnable{
      "is_touch_effect_repeating"};  // while a note is held
  static constexpr PlayerSwitch IsContinuosComboEffectEnable{"IsContinuosComboEffectKey"};
  static constexpr PlayerSwitch isFlashLightEnable{"IsFlashLightEnable"};
  static constexpr PlayerSwitch IsCameraEffectEnable{"IsCameraEffectEnable"};  // it zooms with the beat
  static constexpr PlayerSwitch IsCameraMoveEffectEnable{
      "IsCameraMoveEffectEnable"};  // and leans with the hits
  static constexpr PlayerOption<float> CommonMapZoom{"common_map_zoom", [] { return 1.f; }};
  static float GetMapZoomSetting(Id song) { return Kept<float>("map_zoom_" + song, CommonMapZoom); }
  static void SetMapZoomSetting(Id song, float zoom) { Keep("map_zoom_" + song, zoom); }

  // ---- how songs are played ----
  static constexpr PlayerSwitch isVibration{"isVibration"};
  static constexpr PlayerSwitch IsControllerEnabled{"is_controller_enabled"};
  static constexpr PlayerSwitch IsCombineNote{"is_combine_note"};  // notes that stand close become one
  static constexpr PlayerSwitch MultiNoteHitEffectEnable{"multi_note_hit_effect"};
  static constexpr PlayerOption<int> CurrentNoteDirection{"currentNoteDirection",
                                                          [] { return GameConfig.DEFAULT_NOTE_DIRECTION; }};
  static constexpr PlayerOption<float> PlayerSensitivity{"player_sensitivity",
                                                         [] { return 2.7f; }};  // tiles hop

  // ---- where notes are tapped ----
  static constexpr PlayerSwitch TapAreaTransparentEnabled{"tap_area_transparent"};
  // 0 low, 1 medium, 2 high, 3 where the player has put it
  static constexpr PlayerOption<int> TapAreaPositionSetting{"tap_area_position",
                                                            [] { return GameConfig.TAP_AREA_POS_SETTING; }};
  static constexpr float noPosition = -999;
  static float GetCustomTapAreaPosition();  // height on the screen, or noPosition
  static void SetCustomTapAreaPosition(float y) { Keep("custom_tap_area_position2", y); }
  static bool HasCustomTapAreaPosition() { return GetCustomTapAreaPosition() != noPosition; }
  static float TapAreaPosition();  // height of the line in the world

  // ---- the device ----
  static constexpr PlayerSwitch IsUseMainServer{"is_use_main_server"};  // off: songs come from the other one
  static constexpr PlayerOption<int> Quality{"setting_quality",
                                             [] { return GameConfig.DEFAULT_QUALITY_LEVEL; }};
  static inline int cachedMaxFPS = -1;
  static int maxFPS();  // what the screen can show; -1 when it does not tell
  static int UsualFPS();
  static constexpr PlayerOption<int> FPS{"setting_fps", UsualFPS};
  static void SetFPS();

  // ---- language: a place in the lists of GameConfig ----
  static constexpr PlayerOption<int> CurrentLanguage{"CurrentLanguage", [] { return 1; }};
  static std::string CurrentLanguageName();
  static std::string CurrentLanguageCode();
  static void SettingDefaultLanguage();  // the device's, unless the player has chosen one

  static void ApplySetting();  // at the start, and when remote values have come
};

}  // namespace quorvel
