#include "json_tree.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

#include "engine/objects/read_text.h"
#include "json_reader.h"

namespace engine {

// Hears of each piece of the text in turn.
class JsonTreeBuilder {
 public:
  explicit JsonTreeBuilder(JsonTree& tree) : tree_(tree) {}

  bool null() { return Add(JsonValue::Kind::none), true; }
  bool boolean(bool value) { return Number(JsonValue::Kind::boolean, value), true; }
  bool number_integer(Node::number_integer_t value) { return Whole(value); }
  bool number_unsigned(Node::number_unsigned_t value) { return Whole(value); }
  bool number_float(Node::number_float_t value, const std::string& written) {
    Number(JsonValue::Kind::number, value).text_ = written;
    return true;
  }
  bool string(std::string& value) {
    Add(JsonValue::Kind::text).text_ = std::move(value);
    return true;
  }
  bool binary(Node::binary_t&) { return false; }  // never in a text

  bool start_object(std::size_t) { return Open(JsonValue::Kind::object); }
  bool start_array(std::size_t) { return Open(JsonValue::Kind::list); }
  bool end_object() { return Close(); }
  bool end_array() { return Close(); }
  bool key(std::string& name) {
    key_ = std::move(name);
    return true;
  }

  bool parse_error(std::size_t, const std::string&, const Node::exception& error) {
    tree_.fault = FaultText(error);
    return false;
  }

 private:
  JsonValue& Add(JsonValue::Kind kind) {
    JsonValue& value = open_.empty() ? tree_.root : open_.back()->items_.emplace_back();
    value.kind_ = kind;
    value.key = std::move(key_);
    key_.clear();
    return value;
  }
  JsonValue& Number(JsonValue::Kind kind, double number) {
    JsonValue& value = Add(kind);
    value.number_ = number;
    return value;
  }
  template <class Integer>
  bool Whole(Integer value) {
    constexpr Integer exact = Integer(1) << 53;  // a double holds all digits below it
    JsonValue& added = Number(JsonValue::Kind::number, double(value));
    if (value >= exact || (std::is_signed_v<Integer> && value <= Integer(0) - exact))
      added.text_ = std::to_string(value);
    return true;
  }

  bool Open(JsonValue::Kind kind) {
    if (open_.size() == JsonLimits::deepest) {
      tree_.fault = "nested deeper than anyone would write";
      return false;
    }
    open_.push_back(&Add(kind));
    return true;
  }
  bool Close() {
    open_.pop_back();
    return true;
  }

  JsonTree& tree_;
  std::vector<JsonValue*> open_;  // the lists and objects around the next value
  std::string key_;               // of the next value
};

// ---- letters ----

// How many bytes the first letter of UTF-8 text takes; 0: what stands there is none.
static std::size_t LetterLength(std::string_view text) {
  auto byte = [&](std::size_t i) { return i < text.size() ? std::uint8_t(text[i]) : 0u; };
  const unsigned first = byte(0), second = byte(1);
  if (first < 0x80) return 1;
  if (first < 0xc2 || first > 0xf4) return 0;
  // Some second bytes would say in a long way what has a shorter one, or name no letter at all.
  const unsigned least = first == 0xe0 ? 0xa0 : first == 0xf0 ? 0x90 : 0x80;
  const unsigned most = first == 0xed ? 0x9f : first == 0xf4 ? 0x8f : 0xbf;
  if (second < least || second > most) return 0;
  const std::size_t length = first < 0xe0 ? 2 : first < 0xf0 ? 3 : 4;
  for (std::size_t i = 2; i < length; ++i)
    if ((byte(i) & 0xc0) != 0x80) return 0;
  return length;
}

// Older editors wrote each letter as one byte, whose value is the letter's number: "\xe9" for an e with an
// accent. One of them must not cost all that follows.
static std::string InUtf8(std::string_view text) {
  std::string mended;
  mended.reserve(text.size());
  while (!text.empty()) {
    const std::size_t length = LetterLength(text);
    if (length > 0) {
      mended += text.substr(0, length);
    } else {
      const auto letter = std::uint8_t(text[0]);
      mended += {char(0xc0 | letter >> 6), char(0x80 | (letter & 0x3f))};
    }
    text.remove_prefix(std::max<std::size_t>(length, 1));
  }
  return mended;
}

JsonTree ReadJsonTree(std::string_view text) {
  const auto values = std::ranges::count_if(text, [](char c) { return c == ',' || c == '[' || c == '{'; });
  if (std::size_t(values) > JsonLimits::stored) return {{}, "longer than anyone would write"};
  JsonTree tree;
  JsonTreeBuilder builder(tree);
  Node::sax_parse(InUtf8(text), &builder);
  return tree;
}

// ---- looking around ----

static const JsonValue none;

const JsonValue& JsonValue::operator[](std::string_view wanted) const {
  if (!IsObject()) return none;
  for (auto item = items_.rbegin(); item != items_.rend(); ++item)  // of two with that key the last counts
    if (item->key == wanted) return *item;
  return none;
}

const JsonValue& JsonValue::operator[](std::size_t index) const {
  return IsList() && index < items_.size() ? items_[index] : none;
}

void JsonValue::Set(std::string_view wanted, JsonValue value) {
  if (!IsObject()) items_.clear();
  kind_ = Kind::object;
  std::erase_if(items_, [&](auto& item) { return item.key == wanted; });
  value.key = wanted;
  items_.push_back(std::move(value));
}

static std::optional<double> NumberIn(std::string_view text) {
  const auto number = ReadNumber<double>(text);
  return number && std::isfinite(*number) ? number : std::nullopt;
}

bool JsonValue::IsNumber() const { return kind_ == Kind::number || (kind_ == Kind::text && NumberIn(text_)); }

double JsonValue::Number(double otherwise) const {
  if (kind_ == Kind::number) return number_;
  return kind_ == Kind::text ? NumberIn(text_).value_or(otherwise) : otherwise;
}

int JsonValue::Int(int otherwise) const {
  double number = Number(otherwise);
  bool fits = number > double(std::numeric_limits<int>::min()) - 1 &&
              number < double(std::numeric_limits<int>::max()) + 1;
  return fits ? int(number) : otherwise;
}

bool JsonValue::Bool(bool otherwise) const {
  if (kind_ == Kind::boolean || kind_ == Kind::number) return number_ != 0;
  return kind_ == Kind::text ? text_ == "true" : otherwise;
}

// ---- as text ----

std::string JsonValue::Text() const {
  if (kind_ == Kind::text) return text_;
  return IsNone() ? std::string() : Json();
}

static std::string Quoted(const std::string& text) {
  return Node(text).dump(-1, ' ', false, Node::error_handler_t::replace);
}

std::string JsonValue::Json() const {
  switch (kind_) {
    case Kind::none: return "null";
    case Kind::boolean: return number_ != 0 ? "true" : "false";
    case Kind::number: return text_.empty() ? std::to_string(std::int64_t(number_)) : text_;
    case Kind::text: return Quoted(text_);
    case Kind::list:
    case Kind::object: break;
  }
  std::string text(1, IsList() ? '[' : '{');
  for (auto& item : items_) {
    if (text.size() > 1) text += ',';
    if (IsObject()) text += Quoted(item.key) + ":";
    text += item.Json();
  }
  return text + (IsList() ? ']' : '}');
}

}  // namespace engine
