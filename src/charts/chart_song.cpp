#include "charts/chart_song.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "engine/objects/json.h"
#include "engine/objects/json_tree.h"
#include "engine/store/files.h"

namespace quorvel {

// ---- writing ----

namespace {

// The file, key by key.
struct WrittenSection : Record {
  int lengthInSteps = 16, bpm = 0;
  bool changeBPM = false, mustHitSection = false;
  int typeOfSection = 0;
  std::vector<std::vector<int>> sectionNotes;  // time, lane and length of each

  FIELDS(WrittenSection, Record, lengthInSteps, bpm, changeBPM, mustHitSection, typeOfSection, sectionNotes)
};
struct WrittenSong : Record {
  std::string song, player1, player2;
  bool needsVoices = false;
  std::vector<int> sectionLengths;
  int sections = 0;
  std::vector<WrittenSection> notes;
  int bpm = 0;
  float speed = 1;

  FIELDS(WrittenSong, Record, song, player1, player2, needsVoices, sectionLengths, sections, notes, bpm,
         speed)
};
struct WrittenChart : Record {
  WrittenSong song;
  std::vector<WrittenSection> notes;

  FIELDS(WrittenChart, Record, song, notes)
};

int Whole(double number) {
  using Limits = std::numeric_limits<int>;
  return int(std::clamp<double>(number, Limits::min(), Limits::max()));
}

WrittenSection Written(const Note& section) {
  WrittenSection written;
  written.lengthInSteps = Whole(section.lengthInSteps);
  written.bpm = section.bpm;
  written.changeBPM = section.changeBPM;
  written.mustHitSection = section.mustHitSection;
  written.typeOfSection = section.typeOfSection;
  for (auto& note : section.sectionNotes.entries)
    written.sectionNotes.push_back({Whole(note.time), note.noteId, Whole(note.length)});
  return written;
}

}  // namespace

std::string ChartJsonWriter::Text() const {
  WrittenChart file;
  WrittenSong& song = file.song;
  song.song = chart_.song;
  song.player1 = chart_.player1;
  song.player2 = chart_.player2;
  song.needsVoices = chart_.needsVoices;
  song.sections = int(chart_.sections.size());
  song.speed = chart_.speed;
  if (!chart_.sections.empty()) {
    WrittenSection leadIn = Written(chart_.sections.front());
    song.bpm = leadIn.bpm;
    leadIn.lengthInSteps = 16;
    leadIn.sectionNotes.clear();
    song.notes.push_back(leadIn);
  }
  for (auto& section : chart_.sections) song.notes.push_back(Written(section));
  file.notes = song.notes;
  std::string text = ToJson(file);
  std::erase(text, ' ');
  return text;
}

std::string ChartJsonWriter::Write(const std::string& path) const {
  if (chart_.sections.empty()) return "the chart of " + chart_.song + " has no sections";
  return ReplaceFile(path, Text());
}

// ---- reading ----

static const JsonValue& Need(const JsonValue& from, const char* key, bool (*fits)(const JsonValue&)) {
  const JsonValue& value = from[key];
  if (!fits(value)) throw std::runtime_error(std::string("the chart lacks ") + key);
  return value;
}

static Note ReadSection(const JsonValue& from) {
  constexpr auto isNumber = [](const JsonValue& value) { return value.IsNumber(); };
  constexpr auto isSwitch = [](const JsonValue& value) {
    return value.GetKind() == JsonValue::Kind::boolean;
  };
  constexpr auto isList = [](const JsonValue& value) { return value.IsList(); };
  Note section;
  section.lengthInSteps = Need(from, "lengthInSteps", isNumber).Number();
  section.bpm = Need(from, "bpm", isNumber).Int();
  section.changeBPM = Need(from, "changeBPM", isSwitch).Bool();
  section.mustHitSection = Need(from, "mustHitSection", isSwitch).Bool();
  section.typeOfSection = Need(from, "typeOfSection", isNumber).Int();
  for (auto& note : Need(from, "sectionNotes", isList).Items()) {
    if (note.Items().size() < 3) continue;
    for (std::size_t i = 0; i < 3; ++i)
      if (!note[i].IsNumber()) throw std::runtime_error("no note: " + note.Json().substr(0, 60));
    section.sectionNotes.entries.push_back({note[0].Number(), note[1].Int(), note[2].Number()});
  }
  return section;
}

// The title stands where other tools write it, or inside the song, as ChartJsonWriter does.
ChartSong ChartSong::Read(std::string text) {
  std::erase(text, '\0');
  const JsonTree tree = ReadJsonTree(text);
  if (!tree.fault.empty()) throw std::runtime_error("the chart is damaged: " + tree.fault);
  const JsonValue& title = tree.root["song"];
  if (title.IsList()) throw std::runtime_error("the chart has a list for a title");
  ChartSong chart;
  chart.song = title.IsObject() ? title["song"].Text() : title.Text();
  if (!tree.root["notes"].IsList()) throw std::runtime_error("the chart lacks notes");
  for (auto& section : tree.root["notes"].Items()) chart.sections.push_back(ReadSection(section));
  return chart;
}

Background<ChartSong> ChartSong::LoadAsync(const std::string& path) {
  return InBackground([path] {
    auto text = ReadFile(path);
    if (!text) throw std::runtime_error("File not found");
    return Read(std::move(*text));
  });
}

}  // namespace quorvel
