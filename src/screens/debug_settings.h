// The last rows of the settings, which only developers see. What they enter is kept.
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/switch.h"

namespace quorvel {

class DebugSettings : public Component {
  void Created() override;

  Ref<Switch> settingEnableRemoteConfig, settingEnableRemoteConfig_ENABLE_TO_LOAD_SONG_DATA,
      settingEnableRemoteConfig_CHARACTER_CLOUD_URL;
  Ref<InputField> debugSongDataUrl, debugCharacterCloudUrl;

  FIELDS(DebugSettings, Component, settingEnableRemoteConfig,
         settingEnableRemoteConfig_ENABLE_TO_LOAD_SONG_DATA, settingEnableRemoteConfig_CHARACTER_CLOUD_URL,
         debugSongDataUrl, debugCharacterCloudUrl)
};

}  // namespace quorvel
