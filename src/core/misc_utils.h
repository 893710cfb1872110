// Names of values, as designers write them.
#pragma once
#include <strings.h>

#include <optional>
#include <stdexcept>
#include <string>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

class MiscUtils {
 public:
  // The value of an ENUM with that name, in capitals or not.
  template <class Enum>
  static std::optional<Enum> FindEnum(const std::string& text) {
    for (int value = 0; !NameOf(Enum(value)).empty(); ++value)
      if (strcasecmp(std::string(NameOf(Enum(value))).c_str(), text.c_str()) == 0) return Enum(value);
    return {};
  }
  template <class Enum>
  static Enum ParseEnumOrDefault(const std::string& text, Enum missing) {
    return FindEnum<Enum>(text).value_or(missing);
  }
  template <class Enum>
  static Enum ParseEnum(const std::string& text) {
    const auto found = FindEnum<Enum>(text);
    return found ? *found : throw std::invalid_argument("nothing is called " + text);
  }
};

}  // namespace quorvel
