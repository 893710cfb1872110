// One song of a list. A tap sings it; one that is closed is offered for coins or for an ad.
//
// Ways to play whose songs show or begin otherwise derive from it, and their list names a row with that
// class. A cell is used again for other songs: what a tap brings about is handed a TappedSong and asks the
// cell nothing.
#pragma once
#include "engine/widgets/image.h"
#include "selection/tapped_song.h"
#include "ui/high_score.h"

namespace quorvel {

class SongUI : public Component {
 public:
  virtual void SetInfo(const SongPtr& of);
  void RefreshCellView() { SetInfo(song); }

  virtual void Play();  // the tap on the row

  SongPtr song;

 protected:
  virtual quorvel::Play MakePlay() const;            // of the song, as is chosen now
  virtual void StartPlay(const TappedSong& tapped);  // a popup that asks something first opens here

 private:
  void OfferToUnlock();
  WayIn ForCoins();
  WayIn ForAd();

  Ref<Label> songNameTxt, singerTxt;
  Ref<Image> mainBackground, icon, ratingImage, playIcon;
  Ref<HighScore> highScore;
  Ref<Object> unlockByCoinObject;
  Ref<Label> numCoinNeedText;

  FIELDS(SongUI, Component, songNameTxt, singerTxt, mainBackground, icon, ratingImage, playIcon, highScore,
         unlockByCoinObject, numCoinNeedText)
};

}  // namespace quorvel
