/*
 * Presents a drawn reward by fading and shrinking it into place, with a dancing singer if the
 * reward is one. Show starts the effect and calls SetCharacter, which clears the stage and starts
 * a routine that loads the singer and hands it to Dance.
 */
#include "screens/shop/gacha_reward_effect.h"

#include "content/look_kinds.h"
#include "content/reward_type.h"
#include "engine/motion/tween.h"
#include "engine/objects/routine_runner.h"
#include "stage/character.h"

namespace quorvel {

REGISTER(GachaRewardEffect)

static const LookKind* SingersOf(RewardType reward) {
  // Rewards that are not singers give null, and SetCharacter then leaves the stage empty.
  switch (reward) {
    case RewardType::UNLOCK_CHARACTER_BF: return &LookKind::Of(Look::player);
    case RewardType::UNLOCK_CHARACTER_GF: return &LookKind::Of(Look::partner);
    case RewardType::UNLOCK_CHARACTER_OP: return &LookKind::Of(Look::opponent);
    default: return nullptr;
  }
}

void GachaRewardEffect::Hide() { Owner().SetActive(false); }

void GachaRewardEffect::Show(const GachaRewardMaster& entry) {
  Owner().SetActive(true);
  SetCharacter(entry);
  Group& whole = Owner().GetOrAdd<Group>();
  // The start values are set before the tweens, so a repeated Show begins again from invisible and
  // double size.
  whole.opacity = 0;
  Owner().scale = {2, 2};
  FadeTo(whole, 1, rewardEffectDuration).With(Ease::linear);
  ScaleTo(Owner(), 1, rewardEffectDuration).With(Ease::linear);
}

// Only the last one asked for appears.
void GachaRewardEffect::SetCharacter(const GachaRewardMaster& entry) {
  // Stopped first, or a slow earlier load could still put its singer beside the new one.
  if (loading) loading->Stop();
  // Goes through a copy of the list, because destroying a child changes the original.
  for (Object* before : std::vector(characterContainer->Children())) before->DestroyNow();
  const LookKind* kind = SingersOf(entry.reward.rewardType);
  const auto singers = kind ? kind->Looks() : nullptr;
  const auto* singer = singers ? singers->Find(entry.reward.specialRewardId) : nullptr;
  if (singer) loading = Run(Load(*singer));
}

// Takes the resource by value, so the routine has its own while it waits. LetGo comes after Dance,
// which copies the loaded object first.
Routine GachaRewardEffect::Load(CustomObjectResource singer) {
  if (const Ref<Object> loaded = co_await singer.Load()) Dance(*loaded);
  singer.LetGo();
}

void GachaRewardEffect::Dance(const Object& singer) {
  Object& made = Object::Copy(singer, characterContainer.Get());
  made.SetActive(true);
  made.position = characterOffset;
  made.scale = made.scale * characterScale;
  if (made.Get<Character>())
    beat->Add(made);
  else
    made.Destroy();
}

}  // namespace quorvel
