// What is loaded, for whoever looks where memory goes.
#pragma once
#include <string>
#include <vector>

#include "engine/objects/reflect.h"

namespace engine {

struct LoadedAsset {
  std::string path;
  const Asset* asset;
  bool isInUse;  // otherwise it waits for somebody, or for the end of the scene
};
std::vector<LoadedAsset> AllLoaded();

}  // namespace engine
