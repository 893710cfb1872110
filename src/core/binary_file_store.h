// Whole values in files of their own, such as a long list of records:
//
//   BinaryFileStore::Save(avatars, "custom_avatars");
//   auto avatars = BinaryFileStore::Load<std::vector<std::string>>("custom_avatars");
#pragma once
#include "core/quorvel.h"
#include "engine/objects/json.h"

namespace quorvel {

class BinaryFileStore {
 public:
  // Anything that can be a field. False, and a line in the log, when it could not be written.
  template <class T>
  static bool Save(const T& value, const std::string& name = usualName) {
    Stored<T> stored;
    stored.value = value;
    return Write(name, ToJson(stored));
  }

  // None without such a file. One that cannot be read is kept aside.
  template <class T>
  static std::optional<T> Load(const std::string& name = usualName) try {
    auto stored = FromJson<Stored<T>>(Read(name));
    if (!stored) return {};
    return std::move(stored->value);
  } catch (const std::exception& error) {
    PutAside(name, error.what());
    return {};
  }

 private:
  static constexpr const char* usualName = "gamedata";

  template <class T>
  struct Stored : Record {
    T value;
    FIELDS(Stored, Record, value)
  };

  static bool Write(const std::string& name, const std::string& text);
  static std::string Read(const std::string& name);  // "null" without a file
  static void PutAside(const std::string& name, const std::string& reason);
};

}  // namespace quorvel
