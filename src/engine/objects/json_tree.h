// JSON whose shape varies or is not to be trusted: a tree in which one looks around without fear. Whoever
// knows the shape reads a record instead (json.h).
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class JsonValue {
 public:
  enum class Kind : std::uint8_t { none, boolean, number, text, list, object };

  JsonValue() = default;
  explicit JsonValue(std::string text) : kind_(Kind::text), text_(std::move(text)) {}

  Kind GetKind() const { return kind_; }
  bool IsNone() const { return kind_ == Kind::none; }  // null, or not there at all
  bool IsList() const { return kind_ == Kind::list; }
  bool IsObject() const { return kind_ == Kind::object; }
  bool IsNumber() const;  // also one written as a text: "1.5"

  // What is missing or of another kind reads as the second best. Fractions lose what stands after the point.
  bool Bool(bool otherwise = false) const;
  int Int(int otherwise = 0) const;
  double Number(double otherwise = 0) const;
  std::string Text() const;  // a text itself, of all others their JSON; empty for none
  std::string Json() const;

  // Of a list or an object. Looking for what is not there gives a value that is none.
  const std::vector<JsonValue>& Items() const { return items_; }
  const JsonValue& operator[](std::string_view key) const;
  const JsonValue& operator[](std::size_t index) const;
  void Set(std::string_view key, JsonValue value);  // makes it an object

  std::string key;  // inside an object

 private:
  friend class JsonTreeBuilder;
  Kind kind_ = Kind::none;
  double number_ = 0;  // or 1 for true
  std::string text_;   // of a fraction, how it was written
  std::vector<JsonValue> items_;
};

// Of a damaged text the root holds what stands before the damage. Letters that are not UTF-8 are no damage.
struct JsonTree {
  JsonValue root;
  std::string fault;  // where and how it is damaged; empty when all is well
};
JsonTree ReadJsonTree(std::string_view text);

}  // namespace engine
