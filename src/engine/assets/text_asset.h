// A text that scenes refer to as an asset: the chart of a song, a script, a table.
#pragma once
#include "assets.h"

namespace engine {

struct TextAsset : Asset {
  std::string name;  // its path, "Level/tilt-hard": messages about the text begin with it
  std::string text;
};
using TextPtr = std::shared_ptr<TextAsset>;

}  // namespace engine
