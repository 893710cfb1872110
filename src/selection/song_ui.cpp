/*
 * Draws a song's row as open or closed and turns a tap into a play. Play starts an open song at
 * once; for a closed one OfferToUnlock asks first, and each answer carries a WayIn whose open
 * function pays or counts the ad. The cell may show another song by the time an answer comes, so
 * the play and the song are captured beforehand and the cell is only redrawn if it still shows
 * that song.
 */
#include "selection/song_ui.h"

#include "ads/analytics.h"
#include "catalogue/level_controller.h"
#include "core/audio_manager2.h"
#include "core/format.h"
#include "core/text_translator.h"
#include "economy/song_unlock.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"
#include "selection/medals.h"
#include "ui/common_popup.h"

namespace quorvel {

REGISTER(SongUI, Play)

void SongUI::SetInfo(const SongPtr& of) {
  song = of;
  const SongUnlock lock(song);
  const bool isOpen = lock.IsOpen();
  songNameTxt->SetText(song->songName);
  singerTxt->SetText(song->singer);
  // Where it would stand, a closed song has its price.
  highScore->RefreshInfo(LevelController::ins->gameMode, isOpen ? song->id : "");
  LatePicture::Show(*icon, song->opCharacterIcon.name);
  // ShowMedal runs only for an open song; a closed one hides the image without looking for a
  // medal.
  ratingImage->Owner().SetActive(isOpen && ShowMedal(*ratingImage, *song));
  unlockByCoinObject->SetActive(!isOpen && lock.TakesCoins());
  numCoinNeedText->SetText(std::to_string(song->GetCoinToUnlock()));
  mainBackground->picture = Assets::Load<Picture>(isOpen ? "ui/kit/row" : "ui/kit/row.locked");
  playIcon->picture = Assets::Load<Picture>(isOpen ? "ui/icons/play" : "ui/icons/lock");
}

// ---- the tap ----

void SongUI::Play() {
  LevelController::ins->ResetCustomSong();
  // The lock is asked anew at each tap, since the song may have been opened after the row was
  // drawn.
  SongUnlock(song).IsOpen() ? StartPlay({{.play = MakePlay()}}) : OfferToUnlock();
}

Play SongUI::MakePlay() const {
  const auto& level = *LevelController::ins;
  return level.MakePlay(song, level.gameMode, level.gameDifficultMode);
}

void SongUI::StartPlay(const TappedSong& tapped) { tapped.Sing(*this); }

// ---- a closed one ----

void SongUI::OfferToUnlock() {
  const SongUnlock lock(song);
  // The play is made when the offer opens, so a mode or difficulty chosen later does not change
  // what was offered. The inner function holds copies, as it runs after this method has returned.
  auto sing = [self = Ref<SongUI>(this), play = MakePlay()](const WayIn& wayIn) {
    return [=] {
      CommonPopup::ins().Hide();
      if (self) self->StartPlay({{.play = play}, wayIn});
    };
  };
  CommonPopup::Answers answers;
  if (lock.TakesCoins()) answers.push_back({Translated("Yes"), sing(ForCoins())});
  if (lock.TakesAds()) answers.push_back({Translated("Watch an ad"), sing(ForAd())});
  if (answers.empty()) return;  // it is the prize of an event
  answers.push_back({Translated("No"), {}});
  // A song that opens only for ads is offered with its name and no question about coins.
  const std::string price =
      lock.TakesCoins() ? Format(Translated("Light up this song for {0} coins?"), song->GetCoinToUnlock())
                        : "";
  CommonPopup::ins().Show(song->songName, price, answers, true);
}

WayIn SongUI::ForCoins() {
  const SongUnlock lock(song);
  return {.price = lock.Price(), .reason = "song", .open = [self = Ref<SongUI>(this), lock, of = song] {
            // If the lock does not open, false goes back before the sound and the redraw, and the
            // row stays closed.
            if (!lock.Open()) return false;
            AudioManager2::Instance().PlaySFX("unlock");
            if (self && self->song == of) self->RefreshCellView();
            return true;
          }};
}

// Each ad lets the player sing once, and the last one opens the song for good.
WayIn SongUI::ForAd() {
  return {.open = [self = Ref<SongUI>(this), lock = SongUnlock(song), of = song] {
    const bool isOpened = lock.CountAd();
    Analytics::SendDesignEvent("FreePlay:WatchAds:" + of->id);
    // The row is drawn again after every counted ad, whether or not it was the one that opened the
    // song.
    if (self && self->song == of) self->RefreshCellView();
    return isOpened;
  }};
}

}  // namespace quorvel
