// The title screen. Behind it the game gets ready; a tap leads on.
#pragma once
#include "screens/next_lamp.h"
#include "ui/scenes/scene_controller.h"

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
  Routine LoadLooks();
  void OfferToSkip(const std::string& text);
  void AskToSkip();
  void CloseQuestion();
  Routine PlayIntro();
  static SongPtr SongAfterFirstWin();
  void OfferNextSong();
  void SingNextSong();

  Ref<Object> startText;
  Ref<NextLamp> nextLamp;

  std::string nextSceneName;
  SongPtr nextSong;  // in place of that scene
  bool hasEnteredGame = false;
  RoutineHandle looks;                             // newer ones on their way
  bool isAskingToSkip = false, isSkipped = false;  // what is still being downloaded

  FIELDS(HomeController, SceneController, startText, nextLamp)
};

}  // namespace quorvel
