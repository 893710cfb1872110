// What only the game knows of scores: whether its stages can do all of that, and which mods there are.
#include <functional>
#include <map>
#include <sstream>

#include "content/bundle_limits.h"
#include "core/data/data_check.h"
#include "core/data/near_text.h"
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

// What players read of the scores, "Salt Wind" of "mod Salt Wind", by the place where it stands.
static std::map<std::string, std::string> TextsInScores(
    const std::function<bool(std::istream& words)>& leadsToText) {
  std::map<std::string, std::string> texts;
  for (auto& file : Assets::List("songs")) {
    if (!file.ends_with(".song")) continue;
    std::istringstream score(Assets::Read(file));
    std::string text, word;
    for (int line = 1; std::getline(score, text); ++line) {
      std::istringstream words(text);
      if (!leadsToText(words)) continue;
      std::string& written = texts[file + ":" + std::to_string(line)];
      while (words >> word && !word.starts_with("//")) written += (written.empty() ? "" : " ") + word;
    }
  }
  return texts;
}

// A misspelt one would be a mod of its own. New ones are no fault, so only those count that nearly are
// another.
static const DataReader mods([] {
  const auto written = TextsInScores([](std::istream& words) {
    std::string line;
    return words >> line && line == "mod";
  });
  const auto isKnown = [](const std::string& mod) { return TextTranslator::Table().contains(mod); };
  std::vector<std::string_view> known;
  for (auto& [place, mod] : written)
    if (isKnown(mod)) known.push_back(mod);
  for (auto& [place, mod] : written)
    if (const std::string near = DidYouMean(mod, known); !isKnown(mod) && !near.empty())
      engine::LogError(place + ": no text names the mod " + mod + near);
});

// Words on the stage that differ from their table by a letter would lose all translations.
static const DataReader words([] {
  const auto written = TextsInScores([](std::istream& words) {
    std::string at, place, event, singer;
    return words >> at >> place >> event && at == "at" &&
           (event == "lyric" || (event == "chat" && words >> singer));
  });
  for (auto& [place, text] : written)
    if (const std::string near = NearText(text); !near.empty())
      engine::LogError(place + ": there is no text " + text + near);
});

}  // namespace quorvel
