/*
 * Keeps a timer and a picture index, and swaps the picture when timeChange has run out. Both Play
 * methods choose a list through shown, then Begin resets the state and shows the first picture at
 * once. Frame advances from there until Stop, or the end of a list that doesn't loop, clears
 * isPlaying.
 */
#include "ui/widgets/image_animate.h"

#include <algorithm>

#include "engine/objects/overloads.h"
#include "engine/objects/players_time.h"

namespace quorvel {

static constexpr Operation operations[] = {
    OperationNamed<Overload<ImageAnimate>(&ImageAnimate::Play)>("Play"),
    OperationNamed<Overload<ImageAnimate, const std::string&>(&ImageAnimate::Play)>("Play"),
    OperationNamed<&ImageAnimate::Stop>("Stop"),
    OperationNamed<&ImageAnimate::UpdateSprite>("UpdateSprite"),
};
static const Registered registered(ImageAnimate::Class(), operations);

void ImageAnimate::Started() {
  // Begin, not Play, so that a list chosen before this stays chosen.
  if (autoPlay) Begin();
}

void ImageAnimate::Play() {
  shown = usual;
  Begin();
}

void ImageAnimate::Play(const std::string& name) {
  auto named = std::ranges::find(dataList, name, &ImageAnimateData::name);
  shown = named == dataList.end() ? usual : int(named - dataList.begin());
  Begin();
}

void ImageAnimate::UpdateSpriteList(const std::vector<PicturePtr>& list) {
  spriteList = list;
  Play();
}

const std::vector<PicturePtr>& ImageAnimate::CurrentList() const {
  return shown == usual ? spriteList : dataList[std::size_t(shown)].spriteList;
}

void ImageAnimate::Begin() {
  frameTimer = 0;
  frameIndex = 0;
  isPlaying = true;
  UpdateSprite(0);
}

void ImageAnimate::Stop() {
  isPlaying = false;
  // An empty list gives -1 here, which UpdateSprite turns away.
  frameIndex = int(CurrentList().size()) - 1;
  UpdateSprite(frameIndex);
}

void ImageAnimate::UpdateSprite(int index) {
  auto& list = CurrentList();
  if (list.empty() || index < 0) return;
  // In a loop frameIndex grows past the list, and the remainder wraps it: index 7 of 3 pictures
  // shows number 1.
  const PicturePtr& picture = list[std::size_t(index) % list.size()];
  if (auto image = Owner().Get<Image>()) image->picture = picture;
  if (auto sprite = Owner().Get<Sprite>()) sprite->picture = picture;
}

// One picture at most in each frame of the game, so that a slow one skips none.
void ImageAnimate::Frame() {
  if (!isPlaying || CurrentList().empty() || timeChange <= 0) return;
  frameTimer += PlayersTime::StepOf(this);
  if (frameTimer <= timeChange) return;
  // Subtracting keeps the surplus: with a timeChange of 0.1, a timer at 0.13 goes on from 0.03.
  frameTimer -= timeChange;
  UpdateSprite(frameIndex++);
  if (!isLoop && frameIndex >= std::ssize(CurrentList())) isPlaying = false;
}

}  // namespace quorvel
