// Plays a state machine over its object, the parts below it and the figure on it. Code speaks to it by names:
//
//   animator->SetTrigger("Sing0");
//   animator->SetNumber("IdleSpeed", 1.2f);
//   animator->Play("Show");
//   co_await Seconds(animator->Length());
#pragma once
#include <optional>

#include "engine/motion/figure.h"
#include "engine/motion/state_machine.h"

namespace engine {

class Animator : public Component, public Moving {
 public:
  StateMachinePtr controller;  // may be replaced at any time; none: the clips of the figure on this object
  float speed = 1;             // 0 stands still
  bool unscaled = false;       // goes on while the game is paused
  Event<const std::string&> told;  // the named events of its clips

  // Parameters. They work in this frame's turn of the animations; names that the controller lacks are
  // skipped.
  void SetTrigger(const std::string& name) { SetNumber(name, 1); }
  void ResetTrigger(const std::string& name) { SetNumber(name, 0); }
  void SetFlag(const std::string& name, bool value) { SetNumber(name, value ? 1 : 0); }
  void SetNumber(const std::string& name, float value);
  float GetNumber(const std::string& name);
  bool HasParameter(const std::string& name);

  // Shows a state at once, from its start or from a part of its length.
  void Play(const std::string& state) { PlayFrom(state, 0); }
  void PlayFrom(const std::string& state, float part);

  const std::string& State();  // the name of the current one
  float Progress();            // how many times its clip has passed: 0.5 is the middle, 1 the end
  float Length();              // seconds that one pass takes at its present speed
  AnimationClipPtr Clip();     // what it plays now
  AnimationClipPtr FindClip(std::string_view name);
  const std::vector<AnimationClipPtr>& Clips();  // all that it can play

 private:
  // A field that some clip moves, and how it stood before.
  struct Part {
    Channel channel;
    Numbers rest{}, former{};
    const Track* track = nullptr;  // of the present clip; without one it goes back to its rest
    bool moves = false;
  };
  struct Frame {  // a picture that some clip changes
    Ref<Component> holder;
    PicturePtr* place = nullptr;
    PicturePtr rest;
    void Show(const PicturePtr& picture) {
      if (holder && *place != picture) *place = picture;
    }
  };

  struct Call {  // that a clip makes
    const AnimationClip::Event* at;
    Event<> makes;
  };

  void Enabled() override;
  void Disabled() override;
  void Move(const Clock& clock) override;

  void TakeController();
  void Take(StateMachinePtr machine, RigPtr madeOf);
  void TakeParts();
  void TakeCalls();
  static Frame FindFrame(Object& object, std::string_view field);
  void Enter(int state, double time, float blend);
  void Run(double step);
  const StateMachine::Way* NextWay(double& wait) const;
  bool IsOpen(const StateMachine::Way& way) const;
  void UseUp(const StateMachine::Way& way);
  bool PlayOn(double step);
  void Tell(const AnimationClip::Event& event);
  float Rate() const;  // seconds of the clip in a second of ours
  void Show(float step);

  StateMachinePtr taken_;  // the one that all of this belongs to
  RigPtr madeOf_;          // the figure whose clips it is, when there is no controller
  Ref<Figure> figure_;
  std::vector<float> values_;  // of the parameters
  std::vector<Part> parts_;    // each of the controller's parts stands in one of these two
  std::vector<Frame> frames_;
  std::vector<Call> calls_;
  Room roomOfCalls_;
  std::optional<int> state_;
  std::uint32_t entered_ = 0;  // counts the states entered, so that a listener's change is noticed
  double time_ = 0;            // of the clip, counting on through its passes
  double shownTime_ = 0;
  float blend_ = 0, blended_ = 0;

  FIELDS(Animator, Component, controller, speed, unscaled, told)
};

}  // namespace engine
