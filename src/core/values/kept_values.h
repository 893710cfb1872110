// Values that the preferences keep, as rows of a table. Each row makes two functions of the class it stands
// in:
//
//   KEPT_INT(LoginDay, (Id bonus), Key("login-day-", bonus), 0)
//
// makes GetLoginDay(bonus), which gives what is stored or, while there is nothing, the last column, and
// SetLoginDay(bonus, day). KEPT_TEXT and KEPT_FLOAT do the same for theirs, KEPT_RECORD for records as JSON.
// KEPT_SWITCH(FavoriteSong, ...) makes IsFavoriteSong, whether the stored number is above 0, and
// SetFavoriteSong.
//
// Whatever a frame stores reaches the disk together at its end, or not at all: coins never part from what
// they bought, whenever the program is killed. Nothing here asks for an earlier write, which would tear them
// apart.
#pragma once
#include <type_traits>

#include "core/quorvel.h"
#include "engine/objects/json.h"
#include "engine/objects/reflect.h"
#include "engine/store/preferences.h"

namespace quorvel {

enum class GameMode;

using Id = const std::string&;  // of a song, a week, an item …

template <class T>
T Kept(const std::string& key, const T& missing = {}) {
  auto& preferences = Preferences::The();
  if constexpr (std::is_same_v<T, int>) return preferences.GetInt(key, missing);
  if constexpr (std::is_same_v<T, float>) return preferences.GetFloat(key, missing);
  if constexpr (std::is_same_v<T, std::string>) return preferences.GetText(key, missing);
}

inline void Keep(const std::string& key, Preferences::Value value) {
  Preferences::The().Set(key, std::move(value));
}

// A record that cannot be read is put aside, and the player goes on with a new one.
void PutAside(const std::string& key, const std::string& reason);
template <class Record>
std::optional<Record> FindRecord(const std::string& key) try {
  const std::string text = Kept<std::string>(key);
  if (text.empty()) return {};
  return FromJson<Record>(text);
} catch (const std::exception& error) {
  PutAside(key, error.what());
  return {};
}
template <class Record>
Record KeptRecord(const std::string& key, const Record& missing = {}) {
  return FindRecord<Record>(key).value_or(missing);
}

// Key("unlock_song_", GameMode::Food, "_", song)
inline std::string KeyPart(const std::string& text) { return text; }
inline std::string KeyPart(int number) { return std::to_string(number); }
std::string KeyPart(GameMode mode);
template <class Enum>
  requires std::is_enum_v<Enum>
std::string KeyPart(Enum value) {
  return std::string(NameOf(value));
}
std::string Key(const auto&... parts) { return (KeyPart(parts) + ...); }

#define KEPT_INT(Name, ids, key, missing) KEPT_VALUE(int, Name, ids, key, missing)
#define KEPT_FLOAT(Name, ids, key, missing) KEPT_VALUE(float, Name, ids, key, missing)
#define KEPT_TEXT(Name, ids, key, missing) KEPT_VALUE(std::string, Name, ids, key, missing)
#define KEPT_VALUE(type, Name, ids, key, missing)                          \
  static type Get##Name(KEPT_IDS ids) { return Kept<type>(key, missing); } \
  static void Set##Name(KEPT_IDS_AND ids const type& value) { Keep(key, value); }
#define KEPT_SWITCH(Name, ids, key, missing)                                 \
  static bool Is##Name(KEPT_IDS ids) { return Kept<int>(key, missing) > 0; } \
  static void Set##Name(KEPT_IDS_AND ids int value) { Keep(key, value); }
#define KEPT_RECORD(Name, Type, key, layout)                \
  static Type Get##Name() { return KeptRecord<Type>(key); } \
  static void Set##Name(const Type& record) { Keep(key, ToJson(record, layout)); }
#define KEPT_IDS(...) __VA_ARGS__
#define KEPT_IDS_AND(...) __VA_ARGS__ __VA_OPT__(, )

}  // namespace quorvel
