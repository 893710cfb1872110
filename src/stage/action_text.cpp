/*
 * Splits a text into fields once, on construction, and turns them into numbers on demand. Readers
 * without a fallback value end in Complain, which throws with the expected form and the whole
 * text.
 */
#include "stage/action_text.h"

#include "core/read_number.h"

namespace quorvel {

ActionText::ActionText(const std::string& text, const char* form, char separator) : text_(text), form_(form) {
  // The bound includes the end of the text, so an empty text gives one empty field and "1:" gives
  // two, "1" and "".
  for (std::size_t from = 0; from <= text.size();) {
    const std::size_t end = std::min(text.find(separator, from), text.size());
    fields_.push_back(text.substr(from, end - from));
    from = end + 1;
  }
}

const std::string& ActionText::Field(std::size_t field) const {
  static const std::string none;
  return field < fields_.size() ? fields_[field] : none;
}

float ActionText::Number(std::size_t field, float otherwise) const {
  return ReadNumberOr(Field(field), otherwise);
}

float ActionText::Number(std::size_t field) const {
  const auto number = ReadLooseNumber(Field(field));
  if (!number) Complain();
  return *number;
}

int ActionText::Whole(std::size_t field) const {
  auto number = ReadNumber<int>(Field(field));
  if (!number) Complain();
  return *number;
}

Vec3 ActionText::Vector(std::size_t field) const {
  // The field is split again by commas, so a bad part is reported against "x,y,z". Parts after the
  // third are ignored.
  const ActionText parts(Field(field), "x,y,z", ',');
  if (parts.Count() < 3) Complain();
  return {parts.Number(0), parts.Number(1), parts.Number(2)};
}

void ActionText::Complain() const {
  throw UnreadableText("expected " + std::string(form_) + ", found \"" + text_ + "\"");
}

}  // namespace quorvel
