#include "stage/random_choices.h"

#include "core/random_utils.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(RandomEnable, RandomEnableObject, RandomEnableObjectDelay)
REGISTER(RandomEnableSprite, RandomEnableSpriteInstant, RandomEnableSpriteWithDelay)
REGISTER(RadomParticles)
REGISTER(ChangeMaterialColor, ChangeColor)

static constexpr int nobody = -1;

template <class T>
static int AnyOf(const std::vector<T>& list) {
  return list.empty() ? nobody : Dice().Int(0, int(list.size()));
}

static float DelayOf(int chosen, const std::vector<float>& delays) {
  return std::size_t(chosen) < delays.size() ? delays[std::size_t(chosen)] : 0;
}

// ---- things ----

static void HideOthers(const std::vector<Ref<Object>>& objects, int chosen) {
  for (int i = 0; i < std::ssize(objects); ++i)
    if (i != chosen && objects[std::size_t(i)]) objects[std::size_t(i)]->SetActive(false);
}

void RandomEnable::RandomEnableObject() {
  const int chosen = AnyOf(objects);
  if (chosen == nobody) return;
  HideOthers(objects, chosen);
  if (auto object = objects[std::size_t(chosen)]) object->SetActive(true);
}

void RandomEnable::RandomEnableObjectDelay() {
  const int chosen = AnyOf(objects);
  if (chosen == nobody) return;
  HideOthers(objects, chosen);
  StopRoutines();
  After(DelayOf(chosen, timeDelays), [object = objects[std::size_t(chosen)]] {
    if (object) object->SetActive(true);
  });
}

void RadomParticles::Created() {
  const int chosen = AnyOf(gos);
  if (chosen != nobody && gos[std::size_t(chosen)]) gos[std::size_t(chosen)]->SetActive(true);
}

// ---- pictures ----

int RandomEnableSprite::Choose() const {
  if (sprites.empty()) LogWarning(Owner().name + ": the list of sprites is empty");
  return spriteRenderer ? AnyOf(sprites) : nobody;
}

void RandomEnableSprite::RandomEnableSpriteInstant() {
  const int chosen = Choose();
  if (chosen != nobody) spriteRenderer->picture = sprites[std::size_t(chosen)];
}

void RandomEnableSprite::RandomEnableSpriteWithDelay() {
  const int chosen = Choose();
  if (chosen == nobody) return;
  spriteRenderer->picture = nullptr;
  StopRoutines();
  After(DelayOf(chosen, timeDelays), [this, picture = sprites[std::size_t(chosen)]] {
    if (spriteRenderer) spriteRenderer->picture = picture;
  });
}

void ChangeMaterialColor::ChangeColor() {
  if (targetMaterial && !colors.empty()) targetMaterial->color = RandomUtils::PickRandom(colors);
}

}  // namespace quorvel
