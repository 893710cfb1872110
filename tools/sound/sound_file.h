// Reads and writes sound files and texts. A file appears under its name only when it is whole.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

#include "signal.h"

namespace sound {

// Runs `write` on a neighbouring name and then renames, so that nobody ever sees half a file.
void WriteWhole(const std::filesystem::path& file,
                const std::function<void(const std::filesystem::path&)>& write);

// One that says so already stays as it is: then the build makes nothing anew of it.
void WriteText(const std::filesystem::path& file, const std::string& text);

enum class Channels { Mono = 1, Stereo = 2 };
void WriteOgg(const std::filesystem::path& file, const Stereo& sound, Channels channels = Channels::Stereo);
Stereo ReadSound(const std::filesystem::path& file);

}  // namespace sound
