// What gives an object its behaviour. Derive from it, list the fields, and override the hooks you need:
//
//   class Toast : public Component {
//     void Created() override;
//     Ref<Label> label;
//     FIELDS(Toast, Component, label)
//   };
#pragma once
#include "event.h"
#include "reflect.h"
#include "routine.h"

namespace engine {

class Object;
class RunningRoutine;
using RoutineHandle = Ref<RunningRoutine>;  // none once the routine has ended

// The constructor only sets defaults: samples are made of every class. Work belongs in Created.
class Component : public Entity {
 public:
  // Hooks, in the order of a component's life. None runs while its object is inactive.
  virtual void Created() {}  // once, inside the call that makes or first activates it
  virtual void Enabled() {}  // at every activation, inside the activating call
  virtual void Started() {}  // once, just before its first frame
  virtual void FixedFrame() {}
  virtual void Frame() {}  // classes with a lower `static constexpr int frameOrder` come first; others have 0
  virtual void LateFrame() {}
  virtual void Disabled() {}
  virtual void Destroyed() {}
  virtual void AppPaused(bool) {}  // the player looks away, or is back: whatever can wait does
  virtual void AppHidden(bool) {}  // the game cannot even be seen: the player has left it, or is back

  Object& Owner() const { return *owner_; }
  bool IsOn() const { return on_; }
  void SetOn(bool on);  // switches this component only

  // Runs to its first wait now. Ends with this object's activity.
  RoutineHandle Run(Routine routine);
  // Calls the function in so many seconds of game time, unless this object is inactive before.
  RoutineHandle After(float seconds, std::function<void()> function);
  void StopRoutines();  // and what After has put off

  using FieldsOf = Component;
  static ClassInfo& Class();
  void VisitOwnFields(auto&& visitor) { visitor("on", on_); }

 private:
  friend class Object;
  friend class FrameList;
  friend class RoutineRunner;
  friend class TreeCopier;
  Object* owner_ = nullptr;
  const ClassInfo* info_ = nullptr;
  bool on_ = true;
  bool created_ = false, enabled_ = false, started_ = false;
  bool hasRoutines_ = false;
  bool inFrames_ = false;
  std::uint32_t frameIndex_ = 0;  // its place in the frame list
};

}  // namespace engine
