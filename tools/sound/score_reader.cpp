#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <regex>
#include <set>

#include "drums.h"
#include "font_player.h"
#include "harmony.h"
#include "moves.h"
#include "notation.h"
#include "score.h"
#include "source_error.h"
#include "source_files.h"
#include "stage_events.h"
#include "tones.h"
#include "voice.h"
#include "words.h"

namespace sound {

namespace {

const std::vector<std::string> headWords = {
    "song", "week",  "mod",   "stage",    "companion", "added",  "hell",  "ending",
    "open", "talk",  "loop",  "farewell", "master",    "bpm",    "beats", "transpose",
    "easy", "swing", "speed", "track",    "singer",    "normal", "hard",  "order"};
constexpr std::string_view flags[] = {"open", "talk", "farewell", "loop"};
constexpr int lowestTempo = 40, highestTempo = 300;

struct Line {
  std::string name, text;  // of all its rows
  int number = 0;
  std::vector<int> more = {};  // the numbers of further rows

  int NumberOf(int row) const { return row == 0 ? number : more.at(std::size_t(row) - 1); }
};

struct Section {
  int bars = 0;
  int up = 0;               // semitones by which it stands higher than written
  bool isChorus = false;    // or like one
  int number = 0;           // of its line
  bool isUsed = false;      // played, or taken over by others
  std::vector<Line> lines;  // one for each track, and one for each event
};

// Reads all sections first, then lays them out one after the other as the 'order' line says.
class ScoreReader {
 public:
  explicit ScoreReader(const std::string& file) : file_(file) {}

  Score Read() {
    score_.file = file_;
    score_.id = std::regex_replace(std::filesystem::path(file_).stem().string(), std::regex("^[0-9]+-"), "");
    ReadLines();
    CheckHead();
    LayOutBars();
    LayOutChords();
    for (const Part& part : parts_)
      for (const Line& line : part.section->lines) At(line.number, [&] { Arrange(part, line); });
    for (const Part& part : parts_)
      for (const Line& line : part.section->lines)
        if (line.name == "loud") At(line.number, [&] { PlayLouder(part, Number(line.text, 0.1, 3)); });
    for (Track& track : score_.tracks) {
      std::stable_sort(track.notes.begin(), track.notes.end(),
                       [](const Note& a, const Note& b) { return a.step < b.step; });
      for (Note& note : track.notes) note.key += transpose_;
      if (track.source == Source::Voice) GiveWords(track);
    }
    for (auto& chord : score_.chords)
      if (chord) Transpose(*chord, transpose_);
    CheckSinging();
    CheckRests();
    CheckMoves();
    return std::move(score_);
  }

 private:
  struct Part {  // a section at its place in the song
    const Section* section;
    int start;
  };

  static void Transpose(Chord& chord, int semitones) {
    for (int* pitch : {&chord.root, &chord.bass}) *pitch = KeyAbove(0, *pitch + semitones);
  }

  // Whatever goes wrong in the action is told as a fault of this line.
  template <class Action>
  void At(int line, Action&& action) {
    try {
      action();
    } catch (const SourceError&) {
      throw;  // it knows its place
    } catch (const std::exception& error) {
      throw SourceError(file_, line, error.what());
    }
  }

  void ReadLines() {
    std::ifstream in(file_);
    if (!in) throw std::runtime_error("cannot read " + file_);
    int number = 0;
    for (std::string text; std::getline(in, text);) {
      ++number;
      Words words = Split(text);
      if (!words.empty()) At(number, [&] { ReadLine(words, number); });
    }
  }

  void ReadLine(const Words& words, int number) {
    if (words[0].find_first_of("[({") == 0)
      BeginSection(Join(words), number);
    else if (words[0] == "order")
      ReadOrder(words, number);
    else if (section_)
      AddToSection({words[0], Join(words, 1), number});
    else
      ReadHead(words, number);
  }

  // ---- the head ----

