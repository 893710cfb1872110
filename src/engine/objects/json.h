// Records as JSON text.
#pragma once
#include <functional>
#include <optional>

#include "reflect.h"

namespace engine {

enum class Layout { compact, indented };
std::string ToJson(const ClassInfo& info, const void* record, Layout layout);
// False for "null". Throws when the text is damaged or a value is of another kind than its field, with the
// place: "parts[2].length: expected a number, found \"x\"".
bool FromJson(const ClassInfo& info, void* record, std::string_view text);

// Takes what can be used of a text that may be damaged. Each fault is told with its place; the field that it
// is in keeps its value. Of a text that breaks off, all before that counts.
void FromDamagedJson(const ClassInfo& info, void* record, std::string_view text,
                     const std::function<void(const std::string& fault)>& tell);

// Reads what people write down, such as the offers of a shop: all that is sound is taken. A fault costs the
// record of a list that it is in, and no more.
struct WrittenJson {
  std::function<void(int line, const std::string& fault)> tell;
  bool mayBeNewer = false;  // keys that are no fields are then those of a later game, and no faults
  // What else somebody knows to be wrong with a record; mostly empty.
  std::function<std::string(const ClassInfo& info, const void* record)> doubt = {};

  // False: a fault is in no list, so that the whole record is not as it was meant.
  bool Read(const ClassInfo& info, void* record, std::string_view text) const;
};

template <class T>
std::string ToJson(const T& record, Layout layout = Layout::compact) {
  return ToJson(T::Class(), &record, layout);
}

// Keys that are no fields are passed over; fields without a key keep their first values.
template <class T>
std::optional<T> FromJson(std::string_view text) {
  std::optional<T> record(std::in_place);
  if (!FromJson(T::Class(), &*record, text)) record.reset();
  return record;
}

}  // namespace engine
