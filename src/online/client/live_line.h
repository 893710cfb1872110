// Live matches and the company of friends over our servers: what the game asks of IMatchMaking and
// IFriendship changes its state, of which each exchange tells all (live_state.h). What is new in the answers
// becomes their events.
#pragma once

namespace quorvel {

struct IApplicationServer;
void AnswerLive(IApplicationServer& server);

}  // namespace quorvel
