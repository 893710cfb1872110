// The texts below assets/, from wherever a tool is started.
#pragma once
#include <filesystem>
#include <string>

namespace sound {

std::filesystem::path SourceFile(const std::string& path);  // "voices/pip.voice"

// Throws unless it is there: what the game would look for in vain is told to its author.
void NeedSource(const std::string& path, const std::string& reason);

}  // namespace sound
