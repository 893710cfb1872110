/*
 * Shows an intro video that has not been watched yet. PreloadGameIntro picks one, covers the
 * screen with it and loads its file; IsPreloaded tells when it can begin, and PlayGameIntro starts
 * it, marks it as shown and sets its end. A file that cannot be had, or a load error of the
 * player, leads to SkipGameIntro, which clears the choice and brings the hidden objects back.
 */
#include "screens/game_intro_controller.h"

#include <algorithm>

#include "core/values/application_storage.h"
#include "engine/assets/assets.h"
#include "engine/web/web.h"

namespace quorvel {

REGISTER(GameIntroController, SkipGameIntro)

std::optional<GameIntroData> GameIntroController::FindUnwatchedIntro() const {
  auto& watched = ApplicationStorage::GetGameIntroStorage();
  // The order of the list decides: if the first url was watched and the next two were not, the
  // second intro is taken.
  auto found = std::ranges::find_if(
      listGameIntroData, [&](const GameIntroData& intro) { return !watched.IsIntroShown(intro.url); });
  return found == listGameIntroData.end() ? std::nullopt : std::optional(*found);
}

void GameIntroController::PreloadGameIntro() {
  currentIntro = FindUnwatchedIntro();
  if (!currentIntro) return;
  ShowVideo(true);
  youtubeVideoPlayer->startTime = currentIntro->startTime;
  youtubeVideoPlayer->endTime = currentIntro->endTime;
  // Removing the handler first keeps a second preload from skipping twice on one error.
  youtubeVideoPlayer->onVideoLoadErrorEvent.Remove(this);
  youtubeVideoPlayer->onVideoLoadErrorEvent.Add(this, [this] { SkipGameIntro(); });
  Run(Load(currentIntro->url));
}

Routine GameIntroController::Load(std::string url) {
  std::shared_ptr<const std::string> file;
  if (!url.starts_with("http")) {
    if (Assets::Has(url)) file = std::make_shared<const std::string>(Assets::Read(url));
  } else {
    auto answer = WebClient::The().Send({.url = url, .timeout = 0});
    while (answer->outcome == Outcome::running) co_await NextFrame();
    if (answer->outcome == Outcome::ok) file = std::make_shared<const std::string>(answer->body);
  }
  // A missing asset and a failed download both leave the file null, and the intro is given up.
  if (!file) co_return SkipGameIntro();
  youtubeVideoPlayer->Owner().Get<VideoPlayer>()->Open(file);
  youtubeVideoPlayer->Preload();
}

bool GameIntroController::IsPreloaded() const {
  // Without an intro there is nothing to wait for, so the answer is true and whoever waits can go
  // on.
  if (!currentIntro || !youtubeVideoPlayer) return true;
  return youtubeVideoPlayer->isYoutubeReadyToStart && youtubeVideoPlayer->isVideoPlayerSeekComplete;
}

void GameIntroController::PlayGameIntro() {
  if (!currentIntro || youtubeVideoPlayer->isYoutubeLoadError) return;
  isPlaying = true;
  youtubeVideoPlayer->Play();
  // Marked at the start and not at the end, so an intro that is broken off halfway does not come
  // again.
  ApplicationStorage::GetGameIntroStorage().SetIntroShown(currentIntro->url, 1);
  finishRoutine = Run(FinishGameIntro());
}

Routine GameIntroController::FinishGameIntro() {
  co_await Seconds(youtubeVideoPlayer->GetLength());
  isPlaying = false;
  ShowVideo(false);
}

// One that never began gets another chance at the next start.
void GameIntroController::SkipGameIntro() {
  // The waiting routine would otherwise wake later and hide the video a second time.
  if (finishRoutine) finishRoutine->Stop();
  currentIntro.reset();
  isPlaying = false;
  ShowVideo(false);
}

void GameIntroController::ShowVideo(bool shown) {
  gameIntroContainer->SetActive(shown);
  for (auto& object : objectsDisableWhenPlay) object->SetActive(!shown);
}

void GameIntroController::AppPaused(bool paused) {
  // A video that is merely preloaded must not start because the player returns to the app.
  if (!isPlaying || !IsPreloaded()) return;
  if (paused)
    youtubeVideoPlayer->Pause();
  else
    youtubeVideoPlayer->Play();
}

}  // namespace quorvel
