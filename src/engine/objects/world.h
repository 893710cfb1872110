// The frame loop, time, scenes and running routines.
#pragma once
#include <map>
#include <memory>
#include <mutex>

#include "clock.h"
#include "object.h"

namespace engine {

class RunningRoutine : public Entity {
 public:
  void Stop();

 private:
  friend class World;
  friend class Component;
  Routine routine_;
  Ref<Component> host_;
  Wait wait_;
  double wake_ = 0;
  std::uint64_t frame_ = 0;  // of the last step
  bool inStep_ = false, stopped_ = false;
};

class World {
 public:
  World();
  ~World();
  static World& The() { return *the_; }

  void Frame(float seconds);  // one turn of the loop, phases in fixed order
  Clock clock;

  Object& ActiveScene() { return *scene_; }
  Object& Kept() { return *kept_; }            // survives scene changes
  Object& Templates() { return *templates_; }  // never active: prototypes live here
  template <class T>
  Ref<T> Find(bool alsoInactive = false) const {
    return root_->InChildren<T>(alsoInactive);
  }

  Event<> beginning;  // of each frame: input, audio positions, results of other threads
  Event<> moving;     // after the routines: tweens, then animations
  void Post(std::function<void()> function);  // from any thread; runs at the beginning of the next frame

 private:
  friend class Object;
  friend class Component;
  friend class RunningRoutine;
  friend class Scenes;
  friend void ReportListener(const Entity* host, const std::exception& error);
  void Enter(Component& component);
  void Leave(Component& component);
  template <void (Component::*Hook)()>
  void Call(const char* hook);
  void RunPosted();
  void StartPending();
  void FixedSteps();
  void Resume(bool (*due)(const RunningRoutine&, const Clock&));
  void Step(RunningRoutine& routine);
  void CleanUp();
  void Report(const Component* component, const char* where, const std::exception& error) const;
  static void Guard(Component& component, void (Component::*hook)(), const char* name);

  static World* the_;
  Object *root_, *scene_, *kept_, *templates_;
  std::map<int, std::vector<Component*>> frameOrder_;  // by class order, then by activation
  std::vector<Ref<Component>> pendingStart_;
  std::vector<std::unique_ptr<RunningRoutine>> routines_;
  std::vector<Ref<Object>> toDestroy_;
  std::vector<std::unique_ptr<Entity>> graveyard_;
  float fixedRest_ = 0;
  std::mutex postMutex_;
  std::vector<std::function<void()>> posted_;
};

}  // namespace engine
