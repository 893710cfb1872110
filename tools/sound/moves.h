// What the drawing of a template can do, as its sources say: for scores that ask it to.
#pragma once
#include <string>

namespace sound {

// Throw with the nearest name unless it is there. `thing` is a template: "characters/miri".
void NeedPose(const std::string& thing, const std::string& pose);
void NeedClip(const std::string& thing, const std::string& clip);

}  // namespace sound
