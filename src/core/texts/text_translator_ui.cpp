/*
 * Translates from the English text kept at the start, not from what the label shows, so a second
 * change of language still finds its words.
 */
#include "core/texts/text_translator_ui.h"

#include "core/texts/text_translator.h"
#include "core/values/game_config.h"
#include "engine/draw/label.h"

namespace quorvel {

REGISTER(TextTranslatorUI, OnUpdateTextLandguage)
REGISTER(InScriptTextTranslatorUI)

void TextTranslatorUI::Created() {
  // First, because the update does nothing without a label and its text.
  TakeOrigin();
  OnUpdateTextLandguage();
}

void TextTranslatorUI::TakeOrigin() {
  if (!textUI) textUI = Owner().Get<Label>();
  if (textUI && originText.empty()) originText = textUI->text;
}

void TextTranslatorUI::OnUpdateTextLandguage() {
  if (!IsOn() || GameConfig.SETTING_LANGUAGE_ENABLE <= 0 || !textUI || originText.empty()) return;
  textUI->SetText(Translated(originText));
}

}  // namespace quorvel
