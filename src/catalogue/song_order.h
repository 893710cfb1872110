// How the catalogue's songs are ordered, priced and numbered.
#pragma once
#include "catalogue/song.h"

namespace quorvel {

// The songs of these mods ("neon-pier,dimpsey") first, then all others.
SongPtrs InModOrder(const SongPtrs& songs, const std::string& mods);

// Every so many songs one costs coins, each more than the one before. Ads open the others.
void SetPrices(const SongPtrs& songs);

void NumberWeeks(const SongPtrs& songs);  // neighbours with the same week id share a number, from 0

// The latest ones first. Of those that came on one day the order stays.
SongPtrs Newest(const SongPtrs& songs, int count);

}  // namespace quorvel
