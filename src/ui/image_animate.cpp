/*
 * Steps through the pictures by the clock. Play shows the first, then Frame adds up time in
 * frameTimer and, whenever that passes timeChange, hands frameIndex to UpdateSprite, which wraps
 * it round the list.
 */
#include "ui/image_animate.h"

#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(ImageAnimate, Play, Stop, UpdateSprite)

void ImageAnimate::Started() {
  if (autoPlay) Play();
}

void ImageAnimate::Play() {
  frameTimer = 0;
  frameIndex = 0;
  isPlaying = true;
  UpdateSprite(0);
}

void ImageAnimate::Stop() {
  isPlaying = false;
  frameIndex = int(spriteList.size()) - 1;
  UpdateSprite(frameIndex);
}

void ImageAnimate::UpdateSprite(int index) {
  if (spriteList.empty() || index < 0) return;
  const PicturePtr& picture = spriteList[std::size_t(index) % spriteList.size()];
  if (auto image = Owner().Get<Image>()) image->picture = picture;
  if (auto sprite = Owner().Get<Sprite>()) sprite->picture = picture;
}

// One picture at most in each frame of the game, so that a slow one skips none.
void ImageAnimate::Frame() {
  if (!isPlaying || spriteList.empty() || timeChange <= 0) return;
  frameTimer += Time().step;
  if (frameTimer <= timeChange) return;
  // What is left over is kept, so the pace holds: with 0.1 for each picture, a timer at 0.13 goes
  // on from 0.03.
  frameTimer -= timeChange;
  UpdateSprite(frameIndex++);
  if (!isLoop && frameIndex >= std::ssize(spriteList)) isPlaying = false;
}

}  // namespace quorvel
