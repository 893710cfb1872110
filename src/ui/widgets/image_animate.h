// Shows pictures in a row, as a flip book does: on the Image or the Sprite of its object.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/sprite.h"
#include "engine/widgets/image.h"

namespace quorvel {

struct ImageAnimateData : Record {
  std::string name;
  std::vector<PicturePtr> spriteList;

  FIELDS(ImageAnimateData, Record, name, spriteList)
};

class ImageAnimate : public Component {
 public:
  std::vector<PicturePtr> spriteList;
  std::vector<ImageAnimateData> dataList;  // others that it can show
  bool isLoop = true;

  void Play();                         // from the first picture
  void Play(const std::string& name);  // of `dataList`; the usual ones where it has none of that name
  void UpdateSpriteList(const std::vector<PicturePtr>& list);  // these from now on
  void Stop();                                                 // on the last one
  void UpdateSprite(int index);
  bool IsPlaying() const { return isPlaying; }

 private:
  void Started() override;
  void Frame() override;
  void Begin();
  const std::vector<PicturePtr>& CurrentList() const;

  float timeChange = 0;  // seconds for each picture; 0: it stands still
  bool autoPlay = true;

  static constexpr int usual = -1;
  int shown = usual;  // else one of `dataList`
  bool isPlaying = false;
  float frameTimer = 0;
  int frameIndex = 0;  // that comes next

  FIELDS(ImageAnimate, Component, spriteList, dataList, timeChange, isLoop, autoPlay)
};

}  // namespace quorvel
