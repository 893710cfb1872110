#include "json_reader.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstring>
#include <limits>
#include <stdexcept>
#include <utility>

#include "json.h"
#include "json_tree.h"
#include "near_word.h"

namespace engine {

// Throws for what would take more time or memory than any text that people write.
static void RefuseExcess(std::string_view text, std::size_t most) {
  std::vector<std::size_t> keys;  // so far, of each list and object around this place
  std::size_t values = 0;         // at most: every comma and every bracket may stand before one
  bool quoted = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c == '"') quoted = !quoted;
    if (quoted && c == '\\') ++i;  // whatever follows it ends no text
    if (quoted) continue;
    if (c == '[' || c == '{') keys.push_back(0);
    if ((c == ']' || c == '}') && !keys.empty()) keys.pop_back();
    if (c == ':' && !keys.empty()) ++keys.back();
    if (c == '[' || c == '{' || c == ',') ++values;
    if (keys.size() > JsonLimits::deepest) throw std::runtime_error("nested deeper than anyone would write");
    if (values > most || (!keys.empty() && keys.back() > JsonLimits::keys))
      throw std::runtime_error("longer than anyone would write");
  }
}

std::string FaultText(const Node::exception& error) {
  std::string_view what = error.what();  // "[json.exception.parse_error.101] parse error at line 2, ..."
  if (auto end = what.find("] "); end != what.npos) what.remove_prefix(end + 2);
  return "damaged JSON: " + std::string(what);
}

// Where the word, number, text or sign ends that begins there. A text ends with its line at the latest.
static std::size_t TokenEnd(std::string_view text, std::size_t begin) {
  const auto isOfWord = [](char c) {
    return std::isalnum(std::uint8_t(c)) || c == '-' || c == '+' || c == '.';
  };
  std::size_t end = begin + 1;
  if (text[begin] == '"') {
    while (end < text.size() && text[end] != '"' && text[end] != '\n') end += text[end] == '\\' ? 2 : 1;
    return std::min(end + 1, text.size());
  }
  if (isOfWord(text[begin]))
    while (end < text.size() && isOfWord(text[end])) ++end;
  return end;
}

// Reading fails at what follows a forgotten sign, mostly in the next line. People look for it where it
// belongs.
static DamagedJson Damage(std::string_view text, const Node::parse_error& error) {
  const std::string said = FaultText(error);
  const auto isSaid = [&](const char* part) { return said.find(part) != said.npos; };
  std::size_t begin = 0, end = 0, before = 0;  // the last one is where the token before ends
  while (end < error.byte) {
    begin = text.find_first_not_of(" \t\r\n", end);
    if (begin == text.npos) return {said, error.byte};
    before = std::exchange(end, TokenEnd(text, begin));
  }
  const auto in = [&](std::size_t at) { return " in line " + std::to_string(LineAt(text, at)); };
  const char first = text[begin];
  if (first == '"' && text[end - 1] == '\n')
    return {"damaged JSON: a quotation mark is missing" + in(begin), begin};
  if ((first == '}' || first == ']') && before > 0 && text[before - 1] == ',')
    return {"damaged JSON: there is a comma too many" + in(before - 1), before - 1};
  if ((first == '"' || first == '{' || first == '[') &&
      (isSaid("while parsing object - ") || isSaid("while parsing array - ")))
    return {"damaged JSON: a comma is missing" + in(before - 1), before - 1};
  return {said, error.byte};
}

Node ParseJson(std::string_view text, std::size_t most) {
  RefuseExcess(text, most);
  try {
    return Node::parse(text);
  } catch (const Node::parse_error& error) {
    throw Damage(text, error);
  } catch (const Node::exception& error) {
    throw std::runtime_error(FaultText(error));
  }
}

std::string Found(const Node& node) {
  if (node.is_object()) return "found an object";
  if (node.is_array()) return "found a list";
  std::string text = node.dump();
  constexpr std::size_t readable = 60;
  if (text.size() > readable) text = text.substr(0, readable) + "...";
  return "found " + text;
}

std::vector<JsonStep> JsonReader::Way() const {
  std::vector<JsonStep> way;
  for (const Step* step = place_; step; step = step->outer_) way.push_back(step->step_);
  std::ranges::reverse(way);
  return way;
}

std::string JsonReader::PlaceText() const {
  std::string text;
  for (auto& [key, index] : Way())
    text += key.data() ? (text.empty() ? "" : ".") + std::string(key) : "[" + std::to_string(index) + "]";
  return text;
}

const ClassInfo* JsonReader::Owner() const {
  const Step* step = place_;
  while (step && !step->owner_) step = step->outer_;
  return step ? step->owner_ : nullptr;
}

