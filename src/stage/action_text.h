// The text that an action of a stage takes: "1.2:0.5:OutQuad", and inside a field "1,2,3".
#pragma once
#include <stdexcept>
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/motion/ease.h"
#include "engine/objects/shapes.h"

namespace quorvel {

struct UnreadableText : std::runtime_error {
  using runtime_error::runtime_error;
};

class ActionText {
 public:
  // `form` tells in messages what is expected: "zoom:seconds".
  ActionText(const std::string& text, const char* form, char separator = ':');

  // What is missing or no number takes the second value. Without one the action is left out: this throws.
  float Number(std::size_t field, float otherwise) const;
  float Number(std::size_t field) const;
  int Whole(std::size_t field) const;
  Vec3 Vector(std::size_t field) const;
  Ease EaseAt(std::size_t field) const { return EaseNamed(Field(field)); }
  const std::string& Field(std::size_t field) const;  // empty when it is missing
  std::size_t Count() const { return fields_.size(); }

 private:
  [[noreturn]] void Complain() const;

  std::string text_;
  const char* form_;
  std::vector<std::string> fields_;
};

}  // namespace quorvel
