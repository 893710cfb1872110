// Reads catalogues from files, also damaged ones.
#pragma once
#include "catalogue/song_data.h"

namespace quorvel {

// Of a damaged text all that can still be used; each fault gives a log line that begins with the file's name.
SongDataPtr ReadCatalogue(const std::string& file, std::string_view text);

SongDataPtr LoadCatalogue(const std::string& name);  // "SongData"; none if the game has no such catalogue

// As servers hand it out: the first ".asset" of a bundle. Throws what is wrong with it.
SongDataPtr OpenCatalogue(const std::filesystem::path& bundle);

// The one that was downloaded, if there is any. If it is damaged it is deleted: the game's own is better.
SongDataPtr LoadCachedCatalogue();

// The same with all that only the game's own has: an update may have brought songs that no server told of
// yet.
SongDataPtr WithSongsOf(const SongData& own, SongDataPtr catalogue);

}  // namespace quorvel
