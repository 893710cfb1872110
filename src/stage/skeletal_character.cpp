#include "stage/skeletal_character.h"

#include "charts/lanes.h"
#include "core/values/game_config.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(SkeletalCharacter)

void SkeletalCharacter::Created() {
  LoadSpriteRenderer();
  PrepareCharacterIcon();
  danceEveryNumBeats = 2;
  if (!color) color = std::make_shared<JOVColor>();
  skeleton = Owner().Get<Figure>();
  if (!skeleton) return;
  skeleton->SetOn(GameConfig.IS_SHOW_CHARACTER > 0);
  SetColor(color);
}

// Who has no other pose for a direction takes the usual one.
void SkeletalCharacter::Show(const std::string& action, int direction) {
  for (int pose : {direction, Lanes::Of(direction)}) {
    const std::string name = action + std::to_string(MirrorDirection(pose));
    if (HasParameter(name)) return animator->SetTrigger(name);
  }
}

void SkeletalCharacter::Tint(const Color& to) {
  if (skeleton) skeleton->color = to;
}

void SkeletalCharacter::SetColor(std::shared_ptr<JOVColor> to) {
  if (!to) return;
  color = to;
  Tint({to->r, to->g, to->b, to->a});
}

void SkeletalCharacter::SetSortingOrder(int order) {
  if (skeleton) skeleton->order = order;
}

void SkeletalCharacter::Sing(int direction) {
  if (IsPlayingAction()) return;
  Log("Call Sing :: " + std::to_string(direction));
  Show("Sing", direction);
  SetColor(color);
}

void SkeletalCharacter::SingLongStart(int direction) {
  if (IsPlayingAction()) return;
  Show("SingLongStart", direction);
  SetColor(color);
}

void SkeletalCharacter::SingLongEnd(int direction) {
  if (!IsPlayingAction()) Show("SingLongEnd", direction);
}

void SkeletalCharacter::MissNote(int direction) {
  if (IsPlayingAction()) return;
  const std::string name = "MissNote" + std::to_string(MirrorDirection(direction));
  if (HasParameter(name)) animator->SetTrigger(name);
  Tint(colorChangeWhenMiss);
}

void SkeletalCharacter::Idle(int bpm) {
  if (IsPlayingAction() || !animator) return;
  animator->SetTrigger("Idle");
  ApplyTempo(float(bpm));
  SetColor(color);
}

}  // namespace quorvel
