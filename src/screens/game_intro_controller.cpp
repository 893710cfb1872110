#include "screens/game_intro_controller.h"

#include <algorithm>

#include "core/application_storage.h"
#include "engine/assets/assets.h"
#include "engine/web/web.h"

namespace quorvel {

REGISTER(GameIntroController, SkipGameIntro)

std::optional<GameIntroData> GameIntroController::FindUnwatchedIntro() const {
  auto& watched = ApplicationStorage::GetGameIntroStorage();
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
  youtubeVideoPlayer->onVideoLoadErrorEvent.Remove(this);
  youtubeVideoPlayer->onVideoLoadErrorEvent.Add(this, [this] { SkipGameIntro(); });
  Run(Load(currentIntro->url));
}

Routine GameIntroController::Load(std::string url) {
  auto video = youtubeVideoPlayer->Owner().Get<VideoPlayer>();
  if (!url.starts_with("http")) {
    if (Assets::Has(url)) video->Open(std::make_shared<const std::string>(Assets::Read(url)));
  } else {
    auto answer = WebClient::The().Send({.url = url});
    while (answer->outcome == Outcome::running) co_await NextFrame();
    if (answer->outcome == Outcome::ok) video->Open(std::make_shared<const std::string>(answer->body));
  }
  youtubeVideoPlayer->Preload();
}

bool GameIntroController::IsPreloaded() const {
  if (!currentIntro || !youtubeVideoPlayer) return true;
  return youtubeVideoPlayer->isYoutubeReadyToStart && youtubeVideoPlayer->isVideoPlayerSeekComplete;
}

void GameIntroController::PlayGameIntro() {
  if (!currentIntro || youtubeVideoPlayer->isYoutubeLoadError) return;
  isPlaying = true;
  youtubeVideoPlayer->Play();
  ApplicationStorage::GetGameIntroStorage().SetIntroShown(currentIntro->url, 1);
  finishRoutine = Run(FinishGameIntro());
}

Routine GameIntroController::FinishGameIntro() {
  co_await Seconds(youtubeVideoPlayer->GetLength());
  isPlaying = false;
  ShowVideo(false);
}

void GameIntroController::SkipGameIntro() {
  if (finishRoutine) finishRoutine->Stop();
  isPlaying = false;
  ShowVideo(false);
}

void GameIntroController::ShowVideo(bool shown) {
  gameIntroContainer->SetActive(shown);
  for (auto& object : objectsDisableWhenPlay) object->SetActive(!shown);
}

void GameIntroController::AppPaused(bool paused) {
  if (!isPlaying || !IsPreloaded()) return;
  if (paused)
    youtubeVideoPlayer->Pause();
  else
    youtubeVideoPlayer->Play();
}

}  // namespace quorvel
