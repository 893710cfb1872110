// The title screen. Behind it the game gets ready; a tap leads on.
#pragma once
#include "screens/mode_select_controller.h"
#include "screens/next_lamp.h"

namespace quorvel {

class Focus;

class HomeController : public SceneController {
 public:
  void EnterGame();
  bool IsReady() const { return isLoadingScene || nextSong || sceneLoadOperation; }  // for a tap
  bool HasSkippedDownloads() const { return isSkipped; }
  void OnLoadFreePlayScene(
      const ModeSelectController::Target& model);  // into the menu, to what a banner shows

 private:
  void Created() override;
  void Started() override;
  void Frame() override;

  void SayHowToStart(bool byArrow);
  static void AskForTime();
  void LeaveToOtherGame();
  static void ForgetOldLeaderboard();

  Routine StartUp();
  std::string ChooseNextScene();
  void ChooseTutorial();
  void AskForCountry();
  Routine LoadSongData();
  Routine LoadLooks();
  void Tell(const std::string& text) const;
  void OfferToSkip(const std::string& text);
  void AskToSkip();
  static void CloseQuestion();
  Routine PlayIntro();
  static SongPtr SongAfterFirstWin();
  static float StoryWon();
  void OfferNextSong();
  void SingNextSong();

  Ref<Object> startText;
  Ref<NextLamp> nextLamp;
  Ref<Focus> ring;

  std::string nextSceneName;
  SongPtr nextSong;  // in place of that scene
  bool hasEnteredGame = false;
  bool startsByArrow = false;  // says the text
  RoutineHandle looks;         // newer ones on their way
  bool isSkipped = false;      // what is still being downloaded

  FIELDS(HomeController, SceneController, startText, nextLamp, ring)
};

}  // namespace quorvel
