// One thing that players set as they like it. It is read where it is needed and changed like a variable.
#pragma once
#include "core/values/kept_values.h"

namespace quorvel {

// PlayerOption<int> VolumeLevel{"volume_level", [] { return 10; }};
template <class T>
class PlayerOption {
 public:
  using Usual =
      T (*)();  // while the player has not touched it; asked each time, since remote values change it
  constexpr PlayerOption(const char* key, Usual usual) : key_(key), usual_(usual) {}

  operator T() const { return Kept<T>(key_, usual_()); }
  void operator=(T value) const { Keep(key_, value); }
  bool IsSet() const { return Preferences::The().Has(key_); }

 private:
  const char* key_;
  Usual usual_;
};

// On until the player says otherwise.
class PlayerSwitch {
 public:
  constexpr explicit PlayerSwitch(const char* key) : key_(key) {}

  operator bool() const { return Kept<int>(key_, 1) > 0; }
  void operator=(bool on) const { Keep(key_, int(on)); }

 private:
  const char* key_;
};

}  // namespace quorvel
