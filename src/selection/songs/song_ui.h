// One song of a list. A tap sings it; one that is closed is offered for coins or for an ad.
//
// Ways to play whose songs show or begin otherwise derive from it, and their list names a row with that
// class. A cell is used again for other songs: what a tap brings about is handed a TappedSong and asks the
// cell nothing.
#pragma once
#include "catalogue/judgement.h"
#include "economy/song_unlock.h"
#include "engine/motion/particles.h"
#include "engine/sound/audio_source.h"
#include "engine/widgets/image.h"
#include "selection/songs/tapped_song.h"
#include "ui/widgets/high_score.h"

namespace quorvel {

class SongDrawer;

class SongUI : public Component {
 public:
  virtual void SetInfo(const SongPtr& of);
  void RefreshCellView() { SetInfo(song); }

  bool HasMedal() const { return ratingImage->Owner().IsActive(); }
  void SetRating(RatingLevel rating);  // none: no medal
  // A new one comes down on the row and settles. Then `callback` is told.
  void DisplayRatingAnimation(std::function<void()> callback, RatingLevel rating);

  // ---- its buttons ----
  void OnBtnPlayClick();  // the tap on the row
  virtual void Play();
  void OnClickMore() { onMore(); }
  virtual void toggleLikeSong();
  void OnClickPreviewSong();  // a piece of its music, and a second tap ends it
  void OnClickCustomSongOptionPopup();

  virtual quorvel::Play MakePlay() const;  // of the song, as is chosen now

  SongPtr song;
  std::string indexText;              // its number in the list
  std::function<void()> onClickSong;  // it was tapped
  std::function<void()> onMore;       // opens the drawer, or closes it; none: there is none here
  Ref<SongDrawer> drawer;             // that is open below it

 protected:
  virtual SongUnlock Lock() const { return SongUnlock(song); }
  virtual bool IsOpen() const { return Lock().IsOpen(); }
  virtual std::string CountsAdsAs() const;           // the beginning of the event; the song's id ends it
  virtual void StartPlay(const TappedSong& tapped);  // a popup that asks something first opens here

  Ref<Image> favoriteStar;
  Ref<HighScore> highScore;

 private:
  bool CanBeHeard() const;
  void ShowState();
  void ShowPrice();
  bool Refuses() const;  // and says why
  void OpenLink() const;
  void OfferToUnlock();
  WayIn ForCoins();
  WayIn ForAd();

  Ref<Label> indexTxt, songNameTxt, singerTxt, weekTxt;
  Ref<Image> mainBackground, icon, ratingImage;
  Ref<Image> playBackground, playIcon;  // how the song begins: it is sung, fetched or opened first
  Ref<Particles> ratingStars;
  std::vector<ClipPtr> ratingSoundIn, ratingSoundOut;  // by grade: as it comes down, and as it settles
  Ref<Object> unlockByCoinObject;
  Ref<Image> priceIcon;
  Ref<Label> numCoinNeedText;
  Ref<Object> gNewIcon, btnPreviewMusic, btnMore;
  Ref<Image> previewIcon, moreIcon;

  FIELDS(SongUI, Component, indexTxt, songNameTxt, singerTxt, weekTxt, mainBackground, icon, ratingImage,
         favoriteStar, playBackground, playIcon, ratingStars, ratingSoundIn, ratingSoundOut, highScore,
         unlockByCoinObject, priceIcon, numCoinNeedText, gNewIcon, btnPreviewMusic, btnMore, previewIcon,
         moreIcon)
};

}  // namespace quorvel