// ---- records ----

void JsonReader::ReadFields(const Node& node, const ClassInfo& info, void* record) {
  if (node.is_array()) return ReadInOrder(node, info, record);
  if (node.is_string() && info.fromText) return ReadText(node, info, record);
  if (!node.is_object()) return Fault("expected " + std::string(info.name) + ", " + Found(node));
  for (auto& [key, value] : node.items())
    if (place_ || !IsLeftOut(key)) ReadField(key, value, info, record);
  RecordRead(info, record);
}

// "#FFD040", or the name of a record that stands elsewhere. Whoever knows more of the fault throws it.
void JsonReader::ReadText(const Node& node, const ClassInfo& info, void* record) {
  std::string fault;
  try {
    if (!info.fromText(record, node.get_ref<const std::string&>()))
      fault = "no " + std::string(info.name) + ": " + Found(node);
  } catch (const std::exception& error) {
    fault = error.what();
  }
  if (!fault.empty()) return Fault(fault);
  RecordRead(info, record);
}

void JsonReader::ReadField(const std::string& name, const Node& node, const ClassInfo& info, void* record) {
  const Field* field = info.FindField(name);
  if (!field) return UnknownField(name, info);
  Step step(*this, name, &info);
  ReadValue(node, *field->type, field->In(record));
}

// [0, 120]: points and colours are written without names.
void JsonReader::ReadInOrder(const Node& node, const ClassInfo& info, void* record) {
  auto fields = info.Fields();
  if (node.size() > fields.size())
    return Fault(std::string(info.name) + " has only " + std::to_string(fields.size()) + " values");
  if (node.size() < fields.size()) MissingField(fields[node.size()].name, info);
  for (std::size_t i = 0; i < node.size(); ++i) {
    Step step(*this, fields[i].name);
    ReadValue(node[i], *fields[i].type, fields[i].In(record));
  }
}

void JsonReader::ReadValue(const Node& node, const TypeInfo& type, void* field) {
  bool canBeNone = type.kind >= Kind::Owned;
  if (node.is_null() && !canBeNone) return;  // keeps its value
  switch (type.kind) {
    case Kind::Bool: return ReadPlain<bool>(node, "true or false", field);
    case Kind::Int: return ReadWhole<int>(node, field);
    case Kind::Int64: return ReadWhole<std::int64_t>(node, field);
    case Kind::Float: return ReadFraction<float>(node, field);
    case Kind::Double: return ReadFraction<double>(node, field);
    case Kind::Text: return ReadPlain<std::string>(node, "a text", field);
    case Kind::Enum: return ReadEnum(node, type.names, field);
    case Kind::List: return ReadList(node, type, field);
    case Kind::Map: return ReadMap(node, type, field);
    case Kind::Record: return ReadFields(node, type.record(), field);
    case Kind::Owned: return ReadOwned(node, type, field);
    case Kind::Asset:
    case Kind::Ref:
    case Kind::Event: return ReadReference(node, type, field);
  }
}

// Depth and opacity have usual values.
void JsonReader::MissingField(std::string_view name, const ClassInfo& info) {
  if (name != "z" && name != "a") Fault(std::string(info.name) + " needs its " + std::string(name) + ", too");
}

// ---- values ----

template <class T>
void JsonReader::ReadPlain(const Node& node, const char* wanted, void* field) {
  if (auto* value = node.get_ptr<const std::conditional_t<std::is_same_v<T, bool>, Node::boolean_t, T>*>())
    *static_cast<T*>(field) = *value;
  else
    Fault(std::string("expected ") + wanted + ", " + Found(node));
}

template <class T>
void JsonReader::ReadWhole(const Node& node, void* field) {
  constexpr double limit = -double(std::numeric_limits<T>::min());  // exact: a power of two
  auto set = [&](auto number, bool fits) {
    if (fits)
      *static_cast<T*>(field) = T(number);
    else
      Fault("the number is too large: " + Found(node));
  };
  if (node.is_number_unsigned()) {
    auto number = node.get<std::uint64_t>();
    return set(number, std::in_range<T>(number));
  }
  if (node.is_number_integer()) {
    auto number = node.get<std::int64_t>();
    return set(number, std::in_range<T>(number));
  }
  if (node.is_number() && std::trunc(node.get<double>()) == node.get<double>()) {  // 25.0
    auto number = node.get<double>();
    return set(number, number >= -limit && number < limit);
  }
  Fault("expected a whole number, " + Found(node));
}

template <class T>
void JsonReader::ReadFraction(const Node& node, void* field) {
  if (!node.is_number()) return Fault("expected a number, " + Found(node));
  auto number = node.get<double>();
  if (std::abs(number) > std::numeric_limits<T>::max())
    return Fault("the number is too large: " + Found(node));
  *static_cast<T*>(field) = T(number);
}