  void ReadHead(const Words& words, int number) {
    const std::string &key = words[0], value = Join(words, 1);
    const bool isTrack = key == "track" || key == "singer";
    const std::map<std::string, std::string*> texts = {
        {"song", &score_.title},     {"week", &score_.week},           {"mod", &score_.mod},
        {"stage", &score_.stage},    {"companion", &score_.companion}, {"added", &score_.added},
        {"hell", &score_.hellTrack}, {"ending", &score_.ending}};
    if (std::ranges::count(flags, key) && !value.empty())
      throw std::runtime_error("'" + key + "' stands alone: leave it out where it is not meant");
    if (auto text = texts.find(key); text != texts.end())
      *text->second = Named(key, value);
    else if (key == "open")
      score_.open = true;
    else if (key == "talk")
      score_.talk = true;
    else if (key == "farewell")
      score_.farewell = true;
    else if (key == "loop")
      score_.loop = true;
    else if (key == "master")
      score_.master = Number(value, -60, -6);
    else if (key == "bpm")
      bpm_ = WholeNumber(value, lowestTempo, highestTempo);
    else if (key == "beats")
      score_.beatsPerBar = WholeNumber(value, 2, 7);
    else if (key == "swing")
      swing_ = Number(value, 0.5, 0.8);
    else if (key == "speed")
      score_.speed = Number(value, 0.2, 5);
    else if (key == "transpose")
      transpose_ = WholeNumber(value, -12, 12);
    else if (isTrack)
      AddTrack(ReadTrack(words), number);
    else if (key == "easy")
      score_.easy = ReadDemand(words);
    else if (key == "normal")
      score_.normal = ReadDemand(words);
    else if (key == "hard")
      score_.hard = ReadDemand(words);
    else
      throw std::runtime_error("the head of a score has no line '" + key + "'" + Nearest(key, headWords));
    if (!isTrack && !score_.head.emplace(key, number).second)
      throw std::runtime_error("the head has a line '" + key + "' already (line " +
                               std::to_string(score_.head[key]) + ")");
  }

  // A thing of the game that has to be there.
  static std::string Named(const std::string& kind, const std::string& name) {
    static const std::map<std::string, std::string> folders = {
        {"stage", "stages/"},      {"companion", "characters/"}, {"opponent", "characters/"},
        {"player", "characters/"}, {"singer", "characters/"},    {"ending", "dialogue/endings/"}};
    if (name.empty()) throw std::runtime_error("'" + kind + "' says nothing");
    if (kind == "added") NeedDate(name);
    if (auto folder = folders.find(kind); folder != folders.end())
      NeedSource(folder->second + name + ".json", "there is no " + kind + " '" + name + "'");
    return name;
  }

  static void NeedDate(const std::string& text) {
    static const std::regex form(R"((\d{4})-(\d{2})-(\d{2}))");
    std::smatch date;
    const bool isWritten = std::regex_match(text, date, form);
    using namespace std::chrono;
    if (!isWritten || !year_month_day(year(std::stoi(date[1])), month(unsigned(std::stoi(date[2]))),
                                      day(unsigned(std::stoi(date[3]))))
                           .ok())
      throw std::runtime_error("'" + text + "' is no day; one looks like 2027-01-31");
  }

  // normal 2.5 doubles
  // hard doubles beside clap
  static Demand ReadDemand(const Words& words) {
    Demand demand;
    for (std::size_t i = 1; i < words.size(); ++i) {
      if (words[i] == "doubles")
        demand.doubles = true;
      else if (words[i] == "beside" && i + 1 < words.size())
        demand.beside = words[++i];
      else
        demand.perSecond = Number(words[i], 0.1, 99);
    }
    return demand;
  }

  void AddTrack(Track track, int number) {
    if (track.source == Source::Voice) singerLine_ = number;
    for (const Track& other : score_.tracks)
      if (other.name == track.name) throw std::runtime_error("there is a track '" + track.name + "' already");
    score_.tracks.push_back(std::move(track));
  }

  // track  box   font accordion  vol -25  pan -.25
  // singer pip   player          vol -18
  Track ReadTrack(const Words& words) {
    bool sings = words[0] == "singer";
    std::size_t options = sings ? 3 : 4;
    if (words.size() < options || (words.size() - options) % 2 != 0)
      throw std::runtime_error("a word is missing in '" + Join(words) + "'");
    Track track;
    track.name = words[1];
    if (sings)
      ReadSide(track, words[2]);
    else
      ReadInstrument(track, words[2], words[3]);
    for (std::size_t i = options; i < words.size(); i += 2) ReadOption(track, words[i], words[i + 1]);
    return track;
  }

