// Commands by which developers and scripts meet other players, and change what the server knows of this one.
#pragma once

namespace quorvel {

void AddServerCommands();

}  // namespace quorvel
