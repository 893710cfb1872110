// "@Audio/menuTheme" in a template, and Assets::Load<Clip>("Audio/menuTheme").
#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/media/clip.h"

namespace engine {

static const Assets::Loader clipLoader(typeid(Clip), [](const std::string& path) {
  std::string file = path + ".ogg";
  for (const char* other : {".mp3", ".wav", ".flac"})
    if (!Assets::Has(file) && Assets::Has(path + other)) file = path + other;
  ClipPtr clip = DecodeSound(Assets::Read(file));
  clip->name = std::filesystem::path(path).filename().string();
  return clip;
});

}  // namespace engine
