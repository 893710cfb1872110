// A song on the stage of another one.
#pragma once

namespace quorvel {

class MapData;

// Its music, its charts and the show that is planned for them. The place and the singers stay.
void TakeSong(MapData& stage, const MapData& song);

// What its singers say around it.
void TakeWords(MapData& stage, const MapData& song);

}  // namespace quorvel
