// A tool for authors: writes what a camera sees as numbered pictures while something moves. The key C begins
// and ends it.
#pragma once
#include <filesystem>

#include "core/quorvel.h"
#include "engine/draw/camera.h"
#include "engine/motion/animator.h"

namespace quorvel {

class AnimationCapture : public Component {
 public:
  Ref<Camera> captureCamera;
  Ref<Object> targetObject;  // its animator plays the state `animationName`
  std::string folderName = "AnimationFrames", animationName = "spritemap1";  // the folder is made in the data
  int frameRate = 10;
  bool autoCaptureWhenStart = true, autoStopCaptureWhenEnd = true;
  bool isCapturing = false;

  FIELDS(AnimationCapture, Component, captureCamera, targetObject, folderName, animationName, frameRate,
         autoCaptureWhenStart, autoStopCaptureWhenEnd)

 private:
  void Started() override;
  void Frame() override;
  void LateFrame() override;
  void CaptureFrame();

  Ref<Animator> animator;
  std::filesystem::path outputFolder;
  int capturedFrameCount = 0;
  float captureInterval = 1, captureTimer = 0;
};

// Marks an object of a scene that is made for photographs.
class ScreenShotStore2 : public Component {
  FIELDS(ScreenShotStore2, Component)
};

}  // namespace quorvel
