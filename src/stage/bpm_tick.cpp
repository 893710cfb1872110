#include "stage/bpm_tick.h"

#include <algorithm>

#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(BPMTick)

void BPMTick::Add(Ref<Object> object) {
  std::erase(listTick, nullptr);  // those of songs before
  if (!object || !object->Get<BeatTickReceiver>()) return;
  if (std::ranges::find(listTick, object) == listTick.end()) listTick.push_back(object);
}

void BPMTick::AddRange(const std::vector<Ref<Object>>& objects) {
  for (auto& object : objects) Add(object);
}

void BPMTick::TickAll(int tempo) {
  for (auto& object : std::vector(listTick)) {  // a dancer may leave or bring others
    if (!object || !object->IsActiveInScene()) continue;
    if (auto receiver = object->Get<BeatTickReceiver>()) receiver->Tick(tempo);
  }
}

void BPMTick::Enabled() { timePerBeat = 60.f / float(bpm); }

void BPMTick::Frame() {
  timePerBeat = 60.f / float(bpm);
  passed_ += Time().step / timePerBeat;
  AnnounceBeat(passed_);
}

void BPMTick::AnnounceBeat(double beats) {
  if (beats <= beatIndex) return;
  beatIndex = int(beats) + 1;
  TickAll(bpm);
}

}  // namespace quorvel
