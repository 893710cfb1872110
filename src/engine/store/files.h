// Whole files, written so that a crash leaves either the old content or the new one.
#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::optional<std::string> ReadFile(const std::filesystem::path& path);  // none: missing or not readable
bool WriteFile(const std::filesystem::path& path,
               std::string_view content);  // makes its folder; false is logged
// The same, for whoever tries again and again: what went wrong, empty when nothing did.
std::string ReplaceFile(const std::filesystem::path& path, std::string_view content);

// What is damaged is kept under this name: "a.damaged", "a.damaged-2" …, the first one that is free.
std::string NameForDamaged(const std::string& name, const std::function<bool(const std::string&)>& isTaken);

// The one check for a name that comes from outside and is to become a file: a single step, no tricks.
bool IsFileName(std::string_view name);

// Where the player's data lies: $XDG_DATA_HOME/quorvel, else ~/.local/share/quorvel. The driver may choose
// another.
const std::filesystem::path& DataFolder();
void SetDataFolder(std::filesystem::path folder);

}  // namespace engine
