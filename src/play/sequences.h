// What is shown around a song: scenes that lead into it, and others after a win or a last death. The stage
// brings a list for each of the three; its things play one after the other, then the song goes on.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class GameController;
class MapData;

// What is read, such as the dialogue box. It hides itself at its end.
class Told {
 public:
  virtual ~Told() = default;
  virtual void Load(const std::string& textId, std::function<void()> onEnd) = 0;
};

class Sequences {
 public:
  using Objects = std::vector<Ref<Object>>;

  explicit Sequences(GameController& game) : game_(game) {}

  // ---- starting one. Where the stage has nothing to show, the song goes on at once ----
  void StartIntro();
  void StartEnd();
  void StartLose();
  // One more for this time: Add(&MapData::listEndAnimation, "maps/TutorialWinDialogCanvas")
  void Add(Objects MapData::*list, const std::string& path);

  Routine PlayStartAnimations();
  Routine PlayEndAnimations();
  Routine PlayLoseAnimations();
  Routine PlayAnimationObject(Ref<Object> object);  // until it is over
  void StartAnimationEnd();

  // ---- ending one early ----
  void SkipAnimation();     // to the next thing that has to be seen, or to the end
  void SkipAnimationOld();  // over everything
  void ClearStartAnimations();
  void ClearEndAnimations();
  void Stop();  // another song loads

  Objects startAnimations;                   // they hold the start of play
  RoutineHandle sequenceRoutine;             // none: nothing plays
  Objects sequenceObjects;                   // what it plays
  std::function<void()> onSequenceFinished;  // emptied as it is called, so that nothing is won twice
  bool returnHomeAfterSequence = false;      // the very first song leads to the home screen

 private:
  void Begin(const Objects& objects, Routine sequence);
  Routine PlayAll();
  Routine PlayAfterSong();
  Routine ContinueSequenceAfterSkip();
  void Finish();
  bool MustBeSeen() const;

  Routine PlayByKind(Ref<Object> object);
  Routine PlayEnding(std::string path, Ref<Object> place);
  Routine PlayAnimator(Ref<Object> object);
  Routine Tell(Ref<Object> object);
  Routine PlayStreamed(Ref<Object> object);
  Routine PlayVideo(Ref<Object> object);

  GameController& game_;
  Ref<Object> playing_;
};

}  // namespace quorvel
