#include "screens/mode_event_scene_controller.h"

#include "ads/analytics_hub.h"
#include "catalogue/level_controller.h"
#include "core/common_utils.h"
#include "core/format.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "online/features/song_event_item.h"
#include "ui/scenes/image_fit_utils.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

REGISTER(ModeEventSceneController, OnNextSongButtonClicked)

void ModeEventSceneController::Show(const ModeGameEvent& event) {
  currentEvent = event;
  txtTitle->SetText(event.Title);
  txtExpireDate->SetText(Format(Translated("Exp: {0}"), CommonUtils::FormatDateTime(event.LocalExpiredDate)));
  circleLoading->SetActive(false);
  ShowBackground();
  ShowSongs();
}

void ModeEventSceneController::ShowBackground() {
  background->picture = nullptr;
  background->Owner().SetActive(false);
  if (currentEvent.BackgroundUrl.empty()) return;
  auto show = [picture = background] {
    if (picture) picture->Owner().SetActive(true);
  };
  Run(ImageFitUtils::Download(currentEvent.BackgroundUrl, false, background, show, {}));
}

void ModeEventSceneController::ShowSongs() {
  CommonUtils::RemoveAllChildren(*songEventContainer);
  const std::string current = currentEvent.GetCurrentSongEvent().identifier;
  for (auto& song : currentEvent.SongEvents) {
    auto row = ImageFitUtils::InstantiateUnder(*songEventTemplate, *songEventContainer).Get<SongEventItem>();
    const bool isLast = &song == &currentEvent.SongEvents.back();
    row->Show(song, isLast, song.Finished() || song.identifier == current);
    row->OnPlaySongEvent = [this](const std::string& id, bool canGetReward) {
      PlaySongEvent(id, canGetReward);
    };
  }
  nextSong->SetActive(!current.empty());
  finishedEvent->SetActive(current.empty());
}

void ModeEventSceneController::OnNextSongButtonClicked() {
  PlaySongEvent(currentEvent.GetCurrentSongEvent().identifier, true);
}

// ---- into a song ----

void ModeEventSceneController::Fail(std::function<void()> retry) {
  circleLoading->SetActive(false);
  somethingWentWrong->Show(std::move(retry));
}

void ModeEventSceneController::PlaySongEvent(const std::string& id, bool canGetReward) {
  Run(FindCloudSong(id, canGetReward));
}

Routine ModeEventSceneController::FindCloudSong(std::string id, bool canGetReward) {
  circleLoading->SetActive(true);
  GetFavoriteCloudSongsRequest request;
  request.identifiers = {id};
  const auto answer = co_await Ask(ApplicationServerHost::Server().GetFavoriteCloudSongs, request);
  if (!answer || answer->songs.empty())
    co_return Fail([this, id, canGetReward] { PlaySongEvent(id, canGetReward); });
  const auto song = std::make_shared<CloudSong>(answer->songs.front());
  if (canGetReward) song->SongEvent = currentEvent.GetCurrentSongEvent();
  co_await PlayCloudSong(song);
}

Routine ModeEventSceneController::PlayCloudSong(CloudSongPtr song) {
  circleLoading->SetActive(true);
  const auto chart = co_await song->DownloadFiles(Difficulty::normal);
  if (!chart) co_return Fail([this, song] { Run(PlayCloudSong(song)); });
  StartGame(*chart, song);
}

static void TellServer(const CloudSong& song) {
  PlayedCloudSongRequest request;
  request.ownerId = song.playerId;
  request.songId = song.songId;
  request.identifier = song.identifier;
  ApplicationServerHost::Server().OnPlayedCloudSong(request);
}

void ModeEventSceneController::StartGame(const std::string& chart, const CloudSongPtr& song) {
  auto& level = *LevelController::ins;
  auto& data = level.Owner().GetOrAdd<LevelData>();
  data.InitCloudSong({.mode = GameMode::Cloud}, chart, song->GetChartPath(Difficulty::normal),
                     song->identifier, song);
  level.cloudSongLevelData = &data;
  level.gameDifficultMode = Difficulty::normal;
  level.StartGame(GameMode::Cloud, "", false);
  level.selectedCloudSong = song;
  TellServer(*song);
  AnalyticsHub::CustomGameEvents.OnPlaySongEvent(currentEvent.EventId, currentEvent.Title, song->songId);
  AudioManager2::Instance().StopBGM();
  AudioManager2::Instance().PlaySFX("confirmMenu");
  Run(EnterGame());
}

Routine ModeEventSceneController::EnterGame() {
  co_await Seconds(1);
  circleLoading->SetActive(false);
  const std::string scene = LevelController::ins->GetSceneGameName();
  SceneController::SetScreenOrientation(scene);
  Scenes::Load(scene);
}

}  // namespace quorvel
