// What players have won, how they look to others, and who is friends with whom: the functions that games ask
// by their names (core/servers/cloud_function_names.h).
#pragma once
#include <filesystem>
#include <mutex>

#include "clock.h"
#include "core/servers/envelope.h"
#include "online/client/match_making.h"
#include "online/client/shared_songs.h"

namespace backend {

class Battles {
 public:
  Battles(std::filesystem::path folder, const Clock& clock) : folder(std::move(folder)), clock(clock) {}

  // As JSON. None: there is no such function. Throws when it cannot be done, or names another player than the
  // one who asks.
  std::optional<std::string> Answer(std::string_view function, const quorvel::Dictionary& asked,
                                    const std::string& player) const;

  // From players who ask this one to be friends.
  std::vector<quorvel::FriendInvitationNotification> FriendInvitations(const std::string& player) const;

  quorvel::SongCounts Count(const quorvel::SongOpinion& said) const;  // of songs that players share

  const std::filesystem::path folder;
  const Clock& clock;

 private:
  mutable std::mutex oneByOne_;  // each question reads whole files and writes them
};

}  // namespace backend
