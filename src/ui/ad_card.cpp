/*
 * Draws a curtain over the screen, shows a card while a countdown runs, and reports whether it was
 * watched. Offer hooks this into AdsManager; Show keeps the callback and pauses the music, and
 * Close opens the curtain, resumes music that was playing and calls back. apart_ holds the
 * curtain's place: 0 is shut, 1 is open.
 */
#include "ui/ad_card.h"

#include "ads/ads_manager.h"
#include "core/audio_manager2.h"
#include "engine/motion/tween.h"
#include "ui/alpha_loading.h"

namespace quorvel {

REGISTER(AdCard, Skip)

void AdCard::Offer() {
  AdsManager::present = [](std::function<void(bool)> onClosed) { Instance().Show(std::move(onClosed)); };
  AdsManager::coverScreen = [](bool on) {
    constexpr float fadeTime = 0.5f;
    if (on) return AlphaLoading::Instance().StartLoading(fadeTime);
    if (AlphaLoading::Exists()) AlphaLoading::Instance().EndLoading(fadeTime);
  };
}

void AdCard::Created() {
  SharedView::Created();
  HangCurtain(1);
  card->opacity = 0;
}

void AdCard::Show(std::function<void(bool)> onClosed) {
  onClosed_ = std::move(onClosed);
  wasMusicPlaying_ = AudioManager2::Instance().IsPlayingBGM();
  AudioManager2::Instance().PauseBGM();
  PullCurtain(0, {});
  countDown->StartRun(seconds, [this](bool) { Close(true); });
  Tweens::Stop(timeLeft);
  timeLeft->amount = 1;
  Change(timeLeft, &Image::amount, 0, float(seconds)).With(Ease::linear).Unscaled();
}

void AdCard::Close(bool watched) {
  // Taken out before anything else happens, so a second Close finds no callback and the result is
  // told once.
  auto tell = std::exchange(onClosed_, {});
  if (!tell) return;  // the curtain is already on its way up
  countDown->Stop();
  PullCurtain(1, [this] { Owner().Destroy(); });
  if (wasMusicPlaying_) AudioManager2::Instance().PlayBGM();
  tell(watched);
}

// ---- the curtain ----

void AdCard::PullCurtain(float to, std::function<void()> then) {
  constexpr float time = 0.4f;
  const bool isClosing = to == 0;
  // Once the curtain opens, the card takes no more touches, though it lives until the tween ends.
  Owner().GetOrAdd<Group>().touchable = isClosing;
  Tweens::Stop(this);
  Change(this, apart_, to, time, [this](float apart) { HangCurtain(apart); })
      .With(isClosing ? Ease::outBounce : Ease::inCubic)
      .Unscaled()
      .Ended(this, std::move(then));
  Tweens::Stop(card);
  // The card appears in the last 0.2 of the 0.4 seconds when the curtain shuts, and is gone after
  // the first 0.2 when it opens.
  FadeTo(card, isClosing ? 1 : 0, time / 2).After(isClosing ? time / 2 : 0).Unscaled();
}

void AdCard::HangCurtain(float apart) {
  constexpr float halfWidth = 620, swagHeight = 260;
  apart_ = apart;
  left->position.x = -apart * halfWidth;
  right->position.x = apart * halfWidth;
  swags->position.y = apart * swagHeight;
}

}  // namespace quorvel
