// What translators write: all languages, once each, with the placeholders of the English text.
#include <algorithm>
#include <cctype>
#include <set>

#include "core/data/data_asset.h"
#include "core/data/data_check.h"
#include "core/data/near_text.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/game_config.h"
#include "core/values/languages.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/objects/json.h"
#include "engine/objects/json_place.h"
#include "engine/objects/log.h"
#include "engine/objects/near_word.h"

namespace quorvel {

// ---- tables ----

struct TextsOfFile : Record {
  TextTranslator::Texts texts;
  FIELDS(TextsOfFile, Record, texts)
};

static std::set<std::string> Placeholders(const std::string& text) {
  std::set<std::string> found;
  for (auto begin = text.find('{'); begin != text.npos; begin = text.find('{', begin + 1))
    found.insert(text.substr(begin, text.find('}', begin) + 1 - begin));
  return found;
}

static std::string FaultOf(const std::string& said, const std::string& english) {
  const auto wanted = Placeholders(english), written = Placeholders(said);
  for (auto& each : wanted)
    if (!written.contains(each)) return "it lacks " + each;
  for (auto& each : written)
    if (!wanted.contains(each)) return "nothing fills " + each;
  return "";
}

static void CheckText(
    const std::string& text, const std::map<std::string, std::string>& translations,
    const std::function<void(const std::string& language, const std::string& fault)>& tell) {
  const std::vector<std::string_view> known(GameConfig.LANGUAGES_CODE.begin(),
                                            GameConfig.LANGUAGES_CODE.end());
  const auto english = translations.find("en");
  for (auto& [language, said] : translations)
    if (std::ranges::find(known, language) == known.end())
      return tell(language, "nobody speaks " + language + DidYouMean(language, known));
    else if (const auto fault = FaultOf(said, english == translations.end() ? text : english->second);
             !fault.empty())
      tell(language, fault);
}

static const DataReader tables([] {
  for (auto& file : Assets::List("texts")) {
    if (!file.ends_with(".json")) continue;
    const std::string text = R"({"texts": )" + Assets::Read(file) + "}";
    const auto tell = [&](int line, const std::string& fault) {
      engine::LogError(file + ":" + std::to_string(line) + ": " + fault);
    };
    if (const auto at = engine::FindTwice(text); at != text.npos)
      tell(engine::LineAt(text, at), text.substr(at, text.find('"', at + 1) + 1 - at) + " is written twice");
    TextsOfFile read;
    engine::WrittenJson{.tell = [](int, const std::string&) {}}.Read(TextsOfFile::Class(), &read,
                                                                     text);  // told
    for (auto& [id, translations] : read.texts)
      CheckText(id, translations, [&](const std::string& language, const std::string& fault) {
        const engine::JsonStep way[] = {{"texts"}, {id}, {language}};
        tell(engine::LineOf(text, way), '"' + id + "\": " + language + ": " + fault);
      });
  }
});

static bool HasItsDigits(std::string number) {
  std::erase_if(number, [](char c) { return !std::isdigit(std::uint8_t(c)); });
  return number == "12345";
}

// A translation of what nobody says is one of a misspelt text; dialogues say more than the table has.
static const DataKind languages("languages/", &Language::Class);
static const DataRule<Language> guests([](const Language& language) -> std::string {
  std::vector<std::string_view> known;
  for (auto& [text, translations] : TextTranslator::Table())
    if (translations.contains("en")) known.push_back(text);
  const auto number = language.texts.find("1,234.5");
  if (number != language.texts.end() && !HasItsDigits(number->second))
    return "texts: 1,234.5 shows how numbers are written, and needs the same digits";
  for (auto& [text, translation] : language.texts) {
    if (const std::string fault = FaultOf(translation, text); !fault.empty())
      return "texts: " + text + ": " + fault;
    if (std::ranges::find(known, text) == known.end())
      if (const std::string near = DidYouMean(text, known); !near.empty())
        return "texts: the game does not say \"" + text + "\"" + near;
  }
  return "";
});

// ---- texts that others name ----

// At one place a letter or two are missing, too many or others; or only capitals differ.
static bool IsSlip(std::string_view text, std::string_view known) {
  constexpr std::size_t shortest = 7, slip = 2;  // shorter words are often alike
  if (text.size() < shortest || text.size() > known.size() + slip || known.size() > text.size() + slip)
    return false;
  if (TextUtils::ToLower(text) == TextUtils::ToLower(known)) return true;
  const std::size_t both = std::min(text.size(), known.size());
  const auto begin = std::size_t(std::ranges::mismatch(text, known).in1 - text.begin());
  std::size_t end = 0;
  while (end < both - begin && text[text.size() - 1 - end] == known[known.size() - 1 - end]) ++end;
  return begin + end + slip >= std::max(text.size(), known.size());
}

std::string NearText(const std::string& text) {
  if (TextTranslator::Table().contains(text)) return "";
  for (auto& [known, translations] : TextTranslator::Table())
    if (IsSlip(text, known)) return "; did you mean " + known + "?";
  return "";
}

static const TemplateRule labels([](const Object& prototype) -> std::string {
  for (auto& label : prototype.AllInChildren<engine::Label>(true))
    if (const std::string near = NearText(label->text); !near.empty())
      return label->Owner().Path() + ": there is no " + label->text + near;
  return "";
});

}  // namespace quorvel
