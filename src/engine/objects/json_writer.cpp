#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <stdexcept>

#include "json.h"
#include "json_reader.h"

namespace engine {

namespace {

class JsonWriter {
 public:
  explicit JsonWriter(Layout layout) : indented_(layout == Layout::indented) {}

  void Record(const ClassInfo& info, const void* record) {
    Open('{');
    Fields(info, record);
    Close('}');
  }
  std::string Take() { return std::move(out_); }

 private:
  // ---- layout ----
  void Open(char bracket) {
    out_ += bracket;
    ++depth_;
    first_ = true;
  }
  void Next() {
    if (!first_) out_ += ',';
    first_ = false;
    BreakLine();
  }
  void Close(char bracket) {
    --depth_;
    if (!first_) BreakLine();
    first_ = false;
    out_ += bracket;
  }
  void BreakLine() {
    if (!indented_) return;
    out_ += '\n';
    out_.append(std::size_t(depth_) * 2, ' ');
  }
  void Key(std::string_view name) {
    Next();
    Text(name);
    out_ += indented_ ? ": " : ":";
  }

  // ---- values ----
  template <class T>
  void Number(T value) {
    char digits[32];
    auto end =
        std::to_chars(digits, std::end(digits), value).ptr;  // the shortest text that reads back the same
    out_.append(digits, end);
  }
  template <class T>
  void Fraction(T value) {
    if (std::isfinite(value))
      Number(value);
    else
      out_ += "null";  // JSON has no word for it; the field will keep its first value
  }

  // Whatever a text holds, it must be readable again: the library escapes it and replaces broken characters.
  void Text(std::string_view text) {
    bool plain =
        std::ranges::all_of(text, [](char c) { return c >= ' ' && c < 127 && c != '"' && c != '\\'; });
    if (plain)
      out_.append(1, '"').append(text).append(1, '"');
    else
      out_ += Node(text).dump(-1, ' ', false, Node::error_handler_t::replace);
  }

  void Fields(const ClassInfo& info, const void* record) {
    for (auto& field : info.Fields()) {
      if (!field.hasText) continue;
      Key(field.name);
      Value(*field.type, field.In(record));
    }
  }

  void List(const TypeInfo& type, const void* list) {
    Open('[');
    for (std::size_t i = 0, size = type.list->size(list); i < size; ++i) {
      Next();
      Value(*type.list->element, type.list->at(const_cast<void*>(list), i));
    }
    Close(']');
  }

  void Map(const TypeInfo& type, const void* map) {
    struct Context {
      JsonWriter& writer;
      const TypeInfo& element;
    } context{*this, *type.map->element};
    auto write = [](void* context, const std::string& key, void* value) {
      auto& [writer, element] = *static_cast<Context*>(context);
      writer.Key(key);
      writer.Value(element, value);
    };
    Open('{');
    type.map->each(const_cast<void*>(map), write, &context);
    Close('}');
  }

  void Owned(const TypeInfo& type, const void* pointer) {
    void* record = type.owned->get(pointer);
    if (!record) {
      out_ += "null";
      return;
    }
    const ClassInfo& info = ClassInfo::Of(type.owned->type(pointer));
    if (info.FindField("type"))
      throw std::logic_error(std::string(info.name) + ": its field type would hide its class in JSON");
    Open('{');
    Key("type");
    Text(info.name);
    Fields(info, record);
    Close('}');
  }

  void Value(const TypeInfo& type, const void* field) {
    switch (type.kind) {
      case Kind::Bool: out_ += *static_cast<const bool*>(field) ? "true" : "false"; break;
      case Kind::Int: Number(*static_cast<const int*>(field)); break;
      case Kind::Int64: Number(*static_cast<const std::int64_t*>(field)); break;
      case Kind::Float: Fraction(*static_cast<const float*>(field)); break;
      case Kind::Double: Fraction(*static_cast<const double*>(field)); break;
      case Kind::Text: Text(*static_cast<const std::string*>(field)); break;
      case Kind::Enum: {
        int value;
        std::memcpy(&value, field, sizeof value);
        Number(value);
        break;
      }
      case Kind::List: List(type, field); break;
      case Kind::Map: Map(type, field); break;
      case Kind::Record: Record(type.record(), field); break;
      case Kind::Owned: Owned(type, field); break;
      case Kind::Asset:
      case Kind::Ref:
      case Kind::Event: break;  // left out: see Field::hasText
    }
  }

  std::string out_;
  bool indented_;
  bool first_ = true;
  int depth_ = 0;
};

}  // namespace

std::string ToJson(const ClassInfo& info, const void* record, Layout layout) {
  JsonWriter writer(layout);
  writer.Record(info, record);
  return writer.Take();
}

}  // namespace engine
