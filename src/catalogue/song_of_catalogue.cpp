// What a song can tell and do only where it stands among others.
#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "content/look_kinds.h"

namespace quorvel {

std::string Song::GetIdWithDifficulty(Difficulty difficulty) const {
  return id + PlayState::GetDifficultyText(difficulty);
}

bool Song::IsNew() const {
  auto& controller = LevelController::ins;
  // Without a controller no song is new; one created on the threshold date itself is.
  return controller && controller->songs.NewSongCreatedDate <= CreatedDate();
}

static Routine FetchSingers(Song::Then onSuccess, Song::Then onFailed) {
  engine::Log("DOWNLOAD ASSET");
  for (Look look : {Look::player, Look::partner, Look::opponent}) {
    const auto singer = LookKind::Of(look).Chosen();
    // Loads one singer at a time and stops at the first that fails, so onFailed runs once and
    // onSuccess not at all. A look with nobody chosen is passed over.
    if (singer && !co_await singer->Load()) co_return onFailed();
  }
  onSuccess();
}

static Routine Download(Play play, Song::Then onSuccess, Song::Then onFailed) {
  engine::Log("DOWNLOAD MAP " + play.song->id + ", True");
  // The singers are fetched only once the map is there.
  if (co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap(play))
    co_await FetchSingers(onSuccess, onFailed);
  else
    onFailed();
}

void Song::DownloadAsset(Component& host, Difficulty difficulty, Then onSuccess, Then onFailed) const {
  if (!NeedToDownloadAsset(difficulty)) return DownloadSelectedCharacters(host, onSuccess, onFailed);
  // The play gets a copy of the song, which the routine keeps alive while it runs, even if this
  // song goes away.
  const Play play{.song = std::make_shared<Song>(*this), .difficulty = difficulty};
  host.Run(Download(play, std::move(onSuccess), std::move(onFailed)));
}

void Song::DownloadSelectedCharacters(Component& host, Then onSuccess, Then onFailed) {
  host.Run(FetchSingers(std::move(onSuccess), std::move(onFailed)));
}

}  // namespace quorvel
