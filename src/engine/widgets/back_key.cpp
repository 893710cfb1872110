/*
 * Keeps the enabled components in the order of their enabling and hands each press to the newest
 * one.
 */
#include "back_key.h"

#include <vector>

#include "engine/widgets/fingers.h"

namespace engine {

REGISTER(BackKey)

static std::vector<BackKey*> waiting;

void BackKey::Enabled() {
  Fingers::The();
  waiting.push_back(this);
}
void BackKey::Disabled() { std::erase(waiting, this); }

void BackKey::Press() {
  if (!waiting.empty()) waiting.back()->onBack();
}

}  // namespace engine
