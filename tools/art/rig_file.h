// Reads rigs, checks them against the parts that they move, and writes them for the game.
//
// A pose moves parts ("r" turn, "x" "y" shift, "sx" "sy" scale, "a" opacity) and picks alternatives by their
// slot. Wherever a pose is named, a sum of poses may stand.
//
// `"moves": "singer"` takes over the clips of `singer.json` from the shared folder; own clips win. A clip
// named "Sing@" stands for four, "Sing0" to "Sing3": in its keys "@" reads "left", "down", "up", "right".
#pragma once
#include <nlohmann/json.hpp>

#include <string>

#include "part.h"
#include "rig.h"

namespace art {

using Json = nlohmann::ordered_json;

Rig ReadRig(const std::string& file, const std::string& sharedFolder, const Sheet& sheet);

// "poses", "clips", "always" and "blink", with every sum worked out.
Json Written(const Rig& rig);

}  // namespace art
