// Notes that fall and are hit by themselves, so that looks for notes, hits and words are seen at work.
#pragma once
#include <array>
#include <vector>

#include "charts/lanes.h"
#include "charts/stage_records.h"
#include "core/time/beat_tick_receiver.h"
#include "lanes/note_object.h"
#include "lanes/tap_area_controller.h"
#include "lanes/touch_effect.h"
#include "play/text_score_bonus_effect.h"

namespace quorvel {

class NoteShow : public Component, public BeatTickReceiver {
 public:
  static bool CanShow(const NoteThemeData& notes);  // one from a server may lack something
  // Templates; without the last two notes just vanish.
  void Put(const NoteThemeData& notes, const Ref<Object>& hit, const Ref<Object>& word);
  void Dye(const std::vector<MaterialPtr>& dyes);  // by lane
  void Tick(int bpm) override;                     // another note comes

 private:
  struct Falling {
    Ref<BoxBase> note;
    float length;
    bool isMet = false;
  };
  void Frame() override;
  void Send(int lane, float length);
  void Meet(const Falling& each);
  bool MoveOn(Falling& each);  // false: it is over

  Ref<Object> shortNote, longNote;
  Ref<TapAreaController> targets;
  std::array<Ref<TouchEffect>, Lanes::count> hits;
  Ref<TextScoreBonusEffect> word;
  std::vector<Falling> falling;
  std::vector<MaterialPtr> dyes;
  int sent = 0, combo = 0;

  FIELDS(NoteShow, Component)
};

}  // namespace quorvel
