/*
 * Looks up the player's language in one table that is filled on first use and shared by all
 * lookups. The JSON files below "texts" are merged into it, then Use() adds the languages from
 * AddLanguages(). Most lookups take the text itself as the key and fall back to it when a
 * translation is lacking, with an error in the log.
 */
#include "core/texts/text_translator.h"

#include "core/common_utils.h"
#include "core/debug_log.h"
#include "core/values/languages.h"
#include "core/values/setting_controller.h"
#include "engine/assets/prepare.h"
#include "engine/draw/font.h"
#include "engine/objects/json.h"

namespace quorvel {
namespace {

struct TextFile : Record {
  TextTranslator::Texts texts;

  FIELDS(TextFile, Record, texts)
};

struct TextTable : Asset {
  TextTranslator::Texts texts;
};
// Null until the first Table() or LoadTable(), so code here goes through Table() rather than
// reading it directly.
std::shared_ptr<TextTable> table;

// A text that holds a fault stays English, or all of a damaged file; the others are there.
void Add(const std::string& file, TextTranslator::Texts& texts) try {
  TextFile read;
  const WrittenJson written{.tell = [&](int line, const std::string& fault) {
    LogError(file + ":" + std::to_string(line) + ": " + fault);
  }};
  // The wrapping makes the file the one field of a TextFile. It adds no line break, so reported
  // line numbers are those of the file itself.
  written.Read(TextFile::Class(), &read, R"({"texts": )" + Assets::Read(file) + "}");
  auto& more = read.texts;
  // merge() moves only texts that are new. Those left in more are known already: the earlier file
  // wins, and the loop below reports them.
  texts.merge(more);
  for (auto& [text, translations] : more) LogWarning(file + " translates once more: " + text);
} catch (const std::exception& error) {
  LogError(file + ": " + error.what());
}

std::shared_ptr<TextTable> ReadTable() {
  auto read = std::make_shared<TextTable>();
  for (auto& file : Assets::List("texts"))
    if (file.ends_with(".json")) Add(file, read->texts);
  return read;
}

// The title expects it, so that the first text does not have to wait.
const HeavyAsset tables(
    typeid(TextTable), [](const std::string&) { return ReadTable(); },
    [](const std::string& name) { return name == TextTranslator::path ? name : ""; });

void Use(std::shared_ptr<TextTable> read) {
  table = std::move(read);
  for (auto& [code, language] : AddLanguages()) {
    // emplace() never replaces, so a translation from the files outranks the added one. For the
    // same reason the English fallback has to come second, or it would take the place of the
    // language's own words.
    for (auto& [text, translation] : language.texts) table->texts[text].emplace(code, translation);
    for (auto& [text, translations] : table->texts)  // the game's own words are not always its English ones
      if (translations.contains("en")) translations.emplace(code, translations["en"]);
  }
}

// Each language writes some signs its own way, so the letters on the screen follow the player's choice.
std::string PlayersLanguage() {
  std::string language = SettingController::CurrentLanguageCode();
  Font::SetLanguage(language);
  return language;
}

const auto translating = CommonUtils::Translate.Answer([](auto& text) { return Translated(text); });

}  // namespace

// Reads the files anew and puts the result in place of the present table, so a reference got from
// Table() should not be kept across this call.
void TextTranslator::LoadTable() { Use(ReadTable()); }

const TextTranslator::Texts& TextTranslator::Table() {
  if (!table) Use(Assets::Load<TextTable>(path));
  return table->texts;
}

std::string TextTranslator::GetCurrentLanguageTextByContentDefault(const std::string& text) {
  if (text.empty() || GameConfig.SETTING_LANGUAGE_ENABLE == 0) return text;
  // This also sets the language of the font, so it comes before the lookup: a text that stays
  // untranslated is drawn for that language too.
  std::string language = PlayersLanguage();
  if (!Table().contains(text)) {
    DebugLog::LogError("There are no translations of the text ", text);
    return text;
  }
  std::string translated = GetText(text, language);
  if (!translated.empty()) return translated;
  DebugLog::LogError("Language ", language, " lacks the text ", text);
  return text;
}

// Learns the signs from a translated sample: "1.234,5" gives "." between 1 and 2 and "," between 4
// and 5. They are strings, so a sign may take several bytes or be absent.
NumberSigns TextTranslator::CurrentNumberSigns() {
  const std::string example = Translated("1,234.5");
  auto between = [&](char before, char after) {
    // If the digit is missing, find() gives npos; the limit then puts begin at the end of the
    // text, where substr() yields an empty string instead of throwing.
    const auto begin = std::min(example.find(before), example.size() - 1) + 1;
    return example.substr(begin, example.find(after, begin) - begin);
  };
  return {.thousands = between('1', '2'), .point = between('4', '5')};
}

// An unknown text, a lacking language and an empty translation all give "", which the callers
// treat as missing.
std::string TextTranslator::GetText(const std::string& textId, const std::string& language) {
  auto entry = Table().find(textId);
  if (entry == Table().end()) return "";
  auto translation = entry->second.find(language);
  return translation == entry->second.end() ? "" : translation->second;
}

std::string TextTranslator::GetText(const std::string& textId, const std::string& text,
                                    const std::string& language) {
  if (GameConfig.SETTING_LANGUAGE_ENABLE <= 0) return text;
  if (!Table().contains(textId)) {
    DebugLog::LogError("There are no translations for text_id = ", textId);
    return "";
  }
  // A translation counts only while the table's English equals the text in the game; if the two
  // differ, the game's text is shown, not a translation of other words.
  if (std::string known = GetText(textId, "en"); known != text) {
    DebugLog::LogError("The game and the table differ: text_id = ", textId, ", in the game ", text,
                       ", in the table ", known);
    return text;
  }
  std::string translated = GetText(textId, language);
  if (!translated.empty()) return translated;
  DebugLog::LogError("Language ", language, " lacks text_id = ", textId);
  return text;
}

}  // namespace quorvel
