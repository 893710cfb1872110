// What a button does beside being pressed.
#pragma once
#include "core/quorvel.h"
#include "engine/media/clip.h"
#include "engine/objects/object.h"

namespace quorvel {

// On a Button or a Collider: a sound, a tremble, a blink, then what it is for. It may lead to a web address.
class ButtonController : public Component {
 public:
  void HandleClick();
  void OpenURL(const std::string& address);
  Event<> onClickEvent;

 private:
  void Started() override;
  std::string Address() const;
  void Act();
  static Routine Blink(Ref<ButtonController> button);

  std::string url;
  std::string gameConfigNameUrl;    // a field of GameConfig that holds the address
  std::string remoteConfigNameUrl;  // a remote value that does, if there is one
  bool isBlinking = false;          // its children blink before it acts
  float timeBlink = 0.1f, totalTimeBlink = 0.5f, delayTimeBlink = 0.25f;
  Ref<Object> blinkRoot;  // none: its own object
  bool isVibrate = false;
  std::string soundName = "clickText";
  ClipPtr sound;  // in place of that

  FIELDS(ButtonController, Component, url, gameConfigNameUrl, remoteConfigNameUrl, isBlinking, timeBlink,
         totalTimeBlink, delayTimeBlink, blinkRoot, isVibrate, soundName, sound, onClickEvent)
};

// The sound of a button that has nothing else to say.
ENUM(ButtonSoundType, se_bt, se_bt_ok, se_bt_cancel)

class ButtonSound : public Component {
 public:
  void PlayClickSound();

 private:
  void Started() override;

  ButtonSoundType buttonType = ButtonSoundType::se_bt;

  FIELDS(ButtonSound, Component, buttonType)
};

}  // namespace quorvel
