// Records as JSON text. The JSON library stays behind json.cpp.
#pragma once
#include <optional>

#include "reflect.h"

namespace engine {

enum class Layout { compact, indented };
std::string ToJson(const ClassInfo& info, const void* record, Layout layout);
bool FromJson(const ClassInfo& info, void* record,
              std::string_view text);  // false for "null"; throws on invalid text

template <class T>
std::string ToJson(const T& record, Layout layout = Layout::compact) {
  return ToJson(T::Class(), &record, layout);
}
template <class T>
std::optional<T> FromJson(std::string_view text) {
  std::optional<T> record(std::in_place);
  if (!FromJson(T::Class(), &*record, text)) record.reset();
  return record;
}

}  // namespace engine
