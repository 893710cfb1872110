// Which C++ types can be fields, and what the engine can do with a field of each.
//
// A field may be a bool, int, int64, float, double or text, an ENUM, a record, a Ref, an Event, a shared
// asset, a shared_ptr to a record of one of several classes, and a vector, or a map by text, of all these.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "ref.h"

namespace engine {

class ClassInfo;
class EventBase;

// Something loaded that many may share: a picture, a sound, a font. Held by shared_ptr.
class Asset {
 public:
  virtual ~Asset() = default;
};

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
  Owned,  // a shared_ptr to a record that says its own class
  Asset,
  Ref,
  Event
};

struct ListAccess;
struct MapAccess;
struct OwnedAccess;
struct AssetAccess;
struct RefAccess;

// One small constant for each type of field. Reading, writing and copying are ordinary code over these.
struct TypeInfo {
  Kind kind;
  void (*copy)(void* to, const void* from);
  // Of these only the one for its kind is set.
  const char* names = nullptr;  // of an ENUM: "easy, normal, hard"
  const ListAccess* list = nullptr;
  const MapAccess* map = nullptr;
  const OwnedAccess* owned = nullptr;
  const AssetAccess* asset = nullptr;
  const RefAccess* ref = nullptr;
  ClassInfo& (*record)() = nullptr;  // for Owned the class that all its records derive from

  std::uint32_t size = 0, align = 0;
};

struct ListAccess {
  const TypeInfo* element;
  std::size_t (*size)(const void* list);
  void* (*at)(void* list, std::size_t index);
  void (*renew)(void* list, std::size_t size);  // all elements fresh
  void (*erase)(void* list, std::size_t index);
};
struct MapAccess {
  const TypeInfo* element;
  void* (*at)(void* map, const std::string& key);  // made when missing
  using Visit = void (*)(void* context, const std::string& key, void* value);
  void (*each)(void* map, Visit visit, void* context);
  void (*clear)(void* map);
};
struct OwnedAccess {
  void* (*get)(const void* pointer);                   // the whole record, not only its base
  const std::type_info& (*type)(const void* pointer);  // of the record that it holds
  void (*set)(void* pointer, void* base);              // takes it over; base is the part that the field names
};
struct AssetAccess {
  bool (*set)(void* pointer, const std::shared_ptr<Asset>& asset);  // false: an asset of another kind
  const std::type_info& (*target)();
};
struct RefAccess {
  Entity* (*get)(const void* ref);
  bool (*accepts)(Entity* target);
  bool (*set)(void* ref, Entity* target);  // false: a thing of another class
  const std::type_info& (*target)();
};

