#include "selection/song_ui.h"

#include "ads/analytics_hub.h"
#include "catalogue/level_controller.h"
#include "core/audio_manager2.h"
#include "core/format.h"
#include "core/text_translator.h"
#include "economy/song_unlock.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"
#include "selection/medals.h"
#include "ui/buy.h"
#include "ui/common_popup.h"
#include "ui/rewarded_ad.h"
#include "ui/scene_controller.h"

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
  ratingImage->Owner().SetActive(isOpen && ShowMedal(*ratingImage, *song));
  unlockByCoinObject->SetActive(!isOpen && lock.TakesCoins());
  numCoinNeedText->SetText(std::to_string(song->GetCoinToUnlock()));
  mainBackground->picture = Assets::Load<Picture>(isOpen ? "ui/kit/row" : "ui/kit/row.locked");
  playIcon->picture = Assets::Load<Picture>(isOpen ? "ui/icons/play" : "ui/icons/lock");
}

void SongUI::Play() { SongUnlock(song).IsOpen() ? StartPlay() : OfferToUnlock(); }

void SongUI::StartPlay() {
  auto scene = Owner().InParents<SceneController>();
  auto& level = *LevelController::ins;
  AudioManager2::Instance().StopBGM();
  scene->Run(scene->LoadGameSceneWithSong(
      {.song = song, .gameMode = level.gameMode, .difficulty = level.gameDifficultMode}));
  if (level.IsPracticeMode()) return Analytics::SendDesignEvent("PracticeFreePlay:PlaySong:" + song->id);
  AnalyticsHub::MatchEvents.OnFreePlaySong(song->id);
}

// ---- a closed one ----

void SongUI::OfferToUnlock() {
  const SongUnlock lock(song);
  auto then = [self = Ref<SongUI>(this)](void (SongUI::*unlock)()) {
    return [self, unlock] {
      CommonPopup::ins().Hide();
      if (self) ((*self).*unlock)();
    };
  };
  CommonPopup::Answers answers;
  if (lock.TakesCoins()) answers.push_back({Translated("Yes"), then(&SongUI::UnlockByCoin)});
  if (lock.TakesAds()) answers.push_back({Translated("Watch an ad"), then(&SongUI::WatchAdToUnlock)});
  if (answers.empty()) return;  // it is the prize of an event
  answers.push_back({Translated("No"), {}});
  const std::string price =
      lock.TakesCoins() ? Format(Translated("Light up this song for {0} coins?"), song->GetCoinToUnlock())
                        : "";
  CommonPopup::ins().Show(song->songName, price, answers, true);
}

void SongUI::UnlockByCoin() {
  const SongUnlock lock(song);
  if (!Buy(lock.Price(), "song", [&] { return lock.Open(); })) return;
  AudioManager2::Instance().PlaySFX("unlock");
  SetInfo(song);
}

// Each ad lets the player sing once, and the last one opens the song for good.
void SongUI::WatchAdToUnlock() {
  ShowRewardedAd([self = Ref<SongUI>(this), watched = song] {
    SongUnlock(watched).CountAd();
    Analytics::SendDesignEvent("FreePlay:WatchAds:" + watched->id);
    if (!self) return;
    self->SetInfo(watched);
    self->StartPlay();
  });
}

}  // namespace quorvel
