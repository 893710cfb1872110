// Thumbs are wide: what is drawn small is touched around it, too.
#pragma once
#include "engine/widgets/widget.h"

namespace engine {

constexpr float thumb = 150;  // of the reported screen: 9 mm on a phone 65 mm wide

Rect OnScreen(const Widget& widget);
Rect ReachOnScreen(const Widget& widget);  // the same, nowhere narrower than a thumb
Rect ReachOf(const Widget& widget);        // in its own space
// The widget that is hit there, unless a small button in front of it is meant.
Ref<Widget> MeantAt(Vec2 screen);

}  // namespace engine
