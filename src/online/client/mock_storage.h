// The device in place of a server that keeps files for the player. It touches nothing but the player's data.
#pragma once
#include "online/client/match_making.h"

namespace quorvel {

struct MockStorage {
  static void Answer(IRemoteStorage& storage);
};

}  // namespace quorvel
