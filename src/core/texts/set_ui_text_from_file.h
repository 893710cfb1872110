// Words that appear line by line in time with the music. In the text file "--" begins a line, and at the
// beginning of a row also the next entry; of parts with "++" between them one is shown, by chance.
#pragma once
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace engine {
class Label;
}

namespace quorvel {

class SetUITextFromFile : public Component {
 public:
  void OnClick();  // on to the next entry; its object goes after the last one

 private:
  void Started() override;
  Routine Show();

  Ref<Label> uiText;
  std::string textFile;                                                  // "texts/title.txt"
  std::vector<int> textDisplayBeat{3, 1, 2, 1, 1, 2, 1, 1, 1, 1, 1, 1};  // how long each line stands alone
  float bpm = 103;
  std::vector<std::string> lines;  // the entries
  std::size_t lineIndex = 0;
  RoutineHandle showing;

  FIELDS(SetUITextFromFile, Component, uiText, textFile, textDisplayBeat, bpm)
};

}  // namespace quorvel
