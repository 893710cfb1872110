/*
 * Small independent components; the one for a single click keeps its state in the preferences, so
 * it outlasts the object.
 */
#include "ui/widgets/small_behaviours.h"

#include "core/values/game_config.h"
#include "core/values/kept_values.h"
#include "engine/input/input.h"

namespace quorvel {

REGISTER(OneTimeClick, Click, ResetClick)
REGISTER(HideOnDisable)
REGISTER(CustomerSupportButton)
REGISTER(TouchSparks)

void OneTimeClick::Created() {
  // Objects of the same name that have no key share one memory.
  if (key.empty()) key = Owner().name;
}

// Without a stored value the default 1 shows the object; Click stores 0.
void OneTimeClick::Started() { Owner().SetActive(Kept<int>(key, 1) > 0); }

void OneTimeClick::Click() {
  Keep(key, 0);
  Owner().SetActive(false);
}

// Only forgets the click; the object is not shown again here.
void OneTimeClick::ResetClick() { Preferences::The().Delete(key); }

void CustomerSupportButton::Created() { Owner().SetActive(GameConfig.IS_CALL_API_REQUEST > 0); }

void TouchSparks::Frame() {
  for (auto& touch : Input::The().Touches()) {
    if (touch.phase != Phase::began) continue;
    sparks->Owner().position = touch.position;
    sparks->Play();
  }
}

}  // namespace quorvel
