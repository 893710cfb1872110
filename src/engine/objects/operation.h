// Operations of a class that templates call by name, with at most one value.
#pragma once
#include <string_view>
#include <variant>

#include "field_types.h"

namespace engine {

using Argument = std::variant<std::monostate, bool, double, std::string, Ref<Entity>, std::shared_ptr<Asset>>;

struct Operation {
  std::string_view name;
  const TypeInfo* parameter;  // none when it takes nothing
  void (*call)(Entity& self, const Argument& argument);
};

// Puts the value into a field of the given type. Throws when it does not fit there.
void Convert(const Argument& from, const TypeInfo& type, void* to);

constexpr bool FitsArgument(Kind kind) {
  return kind != Kind::List && kind != Kind::Map && kind != Kind::Record && kind != Kind::Owned &&
         kind != Kind::Event;
}

template <auto Method>
struct OperationOf {
  static_assert(Method == nullptr, "an operation of a template takes nothing or one value");
};
template <class S, class R, R (S::*Method)()>
struct OperationOf<Method> {
  static constexpr const TypeInfo* parameter = nullptr;
  static void Call(Entity& self, const Argument&) { (static_cast<S&>(self).*Method)(); }
};
template <class S, class R, class P, R (S::*Method)(P)>
struct OperationOf<Method> {
  using Value = std::remove_cvref_t<P>;
  static constexpr const TypeInfo* parameter = &typeInfo<Value>;
  static_assert(FitsArgument(typeInfo<Value>.kind),
                "an operation of a template takes a number, a bool, a text, an ENUM, a Ref or an asset");
  static void Call(Entity& self, const Argument& argument) {
    Value value{};
    Convert(argument, *parameter, &value);
    (static_cast<S&>(self).*Method)(value);
  }
};

}  // namespace engine
