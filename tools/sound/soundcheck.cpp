// Measures everything that was rendered, prints it as a table and fails when something lies outside the
// limits.
//   soundcheck CONTENT
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <future>
#include <iostream>
#include <map>
#include <nlohmann/json.hpp>
#include <numeric>
#include <optional>

#include "mixing.h"
#include "singer.h"
#include "song_figures.h"
#include "sound_file.h"
#include "timeline.h"
#include "voice.h"

namespace fs = std::filesystem;
using namespace sound;
using Json = nlohmann::json;

namespace {

constexpr double wantedLoudness = -16, loudnessMargin = 1, highestPeak = -1;
constexpr double leastClear = 3.5;    // dB: voices above the band
constexpr double latestOnset = 0.03;  // after it a voice would feel late
constexpr double longestLetGo = 0.1;  // between the end of a held note and that of its voice
constexpr double shortestTalk = 0.2, longestTalk = 0.4;  // a dialogue speaks one syllable after the other

Json ReadJson(const fs::path& file) {
  std::ifstream in(file);
  if (!in) throw std::runtime_error("cannot read " + file.string());
  return Json::parse(in);
}

struct ChartNote {
  double seconds, length;
  bool player;
};

std::vector<ChartNote> ReadChart(const fs::path& file) {
  std::vector<ChartNote> notes;
  if (!fs::exists(file)) return notes;
  Json chart = ReadJson(file);
  for (auto& section : chart["song"]["notes"])
    for (auto& note : section["sectionNotes"])
      notes.push_back(
          {note[0].get<double>() / 1000, note[2].get<double>() / 1000, section["mustHitSection"]});
  std::sort(notes.begin(), notes.end(), [](auto& a, auto& b) { return a.seconds < b.seconds; });
  return notes;
}

// "120" or, when it changes, "120-180".
std::string Tempo(const fs::path& file) {
  Json chart = ReadJson(file);
  int slowest = chart["song"]["bpm"], fastest = slowest;
  for (auto& section : chart["song"]["notes"]) {
    slowest = std::min(slowest, section.value("bpm", slowest));
    fastest = std::max(fastest, section.value("bpm", fastest));
  }
  return std::to_string(slowest) + (fastest > slowest ? "-" + std::to_string(fastest) : "");
}

// The most notes that a player hits within four seconds, for each second.
double Density(const std::vector<ChartNote>& notes) {
  constexpr double window = 4;
  double most = 0;
  for (auto& first : notes) {
    auto inside = [&](auto& note) {
      return note.player && note.seconds >= first.seconds && note.seconds < first.seconds + window;
    };
    most = std::max(most, double(std::count_if(notes.begin(), notes.end(), inside)) / window);
  }
  return most;
}

double Level(const Stereo& sound, double seconds, double length = 0.003) {
  const std::size_t window = Samples(length);
  double sum = 0;
  for (std::size_t i = 0, at = Samples(std::max(0.0, seconds)); i < window && at + i < sound.Size(); ++i)
    sum += sound.left[at + i] * sound.left[at + i];
  return std::sqrt(sum / double(window));
}

// How late after the note's time the voice has half its loudness; none when another note still sounds there.
std::optional<double> Onset(const Stereo& voices, const std::vector<ChartNote>& notes, std::size_t i) {
  constexpr double silence = 0.15, attack = 0.12, step = 0.001;
  double at = notes[i].seconds;
  for (auto& other : notes)
    if (&other != &notes[i] && other.seconds < at + attack && other.seconds + other.length > at - silence)
      return {};
  double loudest = 0;
  for (double t = 0; t < attack; t += step) loudest = std::max(loudest, Level(voices, at + t));
  for (double t = -0.05; t < attack; t += step)
    if (Level(voices, at + t) > loudest / 2) return t;
  return attack;
}

// How long the player's voice goes on after a finger has let go, on average over the held notes that silence
// follows. The voice ends where it has half its loudness.
double VoiceAfterHolds(const Stereo& voices, const std::vector<ChartNote>& notes) {
  constexpr double silence = 0.3, step = 0.005, window = 0.02;
  double sum = 0;
  int count = 0;
  for (auto& note : notes) {
    const double end = note.seconds + note.length;
    const bool isFollowed = std::any_of(notes.begin(), notes.end(), [&](auto& other) {
      return &other != &note && other.seconds < end + silence &&
             other.seconds + other.length > note.seconds + note.length / 2;
    });
    if (note.length <= 0 || !note.player || isFollowed) continue;
    const double loud = Level(voices, note.seconds + note.length / 2, window);
    double last = end - silence;
    for (double t = last; t < end + silence; t += step)
      if (Level(voices, t, window) > loud / 2) last = t;
    sum += last + window / 2 - end;
    ++count;
  }
  return count ? sum / count : 0;
}

// How much louder the middle is than what differs between left and right, in dB.
double MiddleOverSides(const Stereo& sound) {
  double middle = 1e-12, sides = 1e-12;
  for (std::size_t i = 0; i < sound.Size(); ++i) {
    middle += std::pow(sound.left[i] + sound.right[i], 2);
    sides += std::pow(sound.left[i] - sound.right[i], 2);
  }
  return 10 * std::log10(middle / sides);
}

// What one hears of a sound where words are understood: its power in each tenth of a second.
std::vector<double> Speech(const Stereo& sound) {
  constexpr double lowest = 400, highest = 3000;
  const std::size_t block = Samples(0.1);
  Filter below(lowest, 0.7), bass(lowest, 0.7), above(highest, 0.7);  // twice, or a loud bass would count
  std::vector<double> powers(sound.Size() / block + 1);
  for (std::size_t i = 0; i < sound.Size(); ++i) {
    below.Run(sound.left[i] + sound.right[i]);
    bass.Run(below.high);
    above.Run(bass.high);
    powers[i / block] += above.low * above.low;
  }
  return powers;
}

// By how many dB the voices stand above the band while they sing, in the four seconds that are worst.
double VoicesOverBand(const Stereo& voices, const Stereo& instrumental) {
  constexpr std::size_t window = 40,
                        enough = 20;  // tenths of a second, and in how many of them somebody sings
  constexpr double silence = 0.01;    // of the loudest word
  const std::vector<double> sung = Speech(voices), played = Speech(instrumental);
  const double quiet = silence * *std::ranges::max_element(sung);
  double worst = 100;
  for (std::size_t from = 0; from + window <= sung.size(); ++from) {
    double voice = 0, band = 1e-9;
    std::size_t words = 0;
    for (std::size_t i = from; i < from + window; ++i)
      if (sung[i] > quiet) voice += sung[i], band += played[i], ++words;
    if (words >= enough) worst = std::min(worst, 10 * std::log10(voice / band));
  }
  return worst;
}

struct SongFigures {
  std::string title, tempo, notes, density, faults;
  double seconds = 0, band = 0, voices = 0, both = 0, peak = 0, sides = 0, onset = 0, holds = 0, clear = 0;
};

void Require(SongFigures& song, bool holds, const std::string& fault) {
  if (!holds) song.faults += (song.faults.empty() ? "  WRONG: " : ", ") + fault;
}

SongFigures Measure(const fs::path& content, const Json& record) {
  std::string id = record["id"];
  fs::path level = content / "songs" / id / "Level";
  Stereo instrumental = ReadSound(level / (id + "_Inst.ogg")),
         voices = ReadSound(level / (id + "_Voices.ogg"));
  Stereo both = instrumental;
  Mix(both, voices, 1);

  SongFigures song;
  song.title = record["songName"];
  song.tempo = Tempo(level / (id + ".json"));
  song.seconds = double(instrumental.Size()) / sampleRate;
  song.band = Loudness(instrumental);
  song.voices = Loudness(voices);
  song.both = Loudness(both);
  song.peak = std::max({TruePeak(both), TruePeak(instrumental), TruePeak(voices)});
  for (const char* suffix : {"-easy", "", "-hard", "-hell"})
    if (auto notes = ReadChart(level / (id + suffix + ".json")); !notes.empty()) {
      std::string comma = song.notes.empty() ? "" : "/";
      song.notes += comma + std::to_string(notes.size());
      song.density += comma + std::to_string(int(std::lround(Density(notes))));
    }

  song.sides = MiddleOverSides(both);
  song.clear = VoicesOverBand(voices, instrumental);
  song.holds = VoiceAfterHolds(voices, ReadChart(level / (id + ".json")));
  auto sung = ReadChart(level / (id + "-voice.json"));
  for (std::size_t i = 0; i < sung.size(); ++i)
    song.onset = std::max(song.onset, Onset(voices, sung, i).value_or(0));

  Require(song, instrumental.Size() == voices.Size(), "tracks differ in length");
  Require(song, song.seconds >= shortestSong && song.seconds <= longestSong, "length");
  Require(song, std::abs(song.both - wantedLoudness) <= loudnessMargin, "loudness");
  Require(song, song.peak < highestPeak, "peak");
  Require(song, song.onset < latestOnset, "late voice");
  Require(song, std::abs(song.holds) < longestLetGo, "held notes");
  Require(song, song.clear > leastClear, "voices sink below the band");
  return song;
}

// How large the step from the end of a loop to its beginning is, next to the largest step inside it.
double Seam(const Stereo& sound) {
  float largest = 1e-6f;
  for (std::size_t i = 1; i < sound.Size(); ++i)
    largest = std::max(largest, std::abs(sound.left[i] - sound.left[i - 1]));
  return std::abs(sound.left.front() - sound.left.back()) / largest;
}

bool PrintSongs(const fs::path& content) {
  Json catalogue = ReadJson(content / "SongData.json");
  std::vector<std::future<SongFigures>> measuring;
  for (const Json& record : catalogue["listSong"])
    measuring.push_back(std::async(std::launch::async, [&] { return Measure(content, record); }));

  fmt::print("{:<20}{:>8}{:>9}{:>7}{:>8}{:>11}{:>9}{:>7}{:>7}  {:<17}{:<10}{:>8}{:>9}\n", "song", "bpm",
             "seconds", "band", "voices", "both LUFS", "peak dB", "sides", "clear", "notes", "a second",
             "onset ms", "holds ms");
  bool good = true;
  for (auto& future : measuring) {
    SongFigures song = future.get();
    fmt::print(
        "{:<20}{:>8}{:>9.1f}{:>7.1f}{:>8.1f}{:>11.1f}{:>9.1f}{:>7.1f}{:>7.1f}  "
        "{:<17}{:<10}{:>8.0f}{:>9.0f}{}\n",
        song.title, song.tempo, song.seconds, song.band, song.voices, song.both, song.peak, -song.sides,
        song.clear, song.notes, song.density, song.onset * 1000, song.holds * 1000, song.faults);
    good &= song.faults.empty();
  }
  return good;
}

// A click is too short to have a loudness, so it is measured with the silence after it.
double LoudnessWithRest(Stereo sound) {
  constexpr double shortest = 0.45;
  sound.Resize(std::max(sound.Size(), Samples(shortest)));
  return Loudness(sound);
}

std::vector<fs::path> SoundsIn(const fs::path& folder) {
  std::vector<fs::path> files;
  for (auto& entry : fs::directory_iterator(folder))
    if (entry.path().extension() == ".ogg") files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  return files;
}

bool PrintTalk(const fs::path& content) {
  fmt::print("\n{:<20}{:>8}{:>8}\n", "talking", "seconds", "LUFS");
  bool good = true;
  for (const fs::path& file : SoundsIn(content / "Audio/talk")) {
    Stereo sound = ReadSound(file);
    double seconds = double(sound.Size()) / sampleRate;
    bool right = seconds >= shortestTalk && seconds <= longestTalk;
    fmt::print("{:<20}{:>8.2f}{:>8.1f}{}\n", file.stem().string(), seconds, LoudnessWithRest(sound),
               right ? "" : "  WRONG");
    good &= right;
  }
  return good;
}

// What a voice is made of, over an octave: the part of each harmonic in the whole. A flute has nearly nothing
// but the first.
using Timbre = std::array<double, 20>;

Timbre TimbreOf(const std::string& singer, int lowest) {
  constexpr int notes = 12;
  constexpr double apart = 0.5, from = 0.15, to = 0.4;
  std::vector<SungNote> scale;
  for (int i = 0; i < notes; ++i)
    scale.push_back({Samples(apart * i), Samples(apart * (i + 1)), lowest + i, "la", true});
  Stereo voice(Samples(apart * notes));
  Sing(singer, voice, scale);

  Timbre timbre{};
  for (const SungNote& note : scale) {
    Timbre powers{};
    for (std::size_t harmonic = 0; harmonic < powers.size(); ++harmonic) {
      double re = 0, im = 0;
      for (std::size_t i = note.start + Samples(from); i < note.start + Samples(to); ++i) {
        double turn = tau * double(harmonic + 1) * Frequency(note.key) * double(i) / sampleRate;
        re += voice.left[i] * std::cos(turn);
        im += voice.left[i] * std::sin(turn);
      }
      powers[harmonic] = re * re + im * im;
    }
    const double all = std::accumulate(powers.begin(), powers.end(), 0.);
    for (std::size_t i = 0; i < powers.size(); ++i) timbre[i] += powers[i] / all / notes;
  }
  return timbre;
}

// In dB, over the harmonics that are heard.
double Distance(const Timbre& a, const Timbre& b) {
  constexpr std::size_t heard = 8;
  constexpr double silence = 1e-4;
  double sum = 0;
  for (std::size_t i = 0; i < heard; ++i)
    sum += std::pow(10 * std::log10(std::max(a[i], silence) / std::max(b[i], silence)), 2);
  return std::sqrt(sum / heard);
}

void PrintVoices() {
  constexpr int low = 52, high = 64;
  const std::vector<std::string> singers = Singers();
  std::map<std::string, Timbre> timbres;
  for (const std::string& singer : singers) timbres[singer] = TimbreOf(singer, high);

  fmt::print("\n{:<20}{:>8}{:>8}{:>12}\n", "lowest tone, %", "e3-d#4", "e4-d#5", "to pip, dB");
  for (const std::string& singer : singers)
    fmt::print("{:<20}{:>8.0f}{:>8.0f}{:>12.1f}\n", singer, TimbreOf(singer, low)[0] * 100,
               timbres[singer][0] * 100, Distance(timbres[singer], timbres["pip"]));
}

bool PrintSounds(const fs::path& content) {
  fmt::print("\n{:<20}{:>8}{:>8}{:>9}{:>7}\n", "sound", "seconds", "LUFS", "peak dB", "seam");
  bool good = true;
  for (const fs::path& file : SoundsIn(content / "Audio")) {
    Stereo sound = ReadSound(file);
    double seconds = double(sound.Size()) / sampleRate, peak = TruePeak(sound);
    bool isLoop = seconds > 10;
    double seam = isLoop ? Seam(sound) : 0;
    bool right = peak < highestPeak && seam < 0.5;
    fmt::print("{:<20}{:>8.2f}{:>8.1f}{:>9.1f}{:>7}{}\n", file.stem().string(), seconds,
               LoudnessWithRest(sound), peak, isLoop ? fmt::format("{:.2f}", seam) : "-",
               right ? "" : "  WRONG");
    good &= right;
  }
  return good;
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 2) throw std::runtime_error("usage: soundcheck CONTENT");
  bool songs = PrintSongs(arguments[1]), sounds = PrintSounds(arguments[1]), talk = PrintTalk(arguments[1]);
  PrintVoices();
  return songs && sounds && talk ? 0 : 1;
} catch (const std::exception& error) {
  std::cerr << "soundcheck: " << error.what() << "\n";
  return 1;
}
