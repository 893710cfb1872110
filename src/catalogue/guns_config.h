// The guns of the shooting mode, in the order in which the player leafs through them.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct GunsConfig : Asset, Record {
  std::vector<std::string> listGuns;  // their templates: "guns/gun-1"
  FIELDS(GunsConfig, Record, listGuns)
};

}  // namespace quorvel
