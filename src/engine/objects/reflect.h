// FIELDS, REGISTER and ENUM: one line per class serves JSON, templates, copying, and access by name.
#pragma once
#include "class_info.h"

namespace engine {

// Base of plain records: data without a life in the scene.
struct Record {
  using FieldsOf = Record;
  static ClassInfo& Class();
  void VisitOwnFields(auto&&) {}
};

// Last line of a class: FIELDS(Song, Record, id, songName, price)
// A record lists all it holds; one that keeps more says `static constexpr bool hasUnlistedFields = true;`.
// A component lists what templates set and what a copy of it must keep.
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
#define REGISTER(Self, ...)                                                                     \
  static_assert(std::is_same_v<Self::FieldsOf, Self>, #Self " needs a FIELDS line of its own"); \
  static constexpr ::engine::Operation Self##Operations[] = {                                   \
      ENGINE_EACH(ENGINE_OPERATION, Self, __VA_ARGS__){}};                                      \
  static const ::engine::Registered Self##Registered(Self::Class(),                             \
                                                     {Self##Operations, std::size(Self##Operations) - 1});

struct Registered {
  Registered(ClassInfo& info, std::span<const Operation> operations);
};

// ENUM(Difficulty, easy, normal, hard, hell): values 0, 1, 2, 3 with their names
#define ENUM(Name, ...)                                                             \
  enum class Name { __VA_ARGS__ };                                                  \
  constexpr const char* EnumList(Name) { return #__VA_ARGS__; }                     \
  static_assert(std::string_view(#__VA_ARGS__).find('=') == std::string_view::npos, \
                "the values of an ENUM count up from 0");

// "easy"; empty for a number that has no name.
template <class Enum>
constexpr std::string_view NameOf(Enum value) {
  std::string_view rest = EnumList(value);
  for (int place = int(value); place != 0 && !rest.empty(); --place) {
    auto comma = rest.find(", ");
    rest.remove_prefix(comma == rest.npos ? rest.size() : comma + 2);
  }
  return rest.substr(0, rest.find(','));
}

#define ENGINE_OPERATION(S, f) \
  {#f, ::engine::OperationOf<&S::f>::parameter, &::engine::OperationOf<&S::f>::Call},

// Calls macro(S, a) for each further argument a; up to 256 of them.
#define ENGINE_EACH(macro, S, ...) __VA_OPT__(ENGINE_X3(ENGINE_EACH1(macro, S, __VA_ARGS__)))
#define ENGINE_EACH1(macro, S, a, ...) \
  macro(S, a) __VA_OPT__(ENGINE_EACH2 ENGINE_PARENS(macro, S, __VA_ARGS__))
#define ENGINE_EACH2() ENGINE_EACH1
#define ENGINE_PARENS ()
#define ENGINE_X3(...) ENGINE_X2(ENGINE_X2(ENGINE_X2(ENGINE_X2(__VA_ARGS__))))
#define ENGINE_X2(...) ENGINE_X1(ENGINE_X1(ENGINE_X1(ENGINE_X1(__VA_ARGS__))))
#define ENGINE_X1(...) ENGINE_X0(ENGINE_X0(ENGINE_X0(ENGINE_X0(__VA_ARGS__))))
#define ENGINE_X0(...) __VA_ARGS__

}  // namespace engine
