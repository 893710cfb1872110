/*
 * Carries a tapped song from the tap to the singing. Sing checks the money and, if the mode has a
 * question, opens its page, whose PlaySong leads on to SingNow; otherwise it goes there directly.
 * SingNow runs Enter on the scene, which fetches the song, takes the payment, starts the song and
 * counts it, in that order, so a failed download costs nothing.
 */
#include "selection/songs/tapped_song.h"

#include "achievements/challenge.h"
#include "ads/analytics_hub.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "selection/songs/music_player_screen.h"
#include "ui/money/buy.h"
#include "ui/popups/rewarded_ad.h"

namespace quorvel {

REGISTER(AsksBeforeSong)

static void CountChallenge(const Play& play) {
  const auto errand = ChallengeErrand::Of(play);
  if (!errand) return;
  AnalyticsHub::ChallengeEvents.OnStartedChallenge(errand->PlayingChallenge->id,
                                                   errand->PlayingChallengeAchievement->id);
}

static void CountPlay(const Play& play) {
  const std::string& id = play.song->id;
  const std::string countedAs = Of(play.mode).countedAs;
  if (play.mode == GameMode::Challenge) return CountChallenge(play);
  if (play.mode == GameMode::Online) return AnalyticsHub::MatchEvents.OnTraining(play.song->week);
  if (play.mode == GameMode::EventMode) {
    if (LevelController::ins->IsForPoints(play))  // others count their weeks
      Analytics::SendDesignEvent("Event:Farming:" + play.event + ":play_song_" + id);
    return;
  }
  if (countedAs == "FreePlay") return AnalyticsHub::MatchEvents.OnFreePlaySong(id);
  Analytics::SendDesignEvent(countedAs + ":PlaySong:" + id);
}

// The reward of an ad is booked as soon as it is earned, even if the player leaves meanwhile.
static Answer<bool> WatchAd(std::function<bool()> open) {
  enum { shows, watched, closed };
  // Shared with both callbacks of the ad, which may come after this coroutine has ended.
  auto ad = std::make_shared<int>(shows);
  ShowRewardedAd(
      [ad, open] {
        // Booked before the state changes, so whoever waits goes on only after the reward is
        // stored.
        open();
        *ad = watched;
      },
      [ad] { *ad = closed; });
  co_await Until([state = ad.get()] { return *state != shows; });
  co_return *ad == watched;
}

static Answer<bool> Take(WayIn wayIn) {
  // A take of its own replaces price and ad alike. Without it, a missing price means an ad.
  if (wayIn.take) co_return wayIn.take();
  if (!wayIn.price) {
    const bool isWatched = co_await WatchAd(wayIn.open);
    co_return isWatched;
  }
  // Asked again because the money may have been spent while the song was being fetched.
  if (!Affords(*wayIn.price)) co_return false;
  Wallet::Pay(*wayIn.price, wayIn.reason, wayIn.open);  // nothing, if it has been opened meanwhile
  co_return true;
}

// Both are taken by value: the coroutine goes on after SingNow has returned and its local copy is
// gone.
static Routine Enter(Ref<SceneController> scene, TappedSong tapped) {
  if (auto player = MusicPlayerScreen::ins) player->Hide();
  AudioManager2::Instance().PauseBGM();  // the player may have to stay
  bool mayPlay = co_await scene->FetchSong(tapped.start);
  if (mayPlay && tapped.wayIn) {
    mayPlay = co_await Take(*tapped.wayIn);
    if (!mayPlay) scene->StayHere();
  }
  if (!mayPlay) {
    // The music comes back only if the player remains; a scene that is leaving is not given it
    // again.
    if (!scene->IsLeaving()) AudioManager2::Instance().PlayBGM();
    co_return;
  }
  AudioManager2::Instance().StopBGM();
  scene->SingSong(tapped.start);
  const Play& play = tapped.start.play;
  // Reached only once the song has been fetched and paid for, so a tap that came to nothing is not
  // counted.
  tapped.countedAs.empty() ? CountPlay(play) : Analytics::SendDesignEvent(tapped.countedAs + play.song->id);
}

bool TappedSong::CanPay() const { return !wayIn || !wayIn->price || Affords(*wayIn->price); }

void TappedSong::Sing(Component& from) const {
  if (!CanPay()) return;  // nobody shall answer for nothing
  const std::string question = Of(start.play.mode).asks;
  // A mode whose question has no page here sings at once.
  if (question.empty() || !Screens::Has(question)) return SingNow(from);
  if (auto page = Screens::Open<AsksBeforeSong>(question)) page->Ask(*this, from);
}

void TappedSong::SingNow(Component& from) const {
  const Ref<SceneController> scene = from.Owner().InParents<SceneController>();
  // PlaySong comes here without passing through Sing again, so the money is checked once more
  // after the question.
  if (scene->IsLeaving() || !CanPay()) return;
  LevelController::ins->timeStartLoadGame = float(Time().real);
  // The method is const, so the place the player comes from is written into a copy.
  TappedSong tapped = *this;
  tapped.start.play.from = SceneController::Here();
  scene->Run(Enter(scene, tapped));
}

void AsksBeforeSong::Ask(const TappedSong& song, Component& from) {
  tapped = song;
  scene_ = from.Owner().InParents<SceneController>();
  Refresh();
}

void AsksBeforeSong::PlaySong() {
  Close();
  // Without an Ask before it there is no song to sing, and the page just closes.
  if (scene_ && tapped.start.play.song) tapped.SingNow(*scene_);
}

}  // namespace quorvel
