// How the stage of a song is seen. The view turns to whoever sings, zooms and trembles as chart and stage
// ask, breathes with the beat, leans towards the lanes that are hit, and can slow everything down.
//
// Three things move for that: the background, which holds the stage, turns the view; the size of the stage's
// camera is the zoom; and the scale of the interface is the zoom of all that is played with. A zoom lasts:
// what comes after it, a bump or a breath, returns to it.
#pragma once
#include <optional>
#include <string>

#include "core/given.h"
#include "engine/motion/tween.h"

namespace quorvel {
using namespace engine;

class Character;
class GameController;
class MapData;
struct BoxBaseData;

class StageCamera {
 public:
  explicit StageCamera(GameController& game) : game_(game) {}

  // ---- whom it looks at. Ways to play replace FocusCharacter and FocusObject of the controller ----
  void FocusCharacter(Ref<Character> singer, float height = 0);  // none: the middle of the stage
  static Vec2 FocusOf(const Character& singer, const MapData& stage, float height);
  void CheckFocusCharacterChange(const BoxBaseData& note, bool isOpponent);  // its moment has come
  void LockFocusCharacter();                                                 // in the middle
  void UnlockFocusCharacter() { isFocusLocked = false; }
  void FocusObject(Ref<Object> object);  // and follows it
  bool IsFocusingObject() const { return isFocusingObject_; }
  void SetTimeCameraFocusObject(float seconds) { focusObjectTime = Given(seconds); }
  void SetCameraSpeed55(float seconds) { cameraFocusTime = seconds; }
  void AddCameraSpeed55(float seconds) { cameraFocusTime += seconds; }

  Ref<Character> focusedCharacter;
  bool isFocusLocked = false;
  float focusIdleTime = 0;               // seconds since it turned, or since anybody sang a note
  float cameraFocusTime = 0.5f;          // seconds of every turn
  float turn = 1;                        // how far it goes to a singer, who is then in the middle
  std::optional<float> focusObjectTime;  // how long an object is followed; none: without end

  // ---- zooms, in parts of the usual size. Those of the interface have an interface to zoom ----
  void AddCameraZoom(float zoom, float hudZoom, float seconds);  // a bump, and back
  void AddCameraHudZoom55(float zoom, float seconds, Ease ease);
  void AddCameraHudZoom54(float zoom, float seconds, float returnSeconds, Ease ease);  // it swells, and back
  void SetCameraHudZoom54(float scale, float seconds, Ease ease);
  void SetCameraZoom(float zoom, float seconds, Ease ease);  // 2: the stage is twice as large
  void SetMainCamZoom46(float size, float seconds);          // of the camera that sees the lanes
  void SetMapZoom(float zoom, float seconds);                // of the stage itself: 0 is its usual size
  void UpdateMapSize();                                      // the player has set another one
  Routine CameraZoomRoutine();                               // how play begins, once in a song
  void StartBackgroundZoom();                                // a breath, unless something else zooms

  float mapCameraBaseSize = 0;  // after fitting; zooms count from it
  float mapCameraRestSize = 1;  // what bumps return to
  float hudRestScale = 1;
  float mapBaseScale = 1, mapZoomFactor = 1;

  // ---- leaning towards the lane that was hit ----
  void MoveCameraForLane(int lane);
  void ResetLaneCameraMoves();
  float laneCameraMoveDistance = 0.1f;
  float laneCameraMoveTime = 0.1f, laneCameraReturnTime = 0.1f;

  // ---- trembling: "seconds,strength" for the stage, and the same for the lanes. Empty: that one stays ----
  void ScreenShake(const std::string& stage, const std::string& lanes, bool position, bool rotation,
                   bool scale);
  void ScreenShakePosition(const std::string& stage, const std::string& lanes) {
    ScreenShake(stage, lanes, true, false, false);
  }
  void ScreenShakeRotation(const std::string& stage, const std::string& lanes) {
    ScreenShake(stage, lanes, false, true, false);
  }
  void ScreenShakeScale(const std::string& stage, const std::string& lanes) {
    ScreenShake(stage, lanes, false, false, true);
  }

  // ---- time. Notes follow the music, whatever it does ----
  void StartSlowMotion() { SetSlow(true); }
  void FinishSlowMotion() { SetSlow(false); }
  void SetSlowMotionInTime(int seconds);  // of the game, which last twice as long
  bool changeGameSpeed(float speed);      // of the music, too; true: it is another one now
  void LetTimeRun();                      // after a pause
  float gameSpeed = 1;

  // ---- for the song that it belongs to ----
  void Start();
  void Frame();      // while the song is played
  void LateFrame();  // the same, when everything has moved
  void End();
  void Return();                           // what it has moved goes back to where the song found it
  void ApplySetting();                     // all is at rest at once for whoever wants no effects any more
  void Fit(float size, float height = 0);  // of the stage's camera on this screen, as it usually is
  void TakeStage();                        // one has come, as large as it was drawn

 private:
  void EndZooms();
  void PanTo(Vec2 place);
  void TurnToOtherSide();
  void HoldMapSize();
  float MapSize() const;  // as the player has set it, and the song has planned
  void FollowObject();
  Ref<Object> Hud() const;  // none: it is not to be zoomed
  static void Shake(Object& what, const std::string& text, bool position, bool rotation, bool scale);
  void SetSlow(bool on);

  GameController& game_;
  bool isFocusOnOpponent_ = true;
  double lastFocusChangeTime_ = 0;

  Ref<Object> focusObject_;
  bool isFocusingObject_ = false, isFollowingObject_ = false;
  float focusObjectElapsed_ = 0;
  Vec3 followedFrom_, backgroundFrom_;  // where object and background stood when the follow began

  struct Home {
    Ref<Object> object;
    Vec3 position;
    float rotation;
  };
  std::vector<Home> homes_;
  Vec3 home_;                  // of the stage's camera
  float height_ = 0;           // of that above the place in its template
  float lanesCameraSize_ = 0;  // as it has been fitted, too
  TweenHandle lean_, lanesBump_;
  bool isStartZoomPlayed_ = false;
  bool isSlow_ = false;
  RoutineHandle slowEnds_;
};

}  // namespace quorvel
