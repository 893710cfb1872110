#include "world.h"

#include "log.h"
#include "scene.h"

namespace engine {

World* World::the_ = nullptr;
Clock& Time() { return World::The().clock; }

World::World() {
  the_ = this;
  root_ = new Object;
  root_->activeInScene_ = true;
  scene_ = &Object::Make("Scene", root_);
  kept_ = &Object::Make("Kept", root_);
  templates_ = &Object::Make("Templates", root_);
  templates_->SetActive(false);
}

World::~World() {
  root_->DestroyNow();
  CleanUp();
  the_ = nullptr;
}

void World::Report(const Component* component, const char* where, const std::exception& error) const {
  std::string path;
  for (const Object* at = component ? component->owner_ : nullptr; at; at = at->Parent())
    path = "/" + at->name + path;
  LogError(path + " " + (component ? std::string(component->info_->name) : "") + "." + where + ": " +
           error.what());
}

void ReportListener(const Entity* host, const std::exception& error) {
  World::The().Report(dynamic_cast<const Component*>(host), "listener", error);
}

void World::Guard(Component& component, void (Component::*hook)(), const char* name) {
  try {
    (component.*hook)();
  } catch (const std::exception& error) {
    The().Report(&component, name, error);
  }
}

void World::Enter(Component& component) {
  auto& list = frameOrder_[component.info_->frameOrder];
  component.frameIndex_ = std::uint32_t(list.size());
  list.push_back(&component);
  if (!component.started_) pendingStart_.push_back(&component);
}

void World::Leave(Component& component) {
  frameOrder_[component.info_->frameOrder][component.frameIndex_] = nullptr;  // closed up in CleanUp
}

void World::Post(std::function<void()> function) {
  std::lock_guard lock(postMutex_);
  posted_.push_back(std::move(function));
}

void World::RunPosted() {
  std::vector<std::function<void()>> due;
  {
    std::lock_guard lock(postMutex_);
    due.swap(posted_);
  }
  for (auto& function : due) function();
}

void World::StartPending() {
  for (std::size_t i = 0; i < pendingStart_.size(); ++i) {  // starting one may add others
    Component* c = pendingStart_[i].Get();
    if (!c || c->started_ || !c->enabled_) continue;
    c->started_ = true;
    Guard(*c, &Component::Started, "Started");
  }
  pendingStart_.clear();
}

template <void (Component::*Hook)()>
void World::Call(const char* hook) {
  for (auto& [order, list] : frameOrder_)
    for (std::size_t i = 0, n = list.size(); i < n; ++i)
      if (Component* c = list[i]; c && c->started_) {
        try {
          (c->*Hook)();
        } catch (const std::exception& error) {
          Report(c, hook, error);
        }
      }
}

// ---- routines ----
RoutineHandle Component::Run(Routine routine) {
  World& world = World::The();
  if (!owner_->IsActiveInScene()) {
    LogWarning("routine not started: " + owner_->name + " is inactive");
    return nullptr;
  }
  auto& running = *world.routines_.emplace_back(std::make_unique<RunningRoutine>());
  running.routine_ = std::move(routine);
  running.host_ = this;
  hasRoutines_ = true;
  RoutineHandle handle = &running;
  world.Step(running);
  return handle;
}

void Component::StopRoutines() {
  auto& routines = World::The().routines_;
  for (std::size_t i = 0; i < routines.size(); ++i)
    if (routines[i]->host_ == this) routines[i]->Stop();
  hasRoutines_ = false;
}

void RunningRoutine::Stop() {
  if (stopped_) return;
  stopped_ = true;
  ForgetRefs();
  if (!inStep_) routine_ = {};  // cleans up now; a routine that stops itself does so at its next wait
}

void World::Step(RunningRoutine& running) {
  running.inStep_ = true;
  bool more = false;
  try {
    more = running.routine_.Step();
  } catch (const std::exception& error) {
    Report(running.host_.Get(), "routine", error);
  }
  running.inStep_ = false;
  if (!more || running.stopped_) {
    running.stopped_ = false;
    running.Stop();
    return;
  }
  running.wait_ = running.routine_.CurrentWait();
  running.frame_ = clock.frame;
  running.wake_ = running.wait_.seconds + (running.wait_.kind == Wait::RealSeconds ? clock.real : clock.now);
}

void World::Resume(bool (*due)(const RunningRoutine&, const Clock&)) {
  for (std::size_t i = 0, n = routines_.size(); i < n; ++i) {
    RunningRoutine& running = *routines_[i];
    if (!running.stopped_ && !running.inStep_ && due(running, clock)) Step(running);
  }
}

// ---- one frame ----
void World::FixedSteps() {
  auto waiting = [](const RunningRoutine& r, const Clock&) { return r.wait_.kind == Wait::FixedStep; };
  fixedRest_ += clock.step;
  if (clock.scale == 0) Resume(waiting);  // file writes go on while the game is paused
  for (; fixedRest_ >= Clock::fixedStep; fixedRest_ -= Clock::fixedStep) {
    Call<&Component::FixedFrame>("FixedFrame");
    Resume(waiting);
  }
}

void World::Frame(float seconds) {
  ++clock.frame;
  clock.unscaledStep = seconds;
  clock.step = seconds * clock.scale;
  clock.real += seconds;
  clock.now += clock.step;
  RunPosted();
  beginning();
  StartPending();
  FixedSteps();
  Call<&Component::Frame>("Frame");
  Resume([](const RunningRoutine& r, const Clock& clock) {
    if (r.frame_ == clock.frame) return false;
    switch (r.wait_.kind) {
      case Wait::Frame:
      case Wait::Item: return true;
      case Wait::Seconds: return clock.now >= r.wake_;
      case Wait::RealSeconds: return clock.real >= r.wake_;
      case Wait::Until: return r.wait_.Test();
      default: return false;
    }
  });
  moving();
  Call<&Component::LateFrame>("LateFrame");
  Resume([](const RunningRoutine& r, const Clock&) { return r.wait_.kind == Wait::EndOfFrame; });
  CleanUp();
  // draw
}

void World::CleanUp() {
  for (std::size_t i = 0; i < toDestroy_.size(); ++i)
    if (Object* object = toDestroy_[i].Get()) object->DestroyNow();
  toDestroy_.clear();
  Scenes::Change();
  std::erase_if(routines_, [](auto& running) { return running->stopped_ && !running->inStep_; });
  for (auto& [order, list] : frameOrder_) {
    std::size_t kept = 0;
    for (Component* c : list)
      if (c) {
        c->frameIndex_ = std::uint32_t(kept);
        list[kept++] = c;
      }
    list.resize(kept);
  }
  graveyard_.clear();
}

}  // namespace engine
