// The console on the screen: the latest lines of the log, and a field for commands. F1 opens and closes it.
#pragma once
#include "engine/objects/object.h"

namespace engine {

class Label;
class InputField;

class ConsoleView : public Component {
 public:
  static void Allow(bool allowed);  // only developers have it; nobody at first

 private:
  void Created() override;
  void Frame() override;

  Ref<Object> panel;
  Ref<Label> log;
  Ref<InputField> line;

  FIELDS(ConsoleView, Component, panel, log, line)
};

}  // namespace engine
