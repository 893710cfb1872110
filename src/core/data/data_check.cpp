#include "core/data/data_check.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>

#include "core/data/data_asset.h"
#include "core/data/near_text.h"
#include "core/texts/text_translator.h"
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

static std::string WithoutHint(const std::string& fault) {
  return fault.substr(0, fault.find("; did you mean"));
}

// Where what is not there stands: "songIds: there is no old tilt"
static std::string PlaceOf(const std::string& path, const std::string& fault) {
  const std::string said = WithoutHint(fault), none = "there is no ";
  const auto at = said.find(none);
  const std::string place = at == said.npos ? "" : PlaceIn(path, said.substr(at + none.size()));
  return place.empty() ? PlaceIn(path, said.substr(said.rfind(' ') + 1)) : place;
}

void CheckTemplate(const std::string& path) {
  const Object& prototype = Templates::Load(path);
  for (auto* rule : RulesOfTemplates())
    if (const std::string fault = rule(prototype); !fault.empty()) {
      const std::string place = PlaceOf(path, fault);
      LogError((place.empty() ? path + ".json: " : place) + fault);
    }
}

// ---- what follows from other faults ----

// "items/oil" of "items/oil.json:1: maxnum: …"
static std::string FileOf(const std::string& fault) {
  const auto end = fault.find(".json:");
  return end < fault.find(' ') ? fault.substr(0, end) : "";
}

static bool Names(const std::string& fault, const std::string& file) {
  const auto at = fault.find(file, fault.find(": "));
  const auto end = at + file.size();
  return at != fault.npos &&
         (end == fault.size() || !(std::isalnum(std::uint8_t(fault[end])) || fault[end] == '/'));
}

// "there is no volta", where the entry of that name holds the cause.
static bool LacksEntry(const std::string& fault, const std::string& cause) {
  const std::string none = "there is no ";
  const auto at = fault.find(none);
  if (at == fault.npos || !Assets::Has(FileOf(cause) + ".json")) return false;
  const std::string name = '"' + fault.substr(at + none.size()) + '"',
                    text = Assets::Read(FileOf(cause) + ".json");
  const int line = std::atoi(cause.c_str() + FileOf(cause).size() + std::string_view(".json:").size());
  for (auto found = text.find(name); found != text.npos; found = text.find(name, found + 1))
    if (LineAt(text, found) == line) return true;
  return false;
}

// It names a file that is faulty itself, or what is left out there.
static bool Follows(const std::string& fault, const std::string& cause) {
  const std::string file = FileOf(cause), said = WithoutHint(fault), without = " goes without ";
  if (cause.find(without) != cause.npos) return false;
  if (const auto at = fault.find(without); at != fault.npos)
    if (cause.find(" " + fault.substr(at + without.size()) + ": ") != cause.npos) return true;
  if (file.empty() || file == FileOf(fault)) return false;
  if (fault.find(" extends " + file + ".json:") != fault.npos) return true;
  return Names(said, file) || LacksEntry(said, cause);
}

static void DropWhatFollows(std::vector<std::string>& faults) {
  for (std::size_t i = 0; i < faults.size();) {
    const auto isCause = [&](auto& other) { return Follows(faults[i], other); };
    if (std::ranges::any_of(faults, isCause))
      faults.erase(faults.begin() + std::ptrdiff_t(i));
    else
      ++i;
  }
}

// ---- files ----

// What only the content build reads.
static bool IsSource(const std::string& file) {
  const auto isIn = [&](const char* folder) { return file.starts_with(folder); };
  // The last one belongs to a program of its own (examples/dance.cpp).
  constexpr std::array folders{"dialogue-texts/", "gallery/", "server/",
                               "shared/",         "texts/",   "scenes/examples/dance"};
  return std::ranges::any_of(folders, isIn) || file.ends_with(".rig.json") || file.ends_with(".plan.json");
}

// Of what players read, the tables have the translations.
static std::string FaultOfTexts(const ClassInfo& info, const void* record) {
  constexpr std::array read{
      "title",    "caption",   "content",          "description", "characterName", "characterDescription",
      "itemName", "eventName", "eventDescription", "text"};
  for (const char* name : read) {
    const auto* field = info.FindField(name);
    if (!field || field->type->kind != engine::Kind::Text) continue;
    const auto& text = *static_cast<const std::string*>(field->In(record));
    if (const std::string near = NearText(text); !near.empty())
      return std::string(name) + ": there is no text " + text + near;
  }
  return "";
}

static std::string Doubt(const ClassInfo& info, const void* record) {
  const std::string fault = DataRules::Fault(info, record);
  return fault.empty() ? FaultOfTexts(info, record) : fault;
}

static void Check(const std::string& path, const DataKind& kind, std::vector<std::string>& faults) {
  const WrittenJson written{.tell =
                                [&](int line, const std::string& fault) {
                                  faults.push_back(path + ".json:" + std::to_string(line) + ": " + fault);
                                },
                            .doubt = Doubt};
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

// "fonts/body.json:2: damaged JSON: …" of "@fonts/body: damaged JSON: … line 2 …"
static std::string DamageWithPlace(const std::string& fault) {
  const std::string lineSign = " line ";
  const auto name = fault.find(": damaged JSON: "), line = fault.find(lineSign);
  if (!fault.starts_with('@') || name == fault.npos || line == fault.npos) return "";
  for (const char* kind : {".animator.json", ".json"})
    if (const std::string file = fault.substr(1, name - 1) + kind; Assets::Has(file))
      return file + ":" + std::to_string(std::atoi(fault.c_str() + line + lineSign.size())) +
             fault.substr(name);
  return "";
}

// What cannot be loaded tells its own name: "@ui/kit/buton: there is no such picture", or "a extends b: …".
// One of the files says it.
static std::string WithPlace(const std::string& fault, const std::vector<std::string>& paths) {
  const std::string without = " goes without ";  // "guns/gun-2: / goes without @Audio/dart"
  if (const auto at = fault.find(without); at != fault.npos)
    return PlaceIn(fault.substr(0, fault.find(": ")), fault.substr(at + without.size())) + fault;
  if (const std::string damage = DamageWithPlace(fault); !damage.empty()) return damage;
  const std::string extends = " extends ", first = fault.substr(0, fault.find(extends));
  const std::string name = first == fault ? fault : fault.substr(first.size() + extends.size());
  if (first == fault && !fault.starts_with('@')) return fault;
  const std::string animator = fault.substr(1, fault.find(':') - 1) + ".animator";  // its own file says it
  if (first == fault && Assets::Has(animator + ".json"))
    if (const std::string place = PlaceOf(animator, fault); !place.empty()) return place + fault;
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
  DropWhatFollows(faults);
  return faults;
}

}  // namespace quorvel
