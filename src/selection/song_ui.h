// One song of a list. A tap sings it; one that is closed is offered for coins or for an ad.
#pragma once
#include "catalogue/song.h"
#include "engine/widgets/image.h"
#include "ui/high_score.h"

namespace engine {
class Label;
}

namespace quorvel {

class SongUI : public Component {
 public:
  void SetInfo(const SongPtr& of);
  void Play();

 private:
  void StartPlay();
  void OfferToUnlock();
  void UnlockByCoin();
  void WatchAdToUnlock();

  Ref<Label> songNameTxt, singerTxt;
  Ref<Image> mainBackground, icon, ratingImage, playIcon;
  Ref<HighScore> highScore;
  Ref<Object> unlockByCoinObject;
  Ref<Label> numCoinNeedText;
  SongPtr song;

  FIELDS(SongUI, Component, songNameTxt, singerTxt, mainBackground, icon, ratingImage, playIcon, highScore,
         unlockByCoinObject, numCoinNeedText)
};

}  // namespace quorvel
