#include "content/bundle_limits.h"

namespace quorvel {

TemplateLimits BundleLimits() {
  TemplateLimits limits;
  // clang-format off
  limits.components = {
      // what is seen and heard
      "AudioSource", "Canvas", "Figure", "Group", "Image", "Label", "Particles", "RectTransform", "Sprite", "VideoPlayer",
      // what moves it
      "Animator", "ImageAnimate", "MovingLoop", "MovingLopUI", "OpacityLoop", "RotationLoop", "TweenPlayer",
      // the stage of a song
      "Character", "EchoFX", "MapData", "Scenery", "SubCharacter",
      // its own countdown and health bar
      "HealthBar", "IntroData", "Slider",
      // its notes, and what happens with them
      "BoxBase", "DataEventHandler", "DoTrigger", "GameHealthChangeEventHandler", "LaneTarget", "NoteMappingData",
      "TimeMusicTrigger",
      // its story
      "Dialog", "InGameAnimationControl",
  };
  // clang-format on
  limits.templates = {"characters/", "dialogue/", "notes/", "stages/"};
  return limits;
}

}  // namespace quorvel
