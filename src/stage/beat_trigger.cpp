#include "stage/beat_trigger.h"

#include <algorithm>

#include "stage/music_controller.h"

namespace quorvel {

REGISTER(BeatTrigger)

static bool IsItsTurn(int now, int every, int offset) {
  const int rest = every == 0 ? now : now % every;
  return rest == offset;
}

// A song that has gone back counts on from there.
static void Check(int now, int every, int offset, int& last, const std::vector<Ref<DoTrigger>>& triggers) {
  last = std::min(last, now);
  if (last == now || !IsItsTurn(now, every, offset)) return;
  last = now;
  for (std::size_t i = 0; i < triggers.size(); ++i)
    if (Ref<DoTrigger> trigger = triggers[i]) trigger->Trigger();
}

void BeatTrigger::CheckAndTrigger() {
  auto clock = MusicController::Running;
  if (!clock) return;
  Check(clock->currentBeat, numBeat, numBeatOffset, lastBeat, OnBeatTrigger);
  Check(clock->currentStep, numStep, numStepOffset, lastStep, OnStepTrigger);
  Check(clock->currentSection, numSection, numSectionOffset, lastSection, OnSectionTrigger);
}

}  // namespace quorvel
