// What the engine knows about a class: its fields, its operations and how to make one.
#pragma once
#include <optional>
#include <span>

#include "operation.h"

namespace engine {

struct Field {
  std::string_view name;
  const TypeInfo* type;
  std::uint32_t offset;
  bool refers;   // may hold references, which a copied tree has to turn to its own parts
  bool hasText;  // can be written as JSON; scene things and assets cannot

  void* In(void* object) const { return static_cast<char*>(object) + offset; }
  const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
};

// Visits the FIELDS of a sample object and notes where in it each field lies.
class FieldCollector {
 public:
  explicit FieldCollector(void* sample) : sample_(static_cast<char*>(sample)) {}

  template <class... T>
  void operator()(const char* names, T&... members) {
    static constexpr const TypeInfo* types[] = {&typeInfo<T>..., nullptr};
    const void* const addresses[] = {&members..., nullptr};
    Add(names, types, addresses);
  }
  std::vector<Field> fields;

 private:
  void Add(const char* names, const TypeInfo* const* types, const void* const* addresses);
  char* sample_;
};

class ClassInfo {
 public:
  std::string_view name;
  const ClassInfo& (*base)() = nullptr;
  void* (*toBase)(void* object) = nullptr;
  const std::type_info* type = nullptr;
  void* (*create)() = nullptr;  // none for an abstract class
  Entity* (*make)() = nullptr;  // the same, for components
  void (*destroy)(void*) = nullptr;
  void (*collect)(void* sample, FieldCollector&) = nullptr;
  bool (*fromText)(void* record, std::string_view text) = nullptr;  // "#FFD040"; false: cannot be read
  std::string (*fault)(const void* record) = nullptr;  // of values that are sound by themselves; mostly empty
  std::span<const Operation> operations;
  int frameOrder = 0;
  std::uint32_t size = 0, align = 0;
  bool listsAll = false;  // records list every field; checked on first use
  bool isPolymorphic = false;
  bool isWhole = false;  // a record that would be another thing without any entry of its lists

  std::span<const Field> Fields() const;  // base fields first, in declaration order
  bool Refers() const;                    // any of its fields may hold references
  const Field* FindField(std::string_view name) const;
  const Operation* FindOperation(std::string_view name) const;
  std::vector<std::string_view> OperationNames() const;
  bool Is(const ClassInfo& other) const;
  void* Cast(void* object, const ClassInfo& to) const;  // its part of that base class

  static const ClassInfo* Find(std::string_view name);        // registered classes only
  static const ClassInfo* TryOf(const std::type_info& type);  // none when it is not registered
  static const ClassInfo& Of(const std::type_info& type);     // throws when it is not registered
  static std::vector<std::string_view> Names();               // of all registered classes

 private:
  enum class State : std::uint8_t { unknown, collecting, known };
  mutable std::vector<Field> fields_;
  mutable State state_ = State::unknown;
};

std::string ClassName(const std::type_info& type);  // as a person would write it

// By name: SetField(GameConfig::Class(), &config, "MAX_HEALTH", 200.0). False or none: no such field.
bool SetField(const ClassInfo& info, void* object, std::string_view name, const Argument& value);
std::optional<Argument> GetField(const ClassInfo& info, const void* object, std::string_view name);

// A component's table is built in its own .cpp only (REGISTER) and looked up here, so that whoever uses the
// component need not know the types of its fields.
template <class T>
const ClassInfo& ClassOf() {
  if constexpr (std::is_base_of_v<Entity, T>)
    return ClassInfo::Of(typeid(T));
  else
    return T::Class();
}

template <class S, class Base>
ClassInfo MakeClass(std::string_view name) {
  ClassInfo info;
  info.name = name;
  info.base = &ClassOf<Base>;
  info.toBase = [](void* object) -> void* { return static_cast<Base*>(static_cast<S*>(object)); };
  info.type = &typeid(S);
  info.size = sizeof(S);
  info.align = alignof(S);
  info.listsAll = !std::is_base_of_v<Entity, S> && !requires { S::hasUnlistedFields; };
  info.isPolymorphic = std::is_polymorphic_v<S>;
  if constexpr (!std::is_abstract_v<S>) {
    info.create = []() -> void* { return new S; };
    info.destroy = [](void* object) { delete static_cast<S*>(object); };
    if constexpr (std::is_base_of_v<Entity, S>) info.make = []() -> Entity* { return new S; };
  }
  info.collect = [](void* sample, FieldCollector& collector) {
    static_cast<S*>(sample)->VisitOwnFields(collector);
  };
  if constexpr (requires { S::FromText(std::string_view()); })
    info.fromText = [](void* record, std::string_view text) {
      auto read = S::FromText(text);
      if (read) *static_cast<S*>(record) = *read;
      return read.has_value();
    };
  if constexpr (requires(const S& record) { record.Fault(); })
    info.fault = [](const void* record) { return static_cast<const S*>(record)->Fault(); };
  info.isWhole = requires { S::isWhole; };
  if constexpr (requires { S::frameOrder; }) info.frameOrder = S::frameOrder;
  return info;
}

}  // namespace engine
