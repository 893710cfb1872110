// The developer command that tells which pictures hold memory.
#include <algorithm>
#include <cstdio>
#include <map>

#include "engine/assets/loaded.h"
#include "engine/draw/atlas.h"
#include "engine/driver/console.h"
#include "engine/motion/rig.h"
#include "engine/objects/log.h"

namespace engine {

namespace {

// Gives the texture behind the three kinds of asset known here; null for others, which
// `LargestFirst` leaves out.
const Texture* TextureOf(const Asset* asset) {
  if (auto atlas = dynamic_cast<const Atlas*>(asset)) return atlas->texture.get();
  if (auto picture = dynamic_cast<const Picture*>(asset)) return picture->texture.get();
  if (auto rig = dynamic_cast<const Rig*>(asset)) return rig->texture.get();
  return nullptr;
}

struct Row {
  std::string path;
  float megabytes = 0;
  bool isInUse = false;
};

// A drawing and its parts share one: the shortest path names all of them.
std::vector<Row> LargestFirst() {
  std::map<const Texture*, Row> found;
  for (auto& [path, asset, isInUse] : AllLoaded()) {
    const Texture* texture = TextureOf(asset);
    if (!texture) continue;
    // Rows are keyed by texture, so a shared one is counted once in the sum. The first lookup
    // creates a blank row, which the empty path below recognises.
    Row& row = found[texture];
    if (row.path.empty() || path.size() < row.path.size()) row.path = path;
    row.megabytes = float(texture->Memory()) / (1 << 20);
    // One asset in use is enough to mark the whole texture as used.
    row.isInUse |= isInUse;
  }
  std::vector<Row> rows;
  for (auto& [texture, row] : found) rows.push_back(row);
  // The map is ordered by address, so the sizes have to be sorted here.
  std::ranges::sort(rows, std::greater(), &Row::megabytes);
  return rows;
}

void TellMemory() {
  float all = 0;
  for (auto& [path, megabytes, isInUse] : LargestFirst()) {
    char size[16];
    std::snprintf(size, sizeof size, "%6.1f MB  ", megabytes);
    Log(size + path + (isInUse ? "" : "  (nobody shows it)"));
    all += megabytes;
  }
  Log("Pictures hold " + std::to_string(int(all)) + " MB");
}

// Initialising this constant registers the command before main; its value is of no further use.
const bool isAdded = [] {
  Console::Add("memory", "tells which pictures hold memory", TellMemory);
  return true;
}();

}  // namespace

}  // namespace engine
