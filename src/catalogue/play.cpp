#include "catalogue/play.h"

#include "engine/assets/assets.h"

namespace quorvel {

bool Play::HasScene() const { return Assets::Has("scenes/" + Scene() + ".json"); }

}  // namespace quorvel
