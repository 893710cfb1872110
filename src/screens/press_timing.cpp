#include "screens/press_timing.h"

#include <cstdlib>

#include "core/texts/text_translator.h"

namespace quorvel {

std::string DescribePresses(int late) {
  if (late == 0) return Translated("You press right on the beat!");
  return Translated(late > 0 ? "You press {0} ms late" : "You press {0} ms early", std::abs(late));
}

}  // namespace quorvel
