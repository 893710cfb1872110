#include "json.h"

#include <charconv>

#include "json_read.h"

namespace engine {

namespace {

std::int64_t ReadEnum(const void* field, std::size_t size) {
  std::int64_t value = 0;
  std::memcpy(&value, field, size);
  return size == 4 ? std::int32_t(value) : value;
}

struct Writer {
  std::string out;
  bool indented;
  int depth = 0;

  template <class T>
  void Number(T value) {
    char buffer[32];
    auto end =
        std::to_chars(buffer, buffer + sizeof buffer, value).ptr;  // shortest text that reads back the same
    out.append(buffer, end);
  }
  void Text(std::string_view text) {
    out += '"';
    for (char c : text) {
      if (c == '"' || c == '\\') {
        out += '\\';
        out += c;
      } else if (c == '\n')
        out += "\\n";
      else if (static_cast<unsigned char>(c) < 0x20) {
        char code[8];
        std::snprintf(code, sizeof code, "\\u%04x", c);
        out += code;
      } else
        out += c;
    }
    out += '"';
  }
  void Line() {
    if (indented) {
      out += '\n';
      out.append(std::size_t(depth) * 2, ' ');
    }
  }
  template <class Each>
  void Block(char open, char close, Each each) {
    out += open;
    ++depth;
    bool first = true;
    each([&] {
      if (!std::exchange(first, false)) out += ',';
      Line();
    });
    --depth;
    if (!first) Line();
    out += close;
  }
  void Key(std::string_view name) {
    Text(name);
    out += indented ? ": " : ":";
  }

  void Fields(const ClassInfo& info, const void* record, std::string_view kind = {}) {
    Block('{', '}', [&](auto next) {
      if (!kind.empty()) {
        next();
        Key("type");
        Text(kind);
      }
      for (auto& field : info.Fields()) {
        if (field.type->kind >= Kind::Asset) continue;  // scene things have no text
        next();
        Key(field.name);
        Value(*field.type, field.In(record));
      }
    });
  }

  void Value(const TypeInfo& type, const void* field) {
    switch (type.kind) {
      case Kind::Bool: out += *static_cast<const bool*>(field) ? "true" : "false"; break;
      case Kind::Int: Number(*static_cast<const int*>(field)); break;
      case Kind::Int64: Number(*static_cast<const std::int64_t*>(field)); break;
      case Kind::Float: Number(*static_cast<const float*>(field)); break;
      case Kind::Double: Number(*static_cast<const double*>(field)); break;
      case Kind::Text: Text(*static_cast<const std::string*>(field)); break;
      case Kind::Enum: Number(ReadEnum(field, type.size)); break;
      case Kind::List: {
        auto& list = *static_cast<const ListOps*>(type.ops);
        Block('[', ']', [&](auto next) {
          for (std::size_t i = 0, n = list.size(field); i < n; ++i) {
            next();
            Value(*list.element, list.at(const_cast<void*>(field), i));
          }
        });
        break;
      }
      case Kind::Map: {
        auto& map = *static_cast<const MapOps*>(type.ops);
        Block('{', '}', [&](auto next) {
          auto visit = [&](const std::string& key, const void* value) {
            next();
            Key(key);
            Value(*map.element, value);
          };
          map.each(
              field,
              [](void* f, const std::string& key, const void* value) {
                (*static_cast<decltype(visit)*>(f))(key, value);
              },
              &visit);
        });
        break;
      }
      case Kind::Record: Fields(type.record(), field); break;
      case Kind::Owned:
        if (void* object = static_cast<const OwnedOps*>(type.ops)->get(field))
          Fields(type.record(), object);
        else
          out += "null";
        break;
      default: break;
    }
  }
};

}  // namespace

void ReadValue(const Node& node, const TypeInfo& type, void* field, const Reading& reading) {
  if (node.is_null() && type.kind != Kind::Ref) return;  // keeps the default
  switch (type.kind) {
    case Kind::Bool: node.get_to(*static_cast<bool*>(field)); break;
    case Kind::Int: node.get_to(*static_cast<int*>(field)); break;
    case Kind::Int64: node.get_to(*static_cast<std::int64_t*>(field)); break;
    case Kind::Float: node.get_to(*static_cast<float*>(field)); break;
    case Kind::Double: node.get_to(*static_cast<double*>(field)); break;
    case Kind::Text: node.get_to(*static_cast<std::string*>(field)); break;
    case Kind::Enum: {
      std::int64_t value = 0;
      if (node.is_string()) {  // templates use names, wire records numbers
        std::string_view names = static_cast<const EnumNames*>(type.ops)->names;
        auto wanted = node.get<std::string>();
        for (;; ++value) {
          auto end = names.find(',');
          if (names.substr(0, end) == wanted) break;
          if (end == names.npos) throw std::runtime_error("no value " + wanted);
          names.remove_prefix(names.find_first_not_of(' ', end + 1));
        }
      } else
        value = node.get<std::int64_t>();
      std::memcpy(field, &value, type.size);
      break;
    }
    case Kind::List: {
      auto& list = *static_cast<const ListOps*>(type.ops);
      if (!node.is_array()) throw std::runtime_error("expected a list");
      list.resize(field, node.size());
      for (std::size_t i = 0; i < node.size(); ++i)
        ReadValue(node[i], *list.element, list.at(field, i), reading);
      break;
    }
    case Kind::Map: {
      auto& map = *static_cast<const MapOps*>(type.ops);
      for (auto& [key, value] : node.items()) ReadValue(value, *map.element, map.insert(field, key), reading);
      break;
    }
    case Kind::Record: ReadFields(node, type.record(), field, reading); break;
    case Kind::Owned: {
      const ClassInfo* info = ClassInfo::Find(node.at("type").get<std::string>());
      if (!info || !info->Is(type.record()) || !info->create)
        throw std::runtime_error("no such " + std::string(type.record().name));
      void* object = info->create();
      static_cast<const OwnedOps*>(type.ops)->set(field, object);
      ReadFields(node, *info, object, reading);
      break;
    }
    case Kind::Asset:
    case Kind::Ref:
    case Kind::Event:
      if (reading.reference) reading.reference(type, field, node);
      break;
  }
}

void ReadFields(const Node& node, const ClassInfo& info, void* record, const Reading& reading) {
  if (node.is_array()) {  // [0, 120] for a vector or a colour
    auto fields = info.Fields();
    if (node.size() > fields.size()) throw std::runtime_error("too many values");
    for (std::size_t i = 0; i < node.size(); ++i)
      ReadValue(node[i], *fields[i].type, fields[i].In(record), reading);
    return;
  }
  if (!node.is_object()) throw std::runtime_error("expected an object");
  for (auto& [key, value] : node.items()) {
    const Field* field = info.FindField(key);
    if (!field) {
      if (reading.unknownKey) reading.unknownKey(key, info);
      continue;
    }
    try {
      ReadValue(value, *field->type, field->In(record), reading);
    } catch (const std::exception& error) {
      throw std::runtime_error(key + ": " + error.what());
    }
  }
}

std::string ToJson(const ClassInfo& info, const void* record, Layout layout) {
  Writer writer{{}, layout == Layout::indented};
  writer.Fields(info, record);
  return std::move(writer.out);
}

bool FromJson(const ClassInfo& info, void* record, std::string_view text) {
  Node node = Node::parse(text);
  if (node.is_null()) return false;
  ReadFields(node, info, record, {});
  return true;
}

}  // namespace engine
