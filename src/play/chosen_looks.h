// The looks that the player has chosen take the place of those that a stage brings along.
#pragma once
#include "engine/objects/routine.h"
#include "stage/map_data.h"

namespace quorvel {

Routine TakeChosenCountDown(Ref<MapData> stage);
Routine TakeChosenHealthBar(Ref<MapData> stage);

}  // namespace quorvel
