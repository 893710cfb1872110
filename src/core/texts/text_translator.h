// Gives the game's texts in the player's language. The game is written in English; assets/texts says the same
// in all the others.
#pragma once
#include <map>
#include <string>

#include "core/format.h"
#include "core/quorvel.h"
#include "engine/objects/event.h"

namespace quorvel {

class TextTranslator {
 public:
  using Texts = std::map<std::string, std::map<std::string, std::string>>;  // English text, language, text

  // The English text itself while nobody has translated it.
  static std::string GetCurrentLanguageTextByContentDefault(const std::string& text);
  static std::string GetCurrentLanguageText(const std::string& /*textId*/, const std::string& text) {
    return GetCurrentLanguageTextByContentDefault(text);  // translators know it by its words
  }

  // In a certain language, whatever the player has chosen; empty when it is missing.
  static std::string GetText(const std::string& textId, const std::string& language);
  // The English text unless the table has the same one under this id.
  static std::string GetText(const std::string& textId, const std::string& text, const std::string& language);

  // As the player's language writes them: its translation of "1,234.5" shows it.
  static NumberSigns CurrentNumberSigns();

  static inline Event<> languageChanged;  // for all that has written a text by itself

  static constexpr const char* path = "texts";  // of the table, for Expect
  static const Texts& Table();
  static void LoadTable();  // again: otherwise it is read when the first text is needed
};

// In the player's language: what nearly everybody needs.
//
//   Translated("{0}%", 99.5)      "99,5 %"
inline std::string Translated(const std::string& text) {
  return TextTranslator::GetCurrentLanguageTextByContentDefault(text);
}
std::string Translated(const std::string& text, const auto&... fillings) {
  return FormatWith(Translated(text), {fillings...}, TextTranslator::CurrentNumberSigns());
}

}  // namespace quorvel
