// A picture that the catalogue names. It is loaded when something shows it: a list of 2,000 songs costs none.
#pragma once
#include <optional>

#include "core/quorvel.h"
#include "engine/draw/picture.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct Icon : Record {
  std::string name;  // "characters/pip/icon.neutral", or an address; empty for none

  // At once, so that one of the web is there only when it was seen lately: LatePicture waits for it.
  PicturePtr Picture() const;
  explicit operator bool() const { return !name.empty(); }
  friend bool operator==(const Icon& a, const Icon& b) { return a.name == b.name; }

  static std::optional<Icon> FromText(std::string_view text) {  // "@characters/pip/icon.neutral"
    if (text.starts_with('@')) text.remove_prefix(1);
    Icon icon;
    icon.name = text;
    return icon;
  }

  FIELDS(Icon, Record, name)
};

}  // namespace quorvel
