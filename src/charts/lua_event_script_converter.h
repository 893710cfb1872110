// Some songs come with a stage script that was written for other engines. It is never run: this reads it as
// text, finds the blocks "if curBeat == 64 then ... end", and makes planned events of the calls in them.
#pragma once
#include <string_view>

#include "charts/note_event_data.h"

namespace quorvel {

// What cannot be understood throws one line that says so; the events of that pass are then lost.
class LuaEventScriptConverter {
 public:
  // Steps are a quarter of a beat: "curStep == 18" becomes "curBeat == 4", "curStep % 16" "curBeat % 4".
  static std::string RewriteStepConditions(const std::string& text);

  // One pass over the script: the blocks for beats, or those for steps; and what happens at the song's start.
  static std::vector<NoteEventData> ConvertCurBeatToDataEvent(const std::string& text, bool beatPass);
  static std::vector<NoteEventData> ConvertCurStepToDataEvent(const std::string& text) {
    return ConvertCurBeatToDataEvent(text, false);
  }

  // The call in one line, once for each step and each beat.
  static std::vector<NoteEventData> ConvertScriptLine(const std::string& line, const std::vector<int>& steps,
                                                      const std::vector<int>& beats);
  // "shake('camGame', 0.2)": camGame and " 0.2". Without brackets there are none.
  static std::vector<std::string> GetCallArguments(const std::string& line);
  static std::string CollapseBlanks(std::string_view text);
};

}  // namespace quorvel
