/*
 * Counts a number towards its goal at a rate per second and shows it in a label, or spells a
 * number in pictures. startRun only sets up the run; Frame then steps, writes the text, plays the
 * sound and calls back on arrival.
 */
#include "ui/widgets/number_running.h"

#include <cmath>

#include "core/sounds/audio_manager2.h"
#include "core/texts/text_utils.h"
#include "engine/draw/label.h"
#include "engine/objects/log.h"
#include "engine/objects/players_time.h"

namespace quorvel {

REGISTER(NumberRunning, setText, setPrefix, setSuffic)
REGISTER(NumberSprite, SetNumber)

void NumberRunning::Created() {
  if (!text) text = Owner().Get<Label>();
}

void NumberRunning::startRun(double from, double to, float duration, std::function<void()> done) {
  rate = (to - from) / duration;
  numFrom = from;
  numTo = to;
  onDone = std::move(done);
  running = true;
  // Equal ends call back at once. running stays true, so the next frame still writes the number,
  // and its own Finish finds no callback left.
  if (rate == 0) Finish();
}

void NumberRunning::Finish() {
  // The callback is taken out before it is called, so it runs once and can itself start a new run
  // with another callback.
  if (auto done = std::exchange(onDone, {})) done();
}

void NumberRunning::Frame() {
  if (!running) return;
  const double step = rate * PlayersTime::StepOf(this);
  if (isSlowDownAtEnd && std::abs(numTo - numFrom) < slowDownRange) {
    isSlowDownAtEnd = false;
    // The new rate keeps its direction and counts from the next frame on, as this frame's step is
    // already computed.
    rate = std::copysign(slowDownOffset, rate);
  }
  // From 0 to 10 in steps of 3, the number 9 is not below 7, so that frame lands exactly on 10
  // instead of passing it.
  const bool goesOn = rate > 0 ? numFrom < numTo - step : numFrom > numTo - step;
  numFrom = goesOn ? numFrom + step : numTo;
  running = goesOn;

  const std::string number =
      isDotFormat ? TextUtils::FormatThousands(numFrom) : std::to_string((long long)numFrom);
  setText(prefix + number + suffix);
  Tick();
  if (!running) Finish();
}

void NumberRunning::Tick() {
  if (!sound) return;
  if (int(numFrom) != lastSoundValue && timeSinceSound > soundTimeLength) {
    timeSinceSound = 0;
    lastSoundValue = int(numFrom);
    AudioManager2::Instance().PlaySFX(sound);
  }
  timeSinceSound += PlayersTime::StepOf(this);
}

void NumberRunning::setText(const std::string& shown) {
  if (text) text->SetText(shown);
}

void NumberSprite::SetNumber(int number) {
  if (numberImages.empty()) return LogError("NumberSprite: numberImages is empty");
  if (numberSprites.empty()) return LogError("NumberSprite: numberSprites is empty");
  const std::size_t places = numberImages.size();
  // Zero and negative numbers give no digits, which hides all places.
  std::string digits = number > 0 ? std::to_string(number) : "";
  if (digits.size() > places) digits.assign(places, '9');
  for (std::size_t i = 0; i < places; ++i) {
    const bool used = i < digits.size();
    numberImages[i]->Owner().SetActive(used);
    if (used) numberImages[i]->picture = numberSprites[digits[i] - '0'];
  }
}

}  // namespace quorvel
