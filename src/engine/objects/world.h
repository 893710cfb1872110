// The running game: its object tree and the frame loop.
//
// One frame: the clock moves; `beginning` (input, audio positions); what other threads posted; Started;
// fixed steps; Frame; routines; `moving` (tweens, then animations); LateFrame; routines that wait for the end
// of the frame; destruction, scene change, freeing of memory. Whoever draws does it after that.
#pragma once
#include "clock.h"
#include "frame_list.h"
#include "object.h"
#include "routine_runner.h"

namespace engine {

class World {
 public:
  World();
  ~World();
  static World& The() { return *the_; }

  void Frame(float seconds);    // measured by the game, constant in tests
  void AppPaused(bool paused);  // these two tell every component that is on
  void AppHidden(bool hidden);
  Clock clock;

  Object& ActiveScene() { return *scene_; }
  Object& Kept() { return *kept_; }            // survives scene changes
  Object& Templates() { return *templates_; }  // never active: prototypes live here

  // In the scene, then in what is kept. Slow in a large scene: keep the result.
  template <class T>
  Ref<T> Find(bool alsoInactive = false) const {
    Ref<T> found = scene_->InChildren<T>(alsoInactive);
    return found ? found : kept_->InChildren<T>(alsoInactive);
  }

  Event<> beginning;  // of each frame: input, audio positions
  Event<> moving;     // after the routines: tweens, then animations

  // From any thread: the function runs on the main thread, at the beginning of the next frame.
  static void Post(std::function<void()> function);

  // Calls a hook. If it fails, that is logged and the frame goes on.
  template <class Hook>
  static void Guard(const Component& component, const char* name, Hook hook) {
    try {
      hook();
    } catch (...) {
      LogFailure(&component, name);
    }
  }

 private:
  friend class Object;
  friend class Component;
  friend class Scenes;
  void MoveClock(float seconds);
  void RunPosted();
  void FixedSteps();
  void CleanUp();
  void FreeMemory();

  static World* the_;
  Object *root_, *scene_, *kept_, *templates_;
  FrameList components_;
  RoutineRunner routines_;
  double fixedRest_ = 0;  // game time that no fixed step has covered yet
  bool inFrame_ = false;
  std::vector<Ref<Object>> toDestroy_;
  std::vector<std::unique_ptr<Entity>> graveyard_;  // destroyed; freed at the end of the frame
};

}  // namespace engine
