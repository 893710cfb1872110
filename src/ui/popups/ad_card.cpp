/*
 * Stands in for an ad service with a short break behind a curtain. Offer hands Breaks to
 * AdsManager; what it loads is a Break, and showing that leads to AdCard::Show, which drops the
 * curtain and starts the count. The end of the count, a torn supply or Skip all lead to End, which
 * raises the curtain and answers the listener. The movements run unscaled, so a paused game does
 * not stop them.
 */
#include "ui/popups/ad_card.h"

#include "ads/ads_manager.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/values/kept_values.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/widgets/rect_transform.h"
#include "ui/popups/alpha_loading.h"

namespace quorvel {

REGISTER(AdCard, Skip)

// ---- the service that has them ----

static const auto covers = AdsManager::CoverScreen.Answer([](bool on) {
  constexpr float fadeTime = 0.5f;
  if (on) return AlphaLoading::Instance().StartLoading(fadeTime);
  if (AlphaLoading::Exists()) AlphaLoading::Instance().EndLoading(fadeTime);
});

namespace {

struct Break : Ad {
  // Asked again after Load, since supply may have changed in between.
  bool CanShow() const override { return AdCard::supply != AdSupply::none; }
  void Show(Listener listener) override { AdCard::Instance().Show(std::move(listener)); }
};

struct Breaks : AdService {
  void Start(Id, std::function<void()> onReady) override { onReady(); }
  void Load(AdKind, Id, OnLoaded onLoaded) override {
    if (AdCard::supply == AdSupply::none) return onLoaded(nullptr, "there are no breaks now");
    onLoaded(std::make_shared<Break>(), "");
  }
  void SetVolume(float) override {}  // they are silent
};

}  // namespace

void AdCard::Offer() {
  // Static, because the manager keeps a pointer to it after this function has returned.
  static Breaks breaks;
  AdsManager::service = &breaks;
  AdsManager::Instance().Init();  // they tell nobody about the player, who need not consent
}

// ---- one of them ----

static std::string NextTip() {
  static const char* const tips[] = {
      "Does your hit say early or late each time? Match the beat in the settings!",
      "Boosts help you in your next song. You find them beside the list of songs.",
      "The more notes you hit, the brighter your medal shines. Without one miss, it blazes.",
      "Every song you win brings coins, and some bring tickets for a lucky draw.",
      "Gems are rare: events give them away. One handful opens a whole week.",
  };
  // The remainder brings the count back to the start: with five tips, a kept 4 shows the last one
  // and stores 5, which gives 0 the next time.
  const int next = Kept("next_tip", 0) % int(std::size(tips));
  Keep("next_tip", next + 1);
  return Translated(tips[next]);
}

void AdCard::Created() {
  SharedView::Created();
  // Begins open and with an unseen card, so that Show has a way to let the curtain fall.
  HangCurtain(1);
  card->opacity = 0;
}

void AdCard::Show(Ad::Listener listener) {
  listener_ = std::move(listener);
  tip->SetText(NextTip());
  // Asked before the pause, so that End only starts music that was playing.
  wasMusicPlaying_ = AudioManager2::Instance().IsPlayingBGM();
  AudioManager2::Instance().PauseBGM();
  PullCurtain(0, {});
  Tweens::Stop(timeLeft);
  timeLeft->amount = 1;
  Change(timeLeft, &Image::amount, 0, float(seconds)).With(Ease::linear).Unscaled();
  countDown->StartRun(
      seconds, [this](bool) { End(&Ad::Listener::onRewarded); },
      [this](int) {
        if (supply == AdSupply::torn) End(&Ad::Listener::onNotShown);
      });
}

void AdCard::Skip() { End(&Ad::Listener::onClosed); }

void AdCard::End(std::function<void()> Ad::Listener::*how) {
  // Taking the listener out makes the first call the only one that counts: a Skip while the
  // curtain rises finds no onClosed and returns. A listener therefore has to bring onClosed.
  const auto listener = std::exchange(listener_, {});
  if (!listener.onClosed) return;  // the curtain is already on its way up
  countDown->Stop();
  PullCurtain(1, [this] { Owner().Destroy(); });
  if (wasMusicPlaying_) AudioManager2::Instance().PlayBGM();
  (listener.*how)();
  // A reward is told first and the closing after it; Skip tells only onClosed, a torn curtain only
  // onNotShown.
  if (how == &Ad::Listener::onRewarded) listener.onClosed();
}

// ---- the curtain ----

void AdCard::PullCurtain(float to, std::function<void()> then) {
  constexpr float time = 0.4f;
  const bool isClosing = to == 0;
  Owner().GetOrAdd<Group>().touchable = isClosing;
  Tweens::Stop(this);
  // Starts from where the curtain hangs now, so one that is skipped halfway down rises from there
  // without a jump.
  Change(this, apart_, to, time, [this](float apart) { HangCurtain(apart); })
      .With(isClosing ? Ease::outBounce : Ease::inCubic)
      .Unscaled()
      .Ended(this, std::move(then));
  Tweens::Stop(card);
  // Falling, the card waits 0.2 s and fades in during the other 0.2 s; rising, it is gone in the
  // first 0.2 s.
  FadeTo(card, isClosing ? 1 : 0, time / 2).After(isClosing ? time / 2 : 0).Unscaled();
}

void AdCard::HangCurtain(float apart) {
  constexpr float swagHeight = 260;
  // The 20 on top takes the halves a little further than their width: 400 wide, they hang at -420
  // and 420 when apart is 1.
  const float halfWidth = RectTransform::Of(left.Get())->sizeDelta.x + 20;
  apart_ = apart;
  left->position.x = -apart * halfWidth;
  right->position.x = apart * halfWidth;
  swags->position.y = apart * swagHeight;
}

}  // namespace quorvel
