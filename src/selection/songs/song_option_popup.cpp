/*
 * Gathers the options for one song and turns them into a play of its own. Show takes song, mode
 * and difficulty from the level and resets the options; each change that matters leads to
 * UpdatePlayButtons, which decides between playing at once and playing after an ad, and looks at
 * the file again. Chosen gives the plain play for mode and difficulty, which the download buttons
 * use as it is and Play completes with the other options.
 */
#include "selection/songs/song_option_popup.h"

#include "ads/analytics.h"
#include "catalogue/level_controller.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "engine/objects/read_text.h"
#include "engine/widgets/late_picture.h"
#include "selection/songs/select_game_note_direction.h"
#include "selection/songs/tapped_song.h"
#include "ui/popups/download_manager.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/widgets/reveal.h"

namespace quorvel {

REGISTER(SongOptionPopup, OnSelectCharacter1, OnSelectCharacter2, OnResetAll, UpdatePlayButtons,
         OnClickButtonEnableMechanism, Play, PlayWithAds, OpenStoryMode, DownloadSong, ReDownloadSong)

void SongOptionPopup::Show(const std::string& songId) {
  auto& level = *LevelController::ins;
  song = level.songs.GetSong(songId);
  // An unknown id ends here, because the methods below use song without a check.
  if (!song) return Close();
  gameMode = level.gameMode();
  difficultyBefore = level.gameDifficultMode;
  title->SetText(song->songName);
  LatePicture::Show(*character1, song->myCharacterIcon.name);
  LatePicture::Show(*character2, song->opCharacterIcon.name);
  // Rising gives the mode back unchanged when there is nothing to rise to, and then the choice is
  // hidden.
  noteDirection->SetActive(SelectGameNoteDirection::Rising(*song, gameMode) != gameMode);
  // This switch shows a stored setting. OnResetAll leaves it alone, and it does not count as a
  // custom option.
  settingEnableMechanism->Set(MainStorage::IsEnableMechanism(), false);
  selectMode->onValueChanged = [this] { UpdatePlayButtons(); };
  OnResetAll();
  DownloadManager::changed.Add(this, [this] { ShowDownload(); });
  // Whoever only looks at the options keeps their own difficulty.
  Owner().Get<Reveal>()->onHide.Add(this,
                                    [this] { LevelController::ins->gameDifficultMode = difficultyBefore; });
}

// ---- the options ----

void SongOptionPopup::OnResetAll() {
  SelectCharacter(false);
  noteUpEnable->Set(false, false);
  botPlayEnable->Set(false, false);
  startTime->Set("", false);
  endTime->Set("", false);
  selectMode->currentDifficultMode = difficultyBefore;
  selectMode->UpdateTextDifficultMode();
  // SelectCharacter has already judged the buttons once, while the other options still held their
  // old values. This call judges them after the reset.
  UpdatePlayButtons();
}

void SongOptionPopup::SelectCharacter(bool second) {
  isCharacter2 = second;
  character1Enable->SetActive(!second);
  character2Enable->SetActive(second);
  UpdatePlayButtons();
}

void SongOptionPopup::OnClickButtonEnableMechanism() {
  MainStorage::SetEnableMechanism(!MainStorage::IsEnableMechanism());
}

bool SongOptionPopup::HasCustomOptions() const {
  // Text in a time field counts as an option even if it is "0", which plays with the same value as
  // an empty field.
  return isCharacter2 || noteUpEnable->Value() || botPlayEnable->Value() ||
         selectMode->currentDifficultMode != difficultyBefore || !startTime->Text().empty() ||
         !endTime->Text().empty();
}

void SongOptionPopup::UpdatePlayButtons() {
  // The plain song is open at once. Anything custom needs the mark that PlayWithAds stores, which
  // is kept for each mode and song apart.
  const bool isOpen = !HasCustomOptions() || PlayerData::GetSongOption(gameMode, song->id);
  buttonPlay->SetActive(isOpen);
  buttonPlayByAds->SetActive(!isOpen);
  guideText->SetActive(!isOpen);
  ShowDownload();  // a difficulty may have a file of its own
}

// ---- its file ----

quorvel::Play SongOptionPopup::Chosen() const {
  // Takes the difficulty from the popup's own switch and not from the level.
  return LevelController::ins->MakePlay(song, gameMode, selectMode->currentDifficultMode);
}

void SongOptionPopup::ShowDownload() {
  const bool isOnItsWay = DownloadManager::Instance().IsDownloadingSong(Chosen());
  const bool isMissing = DownloadManager::CanOffer(Chosen());
  downloadButton->SetActive(isMissing);
  // Offered only for a file that can be fetched and is not missing; a missing one has the download
  // button instead.
  redownloadButton->SetActive(GameConfig.ENABLE_DOWNLOAD_SONG_BUTTON >= 1 && !song->isIncludeInBuild &&
                              !isMissing);
  iconLoading->SetActive(isOnItsWay);
}

void SongOptionPopup::DownloadSong() { DownloadManager::OfferSong(Chosen()); }

void SongOptionPopup::ReDownloadSong() { DownloadManager::Instance().DownloadSongAnew(Chosen()); }

// ---- on ----

int SongOptionPopup::SecondsOf(const InputField& field) { return ReadNumber<int>(field.Text()).value_or(0); }

void SongOptionPopup::Play() {
  quorvel::Play play = Chosen();
  if (noteUpEnable->Value()) play.mode = SelectGameNoteDirection::Rising(*song, gameMode);
  play.isSwapCharacter = isCharacter2;
  play.isBotPlay = botPlayEnable->Value();
  // An empty or unreadable field becomes 0, while "45" becomes 45 seconds.
  play.startTimeCustom = SecondsOf(*startTime);
  play.endTimeCustom = SecondsOf(*endTime);
  play.standsAlone = HasCustomOptions();
  // The name given here takes the place of the mode's own count in Enter, so the event is
  // "FreePlay:PlaySong:" and the id in each mode.
  TappedSong{.start = {.play = play}, .countedAs = "FreePlay:PlaySong:"}.Sing(*this);
}

void SongOptionPopup::PlayWithAds() {
  // Song id and mode are copied so that the reward is stored even if the popup is gone by then.
  // Only the play itself needs the popup.
  ShowRewardedAd([self = Ref<SongOptionPopup>(this), id = song->id, mode = gameMode] {
    PlayerData::SetAdsSongWatched(mode, id, PlayerData::GetAdsSongWatched(mode, id) + 1);
    PlayerData::SetSongOption(mode, id, 1);
    Analytics::SendDesignEvent("FreePlay:WatchAds:" + id);
    if (self) self->Play();
  });
}

void SongOptionPopup::OpenStoryMode() {
  // Found through the parents of this page, so it has to be looked up before the page closes.
  const Ref<SceneController> scene = Owner().InParents<SceneController>();
  Screens::Close();
  Screens::Close();  // the list of songs
  LevelController::ins->ChooseWeek(song->week);
  scene->OpenSubScreen("StoryMode");
}

}  // namespace quorvel