  void ReadSide(Track& track, const std::string& side) {
    static const std::map<std::string, Side> sides = {
        {"opponent", Side::Opponent}, {"player", Side::Player}, {"backing", Side::None}};
    VoiceOf(track.name);  // a fault in it is told here
    if (!sides.contains(side)) throw std::runtime_error("a singer is opponent, player or backing");
    track.source = Source::Voice;
    track.sound = Named(side, track.name);
    track.side = sides.at(side);
    if (track.side == Side::Player) score_.player = track.name;
    if (track.side == Side::Opponent && score_.opponent.empty()) score_.opponent = track.name;
  }

  static void ReadInstrument(Track& track, const std::string& source, const std::string& sound) {
    static const std::map<std::string, Source> sources = {
        {"drum", Source::Drum}, {"synth", Source::Synth}, {"font", Source::Font}};
    if (!sources.contains(source)) throw std::runtime_error("a track is drum, synth or font");
    track.source = sources.at(source);
    track.sound = sound;
    if (track.source == Source::Drum) NeedDrum(sound);
    if (track.source == Source::Synth) NeedTone(sound);
    if (track.source == Source::Font && !FontPlayer::Knows(sound))
      throw std::runtime_error("the sound font has no instrument '" + sound + "'");
  }

  static void ReadOption(Track& track, const std::string& key, const std::string& value) {
    if (key == "vol")
      track.loudness = Number(value, -70, -5);
    else if (key == "pan")
      track.pan = Number(value, -1, 1);
    else if (key == "room")
      track.room = Number(value, 0, 1);
    else if (key == "octave")
      track.octave = WholeNumber(value, 0, 8);
    else if (key == "strum")
      track.strum = Number(value, 0, 200);
    else
      throw std::runtime_error("a track has no option '" + key + "'" +
                               Nearest(key, {"vol", "pan", "room", "octave", "strum"}));
  }

  void CheckHead() {
    At(std::max(orderLine_, 1), [&] {
      if (order_.empty()) throw std::runtime_error("the score needs an 'order' line that names its sections");
    });
    for (auto& [name, section] : sections_)
      At(section.number, [&] {
        if (!section.isUsed) throw std::runtime_error("the order leaves out the section '" + name + "'");
      });
    At(std::max(singerLine_, 1), [&] {
      if (score_.loop) return;
      const std::pair<const char*, const std::string*> needed[] = {{"song", &score_.title},
                                                                   {"week", &score_.week},
                                                                   {"mod", &score_.mod},
                                                                   {"stage", &score_.stage},
                                                                   {"added", &score_.added}};
      for (auto [name, text] : needed)
        if (text->empty()) throw std::runtime_error("the head lacks the line '" + std::string(name) + "'");
      if (score_.opponent.empty()) throw std::runtime_error("the head names no singer as opponent");
      if (std::ranges::none_of(score_.tracks, [](auto& track) { return track.side == Side::Player; }))
        throw std::runtime_error("the head names no singer as player");
    });
    const std::pair<const char*, const std::string*> followed[] = {{"hell", &score_.hellTrack},
                                                                   {"easy", &score_.easy.beside},
                                                                   {"normal", &score_.normal.beside},
                                                                   {"hard", &score_.hard.beside}};
    for (auto [name, track] : followed)
      if (!track->empty()) At(score_.head[name], [&] { FindTrack(*track); });
  }

  Track& FindTrack(const std::string& name) {
    for (Track& track : score_.tracks)
      if (track.name == name) return track;
    std::vector<std::string> names = {"chords", "loud", "up", "at", "bpm", "order"};
    for (const Track& track : score_.tracks) names.push_back(track.name);
    throw std::runtime_error("there is no track '" + name + "'" + Nearest(name, names));
  }

  // ---- sections ----

  // [chorus 8] begins anew; [last 8 like chorus] takes over all parts that it does not write itself.
  void BeginSection(const std::string& text, int number) {
    static const std::regex form(R"(\[(\S+) (\d+)(?: like (\S+))?\])");
    std::smatch match;
    if (!std::regex_match(text, match, form))
      throw std::runtime_error("a section begins like [verse 8] or [last 8 like chorus]");
    Section section;
    if (match[3].matched) section = FindSection(match[3]);
    std::erase_if(section.lines, [](const Line& line) { return line.name == "at"; });
    section.bars = WholeNumber(match[2], 1, 64);
    section.number = number;
    section.isUsed = false;
    section.isChorus |= match[1] == "chorus";
    auto [entry, isNew] = sections_.emplace(match[1], std::move(section));
    if (!isNew) throw std::runtime_error("there already is a section '" + match[1].str() + "'");
    section_ = &entry->second;
    written_.clear();
  }

