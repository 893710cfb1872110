// One song of a list. A tap sings it; one that is closed is offered for coins or for an ad.
//
// Ways to play whose songs show or begin otherwise derive from it, and their list names a row with that
// class. A cell is used again for other songs: what a tap brings about is handed a TappedSong and asks the
// cell nothing.
#pragma once
#include "engine/widgets/image.h"
#include "play/judgement.h"
#include "selection/tapped_song.h"
#include "ui/high_score.h"

namespace quorvel {

class SongUI : public Component {
 public:
  virtual void SetInfo(const SongPtr& of);
  void RefreshCellView() { SetInfo(song); }

  void CelebrateRating(RatingLevel rating);  // that is better than ever before

  // ---- its buttons ----
  virtual void Play();  // the tap on the row
  void toggleLikeSong();
  void OnClickPreviewSong();  // a piece of its music, and a second tap ends it
  void OnClickCustomSongOptionPopup();

  SongPtr song;

 protected:
  virtual quorvel::Play MakePlay() const;            // of the song, as is chosen now
  virtual void StartPlay(const TappedSong& tapped);  // a popup that asks something first opens here

 private:
  void ShowState();
  void ShowPrice();
  bool Refuses() const;  // and says why
  void OpenLink() const;
  void OfferToUnlock();
  WayIn ForCoins();
  WayIn ForAd();

  Ref<Label> songNameTxt, singerTxt;
  Ref<Image> mainBackground, icon, ratingImage, favoriteStar;
  Ref<Image> playBackground, playIcon;  // how the song begins: it is sung, fetched or opened first
  Ref<HighScore> highScore;
  Ref<Object> unlockByCoinObject;
  Ref<Image> priceIcon;
  Ref<Label> numCoinNeedText;
  Ref<Object> favoriteButton, gNewIcon, btnPreviewMusic;
  Ref<Image> previewIcon;

  FIELDS(SongUI, Component, songNameTxt, singerTxt, mainBackground, icon, ratingImage, favoriteStar,
         favoriteButton, playBackground, playIcon, highScore, unlockByCoinObject, priceIcon, numCoinNeedText,
         gNewIcon, btnPreviewMusic, previewIcon)
};

}  // namespace quorvel
