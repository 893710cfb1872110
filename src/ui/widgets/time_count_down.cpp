/*
 * Counts seconds down in real time and writes them into a label between a translated prefix and
 * suffix. StartRun sets the time and both callbacks; after that Frame takes off what has passed
 * once per updateInterval, tells onSecond about a new lower second and shows it. The run ends
 * through End, in a later frame than the one that showed 0.
 */
#include "ui/widgets/time_count_down.h"

#include <cmath>

#include "core/texts/format_utils.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(TimeCountDown, Stop, setText)

void TimeCountDown::Started() {
  if (!text) text = Owner().Get<Label>();
  prefixText = Translated(prefixTxt);
  suffixText = Translated(endTxt);
  // A run begun before this was shown without the translated texts.
  if (running)
    Show();
  else if (time > 0)
    StartRun(int(time), onEnd, onSecond);
}

void TimeCountDown::StartRun(int seconds, OnEnd end, OnSecond second) {
  time = float(seconds);
  lastWholeSeconds = seconds;
  lastUpdateTime = Time().real;
  running = updateText = true;
  heldSince.reset();
  onEnd = std::move(end);
  onSecond = std::move(second);
  Show();
}

void TimeCountDown::Hold(bool on) {
  if (on == heldSince.has_value()) return;
  // Moves the last update by the length of the pause: held from 10.4 to 15.4, an update at 10
  // becomes one at 15.
  if (heldSince) lastUpdateTime += Time().real - *heldSince;
  heldSince = on ? std::optional(Time().real) : std::nullopt;
}

void TimeCountDown::Frame() {
  if (heldSince) return;
  if (running && time <= 0) End();
  if (!running || Time().real < lastUpdateTime + updateInterval) return;
  time -= float(Time().real - lastUpdateTime);
  lastUpdateTime = Time().real;
  const int whole = std::max(0, int(std::ceil(time)));
  // After a long frame only the newest second is told, so 3 may go straight to 1.
  if (whole < lastWholeSeconds) {
    lastWholeSeconds = whole;
    if (auto tell = onSecond) tell(whole);
  }
  Show();
}

void TimeCountDown::End() {
  running = false;
  if (auto end = onEnd) end(true);  // a copy: it may start the next countdown
}

void TimeCountDown::Show() {
  if (!updateText) return;
  const int seconds = std::max(0, int(std::ceil(time)));
  setText(prefixText + (isTimeFormat ? FormatUtils::ToDayHourMinSec(seconds) : std::to_string(seconds)) +
          suffixText);
}

void TimeCountDown::setText(const std::string& shown) {
  if (!text) text = Owner().Get<Label>();
  if (text) text->SetText(shown);
}

}  // namespace quorvel
