// For a class that has several operations of one name. The value of a call decides which of them it means.
//
//   static constexpr Operation operations[] = {
//       OperationNamed<&Film::Stop>("Stop"),
//       OperationNamed<Overload<Film>(&Film::Play)>("Play"),
//       OperationNamed<Overload<Film, const std::string&>(&Film::Play)>("Play"),
//   };
//   static const Registered registered(Film::Class(), operations);
#pragma once
#include "reflect.h"

namespace engine {

template <auto Method>
constexpr Operation OperationNamed(std::string_view name) {
  return {name, OperationOf<Method>::parameter, &OperationOf<Method>::Call};
}

template <class Self, class... Value>
constexpr auto Overload(void (Self::*method)(Value...)) {
  return method;
}

}  // namespace engine
