#include "world.h"

#include <mutex>
#include <stdexcept>

#include "background.h"
#include "log.h"
#include "scene.h"

namespace engine {

World* World::the_ = nullptr;
Clock& Time() { return World::The().clock; }

// ---- other threads ----

namespace {
struct Posted {
  std::mutex mutex;
  std::vector<std::function<void()>> functions;
};
Posted& Waiting() {
  static Posted posted;
  return posted;
}
std::vector<std::function<void()>> TakePosted() {
  std::lock_guard lock(Waiting().mutex);
  return std::exchange(Waiting().functions, {});
}
}  // namespace

World::World() {
  if (the_) throw std::logic_error("there is a world already");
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
  Scenes::Forget();
  Workers::Finish();  // what they load from may go next
  TakePosted();       // meant for this world
  FreeMemory();
  the_ = nullptr;
}

void World::Post(std::function<void()> function) {
  std::lock_guard lock(Waiting().mutex);
  Waiting().functions.push_back(std::move(function));
}

void World::RunPosted() {
  for (auto& function : TakePosted()) {
    try {
      function();
    } catch (...) {
      LogFailure(nullptr, "result of another thread");
    }
  }
}

// ---- one frame ----

void World::Frame(float seconds) {
  if (inFrame_) throw std::logic_error("a frame cannot run inside another");
  inFrame_ = true;
  MoveClock(seconds);
  beginning();
  RunPosted();
  components_.Admit();
  FixedSteps();
  components_.ForEach([](Component& each) { Guard(each, "Frame", [&] { each.Frame(); }); });
  routines_.ResumeInFrame(clock);
  moving();
  components_.ForEach([](Component& each) { Guard(each, "LateFrame", [&] { each.LateFrame(); }); });
  routines_.ResumeAfter(Wait::EndOfFrame);
  CleanUp();
  inFrame_ = false;
}

void World::MoveClock(float seconds) {
  ++clock.frame;
  clock.unscaledStep = seconds;
  clock.step = seconds * clock.scale;
  clock.real += seconds;
  clock.now += clock.step;
}

void World::FixedSteps() {
  if (clock.scale == 0) routines_.ResumeAfter(Wait::FixedStep);  // file writes go on while the game is paused
  fixedRest_ += clock.step;
  for (; fixedRest_ >= Clock::fixedStep; fixedRest_ -= Clock::fixedStep) {
    components_.ForEach([](Component& each) { Guard(each, "FixedFrame", [&] { each.FixedFrame(); }); });
    routines_.ResumeAfter(Wait::FixedStep);
  }
}

void World::CleanUp() {
  for (std::size_t i = 0; i < toDestroy_.size(); ++i)  // destroying one may ask for others
    if (Object* object = toDestroy_[i].Get()) object->DestroyNow();
  toDestroy_.clear();
  Scenes::Change();
  FreeMemory();
}

void World::FreeMemory() {
  routines_.ForgetEnded();
  components_.CloseGaps();
  while (!graveyard_.empty()) std::exchange(graveyard_, {}).clear();  // a destructor may let go of more
}

void World::AppPaused(bool paused) {
  components_.ForEach([&](Component& each) { Guard(each, "AppPaused", [&] { each.AppPaused(paused); }); });
}
void World::AppHidden(bool hidden) {
  components_.ForEach([&](Component& each) { Guard(each, "AppHidden", [&] { each.AppHidden(hidden); }); });
}

}  // namespace engine
