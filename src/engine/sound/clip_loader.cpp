// Sounds as assets: "@Audio/menuTheme" in a template, and Assets::Load<Clip>("Audio/menuTheme").
#include <filesystem>

#include "engine/assets/near_asset.h"
#include "engine/assets/prepare.h"
#include "engine/media/clip.h"

namespace engine {

static std::string FindSound(const std::string& path) {
  return Assets::WithEnding(path, {".ogg", ".mp3", ".wav", ".flac"});
}

static ClipPtr LoadClip(const std::string& path) {
  const std::string file = FindSound(path);
  if (file.empty()) throw std::runtime_error("there is no sound of that name" + NearAsset(path));
  const OpenFile opened = Assets::Open(file);
  ClipPtr clip = DecodeSound(opened, opened.keeper, Assets::RoomFor(file));
  clip->name = std::filesystem::path(path).filename().string();
  return clip;
}

static const HeavyAsset clips(typeid(Clip), LoadClip,
                              [](const std::string& name) { return FindSound(name).empty() ? "" : name; });

}  // namespace engine
