// What was drawn comes to light: rays, and singers in person.
#pragma once
#include "content/custom_object_resource.h"
#include "content/gacha_master.h"
#include "core/quorvel.h"
#include "engine/draw/group.h"
#include "stage/bpm_tick.h"

namespace quorvel {

class GachaRewardEffect : public Component {
 public:
  void Show(const GachaRewardMaster& entry);
  void Hide();
  void SetCharacter(const GachaRewardMaster& entry);  // in place of the one before

 private:
  Routine Load(CustomObjectResource singer);
  void Dance(const Object& singer);

  Ref<Object> characterContainer;
  Ref<BPMTick> beat;
  float rewardEffectDuration = 0.5f;
  float characterScale = 1;
  Vec2 characterOffset;
  RoutineHandle loading;

  FIELDS(GachaRewardEffect, Component, characterContainer, beat, rewardEffectDuration, characterScale,
         characterOffset)
};

}  // namespace quorvel
