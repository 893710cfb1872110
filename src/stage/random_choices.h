// Decoration that is another one each time. An empty list changes nothing, and a delay that is missing is 0.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/sprite.h"
#include "engine/objects/object.h"

namespace quorvel {

// Shows one of several things and hides the others.
class RandomEnable : public Component {
 public:
  void RandomEnableObject();
  void RandomEnableObjectDelay();  // the others go at once

  std::vector<Ref<Object>> objects;
  std::vector<float> timeDelays;  // seconds, one for each of them

  FIELDS(RandomEnable, Component, objects, timeDelays)
};

class RandomEnableSprite : public Component {
 public:
  void RandomEnableSpriteInstant();
  void RandomEnableSpriteWithDelay();  // until then there is none

  std::vector<PicturePtr> sprites;
  std::vector<float> timeDelays;
  Ref<Sprite> spriteRenderer;

  FIELDS(RandomEnableSprite, Component, sprites, timeDelays, spriteRenderer)

 private:
  int Choose() const;
};

// Shows one more of several things as it comes.
class RadomParticles : public Component {
  void Created() override;

  std::vector<Ref<Object>> gos;

  FIELDS(RadomParticles, Component, gos)
};

class ChangeMaterialColor : public Component {
 public:
  void ChangeColor();

  Ref<Tinted> targetMaterial;  // what takes on one of the colours
  std::vector<Color> colors;
  Ref<Object> targetTransform;  // stages name it and a size, but only colours change
  float sizeMultiplyier = 0;

  FIELDS(ChangeMaterialColor, Component, targetMaterial, colors, targetTransform, sizeMultiplyier)
};

}  // namespace quorvel
