// The texts below assets/, from wherever a tool is started.
#pragma once
#include <filesystem>
#include <set>
#include <string>

namespace sound {

std::filesystem::path SourceFile(const std::string& path);  // "voices/pip.voice"

// Every one that was asked for and is there.
std::set<std::filesystem::path> SourcesUsed();
// As compilers tell ninja of headers: when one of them changes or goes, the output is made anew.
void WriteUsed(const std::filesystem::path& file, const std::filesystem::path& output,
               const std::set<std::filesystem::path>& sources);

// Throws unless it is there: what the game would look for in vain is told to its author.
void NeedSource(const std::string& path, const std::string& reason);

}  // namespace sound
