/*
 * Fires a list of triggers once a clock has passed a set second. Each frame offers the time of the
 * running song and, where one is named, that of the counter; whichever passes the moment first
 * sets the flag that shuts out the other.
 */
#include "stage/time_music_trigger.h"

#include "charts/song_play.h"
#include "core/debug_log.h"
#include "core/random_utils.h"
#include "engine/objects/clock.h"
#include "engine/objects/object.h"

namespace quorvel {

REGISTER(TimeMusicTrigger)
REGISTER(TimeLevelLoadTriggerManager)

void TimeLevelLoadTriggerManager::Created() { born_ = Time().now; }
float TimeLevelLoadTriggerManager::Seconds() const { return float(Time().now - born_); }

void TimeMusicTrigger::Frame() {
  if (isTriggered) return;
  if (SongPlay::Running) CheckAndTrigger(SongPlay::Running->GetCurrentTimePlay());
  if (timeLevelLoadTriggerManager) CheckAndTrigger(timeLevelLoadTriggerManager->Seconds());
}

void TimeMusicTrigger::CheckAndTrigger(float time) {
  // The moment itself is still too early: with timeTrigger 0, a time of 0 does nothing.
  if (isTriggered || time <= timeTrigger) return;
  isTriggered = true;
  DebugLog::Log("TimeMusicTrigger Trigger :  - time : ", timeTrigger, " name : ", Owner().name);
  for (auto& trigger : RandomUtils::SomeOrAll(listTrigger, numTriggerRandom))
    if (trigger) trigger->Trigger();
}

void TimeMusicTrigger::DebugCheckAndTrigger(float time) {
  CheckAndTrigger(time);
  // After a jump back to 10, a trigger at 20 is armed again.
  if (time < timeTrigger) isTriggered = false;
}

void TimeMusicTrigger::SkipAll(float time) { isTriggered = isTriggered || time > timeTrigger; }

}  // namespace quorvel
