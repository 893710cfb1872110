/*
 * Reads and writes preferences whose type is given as a type code. Both directions map the codes
 * alike, the three whole kinds to int, Float to float and any other code to text, so that a value
 * is read as the type it was written with.
 */
#include "core/base_storage.h"

#include "core/read_number.h"

namespace quorvel {

static bool IsWhole(int typeCode) {
  return typeCode == TypeCode::Int16 || typeCode == TypeCode::Int32 || typeCode == TypeCode::Int64;
}

Preferences::Value BaseStorage::GetValue(const std::string& key, int typeCode) {
  if (IsWhole(typeCode)) return Kept<int>(key);
  if (typeCode == TypeCode::Float) return Kept<float>(key);
  return Kept<std::string>(key);
}

void BaseStorage::SetValueFromText(const std::string& key, const std::string& text, int typeCode) {
  if (IsWhole(typeCode))
    Keep(key, ReadNumber<int>(text).value_or(0));
  else if (typeCode == TypeCode::Float)
    Keep(key, ReadNumber<float>(text).value_or(0));
  else
    Keep(key, text);
}

}  // namespace quorvel
