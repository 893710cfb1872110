// Console commands that change what the player has, and read it.
#pragma once

namespace quorvel {

void AddPlayerCommands();  // once, when the game starts

}  // namespace quorvel
