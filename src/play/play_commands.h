// Commands by which developers get into a song and through it.
#pragma once

namespace quorvel {

class LevelController;
LevelController& HaveLevel();  // which usually comes with the first scene that offers songs

void AddPlayCommands();

}  // namespace quorvel
