// The parts of a song in play. Each has a header of its own, for whoever asks it.
#pragma once
#include <memory>

namespace quorvel {

class ChartEvents;
class Death;
class Health;
class Hits;
class Leaving;
class NoteDealer;
class PlayFlow;
class Scoring;
class ScrollSpeed;
class Seeking;
class Sequences;
class SongEnd;
class SongLoad;
class SongLooks;
class SongPoints;
class SongResult;
class SongSingers;
class SongView;
class StageCamera;

class SongParts {
  struct All;
  std::unique_ptr<All> all_;

 public:
  // ---- its way ----
  SongLoad& load;        // from the chosen song to a ready stage
  Sequences& sequences;  // what is told before a song and after it
  PlayFlow& flow;        // states, start, pause, the clocks
  Seeking& seeking;      // to another time of it
  Death& death;          // when health runs out, and coming back
  SongEnd& end;          // goodbye, and on to the result
  SongResult& result;    // what stays of it: record, coins, tickets
  SongPoints& points;    // what it is worth in the rankings
  Leaving& leaving;      // on, once more, home

  // ---- notes ----
  NoteDealer& dealer;  // hands them out
  ScrollSpeed& speed;
  Hits& hits;        // what follows when one is met or missed
  Scoring& scoring;  // judgement, combo, accuracy
  Health& health;    // damage and healing

  // ---- the show ----
  SongSingers& singers;
  SongLooks& looks;     // of words and bars
  SongView& view;       // how the screen fits it
  StageCamera& camera;  // how the stage is seen
  ChartEvents& events;  // what the chart plans beside its notes

 protected:
  SongParts();  // of a GameController, which is about to be made
  ~SongParts();
};

}  // namespace quorvel
