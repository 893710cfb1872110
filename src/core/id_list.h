// Ids in one text with commas between them: how lists stand in the preferences.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace quorvel {

std::vector<std::string> SplitIds(std::string_view text);  // empty ones do not count
std::string JoinIds(const std::vector<std::string>& ids);
std::vector<std::string> EachOnce(const std::vector<std::string>& ids);  // where it first stands

}  // namespace quorvel
