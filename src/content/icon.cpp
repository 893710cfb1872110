#include "content/icon.h"

#include "engine/assets/assets.h"

namespace quorvel {

PicturePtr Icon::Picture() const { return name.empty() ? nullptr : Assets::Load<engine::Picture>(name); }

}  // namespace quorvel
