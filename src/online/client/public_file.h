// Files that players have uploaded for everybody: songs, and whoever sings them.
#pragma once
#include <filesystem>
#include <optional>

#include "core/quorvel.h"
#include "engine/objects/routine.h"

namespace quorvel {

constexpr std::size_t largestPublicFile = 64 << 20;  // ten minutes of music in good quality

// The text of the file, which lies at its path from then on. One that is there already, and whole, is not
// asked for. Whoever uploaded it chose the address: it must be one of the web, and nobody there hears who is
// asking. None: it could not be had, or is too large; then there is no part of it.
Answer<std::optional<std::string>> FetchPublicFile(std::string url, std::filesystem::path localPath,
                                                   std::size_t largest = largestPublicFile);

// How much of it is there by now, from 0 to 1.
float FetchedPart(const std::filesystem::path& localPath);

}  // namespace quorvel
