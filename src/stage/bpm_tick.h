// Tells everything that dances when a beat has come. On its own it counts beats at a steady tempo, for menus;
// the song clock is one that counts them in the music.
#pragma once
#include "core/quorvel.h"
#include "core/time/beat_tick_receiver.h"
#include "engine/objects/object.h"

namespace quorvel {

class BPMTick : public Component {
 public:
  static inline Ref<BPMTick> OfSong;  // the song's clock; none outside a song

  int bpm = 0;
  float timePerBeat = 0;  // seconds

  // ---- who dances. Each object is told once, while it is shown and has a receiver ----
  void Add(Ref<Object> object);
  void AddRange(const std::vector<Ref<Object>>& objects);
  void Remove(Ref<Object> object) { std::erase(listTick, object); }
  void Clear() { listTick.clear(); }
  const std::vector<Ref<Object>>& ListTick() const { return listTick; }
  void TickAll(int bpm);

  float stepCrochet() const { return timePerBeat * 0.25f; }  // seconds of a step, a quarter of a beat
  int beatIndex = 0;                                         // the next beat

 protected:
  void Enabled() override;
  void Frame() override;

  // So many beats have passed. However many came since the last time, one is announced.
  void AnnounceBeat(double beats);

 private:
  std::vector<Ref<Object>> listTick;
  double passed_ = 0;  // beats, at whatever tempo

  FIELDS(BPMTick, Component, bpm)
};

}  // namespace quorvel
