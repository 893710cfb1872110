// Live matches over our servers: one exchange after the other carries what the game says and brings what it
// hears.
#pragma once

namespace quorvel {

struct IMatchMaking;
void AnswerMatches(IMatchMaking& match);

}  // namespace quorvel
