// Developer commands for looking at screens: "scene Home", "language de".
#pragma once

namespace quorvel {

void AddUiCommands();

}  // namespace quorvel
