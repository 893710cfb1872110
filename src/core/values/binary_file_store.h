// Whole values under names of their own, such as a long list of records:
//
//   BinaryFileStore::Save(avatars, "custom_avatars");
//   auto avatars = BinaryFileStore::Load<std::vector<std::string>>("custom_avatars");
//
// They stand in the preferences, and so share their care: written with all else that the frame has changed,
// twice, and again when it failed. Earlier versions gave each a file, which is still read.
#pragma once
#include "core/values/kept_values.h"

namespace quorvel {

class BinaryFileStore {
 public:
  template <class T>  // anything that can be a field
  static void Save(const T& value, const std::string& name = usualName) {
    Stored<T> stored;
    stored.value = value;
    Keep(KeyOf(name), ToJson(stored));
  }

  // None when nothing has been saved. What cannot be read is put aside.
  template <class T>
  static std::optional<T> Load(const std::string& name = usualName) {
    TakeOver(name);
    auto stored = FindRecord<Stored<T>>(KeyOf(name));
    if (!stored) return {};
    return std::move(stored->value);
  }

 private:
  static constexpr const char* usualName = "gamedata";

  template <class T>
  struct Stored : Record {
    T value;
    FIELDS(Stored, Record, value)
  };

  static std::string KeyOf(const std::string& name) { return name + ".dat"; }
  static void TakeOver(const std::string& name);  // from its file
};

}  // namespace quorvel
