#include "core/id_list.h"

#include <algorithm>
#include <unordered_set>

namespace quorvel {

std::vector<std::string> SplitIds(std::string_view text) {
  std::vector<std::string> ids;
  while (!text.empty()) {
    auto id = text.substr(0, text.find(','));
    if (!id.empty()) ids.emplace_back(id);
    text.remove_prefix(std::min(id.size() + 1, text.size()));
  }
  return ids;
}

std::string JoinIds(const std::vector<std::string>& ids) {
  std::string text;
  for (auto& id : ids) text += (text.empty() ? "" : ",") + id;
  return text;
}

std::vector<std::string> EachOnce(const std::vector<std::string>& ids) {
  std::vector<std::string> once;
  std::unordered_set<std::string_view> known;
  for (auto& id : ids)
    if (known.insert(id).second) once.push_back(id);
  return once;
}

}  // namespace quorvel
