#include "core/data/data_check.h"

#include <algorithm>

#include "core/data/data_asset.h"
#include "core/texts/text_translator.h"
#include "core/values/languages.h"
#include "engine/draw/font.h"
#include "engine/motion/state_machine.h"
#include "engine/objects/json_place.h"
#include "engine/objects/log.h"
#include "engine/objects/near_word.h"
#include "engine/objects/template.h"

namespace quorvel {

// ---- rules ----

static auto& Rules() {
  static std::vector<std::pair<ClassInfo& (*)(), DataRules::Rule>> rules;
  return rules;
}

void DataRules::Add(ClassInfo& (*info)(), Rule rule) { Rules().emplace_back(info, std::move(rule)); }

std::string DataRules::Fault(const ClassInfo& info, const void* record) {
  for (auto& [of, rule] : Rules())
    if (info.Is(of()))
      if (std::string fault = rule(info.Cast(const_cast<void*>(record), of())); !fault.empty()) return fault;
  return "";
}

std::string DataRules::NoSuch(const std::string& name, const std::vector<std::string>& known) {
  const std::vector<std::string_view> words(known.begin(), known.end());
  return "there is no " + name + DidYouMean(name, words);
}

static auto& RulesOfTemplates() {
  static std::vector<std::string (*)(const Object&)> rules;
  return rules;
}

TemplateRule::TemplateRule(std::string (*fault)(const Object&)) { RulesOfTemplates().push_back(fault); }

static auto& Readers() {
  static std::vector<void (*)()> readers;
  return readers;
}

DataReader::DataReader(void (*read)()) { Readers().push_back(read); }

// "characters/pip.json:7: ", where the file has this name in quotes.
static std::string PlaceIn(const std::string& path, const std::string& name) {
  const std::string text = Assets::Read(path + ".json");
  const auto at = text.find('"' + name + '"');
  return at == text.npos ? "" : path + ".json:" + std::to_string(LineAt(text, at)) + ": ";
}

void CheckTemplate(const std::string& path) {
  const Object& prototype = Templates::Load(path);
  for (auto* rule : RulesOfTemplates())
    if (const std::string fault = rule(prototype); !fault.empty()) {
      const std::string place = PlaceIn(path, fault.substr(fault.rfind(' ') + 1));  // of what is not there
      LogError((place.empty() ? path + ".json: " : place) + fault);
    }
}

// A translation of what nobody says is one of a misspelt text; dialogues say more than the table has.
static const DataKind languages("languages/", &Language::Class);
static const DataRule<Language> texts([](const Language& language) -> std::string {
  std::vector<std::string_view> known;
  for (auto& [text, translations] : TextTranslator::Table())
    if (translations.contains("en")) known.push_back(text);
  for (auto& [text, translation] : language.texts)
    if (std::ranges::find(known, text) == known.end())
      if (const std::string near = DidYouMean(text, known); !near.empty())
        return "texts: the game does not say \"" + text + "\"" + near;
  return "";
});

// ---- files ----

// What only the content build reads.
static bool IsSource(const std::string& file) {
  const auto isIn = [&](const char* folder) { return file.starts_with(folder); };
  // The last one belongs to a program of its own (examples/dance.cpp).
  constexpr std::array folders{"dialogue-texts/", "gallery/", "server/",
                               "shared/",         "texts/",   "scenes/examples/dance"};
  return std::ranges::any_of(folders, isIn) || file.ends_with(".rig.json") || file.ends_with(".plan.json");
}

static void Check(const std::string& path, const DataKind& kind, std::vector<std::string>& faults) {
  const WrittenJson written{.tell =
                                [&](int line, const std::string& fault) {
                                  faults.push_back(path + ".json:" + std::to_string(line) + ": " + fault);
                                },
                            .doubt = DataRules::Fault};
  std::unique_ptr<void, void (*)(void*)> record(kind.info().create(), kind.info().destroy);
  written.Read(kind.info(), record.get(), Assets::Read(path + ".json"));
}

static void Load(const std::string& path) try {
  if (path.ends_with(".animator"))
    Assets::Load<StateMachine>(path.substr(0, path.rfind('.')));
  else if (path.starts_with("fonts/"))
    Assets::Load<Font>(path);
  else
    CheckTemplate(path);
} catch (const std::exception& error) {
  LogError(error.what());
}

// What cannot be loaded tells its own name: "@ui/kit/buton: there is no such picture", or "a extends b: …".
// One of the files says it.
static std::string WithPlace(const std::string& fault, const std::vector<std::string>& paths) {
  const std::string extends = " extends ", first = fault.substr(0, fault.find(extends));
  const std::string name = first == fault ? fault : fault.substr(first.size() + extends.size());
  if (first == fault && !fault.starts_with('@')) return fault;
  for (auto& path : paths)
    if (first == fault || first == path)
      if (const std::string place = PlaceIn(path, name.substr(0, name.find(':'))); !place.empty())
        return place + fault;
  return fault;
}

std::vector<std::string> CheckData(const std::filesystem::path& folder) {
  std::vector<std::string> paths, faults;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    const std::string file = entry.path().lexically_relative(folder).generic_string();
    if (file.ends_with(".json") && !IsSource(file)) paths.push_back(file.substr(0, file.rfind('.')));
  }
  std::ranges::sort(paths);
  for (auto& path : paths) {
    const std::string text = Assets::Read(path + ".json");
    if (const auto at = FindTwice(text); at != text.npos)
      faults.push_back(path + ".json:" + std::to_string(LineAt(text, at)) + ": " +
                       text.substr(at, text.find('"', at + 1) + 1 - at) + " is written twice");
  }
  LogCapture log;  // templates and tables tell their faults there
  TextTranslator::LoadTable();
  for (auto& path : paths)
    if (const DataKind* kind = DataKind::Of(path))
      Check(path, *kind, faults);
    else
      Load(path);
  for (auto* read : Readers()) read();
  // What another file names was read before, and then told there, too.
  for (auto& line : log.lines)
    if (std::ranges::find(faults, line) == faults.end()) faults.push_back(WithPlace(line, paths));
  return faults;
}

}  // namespace quorvel
