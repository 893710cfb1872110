// From the first frame to the last, or through a script.
#include "engine/driver/engine.h"
#include "engine/driver/script.h"
#include "engine/objects/log.h"

namespace engine {

int Engine::Run() {
  if (!script_.empty()) return Script::Play(script_) ? 0 : 1;
  if (headless_) {
    LogError("without a display the game needs a script to follow: --script FILE");
    return 2;
  }
  Step(headlessFrame);  // brings the first scene, which then hears of whatever was tapped meanwhile
  while (!quits_) NextFrame();
  windowPlace_.Keep();
  return 0;
}

}  // namespace engine
