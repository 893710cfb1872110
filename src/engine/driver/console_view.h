// The console on the screen: the latest lines of the log, and a field for commands. F1 opens and closes it.
#pragma once
#include <functional>

#include "engine/objects/object.h"

namespace engine {

class Label;
class InputField;

class ConsoleView : public Component {
 public:
  // Only developers have it: F1 does something while `allowed` says yes. Call it once, when the game starts.
  static void Offer(std::function<bool()> allowed);

 private:
  void Created() override;
  void Frame() override;

  static inline std::function<bool()> allowed_;
  Ref<Object> panel;
  Ref<Label> log;
  Ref<InputField> line;

  FIELDS(ConsoleView, Component, panel, log, line)
};

}  // namespace engine
