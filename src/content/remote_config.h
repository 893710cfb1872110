// Values that can be tuned from afar, without a new version of the game. Each has a short key; most stand
// beside the field that they replace (core/values/game_config.inc). What has come once also counts the next
// time, before any service has answered, or without one.
//
// In place of a service, a file beside the player's data brings them: remote-config.json, {"MAXHEL": 40}
#pragma once
#include <map>
#include <optional>

#include "core/asks.h"
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

// Features that can be switched from afar, on from 1.
ENUM(FeatureFlag, DEFAULT, NOTE_UP_MODE, TWO_VIMMER_MODE, CHALLENGE_MODE, TILES_HOP_MODE, SHOOTING_GAME_MODE,
     CHARACTER_TEST_MODE, LUCKY_STAR_BOOST_ITEM, IS_CALL_API_REQUEST, FOOD_MODE, CHARACTER_TEST_MODE2,
     FREE_PLAY_LANDSCAPE_MODE, CUSTOM_MAP_OR_SONG, CUSTON_SONG_OPTION_ENABLE, CUSTOM_HEALTH_BAR_ENABLE,
     ONLINE_MODE, CUSTOM_TOUCH_EFFECT_ENABLE, CUSTOM_COMBO_TEXT_ENABLE, CUSTOM_PAUSE_ENABLE,
     ADJUST_LACENTY_ENABLE, SETTING_LANGUAGE_ENABLE, COUNT_DOWN_START_GAME_ENABLE, PRACTICE_MODE_ENABLE,
     MULTI_NOTE_HIT_FADE_EFFECT_ENABLE, PP_RANKING_ENABLE, CUSTOM_SONG_OPTION_2_ENABLE,
     CUSTOM_TAP_AREA_POSITION_ENABLE, SONG_MUSIC_PREVIEW_ENABLE, CUSTOM_COMBO_TEXT_EACH_TURN_ENABLE,
     CHARACTER_BUILDER_ENABLE)
const char* KeyOf(FeatureFlag flag);

// One lives as long as the program. It puts the values into GameConfig at once, and once more when the
// service has answered and nobody is in the middle of a song.
class RemoteConfig : public Component {
 public:
  static inline Ref<RemoteConfig> ins;
  static inline Event<> onRemoteConfigLoad;  // after each time

  // Without a value, or with one that cannot be read, the second best counts.
  static std::string GetRemoteString(const std::string& key, const std::string& otherwise = "");
  static int GetRemoteInt(const std::string& key, int otherwise);
  static float GetRemoteFloat(const std::string& key, float otherwise);
  static Color GetRemoteColor(const std::string& key, Color otherwise);

  static void LoadNewConfig();

  // ---- the service ----
  static void Arrive(const std::string& json);  // what it says, by key
  static void Forget() { service_.reset(); }
  static bool IsRemoteConfigsReady() { return service_.has_value(); }
  static std::string GetRemoteConfigsValueAsString(const std::string& key, const std::string& otherwise);

  static inline Asks<bool()> IsSongPlayed{"RemoteConfig::IsSongPlayed"};

 private:
  void Created() override;
  void Frame() override;

  static inline std::optional<std::map<std::string, std::string>> service_;
  bool isLoad = false;  // with what the service says

  FIELDS(RemoteConfig, Component)
};

}  // namespace quorvel