  Section& FindSection(const std::string& name) {
    auto found = sections_.find(name);
    if (found == sections_.end())
      throw std::runtime_error("there is no section '" + name + "'" + Nearest(name, sections_));
    found->second.isUsed = true;
    return found->second;
  }

  void AddToSection(Line line) {
    if (line.name == "up") {
      section_->up = WholeNumber(line.text, 0, 11);
      return;
    }
    if (line.name == "bpm") line = {"at", "1 bpm " + line.text, line.number};
    auto& lines = section_->lines;
    if (line.name == "at") {
      lines.push_back(line);
      return;
    }
    if (line.name != "chords" && line.name != "loud") FindTrack(line.name);
    auto same =
        std::find_if(lines.begin(), lines.end(), [&](const Line& other) { return other.name == line.name; });
    bool continues = !written_.insert(line.name).second;
    if (same == lines.end()) {
      lines.push_back(line);
    } else if (continues) {
      same->text += "\n" + line.text;
      same->more.push_back(line.number);
    } else {
      *same = line;
    }
  }

  void ReadOrder(const Words& words, int number) {
    orderLine_ = number;
    for (std::size_t i = 1; i < words.size(); ++i) order_.push_back(&FindSection(words[i]));
  }

  // ---- from sections to one song ----

  void LayOutBars() {
    score_.timeline = Timeline(bpm_, swing_);
    for (const Section* section : order_) {
      Part part{section, int(score_.Steps())};
      for (const Line& line : section->lines)
        At(line.number, [&] {
          Words words = Split(line.text);
          if (line.name == "at" && words.size() == 3 && words[1] == "bpm")
            score_.timeline.ChangeTempo(Place(part, words[0]),
                                        WholeNumber(words[2], lowestTempo, highestTempo));
        });
      parts_.push_back(part);
      score_.bars += section->bars;
      if (!section->isChorus) continue;
      score_.lastChorus = part.start;
      score_.lastChorusEnd = score_.Steps();
      if (score_.chorusEnd > 0) continue;
      score_.chorus = score_.lastChorus;
      score_.chorusEnd = score_.lastChorusEnd;
    }
  }

  // "3" is the third bar of the section, "3.2" its second beat.
  int Place(const Part& part, const std::string& text) const {
    auto dot = text.find('.');
    int bar = WholeNumber(text.substr(0, dot), 1, part.section->bars);
    int beat = dot == std::string::npos ? 1 : WholeNumber(text.substr(dot + 1), 1, score_.beatsPerBar);
    return part.start + (bar - 1) * score_.StepsPerBar() + (beat - 1) * stepsPerBeat;
  }

  void LayOutChords() {
    for (const Part& part : parts_) {
      auto beats = std::size_t(part.section->bars * score_.beatsPerBar);
      std::vector<std::optional<Chord>> chords(beats);
      for (const Line& line : part.section->lines)
        if (line.name == "chords") At(line.number, [&] { chords = ReadChords(line.text, beats); });
      for (auto& chord : chords) {
        if (!chord) continue;
        chord->raised = part.section->up;
        Transpose(*chord, chord->raised);
      }
      score_.chords.insert(score_.chords.end(), chords.begin(), chords.end());
    }
  }

  // One chord for each beat. A word is a bar, which may hold several: "Dm,C".
  std::vector<std::optional<Chord>> ReadChords(const std::string& text, std::size_t beats) const {
    std::vector<Chord> written;
    for (const std::string& bar : Split(text)) {
      Words names = Split(std::regex_replace(bar, std::regex(","), " "));
      if (names.empty() || score_.beatsPerBar % int(names.size()) != 0)
        throw std::runtime_error("'" + bar + "' does not divide the bar evenly");
      for (const std::string& name : names)
        written.insert(written.end(), std::size_t(score_.beatsPerBar) / names.size(), ChordOf(name));
    }
    if (written.empty() || beats % written.size() != 0)
      throw std::runtime_error("the chords do not fill the section evenly");
    std::vector<std::optional<Chord>> all;
    for (std::size_t i = 0; i < beats; ++i) all.emplace_back(written[i % written.size()]);
    return all;
  }

  void Arrange(const Part& part, const Line& line) {
    if (line.name == "chords" || line.name == "loud") return;
    if (line.name == "at") return ArrangeEvent(part, line);
    Track& track = FindTrack(line.name);
    int steps = part.section->bars * score_.StepsPerBar();
    if (line.text.starts_with('|')) {
      ArrangeMelody(part, track, line);
    } else if (track.source == Source::Voice) {
      throw std::runtime_error("a singer's line begins with | and names each note");
    } else {
      ArrangePattern(part, track, ReadPattern(line.text, steps));
    }
  }

