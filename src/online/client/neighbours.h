// Players near one's own trophies, who are not there but have sung before. A server that finds nobody else
// lets one fight against what they sang.
#pragma once
#include "engine/objects/random.h"
#include "online/client/application_server_records.h"
#include "online/client/foes.h"

namespace quorvel {

// With so many trophies. The better the player, the better they are.
FakeFoe NeighbourOf(const FakeFoeRequest& request, Random& dice = Dice());

// How somebody who hits that part of all notes has sung a chart, whichever it is.
std::vector<RecordingNote> SingWithHands(float hitRate, Random& dice = Dice());

}  // namespace quorvel
