#include "catalogue/load_more_song.h"

namespace quorvel {

REGISTER(LoadMoreSong, LoadMoreSongCallback)

}  // namespace quorvel
