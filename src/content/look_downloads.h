// Gets the looks ready for the first song, while the title shows: newer lists from our servers, then what the
// player has chosen from them.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/routine.h"

namespace quorvel {

struct LookDownloads {
  // All kinds at once. A list that cannot be had leaves the one that is there.
  static Routine CheckAndDownloadResources();
  static Routine PreloadAll();
  static void DeleteAllDownloadedAssetFiles();

  static inline std::string beingFetched;  // what one waits for, in the player's language
};

}  // namespace quorvel
