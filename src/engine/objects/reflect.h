// One list per class serves JSON, templates, deep copy, and access by name.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <variant>
#include <vector>

#include "ref.h"

namespace engine {

class ClassInfo;

// Something loaded that many may share: a picture, a sound, a font. Held by shared_ptr.
class Asset {
 public:
  virtual ~Asset() = default;
};

struct TypeInfo;
class EventBase;

// Kinds from Asset on belong to the running scene and have no JSON text of their own.
enum class Kind : std::uint8_t {
  Bool,
  Int,
  Int64,
  Float,
  Double,
  Text,
  Enum,
  List,
  Map,
  Record,
  Owned,
  Asset,
  Ref,
  Event
};

struct TypeInfo {
  Kind kind;
  void (*copy)(void* to, const void* from);
  const void* ops = nullptr;  // ListOps, MapOps, OwnedOps, RefOps or EnumNames
  ClassInfo& (*record)() = nullptr;
  std::uint32_t size = 0, align = 0;
};
struct ListOps {
  const TypeInfo* element;
  std::size_t (*size)(const void* list);
  void* (*at)(void* list, std::size_t index);
  void (*resize)(void* list, std::size_t size);
};
struct MapOps {
  const TypeInfo* element;
  void* (*insert)(void* map, const std::string& key);
  void (*each)(const void* map, void (*visit)(void* context, const std::string& key, const void* value),
               void* context);
};
struct OwnedOps {
  void* (*get)(const void* pointer);
  void (*set)(void* pointer, void* object);
};
struct RefOps {
  Entity* (*get)(const void* ref);
  bool (*set)(void* ref, Entity* target);
  const std::type_info& (*target)();
};
struct AssetOps {
  bool (*set)(void* pointer, std::shared_ptr<Asset> asset);  // false: an asset of another kind
  const std::type_info& (*target)();
};
struct EnumNames {
  const char* names;
  std::uint8_t size;
};  // "easy, normal, hard"

// ---- which C++ types can be fields ----
template <class T>
struct TypeOf {
  static_assert(sizeof(T) == 0,
                "this type cannot be listed in FIELDS; see 'which C++ types can be fields' in reflect.h");
};
template <class T>
constexpr TypeInfo MakeType() {
  TypeInfo type = TypeOf<T>::Make();
  type.size = sizeof(T);
  type.align = alignof(T);
  return type;
}
template <class T>
inline constexpr TypeInfo typeInfo = MakeType<T>();
template <class T>
void CopyAs(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}

#define ENGINE_SCALAR(T, K)                                           \
  template <>                                                         \
  struct TypeOf<T> {                                                  \
    static constexpr TypeInfo Make() { return {Kind::K, CopyAs<T>}; } \
  };
ENGINE_SCALAR(bool, Bool)
ENGINE_SCALAR(int, Int)
ENGINE_SCALAR(std::int64_t, Int64)
ENGINE_SCALAR(float, Float)
ENGINE_SCALAR(double, Double)
#undef ENGINE_SCALAR
void CopyText(void* to, const void* from);
template <>
struct TypeOf<std::string> {
  static constexpr TypeInfo Make() { return {Kind::Text, CopyText}; }
};

template <class T>
  requires std::is_enum_v<T>
struct TypeOf<T> {
  static constexpr EnumNames ops{EnumList(T{}), sizeof(T)};
  static constexpr TypeInfo Make() { return {Kind::Enum, CopyAs<T>, &ops}; }
};

template <class T>
struct TypeOf<std::vector<T>> {
  using List = std::vector<T>;
  static constexpr ListOps ops{
      &typeInfo<T>, [](const void* list) { return static_cast<const List*>(list)->size(); },
      [](void* list, std::size_t index) -> void* { return &(*static_cast<List*>(list))[index]; },
      [](void* list, std::size_t size) { List(size).swap(*static_cast<List*>(list)); }};
  static constexpr TypeInfo Make() { return {Kind::List, CopyAs<List>, &ops}; }
};
// The usual lists are compiled once, in reflect.cpp.
#define ENGINE_COMMON_LIST(T, Name)                                                   \
  extern const ListOps Name##Ops;                                                     \
  void Name##Copy(void* to, const void* from);                                        \
  template <>                                                                         \
  struct TypeOf<std::vector<T>> {                                                     \
    static constexpr TypeInfo Make() { return {Kind::List, Name##Copy, &Name##Ops}; } \
  };
ENGINE_COMMON_LIST(int, intList)
ENGINE_COMMON_LIST(float, floatList)
ENGINE_COMMON_LIST(std::string, textList)

template <class T>
struct TypeOf<std::map<std::string, T>> {
  using Map = std::map<std::string, T>;
  static constexpr MapOps ops{
      &typeInfo<T>,
      [](void* map, const std::string& key) -> void* { return &(*static_cast<Map*>(map))[key]; },
      [](const void* map, void (*visit)(void*, const std::string&, const void*), void* context) {
        for (auto& [key, value] : *static_cast<const Map*>(map)) visit(context, key, &value);
      }};
  static constexpr TypeInfo Make() { return {Kind::Map, CopyAs<Map>, &ops}; }
};

template <class T>
  requires std::same_as<typename T::FieldsOf, T>
struct TypeOf<T> {
  static constexpr TypeInfo Make() { return {Kind::Record, CopyAs<T>, nullptr, &T::Class}; }
};

template <class T>
  requires std::is_base_of_v<Asset, T>
struct TypeOf<std::shared_ptr<T>> {  // a picture, a sound …: "@icons/star" in templates
  using Pointer = std::shared_ptr<T>;
  static constexpr AssetOps ops{[](void* pointer, std::shared_ptr<Asset> asset) {
                                  auto typed = std::dynamic_pointer_cast<T>(asset);
                                  bool fits = typed || !asset;
                                  *static_cast<Pointer*>(pointer) = std::move(typed);
                                  return fits;
                                },
                                []() -> const std::type_info& { return typeid(T); }};
  static constexpr TypeInfo Make() { return {Kind::Asset, CopyAs<Pointer>, &ops}; }
};

template <class T>
struct TypeOf<std::shared_ptr<T>> {  // a record of one of several classes, shared by its copies
  using Pointer = std::shared_ptr<T>;
  static constexpr OwnedOps ops{
      [](const void* p) -> void* { return static_cast<const Pointer*>(p)->get(); },
      [](void* p, void* object) { static_cast<Pointer*>(p)->reset(static_cast<T*>(object)); }};
  static constexpr TypeInfo Make() { return {Kind::Owned, CopyAs<Pointer>, &ops, &T::Class}; }
};

template <class T>
struct TypeOf<Ref<T>> {
  static constexpr RefOps ops{
      [](const void* ref) -> Entity* { return static_cast<const Ref<T>*>(ref)->Get(); },
      [](void* ref, Entity* target) {
        T* typed = dynamic_cast<T*>(target);
        *static_cast<Ref<T>*>(ref) = typed;
        return typed || !target;
      },
      []() -> const std::type_info& { return typeid(T); }};
  static constexpr TypeInfo Make() { return {Kind::Ref, CopyAs<Ref<T>>, &ops}; }
};

void CopyEvent(void* to, const void* from);  // the bound calls, not the run-time listeners
template <class T>
  requires std::is_base_of_v<EventBase, T>
struct TypeOf<T> {
  static constexpr TypeInfo Make() { return {Kind::Event, CopyEvent}; }
};

// ---- operations that templates can call by name, with at most one argument ----
using Argument = std::variant<std::monostate, bool, double, std::string, Ref<Entity>>;
struct Operation {
  std::string_view name;
  const TypeInfo* parameter;  // none when it takes nothing
  void (*call)(Entity& self, const Argument& argument);
};
void Convert(const Argument& from, const TypeInfo& type, void* to);

template <auto Method>
struct OperationOf;
template <class S, class R, R (S::*Method)()>
struct OperationOf<Method> {
  static constexpr const TypeInfo* parameter = nullptr;
  static void Call(Entity& self, const Argument&) { (static_cast<S&>(self).*Method)(); }
};
template <class S, class R, class P, R (S::*Method)(P)>
struct OperationOf<Method> {
  using Value = std::remove_cvref_t<P>;
  static constexpr const TypeInfo* parameter = &typeInfo<Value>;
  static void Call(Entity& self, const Argument& argument) {
    Value value{};
    Convert(argument, *parameter, &value);
    (static_cast<S&>(self).*Method)(value);
  }
};

// ---- classes ----
struct Field {
  std::string_view name;
  const TypeInfo* type;
  std::uint32_t offset;
  bool refers;  // may hold references, so a copied tree has to remap it
  void* In(void* object) const { return static_cast<char*>(object) + offset; }
  const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
};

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
  const std::type_info* type = nullptr;
  void* (*create)() = nullptr;  // none for an abstract class
  Entity* (*make)() = nullptr;  // the same, for components
  void (*destroy)(void*) = nullptr;
  void (*collect)(void* sample, FieldCollector&) = nullptr;
  std::span<const Operation> operations;
  int frameOrder = 0;
  std::uint32_t size = 0, align = 0;
  bool listsAll = false;  // records list every field; checked on first use

  std::span<const Field> Fields() const;  // base fields first, in declaration order
  const Field* FindField(std::string_view name) const;
  const Operation* FindOperation(std::string_view name) const;
  bool Is(const ClassInfo& other) const;

  static const ClassInfo* Find(std::string_view name);     // registered classes only
  static const ClassInfo& Of(const std::type_info& type);  // of a registered class; throws for others
  static const ClassInfo* TryOf(const std::type_info& type);

 private:
  mutable std::vector<Field> fields_;
  mutable bool collected_ = false;
};

bool SetField(const ClassInfo& info, void* object, std::string_view name,
              const Argument& value);  // false: no such field
std::optional<Argument> GetField(const ClassInfo& info, const void* object, std::string_view name);

struct Record {  // base of plain records; may be left out of JSON talk
  using FieldsOf = Record;
  static ClassInfo& Class();
  void VisitOwnFields(auto&&) {}
};

// A component's table is built in its own .cpp only (REGISTER), so others need not know the types of its
// fields.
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
  info.type = &typeid(S);
  info.size = sizeof(S);
  info.align = alignof(S);
  info.listsAll = !std::is_base_of_v<Entity, S> && !requires { S::hasUnlistedFields; };
  if constexpr (!std::is_abstract_v<S>) {
    info.create = []() -> void* { return new S; };
    info.destroy = [](void* object) { delete static_cast<S*>(object); };
    if constexpr (std::is_base_of_v<Entity, S>) info.make = []() -> Entity* { return new S; };
  }
  info.collect = [](void* sample, FieldCollector& collector) {
    if (auto& base = ClassOf<Base>(); base.collect)
      base.collect(static_cast<Base*>(static_cast<S*>(sample)), collector);
    static_cast<S*>(sample)->VisitOwnFields(collector);
  };
  if constexpr (requires { S::frameOrder; }) info.frameOrder = S::frameOrder;
  return info;
}

// Last line of a class: FIELDS(Song, Record, id, songName, price)
#define FIELDS(Self, Base, ...)                                            \
 public:                                                                   \
  using Super = Base;                                                      \
  using FieldsOf = Self;                                                   \
  Self() = default;                                                        \
  template <class Visitor>                                                 \
  void VisitOwnFields(Visitor&& visitor) {                                 \
    visitor(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__);                      \
  }                                                                        \
  template <class S = Self>                                                \
  static ::engine::ClassInfo& Class() {                                    \
    static ::engine::ClassInfo info = ::engine::MakeClass<S, Base>(#Self); \
    return info;                                                           \
  }

// In the .cpp of a class that templates name, with the operations they may call: REGISTER(Toast, Show, Hide)
struct Registered {
  Registered(ClassInfo& info, std::span<const Operation> operations);
};
#define ENGINE_OPERATION(S, f) \
  {#f, ::engine::OperationOf<&S::f>::parameter, &::engine::OperationOf<&S::f>::Call},
#define REGISTER(Self, ...)                                                                     \
  static_assert(std::is_same_v<Self::FieldsOf, Self>, #Self " needs a FIELDS line of its own"); \
  static constexpr ::engine::Operation Self##Operations[] = {                                   \
      ENGINE_EACH(ENGINE_OPERATION, Self, __VA_ARGS__){}};                                      \
  static const ::engine::Registered Self##Registered(Self::Class(),                             \
                                                     {Self##Operations, std::size(Self##Operations) - 1});

#define ENGINE_EACH(macro, S, ...) __VA_OPT__(ENGINE_X3(ENGINE_EACH1(macro, S, __VA_ARGS__)))
#define ENGINE_EACH1(macro, S, a, ...) \
  macro(S, a) __VA_OPT__(ENGINE_EACH2 ENGINE_PARENS(macro, S, __VA_ARGS__))
#define ENGINE_EACH2() ENGINE_EACH1
#define ENGINE_PARENS ()
#define ENGINE_X3(...) ENGINE_X2(ENGINE_X2(ENGINE_X2(ENGINE_X2(__VA_ARGS__))))
#define ENGINE_X2(...) ENGINE_X1(ENGINE_X1(ENGINE_X1(ENGINE_X1(__VA_ARGS__))))
#define ENGINE_X1(...) ENGINE_X0(ENGINE_X0(ENGINE_X0(ENGINE_X0(__VA_ARGS__))))
#define ENGINE_X0(...) __VA_ARGS__

// ENUM(Difficulty, easy, normal, hard, hell): values 0, 1, 2, 3 with their names
#define ENUM(Name, ...)            \
  enum class Name { __VA_ARGS__ }; \
  constexpr const char* EnumList(Name) { return #__VA_ARGS__; }

}  // namespace engine
