// The title screen. Behind it the game gets ready; a tap leads on.
#pragma once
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

  std::string nextSceneName;
  bool hasEnteredGame = false;
  bool isShowingDialogConfirmSkipDownloadSong = false, isSkipDownloadSongData = false;

  FIELDS(HomeController, SceneController)
};

}  // namespace quorvel
