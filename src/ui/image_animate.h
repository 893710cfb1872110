// Shows pictures in a row, as a flip book does: on the Image or the Sprite of its object.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/sprite.h"
#include "engine/widgets/image.h"

namespace quorvel {

class ImageAnimate : public Component {
 public:
  std::vector<PicturePtr> spriteList;

  void Play();  // from the first picture
  void Stop();  // on the last one
  void UpdateSprite(int index);
  bool IsPlaying() const { return isPlaying; }

 private:
  void Started() override;
  void Frame() override;

  float timeChange = 0;  // seconds for each picture; 0: it stands still
  bool isLoop = true;
  bool autoPlay = true;

  bool isPlaying = false;
  float frameTimer = 0;
  int frameIndex = 0;  // that comes next

  FIELDS(ImageAnimate, Component, spriteList, timeChange, isLoop, autoPlay)
};

}  // namespace quorvel
