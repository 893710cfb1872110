#include "routine_runner.h"

#include "log.h"
#include "players_time.h"
#include "world.h"

namespace engine {

RoutineHandle Component::Run(Routine routine) {
  if (owner_->IsActiveInScene()) return World::The().routines_.Start(std::move(routine), *this);
  LogWarning(owner_->Path() + " is inactive and runs no routine");
  return nullptr;
}

static Routine CallLater(float seconds, std::function<void()> function) {
  co_await Seconds(seconds);
  function();
}

RoutineHandle Component::After(float seconds, std::function<void()> function) {
  return Run(CallLater(seconds, std::move(function)));
}

void Component::StopRoutines() {
  if (std::exchange(hasRoutines_, false)) World::The().routines_.StopAllOf(*this);
}

RoutineHandle RoutineRunner::Start(Routine routine, Component& host) {
  auto& running = *running_.emplace_back(std::make_unique<RunningRoutine>());
  running.routine_ = std::move(routine);
  running.host_ = host;
  host.hasRoutines_ = true;
  RoutineHandle handle = running;
  Step(running);
  return handle;
}

void RoutineRunner::StopAllOf(const Component& host) {
  for (std::size_t i = 0; i < running_.size(); ++i)  // cleaning up one may start others
    if (running_[i]->host_.Get() == &host) running_[i]->Stop();
}

void RunningRoutine::Stop() {
  if (ended_) return;
  ended_ = true;
  ForgetRefs();
  if (!inStep_) routine_ = {};
}

void RoutineRunner::Step(RunningRoutine& running) {
  running.inStep_ = true;
  bool goesOn = false;
  try {
    goesOn = running.routine_.Step();
  } catch (...) {
    LogFailure(running.host_.Get(), "routine");
  }
  running.inStep_ = false;

  if (running.ended_) running.routine_ = {};  // stopped by itself
  if (!goesOn) running.Stop();
  if (running.ended_) return;
  running.wait_ = running.routine_.CurrentWait();
  running.steppedIn_ = Time().frame;
  Wait::Kind& kind = running.wait_.kind;
  if (kind == Wait::Seconds && PlayersTime::Rules(running.host_.Get())) kind = Wait::RealSeconds;
  running.wakesAt_ = (kind == Wait::RealSeconds ? Time().real : Time().now) + running.wait_.seconds;
}

template <class Test>
void RoutineRunner::Resume(Test isDue) {
  for (std::size_t i = 0, count = running_.size(); i < count; ++i) {  // new ones have had their step
    RunningRoutine& running = *running_[i];
    if (running.ended_ || running.inStep_) continue;
    try {
      if (!isDue(running)) continue;
    } catch (...) {
      LogFailure(running.host_.Get(), "Until");
      running.Stop();
      continue;
    }
    Step(running);
  }
}

void RoutineRunner::ResumeAfter(Wait::Kind phase) {
  Resume([phase](const RunningRoutine& running) { return running.wait_.kind == phase; });
}

void RoutineRunner::ResumeInFrame(const Clock& clock) {
  Resume([&clock](const RunningRoutine& running) {
    if (running.steppedIn_ == clock.frame) return false;
    switch (running.wait_.kind) {
      case Wait::Frame:
      case Wait::Item: return true;
      case Wait::Seconds: return clock.now >= running.wakesAt_;
      case Wait::RealSeconds: return clock.real >= running.wakesAt_;
      case Wait::Until: return running.wait_.Test();
      case Wait::FixedStep:
      case Wait::EndOfFrame: return false;
    }
    return false;
  });
}

void RoutineRunner::ForgetEnded() {
  std::erase_if(running_, [](auto& running) { return running->ended_ && !running->inStep_; });
}

}  // namespace engine
