/*
 * Picks a song's picture by the first listed part that occurs in its id, so a longer part must
 * stand before a shorter one that it contains.
 */
#include "selection/songs/song_disc_avatar.h"

#include <algorithm>

namespace quorvel {

REGISTER(SongDiscAvatar)

Icon SongDiscAvatar::getAvatar(const std::string& songId) const {
  for (std::size_t i = 0; i < std::min(listId.size(), listAvatar.size()); ++i)
    if (songId.find(listId[i]) != songId.npos) return listAvatar[i];
  return listAvatar.empty() ? Icon() : listAvatar.front();
}

}  // namespace quorvel
