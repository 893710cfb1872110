// A video over the title screen. Each one is shown once in the life of an installation.
#pragma once
#include "stage/youtube_video_player.h"

namespace quorvel {

struct GameIntroData : Record {
  std::string url;  // names the video, and is how the game remembers it
  int startTime = 0, endTime = 0;

  FIELDS(GameIntroData, Record, url, startTime, endTime)
};

class GameIntroController : public Component {
 public:
  static inline Ref<GameIntroController> ins;

  void PreloadGameIntro();  // the first that the player has not seen
  bool HasGameIntroAvailable() const { return currentIntro.has_value(); }
  bool IsPreloaded() const;
  void PlayGameIntro();
  void SkipGameIntro();

 private:
  void Created() override { ins = this; }
  void AppPaused(bool paused) override;
  std::optional<GameIntroData> FindUnwatchedIntro() const;
  Routine Load(std::string url);
  Routine FinishGameIntro();
  void ShowVideo(bool shown);

  std::vector<GameIntroData> listGameIntroData;
  Ref<YoutubeVideoPlayer> youtubeVideoPlayer;
  Ref<Object> gameIntroContainer;
  std::vector<Ref<Object>> objectsDisableWhenPlay;

  std::optional<GameIntroData> currentIntro;
  bool isPlaying = false;
  RoutineHandle finishRoutine;

  FIELDS(GameIntroController, Component, listGameIntroData, youtubeVideoPlayer, gameIntroContainer,
         objectsDisableWhenPlay)
};

}  // namespace quorvel
