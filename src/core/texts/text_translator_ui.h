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

  // By which a screen finds one of its texts. The translation goes by the text itself.
  void SetId(const std::string& to) { id = to; }
  const std::string& GetId() const { return id; }

 protected:
  void Created() override;  // translated by then: a panel may open in the middle of a frame
  void TakeOrigin();

  Ref<Label> textUI;       // none: the one of its object
  std::string originText;  // in English; empty: what the label says at first
  std::string id;

  FIELDS(TextTranslatorUI, Component, textUI, originText, id)
};

// For texts that code chooses: it sets them and asks for the translation.
class InScriptTextTranslatorUI : public TextTranslatorUI {
 public:
  void SetOriginText(const std::string& text) { originText = text; }

 protected:
  void Created() override { TakeOrigin(); }

  FIELDS(InScriptTextTranslatorUI, TextTranslatorUI)
};

}  // namespace quorvel