static std::vector<std::string_view> SplitNames(std::string_view names) {  // "easy, normal, hard"
  std::vector<std::string_view> split;
  while (!names.empty()) {
    auto end = names.find(',');
    split.push_back(names.substr(0, end));
    names.remove_prefix(end == names.npos ? names.size() : names.find_first_not_of(" \n", end + 1));
  }
  return split;
}

// Templates use names, stored and sent records numbers.
void JsonReader::ReadEnum(const Node& node, const char* names, void* field) {
  auto known = SplitNames(names);
  int value = -1;
  if (node.is_string()) {
    auto& wanted = node.get_ref<const std::string&>();
    auto found = std::ranges::find(known, wanted);
    if (found == known.end()) return Fault("no value " + wanted + DidYouMean(wanted, known));
    value = int(found - known.begin());
  } else {
    ReadWhole<int>(node, &value);
    if (value < 0 || value >= int(known.size()))
      return Fault("expected one of " + std::string(names) + ", " + Found(node));
  }
  std::memcpy(field, &value, sizeof value);
}

// ---- several values ----

void JsonReader::ReadList(const Node& node, const TypeInfo& type, void* list) {
  if (!node.is_array()) return Fault("expected a list, " + Found(node));
  type.list->renew(list, node.size());
  std::size_t gone = 0;
  for (std::size_t i = 0; i < node.size(); ++i) {
    Step step(*this, i);
    if (!ReadEntry(node[i], *type.list->element, type.list->at(list, i - gone)))
      type.list->erase(list, i - gone++);
  }
}

void JsonReader::ReadMap(const Node& node, const TypeInfo& type, void* map) {
  if (!node.is_object()) return Fault("expected an object, " + Found(node));
  type.map->clear(map);
  for (auto& [key, value] : node.items()) {
    Step step(*this, key);
    ReadValue(value, *type.map->element, type.map->at(map, key));
  }
}

// {"type": "WinFilter", ...}: the record itself says which class it is of.
void JsonReader::ReadOwned(const Node& node, const TypeInfo& type, void* pointer) {
  if (node.is_null()) return type.owned->set(pointer, nullptr);
  const ClassInfo& base = type.record();
  auto name = node.is_object() ? node.find("type") : node.end();
  if (name == node.end() || !name->is_string())
    return Fault("expected an object with a \"type\", " + Found(node));

  auto& wanted = name->get_ref<const std::string&>();
  const ClassInfo* info = ClassInfo::Find(wanted);
  if (!info || !info->create || !info->Is(base)) {
    auto known = ClassInfo::Names();
    std::erase_if(known, [&](auto& each) { return !ClassInfo::Find(each)->Is(base); });
    return Fault("no " + std::string(base.name) + " is called " + wanted + DidYouMean(wanted, known));
  }
  void* record = info->create();
  type.owned->set(pointer, info->Cast(record, base));
  for (auto& [key, value] : node.items())
    if (key != "type") ReadField(key, value, *info, record);
  RecordRead(*info, record);
}

// ---- records from outside ----

namespace {
class RecordReader : public JsonReader {
 public:
  using Tell = std::function<void(const std::string& fault)>;
  explicit RecordReader(const Tell& tell) : tell_(tell) {}

 private:
  void Fault(const std::string& place, const std::string& what) override {
    tell_(place.empty() ? what : place + ": " + what);
  }
  void UnknownField(const std::string&, const ClassInfo&) override {}  // newer data, older game
  void MissingField(std::string_view, const ClassInfo&) override {}
  void ReadReference(const Node&, const TypeInfo&, void*) override {}  // only templates know the scene

  const Tell& tell_;
};
}  // namespace

// The first fault ends the reading.
bool FromJson(const ClassInfo& info, void* record, std::string_view text) {
  Node node = ParseJson(text);
  if (node.is_null()) return false;
  const RecordReader::Tell giveUp = [](const std::string& fault) { throw std::runtime_error(fault); };
  RecordReader(giveUp).ReadFields(node, info, record);
  return true;
}

void FromDamagedJson(const ClassInfo& info, void* record, std::string_view text,
                     const std::function<void(const std::string& fault)>& tell) {
  Node node;
  try {
    node = ParseJson(text);
  } catch (const std::exception& error) {
    tell(error.what());
    node = ParseJson(ReadJsonTree(text).root.Json());  // closes whatever was open where the text broke off
  }
  if (!node.is_null()) RecordReader(tell).ReadFields(node, info, record);
}

}  // namespace engine
