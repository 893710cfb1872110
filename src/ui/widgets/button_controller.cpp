/*
 * Carries out what a tap on a button does. HandleClick plays the sound, looks up the address,
 * vibrates and then calls Act, either at once or at the end of the Blink routine. Act fires the
 * click event and opens the address that HandleClick left in url. One static flag is shared by all
 * these buttons, so only one of them blinks at a time.
 */
#include "ui/widgets/button_controller.h"

#include "content/remote_config.h"
#include "core/sounds/audio_manager2.h"
#include "core/step_routine_runner.h"
#include "core/values/game_config.h"
#include "core/values/game_static.h"
#include "core/values/setting_controller.h"
#include "engine/driver/engine.h"
#include "engine/widgets/button.h"
#include "engine/widgets/collider.h"

namespace quorvel {

REGISTER(ButtonController, HandleClick, OpenURL)
REGISTER(ButtonSound, PlayClickSound)

template <class Self>
static void ListenToTaps(Self* self, void (Self::*onTap)()) {
  if (auto button = self->Owner().template Get<Button>()) button->onTap.Add(self, [=] { (self->*onTap)(); });
  if (auto shape = self->Owner().template Get<Collider>()) shape->onTap.Add(self, [=] { (self->*onTap)(); });
}

void ButtonController::Started() {
  ListenToTaps(this, &ButtonController::HandleClick);
  // Only a button that names a config field hides itself for want of an address; others may well
  // have none and just fire their event.
  if (!gameConfigNameUrl.empty() && Address().empty()) Owner().SetActive(false);  // there is no page yet
}

void ButtonController::HandleClick() {
  if (sound)
    AudioManager2::Instance().PlaySFX(sound);
  else if (!soundName.empty())
    AudioManager2::Instance().PlaySFX(soundName);
  // Looked up again at each tap, since config values may have changed after the start.
  url = Address();
  if (isVibrate && SettingController::isVibration) Vibrate(0.02f);

  if (!isBlinking) return Act();
  // While one button blinks, a tap on any blinking button ends here: it has sounded and perhaps
  // vibrated, but does not act.
  if (GameStatic::IsButtonBlinking) return;
  GameStatic::IsButtonBlinking = true;
  StepRoutineRunner::Instance().Run(Blink(this));
}

std::string ButtonController::Address() const {
  std::string address = url;
  // Later sources win: the button's own url, then the config field if it holds text, then the
  // remote value, which gets the result so far as its fallback.
  if (auto value = GetField(GameConfig.Class(), &GameConfig, gameConfigNameUrl))
    if (auto text = std::get_if<std::string>(&*value)) address = *text;
  return remoteConfigNameUrl.empty() ? address : RemoteConfig::GetRemoteString(remoteConfigNameUrl, address);
}

void ButtonController::Act() {
  const std::string address = url;  // the event may remove this button
  onClickEvent();
  if (!address.empty()) OpenLink(address);
}

void ButtonController::OpenURL(const std::string& address) { OpenLink(address); }

// The button may be gone at any moment. Whatever happens, others must be able to blink afterwards.
Routine ButtonController::Blink(Ref<ButtonController> button) {
  // Copied before the first wait, because the button may not be there to ask after it.
  const float phase = button->timeBlink, total = button->totalTimeBlink, rest = button->delayTimeBlink;
  std::vector<Ref<Object>> blinking;
  Object& root = button->blinkRoot ? *button->blinkRoot : button->Owner();
  // Only children that are active now take part, so that the final show(true) does not reveal
  // those hidden for another reason.
  for (Object* child : root.Children())
    if (child->IsActive()) blinking.push_back(child);
  auto show = [&blinking](bool shown) {
    for (auto& child : blinking)
      if (child) child->SetActive(shown);
  };

  bool shown = false;
  // Begins hidden and swaps after each phase: a phase of 0.25 and a total of 0.5 hide once and
  // show once. The phase must be above 0, or time never reaches the total.
  for (float time = 0; time < total; shown = !shown) {
    time += phase;
    show(shown);
    co_await RealSeconds(phase);
  }
  co_await RealSeconds(rest);
  show(true);
  GameStatic::IsButtonBlinking = false;
  if (button) button->Act();
}

void ButtonSound::Started() { ListenToTaps(this, &ButtonSound::PlayClickSound); }

// The name of the enum value is also the name of the sound, so renaming a value changes what is
// played.
void ButtonSound::PlayClickSound() { AudioManager2::Instance().PlaySFX(std::string(NameOf(buttonType))); }

}  // namespace quorvel
