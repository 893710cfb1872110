// A row of the lists of shared songs: what the song is, what others think of it, and the way to sing it.
#pragma once
#include "engine/widgets/button.h"
#include "online/client/cloud_song.h"
#include "online/features/cloud_difficulty_controller.h"

namespace quorvel {

class CloudSongItemController : public Component {
 public:
  void Show(CloudSongPtr song);

  void OnLikeButtonClicked();
  void OnDislikeButtonClicked();
  void OnFavoriteButtonClicked();
  void OnPlaySongButtonClicked();

 private:
  void Created() override;
  void ShowMarks();
  Then AskAgain(bool CloudSong::*isSaid);
  void UpdateLikeIcon(bool liked);
  void UpdateDislikeIcon(bool disliked);
  void UpdateFavoriteIcon(bool favourite);

  CloudSongPtr song;

  Ref<Label> txtSongName, txtOwner, txtLike, txtDislike, txtTotalPlayed;
  Ref<Object> totalPlayed;
  Ref<Object> gRequireAds;  // with the number of ads that open the song
  Ref<Label> txtRequireAds;
  Ref<CloudDifficultyController> cloudDifficultyController;
  Ref<Image> favoriteIcon, likeIcon, dislikeIcon;
  Ref<Button> btnLike, btnDislike;
  Ref<Image> characterAvatarLoader, stageAvatarLoader, girlfriendAvatarLoader, opponentAvatarLoader;

  FIELDS(CloudSongItemController, Component, txtSongName, txtOwner, txtLike, txtDislike, txtTotalPlayed,
         totalPlayed, gRequireAds, txtRequireAds, cloudDifficultyController, favoriteIcon, likeIcon,
         dislikeIcon, btnLike, btnDislike, characterAvatarLoader, stageAvatarLoader, girlfriendAvatarLoader,
         opponentAvatarLoader)
};

}  // namespace quorvel
