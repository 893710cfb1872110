// Inside the engine only: reads a JSON node into a field. Included by json.cpp and template.cpp.
#pragma once
#include <functional>
#include <nlohmann/json.hpp>

#include "reflect.h"

namespace engine {

using Node = nlohmann::ordered_json;
struct Reading {
  std::function<void(const TypeInfo& type, void* field, const Node& node)> reference;  // Ref and Event fields
  std::function<void(const std::string& name, const ClassInfo& info)> unknownKey;
};
void ReadValue(const Node& node, const TypeInfo& type, void* field, const Reading& reading);
void ReadFields(const Node& node, const ClassInfo& info, void* record, const Reading& reading);

}  // namespace engine
