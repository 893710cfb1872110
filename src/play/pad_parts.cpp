#include "play/pad_parts.h"

#include <algorithm>

#include "engine/input/input.h"

namespace quorvel {

// The first settings named buttons by the numbers of a pad that was no standard one. Pads reach us with
// standard numbers, so each name stands for a place on the pad. Those that had none are named from 20 on.
static const std::vector<PadPart>& Buttons() {
  static const std::vector<PadPart> parts = {
      {"joystick button 1", "A", 0},       {"joystick button 2", "B", 1},
      {"joystick button 0", "X", 2},       {"joystick button 3", "Y", 3},
      {"joystick button 4", "L1", 9},      {"joystick button 5", "R1", 10},
      {"joystick button 11", "✚ ↑", 11},   {"joystick button 14", "✚ ↓", 12},
      {"joystick button 13", "✚ ←", 13},   {"joystick button 12", "✚ →", 14},
      {"joystick button 24", "Select", 4}, {"joystick button 25", "Home", 5},
      {"joystick button 27", "L3", 7},     {"joystick button 28", "R3", 8},
      {"joystick button 35", "M", 15},     {"joystick button 36", "P1", 16},
      {"joystick button 37", "P2", 17},    {"joystick button 38", "P3", 18},
      {"joystick button 39", "P4", 19},    {"joystick button 40", "Pad", 20}};
  return parts;
}

// A stick is pushed the way that its lane points.
const std::vector<PadPart>& Pushes() {
  static const std::vector<PadPart> parts = {{"Horizontal-", "L ←", {}, 0}, {"Vertical-", "L ↓", {}, 1},
                                             {"Vertical+", "L ↑", {}, 2},   {"Horizontal+", "L →", {}, 3},
                                             {"3rd axis-", "R ←", {}, 0},   {"4th axis-", "R ↓", {}, 1},
                                             {"4th axis+", "R ↑", {}, 2},   {"3rd axis+", "R →", {}, 3},
                                             {"Left trigger+", "L2"},       {"Right trigger+", "R2"}};
  return parts;
}

int ButtonNamed(const std::string& name) {
  const auto part = std::ranges::find(Buttons(), name, &PadPart::name);
  return part == Buttons().end() ? Input::The().Push(name) : *part->button;
}

std::string PadSign(const std::string& name) {
  for (auto* parts : {&Buttons(), &Pushes()})
    for (auto& part : *parts)
      if (part.name == name) return part.sign;
  return name;
}

PadPart PartFor(int lane, const std::vector<int>& buttons) {
  for (int button : buttons)
    for (auto* parts : {&Buttons(), &Pushes()})
      for (auto& part : *parts)
        if (ButtonNamed(part.name) == button && (!part.lane || part.lane == lane)) return part;
  return {};
}

}  // namespace quorvel
