// Commands by which developers and scripts begin a battle without its lobby.
#pragma once

namespace quorvel {

void AddBattleCommands();

}  // namespace quorvel
