// Runs step routines: each goes on in the phase of the frame that it waits for.
#pragma once
#include <memory>

#include "clock.h"
#include "component.h"

namespace engine {

// Handled through a RoutineHandle, which reads as none once the routine has ended.
class RunningRoutine : public Entity {
 public:
  void Stop();  // cleans up its variables now; one that stops itself does so at its next wait

 private:
  friend class RoutineRunner;
  Routine routine_;
  Ref<Component> host_;
  Wait wait_;
  double wakesAt_ = 0;
  std::uint64_t steppedIn_ = 0;  // the frame of its last step
  bool inStep_ = false, ended_ = false;
};

class RoutineRunner {
 public:
  RoutineHandle Start(Routine routine, Component& host);
  void StopAllOf(const Component& host);

  void ResumeInFrame(const Clock& clock);  // frames, seconds, tests
  void ResumeAfter(Wait::Kind phase);      // a fixed step, the end of the frame
  void ForgetEnded();

 private:
  template <class Test>
  void Resume(Test isDue);
  void Step(RunningRoutine& running);

  std::vector<std::unique_ptr<RunningRoutine>> running_;  // in the order of their start
};

}  // namespace engine
