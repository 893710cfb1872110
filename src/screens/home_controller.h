// The title screen. Behind it the game gets ready; a tap leads on.
#pragma once
#include "screens/next_lamp.h"
#include "ui/scene_controller.h"

namespace quorvel {

class HomeController : public SceneController {
 public:
  void EnterGame();

  // From a banner: into the menu, to the songs that it shows.
  struct Target {
    std::string screenType;  // a sub-screen of the menu
    std::string screenId;    // a mod or a week
  };
  void OnLoadFreePlayScene(const Target& model);

 private:
  void Created() override;
  void Started() override;

  static void AskForTime();
  void LeaveToOtherGame();
  static void ForgetOldLeaderboard();

  Routine StartUp();
  std::string ChooseNextScene();
  void ChooseTutorial();
  void AskForCountry();
  Routine LoadSongData();
  void AskToSkipSongData();
  Routine PlayIntro();
  static SongPtr SongAfterFirstWin();
  void OfferNextSong();
  void SingNextSong();

  Ref<Object> startText;
  Ref<NextLamp> nextLamp;

  std::string nextSceneName;
  SongPtr nextSong;  // in place of that scene
  bool hasEnteredGame = false;
  bool isShowingDialogConfirmSkipDownloadSong = false, isSkipDownloadSongData = false;

  FIELDS(HomeController, SceneController, startText, nextLamp)
};

}  // namespace quorvel
