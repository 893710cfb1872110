// Tweens without code, for templates: a title that breathes, a star that turns, a panel that slides in.
//
//   {"type": "TweenPlayer", "times": -1, "returns": true,
//    "steps": [{"what": "scale", "to": [1.1, 1.1], "seconds": 0.6, "ease": "inOutSine"},
//              {"what": "turn", "amount": 5, "seconds": 0.6, "together": true}]}
#pragma once
#include "engine/motion/tween.h"

namespace engine {

ENUM(TweenKind, wait, move, moveBy, scale, turn, turnBy, fade, color, punch, shake)

struct TweenStep : Record {
  TweenKind what = TweenKind::wait;
  Vec2 to;           // move, moveBy, scale, and how far a punch goes in scale
  float amount = 0;  // turn, turnBy: degrees; fade: opacity; shake: how far
  Color color;
  float seconds = 0.5f;
  Ease ease = Ease::standard;
  bool together = false;  // with the step before it
  Ref<Object> part;       // none: the player's own object

  FIELDS(TweenStep, Record, what, to, amount, color, seconds, ease, together, part)
};

class TweenPlayer : public Component {
 public:
  std::vector<TweenStep> steps;
  bool playsAtOnce = true;  // when it appears; the steps begin where things stand then
  float delay = 0;
  int times = 1;         // -1: for ever
  bool returns = false;  // runs backwards, too, each time
  bool unscaled = false;
  Event<> ended;

  void Play();  // anew
  void Stop();  // things stay where they are

 private:
  void Enabled() override;
  void Disabled() override;  // puts everything back, so that it can appear again
  Tween Make(const TweenStep& step);
  TweenHandle running_;

  FIELDS(TweenPlayer, Component, steps, playsAtOnce, delay, times, returns, unscaled, ended)
};

}  // namespace engine
