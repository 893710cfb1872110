/*
 * Ties each developer switch and address field to a pair of PlayerData functions. Created fills a
 * control from the getter and then adds the setter as its handler, so an entry is passed on as
 * soon as it changes.
 */
#include "screens/debug_settings.h"

#include "core/values/player_data.h"

namespace quorvel {

REGISTER(DebugSettings)

void DebugSettings::Created() {
  // The handler copies the function pointer and not a reference to it, because it outlives this
  // call.
  auto bind = [this](Switch& control, bool isOn, void (*keep)(int)) {
    control.Set(isOn, false);
    control.onChange.Add(*this, [keep](bool on) { keep(on); });
  };
  bind(*settingEnableRemoteConfig, PlayerData::IsEnableRemoteConfig(), PlayerData::SetEnableRemoteConfig);
  bind(*settingEnableRemoteConfig_ENABLE_TO_LOAD_SONG_DATA, PlayerData::IsEnableRemoteConfigLoadSongData(),
       PlayerData::SetEnableRemoteConfigLoadSongData);
  bind(*settingEnableRemoteConfig_CHARACTER_CLOUD_URL, PlayerData::IsEnableRemoteConfigCharacterCloudUrl(),
       PlayerData::SetEnableRemoteConfigCharacterCloudUrl);

  auto ask = [this](InputField& field, const std::string& address, void (*keep)(Id)) {
    field.Set(address, false);
    field.onChange.Add(*this, keep);
  };
  ask(*debugSongDataUrl, PlayerData::GetDebugSongDataUrl(), PlayerData::SetDebugSongDataUrl);
  ask(*debugCharacterCloudUrl, PlayerData::GetDebugCharacterCloudUrl(),
      PlayerData::SetDebugCharacterCloudUrl);
}

}  // namespace quorvel
