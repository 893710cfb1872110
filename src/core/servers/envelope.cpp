/*
 * Carries records to dictionaries and back, both ways through JSON text. Asking refuses a record
 * with a field that has no text form; answering keeps only keys that name a field, then lets
 * FromJson write them into the target.
 */
#include "core/servers/envelope.h"

#include <algorithm>

#include "core/servers/cloud_function_names.h"
#include "engine/objects/class_info.h"
#include "engine/objects/log.h"

namespace quorvel {

Headers RequestContext::RequestHeader() const {
  return {{"sourceVersion", sourceVersion},
          {"deviceId", deviceId},
          {"gameVersion", gameVersion},
          {"clientPackageId", clientPackageId}};
}

Dictionary DictionaryObjectMapper::ToDictionary(const ClassInfo& info, const void* record) {
  if (!std::ranges::all_of(info.Fields(), &Field::hasText))
    throw ApplicationServerException("You argument object is not support by firebase DTO");
  return ReadJsonTree(ToJson(info, record, Layout::compact)).root;
}

// "9000" for a number, "[1, 2]" for a list.
static Dictionary Unwritten(const Dictionary& value, const Field& field) {
  // A text meant for another kind of field is parsed as JSON. If that fails it stays a text, so
  // "abc" for a number reaches FromJson unchanged.
  if (value.GetKind() != Dictionary::Kind::text || field.type->kind == Kind::Text) return value;
  const JsonTree written = ReadJsonTree(value.Text());
  return written.fault.empty() ? written.root : value;
}

void DictionaryObjectMapper::FillFromDictionary(const Dictionary& values, const ClassInfo& info,
                                                void* target) {
  std::string names;
  for (const Field& field : info.Fields()) names += (names.empty() ? "" : ", ") + std::string(field.name);
  Log(std::string(info.name) + " - " + names);

  Dictionary known;
  for (const Dictionary& value : values.Items())
    if (const Field* field = info.FindField(value.key)) known.Set(value.key, Unwritten(value, *field));
  // Goes through text again, so FromJson alone decides what fits a field.
  if (known.IsObject()) FromJson(info, target, known.Json());
}

}  // namespace quorvel
