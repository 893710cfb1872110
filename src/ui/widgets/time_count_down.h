// Counts seconds down on the player's clock, whatever happens to the game's.
#pragma once
#include <functional>
#include <optional>

#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class TimeCountDown : public Component {
 public:
  using OnEnd = std::function<void(bool)>;
  using OnSecond = std::function<void(int)>;  // 2, 1, 0 after a start with 3

  void StartRun(int seconds, OnEnd onEnd = {}, OnSecond onSecond = {});
  void Stop() { running = false; }  // without an end
  void Hold(bool on);               // it stands still
  int GetTime() const { return int(time); }
  void setText(const std::string& text);
  void setUpdateTextFlag(bool on) { updateText = on; }

 private:
  void Started() override;
  void Frame() override;
  void End();
  void Show();

  Ref<Label> text;                // none: the one of its object
  bool isTimeFormat = false;      // "1h 2m 5sec" in place of seconds
  std::string prefixTxt, endTxt;  // in English
  float time = 0;                 // above 0 in a template: runs from the start
  float updateInterval = 1;

  std::string prefixText, suffixText;
  bool running = false, updateText = false;
  int lastWholeSeconds = 0;
  double lastUpdateTime = 0;
  std::optional<double> heldSince;
  OnEnd onEnd;
  OnSecond onSecond;

  FIELDS(TimeCountDown, Component, text, isTimeFormat, prefixTxt, endTxt, time, updateInterval)
};

}  // namespace quorvel
