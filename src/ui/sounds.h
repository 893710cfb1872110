// The short sounds of screens.
#pragma once
#include <string>

#include "core/quorvel.h"
#include "engine/media/clip.h"

namespace quorvel {

void PlaySound(const std::string& name);  // "confirmMenu" of the folder Audio
void PlaySound(const ClipPtr& clip);

}  // namespace quorvel
