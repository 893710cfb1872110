// How hard a song is.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

ENUM(Difficulty, easy, normal, hard, hell)

}  // namespace quorvel
