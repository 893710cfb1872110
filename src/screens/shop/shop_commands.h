// Commands by which developers and scripts see what chance rarely shows.
#pragma once

namespace quorvel {

void AddShopCommands();

}  // namespace quorvel
