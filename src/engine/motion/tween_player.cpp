/*
 * Turns a list of steps given as data into one Sequence and runs it on behalf of a component.
 * Appearing may start it, and disappearing puts everything back. `running_` is the only link to
 * the run and reads as none once that is over, so it is checked before each use.
 */
#include "tween_player.h"

#include "engine/draw/painter.h"
#include "engine/motion/channel.h"

namespace engine {

REGISTER(TweenPlayer, Play, Stop)

void TweenPlayer::Enabled() {
  if (playsAtOnce) Play();
}
void TweenPlayer::Disabled() {
  if (running_) running_->Rewind();
}

void TweenPlayer::Play() {
  // An earlier run is put back first, so that the new steps start from the original state and not
  // from halfway.
  if (running_) running_->Rewind();
  Sequence sequence(this);
  for (auto& step : steps) {
    if (step.together)
      sequence.And(Make(step).With(step.ease));
    else
      sequence.Then(Make(step).With(step.ease));
  }
  // The listener hears of the whole sequence, after its last pass, not of single steps.
  sequence.After(delay).Ended(this, [this] { ended(); });
  if (unscaled) sequence.Unscaled();
  if (returns)
    sequence.ThereAndBack(times);
  else
    sequence.Loop(times);
  // Taking the handle starts the sequence, so every setting has to be made above.
  running_ = sequence;
}

void TweenPlayer::Stop() {
  if (running_) running_->Stop();
}

// The first component that has a colour or an opacity.
static Ref<Component> Visible(Object& object) {
  for (Component* component : object.Components())
    if (Channel::Of(*component, "opacity")) return component;
  throw std::runtime_error(object.name + " has nothing to fade or colour");
}

Tween TweenPlayer::Make(const TweenStep& step) {
  Object& object = step.part ? *step.part : Owner();
  switch (step.what) {
    // Without a function to begin with, the step changes nothing and just takes up its time.
    case TweenKind::wait: return MakeTween(this, step.seconds, {});
    case TweenKind::move: return MoveTo(object, step.to, step.seconds);
    case TweenKind::moveBy: return MoveBy(object, step.to, step.seconds);
    case TweenKind::scale: return ScaleTo(object, step.to, step.seconds);
    case TweenKind::turn: return TurnTo(object, step.amount, step.seconds);
    case TweenKind::turnBy: return TurnBy(object, step.amount, step.seconds);
    case TweenKind::fade: return FadeTo(Visible(object), step.amount, step.seconds);
    case TweenKind::color: return ColorTo(Visible(object), step.color, step.seconds);
    case TweenKind::punch: return PunchScale(object, step.to, step.seconds);
    case TweenKind::shake: return ShakePosition(object, step.amount, step.seconds);
  }
  return MakeTween(this, 0, {});
}

}  // namespace engine
