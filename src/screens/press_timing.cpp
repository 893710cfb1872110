#include "screens/press_timing.h"

#include <cstdlib>

#include "core/format.h"
#include "core/texts/text_translator.h"

namespace quorvel {

std::string DescribePresses(int late) {
  if (late == 0) return Translated("You press right on the beat!");
  return Format(late > 0 ? Translated("You press {0} ms late") : Translated("You press {0} ms early"),
                std::abs(late));
}

}  // namespace quorvel
