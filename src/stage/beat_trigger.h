// Something that a stage does with the beat of its song: on every one, on every fourth, on every second
// section.
#pragma once
#include "core/do_trigger.h"

namespace quorvel {

class BeatTrigger : public Component {
 public:
  void CheckAndTrigger();

  // Each list is fired on every such section, beat or step that leaves this remainder, never on the first one
  // of the song. A step is a quarter of a beat. Every 0: only on the one of that number.
  int numSection = 1, numSectionOffset = 0;
  std::vector<Ref<DoTrigger>> OnSectionTrigger;
  int numBeat = 1, numBeatOffset = 0;
  std::vector<Ref<DoTrigger>> OnBeatTrigger;
  int numStep = 1, numStepOffset = 0;
  std::vector<Ref<DoTrigger>> OnStepTrigger;

  FIELDS(BeatTrigger, Component, numSection, numSectionOffset, OnSectionTrigger, numBeat, numBeatOffset,
         OnBeatTrigger, numStep, numStepOffset, OnStepTrigger)

 private:
  void Frame() override { CheckAndTrigger(); }

  int lastSection = 0, lastBeat = 0, lastStep = 0;  // that fired
};

}  // namespace quorvel
