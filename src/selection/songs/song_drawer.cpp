/*
 * Fills the drawer for the row it opens under and lays its switches over what that row plays. Show
 * takes the row and, for another song, sets up the switches anew; ShowState redraws what a like or
 * a download may change. The buttons pass their work to the row or to the downloads.
 * SongUI::MakePlay stands here too, as it needs the drawer's full type: it builds the plain play
 * and lets Choose alter it.
 */
#include "selection/songs/song_drawer.h"

#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/assets/assets.h"
#include "engine/motion/tween.h"
#include "selection/songs/song_ui.h"
#include "ui/popups/download_manager.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(SongDrawer, OnClickLikeSong, OnClickOptions, DownloadSong, OnClickLeaderboard)

static GameMode Mode() { return LevelController::ins->gameMode(); }

void SongDrawer::Show(SongUI& of) {
  // Taken anew even for the same song, which may by now stand in another cell.
  row = of;
  if (song != of.song) {  // what has been chosen stays while the list moves
    song = of.song;
    swapCharacterSelect->Init(song);
    // Two choose before each song, and a solo is always the opponent's.
    swapCharacterSelect->Owner().SetActive(Mode() != GameMode::TwoVimmer &&
                                           Mode() != GameMode::CharacterTestV2);
    selectGameNoteDirection->Init(song);
    songOption->SetActive(GameConfig.CUSTOM_SONG_OPTION_ENABLE >= 1 &&
                          PlayState::GameModeHasSongOption(Mode()));
    leaderboard->SetActive(Scores::IsSongLeaderboardEnable() && Of(Mode()).hasRanking);
  }
  ShowState();
}

void SongDrawer::ShowState() {
  const bool isLiked = PlayerData::IsFavoriteSong(Mode(), song->id);
  favoriteStar->picture = Assets::Load<Picture>(isLiked ? "ui/icons/heart.on" : "ui/icons/heart.off");
  // While the row has this drawer, the play passes through Choose, so the download button answers
  // for the rising mode once that is chosen.
  const Play play = row->MakePlay();
  downloadButton->SetActive(DownloadManager::CanOffer(play));
  iconLoading->SetActive(DownloadManager::Instance().IsDownloadingSong(play));
}

void SongDrawer::Choose(Play& play) const {
  play.isSwapCharacter = swapCharacterSelect->isSwapCharacter;
  // Rising starts from the mode already in the play, so MakePlay has to fill that in before it
  // calls Choose.
  if (selectGameNoteDirection->IsRising()) play.mode = SelectGameNoteDirection::Rising(*song, play.mode);
}

void SongDrawer::OnClickLikeSong() {
  row->toggleLikeSong();
  // Reads the favourite back from the player's data, so it has to follow the row's change.
  ShowState();
  PunchScale(favoriteStar, {0.3f, 0.3f}, 0.3f, 6);
}

void SongDrawer::OnClickOptions() { row->OnClickCustomSongOptionPopup(); }

void SongDrawer::OnClickLeaderboard() { Screens::Open("song-leaderboard", song->id); }

void SongDrawer::DownloadSong() { DownloadManager::OfferSong(row->MakePlay()); }

// What the row above it plays.
quorvel::Play SongUI::MakePlay() const {
  const auto& level = *LevelController::ins;
  quorvel::Play play = level.MakePlay(song, level.gameMode(), level.gameDifficultMode);
  if (drawer) drawer->Choose(play);
  return play;
}

}  // namespace quorvel
