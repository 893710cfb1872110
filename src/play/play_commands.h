// Commands by which developers get into a song and through it.
#pragma once

namespace quorvel {

void AddPlayCommands();

}  // namespace quorvel
