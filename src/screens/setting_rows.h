// The rows of the screen "settings". They stand in its template; each names what it sets, and acts at once:
//
//   {"extends": "ui/setting-switch", "name": "Combo", "components": [
//     {"type": "SettingSwitch", "setting": "IsShowCombo"}], …
//
// A row that would change nothing here hides.
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/switch.h"

namespace engine {
class Label;
}

namespace quorvel {

class SettingSwitch : public Component {
 private:
  void Enabled() override;

  std::string setting;
  Ref<Switch> control;

  FIELDS(SettingSwitch, Component, setting, control)
};

// A value between two buttons. It always shows what counts now, whoever has changed it.
class SettingStepper : public Component {
 public:
  void Next() { Step(1); }
  void Previous() { Step(-1); }

 private:
  void Enabled() override;
  void Frame() override;
  void Step(int by) const;

  std::string setting;
  Ref<Label> value;

  FIELDS(SettingStepper, Component, setting, value)
};

void ApplySettingsToSong();  // a paused one takes up what has changed

}  // namespace quorvel
