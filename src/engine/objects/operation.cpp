#include "operation.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>
#include <stdexcept>

#include "class_info.h"

namespace engine {

namespace {

[[noreturn]] void DoesNotFit() { throw std::runtime_error("the value is of another kind"); }

template <class T>
const T& As(const Argument& argument) {
  if (auto* value = std::get_if<T>(&argument)) return *value;
  DoesNotFit();
}

template <class Whole>
Whole WholeNumber(const Argument& argument) {
  double number = As<double>(argument);
  // The upper limit itself is a power of two, so a double holds it exactly.
  constexpr double limit = -double(std::numeric_limits<Whole>::min());
  if (!(number >= -limit && number < limit)) throw std::runtime_error("the number is too large");
  return Whole(number);
}

bool IsOneOf(std::string_view names, int number) {
  return number >= 0 && number <= std::ranges::count(names, ',');
}

}  // namespace

void Convert(const Argument& from, const TypeInfo& type, void* to) {
  switch (type.kind) {
    case Kind::Bool: *static_cast<bool*>(to) = As<bool>(from); return;
    case Kind::Enum:
    case Kind::Int: {
      int number = WholeNumber<int>(from);
      if (type.kind == Kind::Enum && !IsOneOf(type.names, number))
        throw std::runtime_error("there is no such value among " + std::string(type.names));
      std::memcpy(to, &number, sizeof number);
      return;
    }
    case Kind::Int64: *static_cast<std::int64_t*>(to) = WholeNumber<std::int64_t>(from); return;
    case Kind::Float: *static_cast<float*>(to) = float(As<double>(from)); return;
    case Kind::Double: *static_cast<double*>(to) = As<double>(from); return;
    case Kind::Text: *static_cast<std::string*>(to) = As<std::string>(from); return;
    case Kind::Ref:
      if (!type.ref->set(to, As<Ref<Entity>>(from).Get())) DoesNotFit();
      return;
    case Kind::Asset:
      if (!type.asset->set(to, As<std::shared_ptr<Asset>>(from))) DoesNotFit();
      return;
    default: DoesNotFit();
  }
}

bool SetField(const ClassInfo& info, void* object, std::string_view name, const Argument& value) {
  const Field* field = info.FindField(name);
  if (field) Convert(value, *field->type, field->In(object));
  return field;
}

std::optional<Argument> GetField(const ClassInfo& info, const void* object, std::string_view name) {
  const Field* field = info.FindField(name);
  if (!field) return {};
  const void* at = field->In(object);
  switch (field->type->kind) {
    case Kind::Bool: return *static_cast<const bool*>(at);
    case Kind::Enum:
    case Kind::Int: {
      int number;
      std::memcpy(&number, at, sizeof number);
      return double(number);
    }
    case Kind::Int64: return double(*static_cast<const std::int64_t*>(at));
    case Kind::Float: return double(*static_cast<const float*>(at));
    case Kind::Double: return *static_cast<const double*>(at);
    case Kind::Text: return *static_cast<const std::string*>(at);
    case Kind::Ref: return Ref<Entity>(field->type->ref->get(at));
    default: return Argument();
  }
}

}  // namespace engine
