// Plays one song otherwise than usual: on the other side, by itself, or only a part of it. Nothing of that
// lasts but how hard it is.
#pragma once
#include "catalogue/play.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/switch.h"
#include "selection/songs/select_mode.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class SongOptionPopup : public Page {
 public:
  void Show(const std::string& songId) override;

  void OnSelectCharacter1() { SelectCharacter(false); }
  void OnSelectCharacter2() { SelectCharacter(true); }
  void OnResetAll();
  void UpdatePlayButtons();
  void OnClickButtonEnableMechanism();

  void Play();
  void PlayWithAds();  // which opens the options of this song for good
  void OpenStoryMode();
  void DownloadSong();    // for an ad
  void ReDownloadSong();  // its file may be damaged

 private:
  quorvel::Play Chosen() const;
  void ShowDownload();
  void SelectCharacter(bool second);
  bool HasCustomOptions() const;
  static int SecondsOf(const InputField& field);

  Ref<Image> character1, character2;
  Ref<Object> character1Enable, character2Enable;
  Ref<SelectMode> selectMode;
  Ref<Object> noteDirection;  // hides until notes can rise
  Ref<Switch> noteUpEnable, botPlayEnable, settingEnableMechanism;
  Ref<InputField> startTime, endTime;
  Ref<Object> buttonPlay, buttonPlayByAds, guideText;
  Ref<Object> downloadButton, redownloadButton, iconLoading;
  Ref<Label> title;

  SongPtr song;
  GameMode gameMode{};
  Difficulty difficultyBefore = Difficulty::normal;  // of the list
  bool isCharacter2 = false;

  FIELDS(SongOptionPopup, Page, character1, character2, character1Enable, character2Enable, selectMode,
         noteDirection, noteUpEnable, botPlayEnable, settingEnableMechanism, startTime, endTime, buttonPlay,
         buttonPlayByAds, guideText, title, downloadButton, redownloadButton, iconLoading)
};

}  // namespace quorvel
