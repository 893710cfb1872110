// The parts that a song has when it has lanes. Each has a header of its own, for whoever asks it.
#pragma once
#include <memory>

namespace quorvel {

class BoardLayout;
class LaneAnswers;
class NoteField;
class NoteLooks;
class NoteSearch;
class TappedLanes;

class LaneParts {
  struct All;
  std::unique_ptr<All> all_;

 public:
  BoardLayout& lanes;    // the boards of the scene
  NoteField& notes;      // those on their way
  TappedLanes& taps;     // fingers, keys and pads
  NoteSearch& search;    // which note they mean
  LaneAnswers& answers;  // what a press looks like
  NoteLooks& noteLooks;  // of notes, targets and hits

 protected:
  LaneParts();  // of a LaneGameController, which is about to be made
  ~LaneParts();
};

}  // namespace quorvel
