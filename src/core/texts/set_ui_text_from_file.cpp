/*
 * Reads a text file once, cuts it into entries and shows them in a routine that waits a number of
 * beats after each line. lineIndex lives outside the routine, so OnClick() can stop it and start
 * another at the next entry.
 */
#include "core/texts/set_ui_text_from_file.h"

#include "core/random_utils.h"
#include "core/texts/text_utils.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/objects/routine_runner.h"

namespace quorvel {

REGISTER(SetUITextFromFile, OnClick)

static std::vector<std::string> Split(std::string_view text, std::string_view mark) {
  // A text without the mark comes back as one part, and an empty text as one empty part.
  std::vector<std::string> parts;
  for (auto end = text.find(mark); end != text.npos; end = text.find(mark)) {
    parts.emplace_back(text.substr(0, end));
    text.remove_prefix(end + mark.size());
  }
  parts.emplace_back(text);
  return parts;
}

void SetUITextFromFile::Started() {
  std::string text = Assets::Read(textFile);
  text.erase(text.find_last_not_of('\n') + 1);  // editors end a file with a line break
  lines = Split(text, "\n--");
  showing = Run(Show());
}

void SetUITextFromFile::OnClick() {
  if (showing) showing->Stop();
  ++lineIndex;
  showing = Run(Show());
}

Routine SetUITextFromFile::Show() {
  std::size_t step = 0;
  for (; lineIndex < lines.size(); ++lineIndex) {
    uiText->SetText("");
    // Split() copies its parts, so the lines outlive the picked text while the routine waits
    // between them.
    for (auto& line : Split(RandomUtils::PickRandom(Split(lines[lineIndex], "++")), "--")) {
      uiText->text += "\n" + TextUtils::ToUpper(line);
      int beats = textDisplayBeat.empty() ? 1 : textDisplayBeat[step++ % textDisplayBeat.size()];
      // 3 beats at 103 beats per minute last about 1.75 seconds.
      co_await Seconds(float(beats) * 60 / bpm);
    }
  }
  Owner().Destroy();
}

}  // namespace quorvel
