// Commands by which developers and scripts move the clocks: the server's, the device's and the game's.
#pragma once

namespace quorvel {

void AddClockCommands();

}  // namespace quorvel
