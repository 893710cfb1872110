/*
 * Makes one tab for each language of GameConfig and marks the chosen one. A tap goes through
 * OnSelectLanguage, which stores the choice and refreshes the texts, and then moves the mark.
 */
#include "ui/popups/language_setting_popup.h"

#include "core/texts/text_translator.h"
#include "core/texts/text_translator_ui.h"
#include "core/values/setting_controller.h"
#include "engine/draw/label.h"
#include "engine/objects/world.h"
#include "engine/widgets/button.h"

namespace quorvel {

REGISTER(LanguageSettingPopup, OnSelectLanguage)

void LanguageSettingPopup::Started() {
  for (std::size_t i = 0; i < GameConfig.LANGUAGES_NAME.size(); ++i) AddTab(i);
  tabController->Init();
  ShowCurrent();
}

void LanguageSettingPopup::AddTab(std::size_t language) {
  Object& made = Object::Copy(*tabTemplate, container.Get());
  made.name = GameConfig.LANGUAGES_CODE[language];
  made.SetActive(true);
  made.InChildren<Label>(true)->SetText(GameConfig.LANGUAGES_NAME[language]);
  // Pushed in the order of the languages, so the index of a header is that of its language: with
  // CurrentLanguage 2, ShowCurrent lights the third tab only.
  tabHeaders.push_back(made.Get<TabHeader>());
  made.Get<Button>()->onTap.Add(*this, [this, language] {
    OnSelectLanguage(GameConfig.LANGUAGES_CODE[language]);
    ShowCurrent();
  });
}

void LanguageSettingPopup::ShowCurrent() {
  const int current = SettingController::CurrentLanguage;
  for (int i = 0; i < int(tabHeaders.size()); ++i) tabHeaders[i]->SetActive(i == current);
}

void LanguageSettingPopup::OnSelectLanguage(const std::string& code) {
  // The texts are only gone through when ChooseLanguage returns true.
  if (SettingController::ChooseLanguage(code)) UpdateAllTexts();
}

void UpdateAllTexts() {
  for (Object* place : {&World::The().ActiveScene(), &World::The().Kept()})
    for (auto& text : place->AllInChildren<TextTranslatorUI>(true)) text->OnUpdateTextLandguage();
  // Listeners come last, when the texts in both places have been updated.
  TextTranslator::languageChanged();
}

}  // namespace quorvel
