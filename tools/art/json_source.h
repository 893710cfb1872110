// A JSON file whose faults are told with their line.
#pragma once
#include <nlohmann/json.hpp>

#include <string>
#include <vector>

namespace art {

struct JsonSource {
  explicit JsonSource(const std::string& file);

  // `place`: the keys that lead to the fault.
  [[noreturn]] void Fail(const std::vector<std::string>& place, const std::string& reason) const;
  // Of an object that stands there.
  void CheckKeys(const nlohmann::ordered_json& object, std::vector<std::string> place,
                 std::initializer_list<std::string_view> known) const;

  std::string file, text;
  nlohmann::ordered_json json;
};

}  // namespace art
