// How a movement spreads over its time: it starts gently, overshoots, bounces …
#pragma once
#include <string_view>

#include "engine/objects/reflect.h"

namespace engine {

// The order is part of charts and templates, which may name an ease by its number. `standard` is what a tween
// does when nobody says anything: quick at first, then slowing down.
ENUM(Ease, standard, linear, inSine, outSine, inOutSine, inQuad, outQuad, inOutQuad, inCubic, outCubic,
     inOutCubic, inQuart, outQuart, inOutQuart, inQuint, outQuint, inOutQuint, inExpo, outExpo, inOutExpo,
     inCirc, outCirc, inOutCirc, inElastic, outElastic, inOutElastic, inBack, outBack, inOutBack, inBounce,
     outBounce, inOutBounce, flash, inFlash, outFlash, inOutFlash, step)

// The part of the way, 0 to 1, that is behind after this part of the time. Back and elastic eases pass 1 and
// return, `step` waits and jumps; every ease starts at exactly 0 and ends at exactly 1.
float Eased(Ease ease, float time);

// "outBack", "OutBack" or "27". An unknown name gives `otherwise`.
Ease EaseNamed(std::string_view name, Ease otherwise = Ease::linear);

}  // namespace engine