  void ArrangeMelody(const Part& part, Track& track, const Line& line) {
    constexpr int lowest = 36, highest = 96, lowestKey = 24, highestKey = 108;
    try {
      for (Note& note :
           ReadMelody(line.text, part.section->bars * score_.StepsPerBar(), score_.StepsPerBar())) {
        if (track.source == Source::Voice && (note.key < lowest || note.key > highest))
          throw RowFault(note.line, "nobody sings below c2 or above c7");
        if (note.key < lowestKey || note.key > highestKey)
          throw RowFault(note.line, "no instrument plays below c1 or above c8");
        note.step += part.start;
        note.key += note.raised = part.section->up;
        note.line = line.NumberOf(note.line);
        track.notes.push_back(note);
      }
    } catch (const RowFault& fault) {
      throw SourceError(file_, line.NumberOf(fault.row), fault.what());
    }
  }

  // Singers rise with their band, and hardly sink with it: a verse has words, too.
  void PlayLouder(const Part& part, double factor) {
    constexpr double softestVoice = 0.9;
    const int end = part.start + part.section->bars * score_.StepsPerBar();
    for (Track& track : score_.tracks) {
      const double own = track.source == Source::Voice ? std::max(softestVoice, factor) : factor;
      for (Note& note : track.notes)
        if (note.step >= part.start && note.step < end) note.velocity *= own;
    }
  }

  // Counted in each bar, so that a hook has its words again wherever it returns.
  void GiveWords(Track& track) const {
    const std::vector<std::string>& words = VoiceOf(track.sound).syllables;
    int bar = -1;
    std::size_t sung = 0;
    for (Note& note : track.notes) {
      const int now = int(note.step) / score_.StepsPerBar();
      sung = now == bar ? sung + 1 : 0;
      bar = now;
      if (note.syllable.empty()) note.syllable = words[sung % words.size()];
    }
  }

  void ArrangeEvent(const Part& part, const Line& line) {
    Words words = Split(line.text);
    if (words.size() < 2) throw std::runtime_error("an event looks like: at 3.1 shake .5 .1");
    if (words[1] == "bpm") return;
    const Words places = Split(std::regex_replace(words[0], std::regex(","), " "));
    words.erase(words.begin());
    for (const std::string& place : places) {
      const int step = Place(part, place);
      StageEvent event = ReadStageEvent(words, score_.timeline.BpmAt(step));
      if (event.name == "Change Character") Named(words[0], event.values[1]);
      if (words[0] == "chat") Named("singer", words[1]);
      if (event.name == "Stage")
        NeedSource("maps/scenery/" + event.values[0] + ".json",
                   "there is no scenery '" + event.values[0] + "'");
      event.step = step;
      event.line = line.number;
      score_.events.push_back(std::move(event));
    }
  }

  void ArrangePattern(const Part& part, Track& track, const std::string& pattern) {
    for (std::size_t i = 0; i < pattern.size(); ++i) {
      char mark = pattern[i];
      if (mark == '.' || mark == '-') continue;
      std::size_t end = std::min(pattern.find_first_not_of('-', i + 1), pattern.size());
      Note note;
      note.step = part.start + double(i);
      note.length = double(end - i);
      note.velocity = mark == 'X' ? 1.2 : mark == 'o' ? 0.45 : 1;
      note.raised = part.section->up;
      for (int key : KeysOf(track, mark, std::size_t(note.step) / stepsPerBeat)) {
        note.key = key;
        track.notes.push_back(note);
      }
    }
  }

  // x is the drum or the whole chord, 1 3 5 7 8 are tones of the chord, / and \ lead into the next one.
  std::vector<int> KeysOf(const Track& track, char mark, std::size_t beat) const {
    bool strikes = mark == 'x' || mark == 'X' || mark == 'o';
    if (track.source == Source::Drum && strikes) return {60};
    if (track.source == Source::Drum)
      throw std::runtime_error(std::string("a drum cannot play '") + mark + "'");
    if (!score_.chords[beat]) throw std::runtime_error("the section has no chords to play");

    const Chord& chord = *score_.chords[beat];
    std::vector<int> keys;
    if (strikes)
      for (int tone : chord.tones) keys.push_back(KeyAbove(Lowest(track, chord), chord.root + tone));
    else if (mark == '/')
      keys.push_back(BassOf(track, NextChord(beat)) - 1);
    else if (mark == '\\')
      keys.push_back(BassOf(track, NextChord(beat)) + 2);
    else
      keys.push_back(BassOf(track, chord) + ToneAboveBass(chord, mark));
    return keys;
  }

