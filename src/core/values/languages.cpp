/*
 * Reads each file listed under "languages" into a record keyed by the file's stem. Codes that are
 * new go to the end of two GameConfig lists, pushed together so that code and name stay in step.
 */
#include "core/values/languages.h"

#include <algorithm>

#include "core/values/game_config.h"
#include "engine/assets/assets.h"
#include "engine/objects/json.h"
#include "engine/objects/log.h"

namespace quorvel {

static Language Read(const std::string& file) {
  Language language;
  const WrittenJson written{.tell = [&](int line, const std::string& fault) {
    LogError(file + ":" + std::to_string(line) + ": " + fault);
  }};
  written.Read(Language::Class(), &language, Assets::Read(file));
  return language;
}

Languages AddLanguages() {
  Languages added;
  for (auto& file : Assets::List("languages")) {
    const std::string code = std::filesystem::path(file).stem().string();
    const Language& language = added[code] = Read(file);
    auto& codes = GameConfig.LANGUAGES_CODE;
    // A code that is already listed keeps its place and name there, yet its texts are still
    // returned.
    if (std::ranges::find(codes, code) != codes.end()) continue;
    codes.push_back(code);
    GameConfig.LANGUAGES_NAME.push_back(language.name.empty() ? code : language.name);
  }
  return added;
}

}  // namespace quorvel
