// A text of a screen that shows itself in the player's language. It stands beside the Label:
//
//   {"type": "Label", "text": "Contact Us"}, {"type": "TextTranslatorUI"}
#pragma once
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace engine {
class Label;
}

namespace quorvel {

class TextTranslatorUI : public Component {
 public:
  virtual void OnUpdateTextLandguage();  // after the player has chosen another language

 protected:
  void Created() override;
  void Started() override { OnUpdateTextLandguage(); }

  Ref<Label> textUI;       // none: the one of its object
  std::string originText;  // in English; empty: what the label says at first

  FIELDS(TextTranslatorUI, Component, textUI, originText)
};

// For texts that code chooses: it sets them and asks for the translation.
class InScriptTextTranslatorUI : public TextTranslatorUI {
 public:
  void SetOriginText(const std::string& text) { originText = text; }

 protected:
  void Started() override {}

  FIELDS(InScriptTextTranslatorUI, TextTranslatorUI)
};

}  // namespace quorvel
