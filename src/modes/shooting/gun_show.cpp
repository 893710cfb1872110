/*
 * Plays an endless demonstration of one gun: notes fall in turn, the sight moves under each, and
 * the gun answers. Show replaces gun and routine together, since Perform uses gun_ for as long as
 * it runs.
 */
#include "modes/shooting/gun_show.h"

#include "engine/motion/tween.h"
#include "engine/objects/routine_runner.h"
#include "engine/objects/template.h"
#include "modes/shooting/gun_controller.h"
#include "modes/shooting/weapon_property.h"

namespace quorvel {

REGISTER(GunShow)

void GunShow::Show(const std::string& gun) {
  // The same gun again changes nothing while it is on show. Disabled empties shown_, so the next
  // call after that starts afresh.
  if (std::exchange(shown_, gun) == gun) return;
  if (performance_) performance_->Stop();
  if (gun_) gun_->Owner().DestroyNow();
  // The stopped routine may have left one in mid fall.
  for (auto& note : notes) note->SetActive(false);
  gun_ = Templates::Instantiate(gun, &Owner()).Get<GunController>();
  if (!gun_) return;
  Place(gun_->Owner());
  performance_ = Run(Perform());
}

// Both sets of offsets add up and both scales multiply: 2 for all guns and 1.5 for this one make
// 3.
void GunShow::Place(Object& gun) const {
  if (const auto all = Owner().Get<PlayerProperty>()) {
    gun.position += all->offsetPosition;
    gun.scale = gun.scale * all->scale;
  }
  if (const auto own = gun.Get<WeaponProperty>()) {
    gun.position += own->offsetPosition;
    gun.rotation += own->offsetRotation.z;
    gun.scale = gun.scale * own->offsetScale.Flat() * own->scale;
  }
}

// It is heard in the first round only: people read here.
Routine GunShow::Perform() {
  constexpr float height = 4, fall = 0.5f, rest = 0.2f, hold = 0.9f;  // of a note; seconds
  while (true) {
    for (auto& note : notes) {
      note->SetActive(true);
      note->position.y = height;
      MoveYTo(note, 0, fall).With(Ease::linear);
      co_await Seconds(fall / 2);
      gun_->AimAt(note->position.x);
      co_await Seconds(fall / 2);
      note->SetActive(false);
      // The last note stands for a long one, so each round shows single shots and then a held one.
      if (note == notes.back()) {
        gun_->PlayShotEffLoop();
        co_await Seconds(hold);
        gun_->StopShotEffLoop();
      } else {
        gun_->PlayShotEff();
      }
      co_await Seconds(rest);
    }
    gun_->isHeard = false;
  }
}

}  // namespace quorvel
