// A label that shows a whole file: {"type": "TextFile", "file": "@credits"}
#include "core/quorvel.h"
#include "engine/assets/text_asset.h"
#include "engine/draw/label.h"

namespace quorvel {

class TextFile : public Component {
  void Created() override;

  TextPtr file;  // its lines flow on; empty ones stand between paragraphs

  FIELDS(TextFile, Component, file)
};
REGISTER(TextFile)

void TextFile::Created() {
  std::string text = file ? file->text : "";
  for (std::size_t i = 1; i + 1 < text.size(); ++i)
    if (text[i] == '\n' && text[i - 1] != '\n' && text[i + 1] != '\n') text[i] = ' ';
  Owner().Get<Label>()->SetText(text);
}

}  // namespace quorvel
