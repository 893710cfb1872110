// A number that counts up or down to its new value.
#pragma once
#include <functional>

#include "core/quorvel.h"
#include "engine/media/clip.h"
#include "engine/widgets/image.h"

namespace engine {
class Label;
}

namespace quorvel {

class NumberRunning : public Component {
 public:
  void startRun(double from, double to, float duration, std::function<void()> onDone = {});
  void setText(const std::string& text);
  void setPrefix(const std::string& to) { prefix = to; }  // from the next frame on
  void setSuffic(const std::string& to) { suffix = to; }
  float timeRun = 0;  // for whoever starts it

 private:
  void Created() override;
  void Frame() override;
  void Finish();
  void Tick();

  Ref<Label> text;  // none: the one of its object
  std::string prefix, suffix;
  bool isDotFormat = false;      // "1,234"
  bool isSlowDownAtEnd = false;  // the last numbers can be read, in the first run
  float slowDownRange = 5, slowDownOffset = 50;
  ClipPtr sound;
  float soundTimeLength = 0.2f;  // at least so long between two ticks

  double numFrom = 0, numTo = 0, rate = 0;
  bool running = false;
  std::function<void()> onDone;
  float timeSinceSound = 0;
  int lastSoundValue = 0;

  FIELDS(NumberRunning, Component, text, prefix, suffix, timeRun, isDotFormat, isSlowDownAtEnd, slowDownRange,
         slowDownOffset, sound, soundTimeLength)
};

// A whole number in drawn digits, from the left.
class NumberSprite : public Component {
 public:
  void SetNumber(int number);

 private:
  std::vector<PicturePtr> numberSprites;  // 0 to 9
  std::vector<Ref<Image>> numberImages;   // the places; a number that has too many digits shows all nines

  FIELDS(NumberSprite, Component, numberSprites, numberImages)
};

}  // namespace quorvel
