// Of all that can be tuned, some values change nothing yet: the rows that begin with SPARE (game_config.inc).
#pragma once
#include <string_view>

namespace quorvel::config {

bool ChangesNothing(std::string_view name);

}  // namespace quorvel::config
