// What stands around the play field while a song runs: how far it is, what has been earned, the way to pause
// it, the countdown before notes come, and the panels that end it.
#pragma once
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "engine/widgets/slider.h"
#include "play/song_screen.h"

namespace quorvel {

class GameUI : public SongScreen {
 public:
  void StartGameCount() override;
  void UpdateScoreInfo() override;
  void OnPauseButtonClick();

  // ---- when health has run out (game_ui_death.cpp) ----
  bool ShowGameOverScreen(Ref<Animator> custom) override;
  bool ShowReplayScreen() override;  // the offer to come back

  Ref<Label> songName, timeLeft;
  Ref<Slider> timeLine;
  Ref<Label> score, misses, accuracy;
  Ref<Image> count;
  std::vector<PicturePtr> countPictures;  // 3, 2, 1, go

  FIELDS(GameUI, SongScreen, songName, timeLeft, timeLine, score, misses, accuracy, count, countPictures)

 private:
  void Created() override;
  void Frame() override;
  Routine CountDown();

  RoutineHandle countdown_;
  int shownSecond_ = -1;
};

}  // namespace quorvel
