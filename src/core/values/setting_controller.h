// What the player has set, and what follows from it.
#pragma once
#include <optional>

#include "core/values/game_config.h"
#include "core/values/player_option.h"
#include "engine/draw/camera.h"
#include "engine/objects/event.h"

namespace quorvel {

// SettingController::isVibration = false;
// if (SettingController::IsShowComboStatus()) ...
class SettingController {
 public:
  static constexpr int MAX_VOLUME_LEVEL = 10;
  static int UsualFPS();  // what the game aims at, if the screen can show it

  // clang-format off

  // ---- switches ----
  static constexpr PlayerSwitch
      isSfxOn                     {"isSfxOn"},
      isBgMusicOn                 {"isBgMusicOn"},
      IsGunSFXOn                  {"isGunSFXOn"},
      isVibration                 {"isVibration"},
      IsControllerEnabled         {"is_controller_enabled"},
      IsUseMainServer             {"is_use_main_server"},         // off: songs come from the second one

      IsShowHUD                   {"is_show_hud"},                // off: none of the next four either
      IsShowRating                {"is_show_rating"},
      IsShowCombo                 {"is_show_combo"},
      IsShowSongLength            {"is_show_song_length"},
      IsShowFPS                   {"is_show_fps"},

      isDisplayOpNote             {"isDisplayOpNote"},            // the opponent's notes
      IsCombineNote               {"is_combine_note"},            // notes that stand close become one
      MultiNoteHitEffectEnable    {"multi_note_hit_effect"},
      IsShowNoteSplash            {"is_show_note_splash"},
      IsTouchEffectRepeatingEnable{"is_touch_effect_repeating"},  // as long as a note is held
      IsContinuosComboEffectEnable{"IsContinuosComboEffectKey"},
      TapAreaTransparentEnabled   {"tap_area_transparent"},
      isFlashLightEnable          {"IsFlashLightEnable"},
      IsCameraEffectEnable        {"IsCameraEffectEnable"},       // it zooms with the beat
      IsCameraMoveEffectEnable    {"IsCameraMoveEffectEnable"};   // and leans with the hits

  // ---- numbers, and what they are before the player touches them ----
  static constexpr PlayerOption<int>
      VolumeLevel           {"volume_level",         [] { return MAX_VOLUME_LEVEL; }},
      Quality               {"setting_quality",      [] { return GameConfig.DEFAULT_QUALITY_LEVEL; }},
      FPS                   {"setting_fps",          UsualFPS},
      CurrentLanguage       {"CurrentLanguage",      [] { return 1; }},  // its place in GameConfig's lists
      CurrentNoteDirection  {"currentNoteDirection", [] { return GameConfig.DEFAULT_NOTE_DIRECTION; }},  // 1: up
      TapAreaPositionSetting{"tap_area_position",    [] { return GameConfig.TAP_AREA_POS_SETTING; }};  // 3: custom
  static constexpr PlayerOption<float>
      CommonMapZoom         {"common_map_zoom",      [] { return 1.f; }},
      PlayerSensitivity     {"player_sensitivity",   [] { return 2.7f; }};  // of steering in the tiles-hop mode

  // clang-format on

  static bool IsShowRatingStatus() { return IsShowRating && IsShowHUD; }
  static bool IsShowComboStatus() { return IsShowCombo && IsShowHUD; }
  static bool IsShowSongLengthStatus() { return IsShowSongLength && IsShowHUD; }
  static bool IsShowFPSStatus() { return IsShowFPS && IsShowHUD; }

  static float GetMapZoomSetting(Id song) { return Kept<float>("map_zoom_" + song, CommonMapZoom); }
  static void SetMapZoomSetting(Id song, float zoom) { Keep("map_zoom_" + song, zoom); }

  // How late the player hears, in milliseconds: with the output "" from the device's own speaker or a cable,
  // with "bluetooth" from anything without one.
  static float GetTimeNoteDelay(Id output);
  static void SetTimeNoteDelay(float milliseconds, Id output);
  static inline std::string CurrentAudioOutputDeviceSelected;  // the one that the settings show

  // ---- the line on which notes are tapped ----
  static constexpr float noPosition = -999;
  static float GetCustomTapAreaPosition();  // its height on the screen, or noPosition
  static void SetCustomTapAreaPosition(float y) { Keep("custom_tap_area_position2", y); }
  static bool HasCustomTapAreaPosition() { return GetCustomTapAreaPosition() != noPosition; }
  // Its height in the world, wherever it was put on the screen of that camera; none: the main one.
  static float TapAreaPosition(const Camera* camera = nullptr);

  static std::string CurrentLanguageName();
  static std::string CurrentLanguageCode();
  static bool ChooseLanguage(Id code);   // false: the game does not speak it
  static void SettingDefaultLanguage();  // the device's, unless the player has chosen one

  // ---- making it so ----
  static void ApplySetting();  // at the start, and when remote values have come
  static void SetFPS();
  static inline float CurrentVolume = 1;  // from 0 to 1
  static void ApplyVolume() { volumeChanged(); }
  static inline Event<> volumeChanged;  // for all that sounds

  static inline std::optional<int> cachedMaxFPS;
  static std::optional<int> maxFPS();  // what the screen can show, if it tells
};

}  // namespace quorvel
