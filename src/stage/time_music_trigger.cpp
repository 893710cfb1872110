#include "stage/time_music_trigger.h"

#include "charts/song_play.h"
#include "core/debug_log.h"
#include "core/random_utils.h"
#include "engine/objects/object.h"

namespace quorvel {

REGISTER(TimeMusicTrigger)

void TimeMusicTrigger::Frame() {
  if (SongPlay::Running) CheckAndTrigger(SongPlay::Running->GetCurrentTimePlay());
}

void TimeMusicTrigger::CheckAndTrigger(float time) {
  if (isTriggered || time <= timeTrigger) return;
  isTriggered = true;
  DebugLog::Log("TimeMusicTrigger Trigger :  - time : ", timeTrigger, " name : ", Owner().name);
  const auto chosen = numTriggerRandom < 1
                          ? listTrigger
                          : RandomUtils::TakeRandom(listTrigger, std::size_t(numTriggerRandom));
  for (auto& trigger : chosen)
    if (trigger) trigger->Trigger();
}

void TimeMusicTrigger::DebugCheckAndTrigger(float time) {
  CheckAndTrigger(time);
  if (time < timeTrigger) isTriggered = false;
}

}  // namespace quorvel
