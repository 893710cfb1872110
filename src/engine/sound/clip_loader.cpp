#include "engine/sound/clip_loader.h"

#include <filesystem>
#include <map>

#include "engine/assets/assets.h"
#include "engine/media/clip.h"
#include "engine/objects/background.h"

namespace engine {

static std::string FindSound(const std::string& path) {
  for (const char* kind : {".ogg", ".mp3", ".wav", ".flac"})
    if (Assets::Has(path + kind)) return path + kind;
  return "";
}

static ClipPtr LoadClip(const std::string& path) {
  const std::string file = FindSound(path);
  if (file.empty()) throw std::runtime_error("there is no sound of that name");
  ClipPtr clip = DecodeSound(Assets::Read(file));
  clip->name = std::filesystem::path(path).filename().string();
  return clip;
}

static const Assets::Loader clipLoader(typeid(Clip), LoadClip);

Routine DecodeSoundsOf(std::string templatePath) {
  if (!Assets::Has(templatePath + ".json")) co_return;
  const std::string text = Assets::Read(templatePath + ".json");
  std::map<std::string, Background<ClipPtr>> sounds;
  for (std::size_t at = text.find("\"@"); at != text.npos; at = text.find("\"@", at + 1)) {
    const std::string path = text.substr(at + 2, text.find('"', at + 2) - at - 2);
    if (!FindSound(path).empty() && !Assets::IsLoaded(path, typeid(Clip)))
      sounds.emplace(path, InBackground([path] { return LoadClip(path); }));
  }
  for (auto& [path, sound] : sounds) {
    co_await Done(sound);
    try {
      Assets::Keep(path, sound.Result());
    } catch (const std::exception&) {  // the template will say what is wrong with it
    }
  }
}

}  // namespace engine
