// The buttons, sticks and triggers of a game pad, in the words in which players' settings name them.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/quorvel.h"

namespace quorvel {

struct PadPart {
  std::string name, sign;       // what it is stored as; what stands on it, in any language
  std::optional<int> button{};  // of Input, with a number that never changes
  std::optional<int> lane{};    // the only one that it may be chosen for
};

const std::vector<PadPart>& Pushes();      // the ways of sticks, each with its lane, and triggers
int ButtonNamed(const std::string& name);  // of Input
std::string PadSign(const std::string& name);
// The first of these buttons that may be chosen for a lane; its name is empty when there is none.
PadPart PartFor(int lane, const std::vector<int>& buttons);

}  // namespace quorvel
