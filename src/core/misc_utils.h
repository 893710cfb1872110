// Names of values, as designers write them.
#pragma once
#include <strings.h>

#include <stdexcept>
#include <string>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

class MiscUtils {
 public:
  // The value of an ENUM with that name, in capitals or not.
  template <class Enum>
  static Enum ParseEnumOrDefault(const std::string& text, Enum missing) {
    for (int value = 0; !NameOf(Enum(value)).empty(); ++value)
      if (strcasecmp(std::string(NameOf(Enum(value))).c_str(), text.c_str()) == 0) return Enum(value);
    return missing;
  }
  template <class Enum>
  static Enum ParseEnum(const std::string& text) {
    const Enum none{-1}, found = ParseEnumOrDefault(text, none);
    return found == none ? throw std::invalid_argument("nothing is called " + text) : found;
  }
};

}  // namespace quorvel