  // From where on an instrument looks for the tones of a chord. It rises with the section, so that hands keep
  // their shape.
  static int Lowest(const Track& track, const Chord& chord) {
    constexpr int belowOctave = 4;  // semitones, so that a bass part need not jump at every B
    return 12 * (track.octave + 1) - belowOctave + chord.raised;
  }
  static int BassOf(const Track& track, const Chord& chord) {
    return KeyAbove(Lowest(track, chord), chord.bass);
  }

  static int ToneAboveBass(const Chord& chord, char mark) {
    static const std::string marks = "1357";
    if (mark == '8') return 12;
    std::size_t index = marks.find(mark);
    if (index == std::string::npos)
      throw std::runtime_error(std::string("an instrument cannot play '") + mark + "'");
    if (index == 0) return 0;
    return index < chord.tones.size() ? KeyAbove(0, chord.root + chord.tones[index] - chord.bass) : 12;
  }

  // The next one that has another bass.
  const Chord& NextChord(std::size_t beat) const {
    const Chord& now = *score_.chords[beat];
    for (std::size_t i = beat + 1; i < score_.chords.size(); ++i)
      if (score_.chords[i] && score_.chords[i]->bass != now.bass) return *score_.chords[i];
    return now;
  }

  // ---- what the game needs of every song ----

  void CheckSinging() {
    constexpr double toGetReady = 2;  // seconds
    constexpr double quietEnd = 1.5;  // seconds; the game hands out no notes in the last moment
    for (const Track& track : score_.tracks)
      for (const Note& note : track.notes) {
        if (track.side == Side::None || score_.loop) continue;
        At(note.line, [&] {
          if (track.side == Side::Player && score_.timeline.Seconds(note.step) < toGetReady)
            throw std::runtime_error(
                "the player does not sing in the first two seconds: hands are getting ready");
          if (score_.timeline.Seconds(note.step + note.length) > score_.Seconds() - quietEnd)
            throw std::runtime_error("nobody may sing in the last 1.5 seconds: these notes would not appear");
        });
      }
  }

  void CheckRests() {
    for (const StageEvent& event : score_.events) {
      const double begin = score_.timeline.Seconds(event.step), end = begin + event.covers;
      auto isSung = [&](const Note& note) {
        return score_.timeline.Seconds(note.step) < end &&
               score_.timeline.Seconds(note.step + note.length) > begin;
      };
      for (const Track& track : score_.tracks)
        if (event.covers > 0 && track.side == Side::Player && std::ranges::any_of(track.notes, isSung))
          At(event.line,
             [] { throw std::runtime_error("this covers the lanes, but the player has notes to hit"); });
    }
  }

  // Whoever is on the stage at that moment has to know what they are asked to do.
  void CheckMoves() {
    std::map<std::string, std::string> now = {
        {"gf", score_.companion}, {"dad", score_.opponent}, {"bf", score_.player}};
    std::string stage = score_.stage;
    std::vector<const StageEvent*> events;
    for (const StageEvent& event : score_.events) events.push_back(&event);
    std::ranges::stable_sort(events, {}, &StageEvent::step);
    for (const StageEvent* event : events) {
      const std::string &first = event->values[0], &second = event->values[1];
      if (event->name == "Stage") stage = first;
      if (event->name == "Change Character") now[first] = second;
      At(event->line, [&] {
        if (event->name == "Scenery") NeedPose("stages/" + stage, first);
        if (event->name == "Play Animation") NeedClip("characters/" + now[second], first);
      });
    }
  }

  std::string file_;
  Score score_;
  int bpm_ = 120, transpose_ = 0;
  double swing_ = 0.5;
  std::map<std::string, Section> sections_;
  Section* section_ = nullptr;
  std::set<std::string> written_;  // the parts that the section writes itself
  std::vector<const Section*> order_;
  int orderLine_ = 0, singerLine_ = 0;
  std::vector<Part> parts_;
};

}  // namespace

Score ReadScore(const std::string& file) { return ScoreReader(file).Read(); }

}  // namespace sound
