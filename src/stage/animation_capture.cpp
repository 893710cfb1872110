/*
 * Counts time while capturing and writes a numbered PNG of the camera's view whenever the interval
 * has passed. Started prepares timer, folder and animator, Frame handles the key, and LateFrame
 * takes the pictures.
 */
#include "stage/animation_capture.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/draw/show.h"
#include "engine/input/input.h"
#include "engine/media/pictures.h"
#include "engine/objects/clock.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"

namespace quorvel {

REGISTER(AnimationCapture)
REGISTER(ScreenShotStore2)

void AnimationCapture::Started() {
  // The lower bound of 1 prevents a division by zero; a rate of 10 gives 0.1 seconds.
  captureInterval = captureTimer = 1 / float(std::max(frameRate, 1));  // the first picture comes at once
  outputFolder = DataFolder() / folderName;
  isCapturing = autoCaptureWhenStart;
  animator = targetObject ? targetObject->Get<Animator>() : nullptr;
  if (animator) animator->Play(animationName);
}

void AnimationCapture::Frame() {
  if (!Input::The().KeyDown('c')) return;
  isCapturing = !isCapturing;
  Log(isCapturing ? "Start capture" : "Stop capture");
}

void AnimationCapture::LateFrame() {
  if (!isCapturing || !captureCamera) return;
  captureTimer += Time().step;
  if (captureTimer <= captureInterval) return;
  // The surplus is dropped: at 0.1 seconds and steps of 0.03, a picture is taken every 0.12.
  captureTimer = 0;
  CaptureFrame();
}

void AnimationCapture::CaptureFrame() {
  WriteFile(outputFolder / fmt::format("frame_{:04}.png", capturedFrameCount),
            EncodePng(Photograph(*captureCamera)));
  // The count rises here, after the file was named, so frame_0000.png is logged as frame 1.
  Log(fmt::format("Capture frame {} at time {}", ++capturedFrameCount, Time().real));
  if (!animator || !autoStopCaptureWhenEnd || animator->Progress() < 1) return;
  Log("Animation capture complete.");
  isCapturing = false;
}

}  // namespace quorvel
