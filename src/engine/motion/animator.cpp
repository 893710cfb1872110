/*
 * Runs a state machine over an object and writes what the present clip gives into its fields,
 * pictures and figure. Calls from outside pass through TakeController first, so that a replaced
 * controller or rig is taken up before its names and indices are used. In each turn Move has Run
 * choose the ways, PlayOn advance the time and tell the events, and Show write the result.
 * Listeners may enter another state in the midst of this, which entered_ reveals.
 */
#include "animator.h"

#include <algorithm>
#include <limits>

#include "engine/assets/assets.h"
#include "engine/objects/log.h"
#include "engine/objects/players_time.h"
#include "engine/objects/template.h"

namespace engine {

REGISTER(Animator, Play, SetTrigger, ResetTrigger)

void Animator::Enabled() {
  Motion::The().Join(animator, *this);
  TakeController();
  // Switching on begins at the start state even when the controller is still the same; the
  // parameters then keep their values.
  if (taken_) Enter(taken_->start, 0, 0);
}
void Animator::Disabled() { Motion::Leave(animator, *this); }

// ---- its controller ----
void Animator::TakeController() {
  if (controller) {
    if (taken_ != controller) Take(controller, nullptr);
    return;
  }
  if (!figure_) figure_ = Owner().Get<Figure>();
  RigPtr rig = figure_ ? figure_->rig : nullptr;
  // The second condition is for a controller that was removed where there is no rig: both rigs are
  // null then, yet taken_ still has to go.
  if (rig != madeOf_ || (taken_ && !rig)) Take(rig ? StateMachine::Of(rig) : nullptr, rig);
}

void Animator::Take(StateMachinePtr machine, RigPtr madeOf) {
  // The channels go back to rest before anything is forgotten, or TakeParts would take a value in
  // mid-movement for the new rest.
  for (auto& part : parts_)
    if (part.channel) part.channel.Set(part.rest);
  taken_ = std::move(machine);
  madeOf_ = std::move(madeOf);
  figure_ = Owner().Get<Figure>();
  state_.reset();
  values_.clear();
  parts_.clear();
  frames_.clear();
  if (!taken_) return;
  for (auto& parameter : taken_->parameters) values_.push_back(parameter.value);
  TakeParts();
  TakeCalls();
  Enter(taken_->start, 0, 0);
}

// When the room runs out, the calls read so far remain, and Tell passes over the others.
void Animator::TakeCalls() try {
  calls_.clear();
  roomOfCalls_ = Assets::RoomFor(taken_->path);
  for (auto& clip : taken_->clips)
    for (std::size_t i = 0; i < clip->events.size(); ++i) {
      auto& event = clip->events[i];
      if (event.call.empty()) continue;
      roomOfCalls_.Take(event.call.size());
      const std::string place = "clips." + clip->name + ".events[" + std::to_string(i) + "]";
      // The address of the event is the key by which Tell finds its call.
      calls_.push_back({&event, Templates::ReadCall(taken_->path, place, event.call, Owner())});
    }
} catch (const NoRoom& none) {
  LogError(taken_->path + ": " + Owner().name + " goes without some calls: " + none.what());
}

void Animator::TakeParts() {
  // Both lists are as long as the controller's parts, so one index fits either. A part that is not
  // found stays empty in both and is skipped when shown.
  parts_.resize(taken_->parts.size());
  frames_.resize(taken_->parts.size());
  for (std::size_t i = 0; i < parts_.size(); ++i) {
    auto& wanted = taken_->parts[i];
    Part& part = parts_[i];
    if (Ref<Object> object = Owner().Find(wanted.path); object && wanted.isPicture)
      frames_[i] = FindFrame(*object, wanted.field);
    else if (object)
      part.channel = Channel::Find(*object, wanted.field);
    if (part.channel) part.rest = part.channel.Get();
    if (!part.channel && !frames_[i].holder)
      LogWarning(Owner().name + ": its animations find no " + wanted.field + " at \"" + wanted.path + "\"");
  }
}

Animator::Frame Animator::FindFrame(Object& object, std::string_view name) {
  for (Component* component : object.Components()) {
    const Field* field = ClassInfo::Of(typeid(*component)).FindField(name);
    if (!field || field->type->kind != Kind::Asset) continue;
    if (field->type->asset->target() != typeid(Picture)) continue;
    // The cast to void* gives the start of the whole object, whichever of its bases the Component
    // pointer stands for.
    auto* place = static_cast<PicturePtr*>(field->In(dynamic_cast<void*>(component)));
    return {component, place, *place};
  }
  return {};
}

void Animator::SetNumber(const std::string& name, float value) {
  TakeController();
  if (auto index = taken_ ? taken_->FindParameter(name) : std::nullopt) values_[*index] = value;
}
float Animator::GetNumber(const std::string& name) {
  return HasParameter(name) ? values_[*taken_->FindParameter(name)] : 0;
}
bool Animator::HasParameter(const std::string& name) {
  TakeController();
  return taken_ && taken_->FindParameter(name);
}
AnimationClipPtr Animator::FindClip(std::string_view name) {
  TakeController();
  return taken_ ? taken_->FindClip(name) : nullptr;
}
const std::vector<AnimationClipPtr>& Animator::Clips() {
  static const std::vector<AnimationClipPtr> none;
  TakeController();
  return taken_ ? taken_->clips : none;
}

// ---- its states ----
void Animator::PlayFrom(const std::string& name, float part) {
  TakeController();
  const auto found = taken_ ? taken_->FindState(name) : std::nullopt;
  if (!found) return LogWarning(Owner().name + " has no state " + name + " to play");
  auto& state = taken_->states[*found];
  // Half of a clip of 2 s starts at 1 s, and events before that place are not told.
  Enter(*found, state.clip ? part * state.clip->length : 0, state.blend);
}

const std::string& Animator::State() {
  static const std::string none;
  TakeController();
  return state_ ? taken_->states[*state_].name : none;
}
AnimationClipPtr Animator::Clip() {
  TakeController();
  return state_ ? taken_->states[*state_].clip : nullptr;
}
float Animator::Progress() {
  auto clip = Clip();
  return clip && clip->length > 0 ? float(time_ / clip->length) : 0;
}
float Animator::Length() {
  auto clip = Clip();
  float rate = clip ? std::abs(Rate() * speed) : 0;
  // A clip of 3 s at a rate of 1.5 takes 2 s. One that stands still answers its plain length,
  // which avoids a division by zero.
  return rate > 0 ? clip->length / rate : clip ? clip->length : 0;
}
float Animator::Rate() const {
  auto& state = taken_->states[*state_];
  return state.speed * (state.speedBy ? values_[*state.speedBy] : 1);
}

void Animator::Enter(int state, double time, float blend) {
  state_ = state;
  time_ = time;
  blend_ = blend;
  blended_ = 0;
  ++entered_;
  for (auto& part : parts_) {
    // Blending starts from what is seen now, even in the middle of another blend. Parts that the
    // new clip has no track for keep `moves`, so that Show leads them back to rest.
    if (part.channel) part.former = part.channel.Get();
    part.track = nullptr;
  }
  for (auto& frame : frames_) frame.Show(frame.rest);
  auto& clip = taken_->states[state].clip;
  if (auto* parts = dynamic_cast<const PartsClip*>(clip.get())) {
    for (auto& values : parts->values) {
      parts_[values.part].track = &values.track;
      parts_[values.part].moves = true;
    }
  } else if (auto moves = std::dynamic_pointer_cast<const Rig::Clip>(clip); moves && figure_) {
    figure_->Begin(moves, blend);
  }
  Show(0);
}

void Animator::Move(const Clock& clock) {
  TakeController();
  float step = (unscaled ? clock.unscaledStep : PlayersTime::StepOf(this)) * speed;
  // A step of zero takes no ways either, even those that are open.
  if (!state_ || step == 0) return;
  Run(step);
  // A clip that stands at its end leaves its parts to others: to a tween, or to the game.
  if (time_ != shownTime_ || blended_ < blend_) Show(step);
}

// Takes every way that opens during the step, at its moment: a long frame passes the same states as short
// ones.
void Animator::Run(double step) {
  // The limit keeps a circle of ways that open at once from holding up the frame. With a step of
  // 0.5 and a way due after 0.2, the next state gets the remaining 0.3.
  for (int ways = 0; ways < 16; ++ways) {
    double wait = step;
    const StateMachine::Way* way = NextWay(wait);
    // After a listener's change `way` may belong to a former controller, so it must not be touched
    // any more.
    if (!PlayOn(wait) || !way) return;
    step -= wait;
    // A trigger left set could open a further way in the next round.
    UseUp(*way);
    Enter(way->to, 0, way->blend);
  }
}

// The one that opens first within `wait`, which becomes the time until then.
const StateMachine::Way* Animator::NextWay(double& wait) const {
  const StateMachine::Way* next = nullptr;
  auto& state = taken_->states[*state_];
  double length = state.clip ? state.clip->length : 0, rate = Rate();
  auto consider = [&](const StateMachine::Way& way) {
    if (!IsOpen(way)) return;
    double left = way.after * length - time_;
    // With `after` 0.75, a clip of 2 s, time 1 and rate 0.5, there is 0.5 left, which is due in 1
    // s. A clip that stands or runs backwards does not get there.
    double due = left <= 0 ? 0 : rate > 0 ? left / rate : std::numeric_limits<double>::infinity();
    // Of two ways due at the same moment the one considered first wins, so those from anywhere go
    // before the state's own.
    if (due > wait || (next && due == wait)) return;
    next = &way;
    wait = due;
  };
  for (auto& way : taken_->fromAnywhere) consider(way);
  for (auto& way : state.ways) consider(way);
  return next;
}

bool Animator::IsOpen(const StateMachine::Way& way) const {
  bool triggered = false;
  // A way without conditions passes this loop and is open if it leads to another state.
  for (auto& condition : way.conditions) {
    if (!condition.Holds(values_[condition.parameter])) return false;
    triggered |= taken_->parameters[condition.parameter].isTrigger;
  }
  return triggered || way.to != state_;  // only a trigger starts a state anew, or it would never get on
}

void Animator::UseUp(const StateMachine::Way& way) {
  for (auto& condition : way.conditions)
    if (taken_->parameters[condition.parameter].isTrigger) values_[condition.parameter] = 0;
}

void Animator::Tell(const AnimationClip::Event& event) {
  if (event.call.empty()) return told(event.name);
  auto call = std::ranges::find(calls_, &event, &Call::at);
  if (call != calls_.end()) Event<>(call->makes)();  // a copy: it may lead to another controller
}

// False when a listener has played something else meanwhile.
bool Animator::PlayOn(double step) {
  // This copy keeps the clip alive while its events are told, even if a listener replaces the
  // controller.
  AnimationClipPtr clip = taken_->states[*state_].clip;
  if (!clip) return true;
  double from = time_;
  // The time is set before the events are told, so that a listener's Play is not overwritten
  // afterwards.
  time_ = clip->After(from, step * Rate());
  // Comparing states would miss a listener that starts the same one anew; the count does not.
  auto entered = entered_;
  clip->Pass(from, time_, [&](const AnimationClip::Event& event) {
    Tell(event);
    return entered == entered_;
  });
  return entered == entered_;
}

// ---- what is seen of it ----
void Animator::Show(float step) {
  auto& clip = taken_->states[*state_].clip;
  float at = clip ? clip->Within(time_) : 0;
  shownTime_ = time_;
  blended_ += step;
  float part = blended_ < blend_ ? Eased(Ease::inOutSine, blended_ / blend_) : 1;
  for (auto& moved : parts_) {
    if (!moved.moves || !moved.channel) continue;
    Numbers numbers = moved.track ? moved.track->At(at) : moved.rest;
    // Halfway, a former 10 and a wanted 20 give 15. Pictures are not blended but change at once.
    for (std::size_t i = 0; i < numbers.size() && part < 1; ++i)
      numbers[i] = moved.former[i] + (numbers[i] - moved.former[i]) * part;
    moved.channel.Set(numbers);
    if (!moved.track && part == 1) moved.moves = false;  // at rest again, and free for others to move
  }
  if (auto* parts = dynamic_cast<const PartsClip*>(clip.get()))
    for (auto& pictures : parts->pictures) frames_[pictures.part].Show(pictures.At(at));
  else if (clip && figure_)
    figure_->Hold(time_);
}

}  // namespace engine
