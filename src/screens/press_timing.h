// How somebody presses whose delay is measured, in words.
#pragma once
#include <string>

namespace quorvel {

std::string DescribePresses(int millisecondsLate);

}  // namespace quorvel
