// What only the game knows of scores: whether its stages can do all of that, and which mods there are.
#include <sstream>

#include "content/bundle_limits.h"
#include "core/data/data_check.h"
#include "core/texts/text_translator.h"
#include "engine/assets/asset_bundle.h"
#include "engine/assets/assets.h"
#include "engine/objects/log.h"
#include "engine/objects/near_word.h"

namespace quorvel {

static void CheckStage(const std::filesystem::path& path) try {
  engine::AssetBundle& song = engine::AssetBundle::Use(engine::BundleFile::Open(path), path, BundleLimits());
  CheckTemplate(song.PathOf("maps/" + song.Name()));
  song.Unload(true);
} catch (const std::exception& error) {
  engine::LogError("maps/" + path.filename().string() + ": " + error.what());
}

static const DataReader stages([] {
  for (auto& file : Assets::List("maps"))
    if (file.find('.') == file.npos) CheckStage(Assets::Find(file));
});

// "mod Salt Wind", by the place where it stands.
static std::map<std::string, std::string> ModsInScores() {
  std::map<std::string, std::string> mods;
  for (auto& file : Assets::List("songs")) {
    if (!file.ends_with(".song")) continue;
    std::istringstream score(Assets::Read(file));
    std::string text, word;
    for (int line = 1; std::getline(score, text); ++line) {
      std::istringstream words(text);
      if (!(words >> word) || word != "mod") continue;
      std::string& name = mods[file + ":" + std::to_string(line)];
      while (words >> word && !word.starts_with("//")) name += (name.empty() ? "" : " ") + word;
    }
  }
  return mods;
}

// A misspelt one would be a mod of its own. New ones are no fault, so only those count that nearly are
// another.
static const DataReader mods([] {
  const auto written = ModsInScores();
  const auto isKnown = [](const std::string& mod) { return TextTranslator::Table().contains(mod); };
  std::vector<std::string_view> known;
  for (auto& [place, mod] : written)
    if (isKnown(mod)) known.push_back(mod);
  for (auto& [place, mod] : written)
    if (const std::string near = DidYouMean(mod, known); !isKnown(mod) && !near.empty())
      engine::LogError(place + ": no text names the mod " + mod + near);
});

}  // namespace quorvel
