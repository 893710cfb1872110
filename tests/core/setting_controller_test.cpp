#include "core/values/setting_controller.h"

#include "core/values/main_storage.h"
#include "new_player.h"

using namespace quorvel;
using Settings = SettingController;

TEST_F(NewPlayer, HasEverySwitchOnAndKeepsItUnderItsKey) {
  const std::pair<PlayerSwitch, std::string> cases[] = {
      {Settings::isSfxOn, "isSfxOn"},
      {Settings::isBgMusicOn, "isBgMusicOn"},
      {Settings::isVibration, "isVibration"},
      {Settings::isDisplayOpNote, "isDisplayOpNote"},
      {Settings::IsShowRating, "is_show_rating"},
      {Settings::IsShowCombo, "is_show_combo"},
      {Settings::IsShowNoteSplash, "is_show_note_splash"},
      {Settings::isFlashLightEnable, "IsFlashLightEnable"},
      {Settings::IsCameraEffectEnable, "IsCameraEffectEnable"},
      {Settings::IsCameraMoveEffectEnable, "IsCameraMoveEffectEnable"},
      {Settings::IsShowFPS, "is_show_fps"},
      {Settings::IsShowSongLength, "is_show_song_length"},
      {Settings::IsShowHUD, "is_show_hud"},
      {Settings::IsGunSFXOn, "isGunSFXOn"},
      {Settings::IsCombineNote, "is_combine_note"},
      {Settings::MultiNoteHitEffectEnable, "multi_note_hit_effect"},
      {Settings::IsTouchEffectRepeatingEnable, "is_touch_effect_repeating"},
      {Settings::IsControllerEnabled, "is_controller_enabled"},
      {Settings::IsUseMainServer, "is_use_main_server"},
      {Settings::TapAreaTransparentEnabled, "tap_area_transparent"},
  };
  for (auto& [option, key] : cases) {
    EXPECT_TRUE(option) << key;
    option = false;
    EXPECT_EQ(preferences.GetInt(key, 7), 0) << key;
    preferences.Set(key, 2);
    EXPECT_TRUE(option) << key;
  }
}

TEST_F(NewPlayer, KeepsOtherSettingsUnderTheirKeys) {
  const WriteCase cases[] = {
      {[] { Settings::VolumeLevel = 3; }, "volume_level"},
      {[] { Settings::Quality = 1; }, "setting_quality"},
      {[] { Settings::FPS = 30; }, "setting_fps"},
      {[] { Settings::TapAreaPositionSetting = 2; }, "tap_area_position"},
      {[] { Settings::SetCustomTapAreaPosition(300); }, "custom_tap_area_position2"},
      {[] { Settings::CurrentNoteDirection = 1; }, "currentNoteDirection"},
      {[] { Settings::CurrentLanguage = 2; }, "CurrentLanguage"},
      {[] { Settings::CommonMapZoom = 2; }, "common_map_zoom"},
      {[] { Settings::SetMapZoomSetting("s", 2); }, "map_zoom_s"},
      {[] { Settings::SetTimeNoteDelay(20, ""); }, "timeNoteDelay"},
      {[] { Settings::SetTimeNoteDelay(20, "bluetooth"); }, "timeNoteDelaybluetooth"},
      {[] { Settings::PlayerSensitivity = 2; }, "player_sensitivity"},
  };
  for (auto& [write, keys] : cases) EXPECT_EQ(Written(write), keys);
}

TEST_F(NewPlayer, FollowsRemoteValuesUntilSomethingIsSet) {
  EXPECT_EQ(Settings::Quality, 2);
  EXPECT_EQ(Settings::GetTimeNoteDelay(""), 0);
  EXPECT_EQ(Settings::GetTimeNoteDelay("bluetooth"), 400);
  GameConfig.DEFAULT_QUALITY_LEVEL = 1;
  GameConfig.DEFAULT_LATENCY_BLUETOOTH_TIME = 250;
  EXPECT_EQ(Settings::Quality, 1);
  EXPECT_EQ(Settings::GetTimeNoteDelay("bluetooth"), 250);

  Settings::CommonMapZoom = 1.5f;
  EXPECT_EQ(Settings::GetMapZoomSetting("s"), 1.5f);
  Settings::SetMapZoomSetting("s", 2);
  EXPECT_EQ(Settings::GetMapZoomSetting("s"), 2);
}

TEST_F(NewPlayer, ShowsNoFiguresWithoutTheDisplayAroundTheSong) {
  EXPECT_TRUE(Settings::IsShowFPSStatus() && Settings::IsShowComboStatus());
  Settings::IsShowHUD = false;
  EXPECT_FALSE(Settings::IsShowFPSStatus() || Settings::IsShowRatingStatus() ||
               Settings::IsShowComboStatus() || Settings::IsShowSongLengthStatus());
  MainStorage::SetContinuousComboEffect(0);
  EXPECT_FALSE(Settings::IsContinuosComboEffectEnable);
}

TEST_F(NewPlayer, PlaysAsFastAsTheScreenCanShow) {
  for (auto [screen, frames] : {std::pair<std::optional<int>, int>({}, 60), {50, 50}, {120, 60}}) {
    Settings::cachedMaxFPS = screen;
    EXPECT_EQ(Settings::FPS, frames);
  }
  Settings::cachedMaxFPS.reset();
}

TEST_F(NewPlayer, PutsTheLineWhereItIsSet) {
  for (auto [place, height] : {std::pair(1, -2.9f), {2, -2.f}, {0, -4.5f}, {3, -4.5f}}) {
    Settings::TapAreaPositionSetting = place;
    EXPECT_EQ(Settings::TapAreaPosition(), height) << place;
  }
  Settings::SetCustomTapAreaPosition(300);
  EXPECT_TRUE(Settings::HasCustomTapAreaPosition());
  GameConfig.CUSTOM_TAP_AREA_POSITION_ENABLE = 0;
  EXPECT_FALSE(Settings::HasCustomTapAreaPosition());
}

TEST_F(NewPlayer, SpeaksTheLanguageOfTheDeviceUntilAnotherIsChosen) {
  for (auto [system, code] :
       {std::pair("de_DE.UTF-8", "de"), {"zh_TW", "zh-CN"}, {"C", "en"}, {"nl_NL", "en"}}) {
    preferences.DeleteAll();
    setenv("LC_ALL", system, 1);
    Settings::SettingDefaultLanguage();
    EXPECT_EQ(Settings::CurrentLanguageCode(), code) << system;
  }
  unsetenv("LC_ALL");
  preferences.DeleteAll();
  Settings::CurrentLanguage = 7;  // as earlier versions kept it
  Settings::SettingDefaultLanguage();
  for (auto* list : {&GameConfig.LANGUAGES_CODE, &GameConfig.LANGUAGES_NAME})
    list->insert(list->begin(), "eo");
  Settings::SettingDefaultLanguage();
  EXPECT_EQ(Settings::CurrentLanguageName(), "Português") << "also when another one is added";
}
