/*
 * Keeps a number within its limits, shows it as text and bar and, if wished, saves it at each
 * change. SetCount only sets and shows; Count also triggers the event whose band holds the new
 * number.
 */
#include "stage/game_counter.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/values/kept_values.h"

namespace quorvel {

REGISTER(GameCounter, SetCount, Count)

void GameCounter::Started() {
  SetCount(isSaveCount ? Kept("GameCounter_" + counterID, currentCount) : currentCount);
  if (isCallEventOnStart) TriggerEvent(currentCount);
}

void GameCounter::SetCount(float value) {
  // If the limits are the wrong way round, minCount wins.
  currentCount = std::max(minCount, std::min(value, maxCount));
  if (isSaveCount) Keep("GameCounter_" + counterID, currentCount);
  ShowCount();
}

void GameCounter::Count(float by) {
  const float wanted = currentCount + by;
  SetCount(wanted);
  // Events see the number before it was limited: at 10 of at most 10, counting 1 asks for 11 while
  // the count stays 10.
  TriggerEvent(wanted);
}

void GameCounter::TriggerEvent(float count) const {
  auto holds = [&](auto& band) { return band.countMin <= count && count <= band.countMax; };
  // Where bands overlap, only the first in the list is triggered.
  auto band = std::ranges::find_if(listEvents, holds);
  if (band != listEvents.end() && band->trigger) band->trigger->Trigger();
}

void GameCounter::ShowCount() const {
  if (counterText)
    counterText->SetText(
        fmt::format("{}{}{}", prefixCounterText, currentCount + offsetCountDisplay, afterFixCounterText));
  if (!progressBar) return;
  const bool hasRange = minCount < maxCount;
  progressBar->Owner().SetActive(hasRange);
  // From 2 to 10, a count of 4 fills 0.25. Equal limits would divide by zero, so the bar is hidden
  // then.
  if (hasRange) progressBar->amount = (currentCount - minCount) / (maxCount - minCount);
}

}  // namespace quorvel
