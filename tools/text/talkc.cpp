// Writes a dialogue once for each language that it is written in, as the game's dialogue box reads it:
//   talkc DIALOGUE OUT      OUTDialogue.json in English, OUTDialogue-de.json and so on
// The source is a list of lines: {"portrait": "pip", "expression": "laugh", "text": {"en": "Sing with me!",
// …}}. Started in the folder assets/.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <set>

#include "core/values/languages.h"
#include "engine/objects/json.h"
#include "engine/objects/near_word.h"
#include "hud/dialogue_text.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

ENUM(Expression, talk, laugh, shout, sigh)
ENUM(BoxState, normal, loud)
using Texts = std::map<std::string, std::string>;  // by language

std::vector<std::string> NamesIn(const fs::path& folder) {
  std::vector<std::string> names;
  if (fs::is_directory(folder))
    for (auto& file : fs::directory_iterator(folder)) names.push_back(file.path().stem().string());
  return names;
}

// Those in which the first text of the game is written; none while that file is damaged.
const std::set<std::string>& Languages();

struct Line : Record {
  std::string portrait;
  Expression expression{};
  BoxState boxState{};
  Texts text;

  std::string Fault() const {
    const auto names = NamesIn("dialogue");
    const std::vector<std::string_view> known(names.begin(), names.end());
    if (!fs::exists("dialogue/" + portrait + ".json"))
      return "portrait: there is no dialogue/" + portrait + ".json" + DidYouMean(portrait, known);
    for (auto& [language, said] : text)
      if (!Languages().empty() && !Languages().contains(language))
        return "text: nobody speaks \"" + language + "\"";
    return text.empty() ? "it says nothing" : "";
  }
  const std::string& In(const std::string& language) const {
    for (auto& wanted : {language, std::string("en")})
      if (auto found = text.find(wanted); found != text.end()) return found->second;
    return text.begin()->second;
  }
  FIELDS(Line, Record, portrait, expression, boxState, text)
};
struct Talk : Record {
  std::vector<Line> lines;
  FIELDS(Talk, Record, lines)
};

struct Dialogue : Record {  // as the box reads it
  std::vector<quorvel::DialogueLine> dialogue;
  FIELDS(Dialogue, Record, dialogue)
};
struct Table : Record {
  std::map<std::string, Texts> texts;
  FIELDS(Table, Record, texts)
};

std::string ReadText(const fs::path& file) {
  std::ifstream in(file);
  if (!in) throw std::runtime_error(file.string() + ": cannot be read");
  return {std::istreambuf_iterator<char>(in), {}};
}

template <class T>
T Read(const fs::path& file, const std::string& text) {
  std::string faults;
  const WrittenJson written{.tell = [&](int line, const std::string& fault) {
    faults += (faults.empty() ? "" : "\n") + file.string() + ":" + std::to_string(line) + ": " + fault;
  }};
  T record;
  written.Read(T::Class(), &record, text);
  if (!faults.empty()) throw std::runtime_error(faults);
  return record;
}

// What is sound of a file that the game reads, too, and whose faults it tells: they cost no dialogue.
template <class T>
T ReadSound(const std::string& text) {
  T record;
  WrittenJson{.tell = [](int, const std::string&) {}}.Read(T::Class(), &record, text);
  return record;
}

// Languages that somebody has added bring what is said in their own files.
void AddLanguages(Talk& talk) {
  for (auto& code : NamesIn("languages")) {
    const auto language = ReadSound<quorvel::Language>(ReadText("languages/" + code + ".json"));
    for (auto& line : talk.lines)
      if (auto known = language.texts.find(line.In("en")); known != language.texts.end())
        line.text.emplace(code, known->second);
  }
}

std::set<std::string> FindLanguages() {
  const auto table = ReadSound<Table>("{\"texts\": " + ReadText("texts/menus.json") + "}");
  std::set<std::string> languages;
  if (table.texts.empty()) return languages;
  for (auto& [language, text] : table.texts.begin()->second) languages.insert(language);
  return languages;
}

const std::set<std::string>& Languages() {
  static const std::set<std::string> languages = FindLanguages();
  return languages;
}

void Write(const Talk& talk, const std::string& out, const std::string& language) {
  Dialogue said;
  for (auto& line : talk.lines) {
    quorvel::DialogueLine& one = said.dialogue.emplace_back();
    one.portrait = one.sound = line.portrait;
    one.expression = NameOf(line.expression);
    one.boxState = NameOf(line.boxState);
    one.text = line.In(language);
  }
  const std::string file = out + "Dialogue" + (language == "en" ? "" : "-" + language) + ".json";
  std::ofstream stream(file);
  stream << ToJson(said, Layout::indented) << "\n";
  stream.close();
  if (!stream) throw std::runtime_error("cannot write " + file);
}

void Tell(const std::string& source, const std::string& out) {
  Talk talk = Read<Talk>(source, "{\"lines\": " + ReadText(source) + "}");
  AddLanguages(talk);
  std::string missing;
  std::set<std::string> written = {"en"};
  for (auto& line : talk.lines)
    for (auto& [language, text] : line.text) written.insert(language);
  for (auto& language : written) Write(talk, out, language);
  for (auto& language : Languages()) {
    if (written.contains(language)) continue;
    missing += (missing.empty() ? "" : ", ") + language;
    fs::remove(out + "Dialogue-" + language + ".json");  // of an earlier build
  }
  if (!missing.empty())
    std::cerr << source << ": warning: English where the player speaks " << missing << "\n";
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 3) throw std::runtime_error("usage: talkc DIALOGUE OUT");
  Tell(arguments[1], arguments[2]);
} catch (const std::exception& error) {
  std::cerr << error.what() << "\n";
  return 1;
}