template <class T>
struct TypeOf {
  static_assert(!std::is_pointer_v<T>, "a plain pointer cannot be a field: keep a Ref<T>");
  static_assert(std::is_pointer_v<T>, "this type cannot be a field; field_types.h lists those that can");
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

// ---- plain values ----
template <Kind kind, class T>
struct PlainType {
  static constexpr TypeInfo Make() { return {.kind = kind, .copy = CopyAs<T>}; }
};
template <>
struct TypeOf<bool> : PlainType<Kind::Bool, bool> {};
template <>
struct TypeOf<int> : PlainType<Kind::Int, int> {};
template <>
struct TypeOf<std::int64_t> : PlainType<Kind::Int64, std::int64_t> {};
template <>
struct TypeOf<float> : PlainType<Kind::Float, float> {};
template <>
struct TypeOf<double> : PlainType<Kind::Double, double> {};
template <>
struct TypeOf<std::string> : PlainType<Kind::Text, std::string> {};

template <class T>
  requires std::is_enum_v<T>
struct TypeOf<T> {
  static_assert(
      requires { EnumList(T{}); }, "make the enumeration with ENUM(Name, first, second, ...)");
  static_assert(sizeof(T) == sizeof(int), "an ENUM has the size of an int");
  static constexpr TypeInfo Make() { return {.kind = Kind::Enum, .copy = CopyAs<T>, .names = EnumList(T{})}; }
};

// ---- several of a kind ----
template <class T>
struct TypeOf<std::vector<T>> {
  static_assert(!std::is_same_v<T, bool>, "std::vector<bool> has no real elements: use std::vector<int>");
  using List = std::vector<T>;
  static std::size_t Size(const void* list) { return static_cast<const List*>(list)->size(); }
  static void* At(void* list, std::size_t index) { return &(*static_cast<List*>(list))[index]; }
  static void Renew(void* list, std::size_t size) { List(size).swap(*static_cast<List*>(list)); }
  static void Erase(void* list, std::size_t index) {
    auto& all = *static_cast<List*>(list);
    all.erase(all.begin() + std::ptrdiff_t(index));
  }
  static constexpr ListAccess access{
      .element = &typeInfo<T>, .size = Size, .at = At, .renew = Renew, .erase = Erase};
  static constexpr TypeInfo Make() { return {.kind = Kind::List, .copy = CopyAs<List>, .list = &access}; }
};

template <class T>
struct TypeOf<std::map<std::string, T>> {
  using Map = std::map<std::string, T>;
  static void* At(void* map, const std::string& key) { return &(*static_cast<Map*>(map))[key]; }
  static void Each(void* map, MapAccess::Visit visit, void* context) {
    for (auto& [key, value] : *static_cast<Map*>(map)) visit(context, key, &value);
  }
  static void Clear(void* map) { static_cast<Map*>(map)->clear(); }
  static constexpr MapAccess access{.element = &typeInfo<T>, .at = At, .each = Each, .clear = Clear};
  static constexpr TypeInfo Make() { return {.kind = Kind::Map, .copy = CopyAs<Map>, .map = &access}; }
};

// ---- records ----
template <class T>
  requires std::same_as<typename T::FieldsOf, T>
struct TypeOf<T> {
  static_assert(!std::is_base_of_v<Entity, T>, "a scene thing cannot be a field itself: keep a Ref<T>");
  static constexpr TypeInfo Make() { return {.kind = Kind::Record, .copy = CopyAs<T>, .record = &T::Class}; }
};

template <class T>
struct TypeOf<std::shared_ptr<T>> {
  static_assert(std::has_virtual_destructor_v<T>,
                "a shared record needs a virtual destructor: it may be of a derived class");
  using Pointer = std::shared_ptr<T>;
  static T* Held(const void* pointer) { return static_cast<const Pointer*>(pointer)->get(); }
  static void* Get(const void* pointer) { return dynamic_cast<void*>(Held(pointer)); }
  static const std::type_info& Type(const void* pointer) { return typeid(*Held(pointer)); }
  static void Set(void* pointer, void* base) { static_cast<Pointer*>(pointer)->reset(static_cast<T*>(base)); }
  static constexpr OwnedAccess access{.get = Get, .type = Type, .set = Set};
  static constexpr TypeInfo Make() {
    return {.kind = Kind::Owned, .copy = CopyAs<Pointer>, .owned = &access, .record = &T::Class};
  }
};

// ---- what lives outside the field ----
template <class T>
  requires std::is_base_of_v<Asset, T>
struct TypeOf<std::shared_ptr<T>> {
  using Pointer = std::shared_ptr<T>;
  static bool Set(void* pointer, const std::shared_ptr<Asset>& asset) {
    auto typed = std::dynamic_pointer_cast<T>(asset);
    *static_cast<Pointer*>(pointer) = typed;
    return typed || !asset;
  }
  static const std::type_info& Target() { return typeid(T); }
  static constexpr AssetAccess access{.set = Set, .target = Target};
  static constexpr TypeInfo Make() {
    return {.kind = Kind::Asset, .copy = CopyAs<Pointer>, .asset = &access};
  }
};

template <class T>
struct TypeOf<Ref<T>> {
  static Entity* Get(const void* ref) {
    return dynamic_cast<Entity*>(static_cast<const Ref<T>*>(ref)->Get());
  }
  static bool Accepts(Entity* target) { return dynamic_cast<T*>(target); }
  static bool Set(void* ref, Entity* target) {
    T* typed = dynamic_cast<T*>(target);
    *static_cast<Ref<T>*>(ref) = typed;
    return typed || !target;
  }
  static const std::type_info& Target() { return typeid(T); }
  static constexpr RefAccess access{.get = Get, .accepts = Accepts, .set = Set, .target = Target};
  static constexpr TypeInfo Make() { return {.kind = Kind::Ref, .copy = CopyAs<Ref<T>>, .ref = &access}; }
};

void CopyEvent(void* to, const void* from);  // the template's calls, not the run-time listeners
template <class T>
  requires std::is_base_of_v<EventBase, T>
struct TypeOf<T> {
  static constexpr TypeInfo Make() { return {.kind = Kind::Event, .copy = CopyEvent}; }
};

}  // namespace engine
