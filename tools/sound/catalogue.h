// What the game has to know about a song besides its notes: its entry in the song list and its stage.
#pragma once
#include <string>
#include <vector>

#include "score.h"

namespace sound {

std::string CatalogueRecord(const Score& score);

// The events by time; the stage map says what each of them does.
std::string EventsText(const Score& score);

// The template that the game puts on stage for this song: the scenery with characters, music and charts.
std::string StageMap(const Score& score);

// All records, in this order, as the song list that the game loads.
std::string Catalogue(const std::vector<std::string>& records);

}  // namespace sound
