#include "catalogue/song_data_loader_controller.h"

namespace quorvel {

REGISTER(SongDataLoaderController)

}  // namespace quorvel
