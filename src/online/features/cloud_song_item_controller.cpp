#include "online/features/cloud_song_item_controller.h"

#include "ads/analytics_hub.h"
#include "content/image_downloader.h"
#include "core/common_utils.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "online/client/application_server.h"
#include "online/client/cloud_resource.h"
#include "online/client/cloud_song_cache.h"
#include "online/features/cloud_song_start.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

REGISTER(CloudSongItemController, OnLikeButtonClicked, OnDislikeButtonClicked, OnFavoriteButtonClicked,
         OnPlaySongButtonClicked)

void CloudSongItemController::Created() {
  cloudDifficultyController->onChosen.Add(this, [this](Difficulty difficulty) { song->chosen = difficulty; });
}

// ==== what it shows ====

// Pictures of the web are kept with the singer whom they show.
static void ShowAvatar(Image& image, const auto& resource) {
  const std::string& url = resource.avatarUrl;
  image.Owner().Parent()->SetActive(!url.empty());
  ImageDownloader::LoadFromUrl(image, url, CloudResource(resource).GetLocalAvatarPath(), 1);
}

void CloudSongItemController::Show(CloudSongPtr to) {
  song = std::move(to);
  txtSongName->SetText(song->DisplayName());
  txtOwner->SetText(song->OwnerDisplayName());
  cloudDifficultyController->Show(song->GetDifficulties(), song->chosen);
  const auto* trending = dynamic_cast<const TrendingCloudSong*>(song.get());
  totalPlayed->SetActive(trending);
  if (trending) txtTotalPlayed->SetText(std::to_string(trending->totalPlayed));
  gRequireAds->SetActive(song->RequiresAds());
  txtRequireAds->SetText(std::to_string(song->requireAds));
  ShowAvatar(*stageAvatarLoader, song->stage);
  ShowAvatar(*characterAvatarLoader, song->character);
  ShowAvatar(*opponentAvatarLoader, song->opponent);
  ShowAvatar(*girlfriendAvatarLoader, song->girlFriend);
  ShowMarks();
}

void CloudSongItemController::ShowMarks() {
  txtLike->SetText(std::to_string(song->like));
  txtDislike->SetText(std::to_string(song->dislike));
  UpdateLikeIcon(song->isLiked);
  UpdateDislikeIcon(song->isDisliked);
  UpdateFavoriteIcon(song->isFavorite);
}

static void Mark(Button& button, Image& icon, bool isMarked) {
  button.SetUsable(!isMarked);
  CommonUtils::SetImageAlpha(icon, isMarked ? 1 : 0.45f);
}
void CloudSongItemController::UpdateLikeIcon(bool liked) { Mark(*btnLike, *likeIcon, liked); }
void CloudSongItemController::UpdateDislikeIcon(bool disliked) { Mark(*btnDislike, *dislikeIcon, disliked); }
void CloudSongItemController::UpdateFavoriteIcon(bool favourite) {
  favoriteIcon->picture = Assets::Load<Picture>(favourite ? "ui/icons/heart.on" : "ui/icons/heart.off");
}

// ==== what the player thinks of it ====

static LikeSongRequest About(const CloudSong& song) {
  LikeSongRequest request;
  request.playerId = song.playerId;
  request.songId = song.songId;
  return request;
}

// Nobody has heard it: the player may say it once more.
Then CloudSongItemController::AskAgain(bool CloudSong::*isSaid) {
  return [row = Ref<CloudSongItemController>(this), about = song, isSaid] {
    (*about).*isSaid = false;
    if (row && row->song == about) row->ShowMarks();
  };
}

// The answer counts, also when the row shows another song by then, or nobody looks any more.
void CloudSongItemController::OnLikeButtonClicked() {
  if (std::exchange(song->isLiked, true)) return;
  auto keep = [row = Ref<CloudSongItemController>(this), liked = song](const LikeSongResponse& answer) {
    liked->like = answer.like;
    LikedCloudSongWrapper all = MainStorage::GetLikedCloudSongs();
    all.Add(liked->identifier);
    MainStorage::SetLikedCloudSongs(all);
    CloudSongCache::Instance().OnLiked(*liked);
    if (row && row->song == liked) row->ShowMarks();
  };
  ApplicationServerHost::Server().LikeSong(About(*song), keep, AskAgain(&CloudSong::isLiked));
}

void CloudSongItemController::OnDislikeButtonClicked() {
  if (std::exchange(song->isDisliked, true)) return;
  auto keep = [row = Ref<CloudSongItemController>(this), disliked = song](const DislikeSongResponse& answer) {
    disliked->dislike = answer.dislike;
    DislikedCloudSongWrapper all = MainStorage::GetDislikedCloudSongs();
    all.Add(disliked->identifier);
    MainStorage::SetDislikedCloudSongs(all);
    CloudSongCache::Instance().OnDisliked(*disliked);
    if (row && row->song == disliked) row->ShowMarks();
  };
  ApplicationServerHost::Server().DislikeSong(About(*song), keep, AskAgain(&CloudSong::isDisliked));
}

void CloudSongItemController::OnFavoriteButtonClicked() {
  song->isFavorite = !song->isFavorite;
  song->isFavorite ? MainStorage::AddFavoriteSong(song->identifier)
                   : MainStorage::RemoveFavoriteSong(song->identifier);
  UpdateFavoriteIcon(song->isFavorite);
  CloudSongCache::Instance().OnFavoriteChanged(song);
}

// ==== singing it ====

static void Count(const CloudSong& song) {
  AnalyticsHub::MatchEvents.OnCloudSongPlayed(song.songId, std::string(NameOf(song.inTab)));
  if (song.isFounded && song.inTab == CloudSongHeaderType::All)
    AnalyticsHub::ProgressEvents.OnPlayedFoundedCloudSong(song.songId);
}

static Routine Sing(CloudSongPtr song, Difficulty difficulty) {
  switch (co_await SingCloudSong(song, difficulty)) {
    case CloudSongStart::sings: co_return Count(*song);
    case CloudSongStart::notFetched: co_return ToastTranslated("Download failed");
    case CloudSongStart::unplayable: co_return ToastTranslated("This song cannot be played.");
    case CloudSongStart::stays: co_return;
  }
}

// On the scene: this row may show another song soon.
void CloudSongItemController::OnPlaySongButtonClicked() {
  if (const auto scene = Owner().InParents<SceneController>())
    scene->Run(Sing(song, cloudDifficultyController->SelectedDifficulty()));
}

}  // namespace quorvel
