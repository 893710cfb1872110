// A song on the stage of another one.
#pragma once
#include "core/quorvel.h"
#include "engine/assets/text_asset.h"
#include "engine/media/clip.h"

namespace quorvel {

class MapData;

// Its music, its charts and the show that is planned for them. The place and the singers stay.
void TakeSong(MapData& stage, const MapData& song);

// What its singers say around it.
void TakeWords(MapData& stage, const MapData& song);

// A song that no stage of ours was made for. Of the one that lends its stage, nothing is heard, sung or said.
void BringSong(MapData& stage, ClipPtr music, ClipPtr voices, std::vector<TextPtr> charts);

}  // namespace quorvel
