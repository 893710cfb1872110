// Renders a score. What is seen takes a moment, and what is heard some seconds: so each is made by itself.
//   songc SCORE OUT [--font FILE] [--tracks DIR] [--used FILE] [--heard FILE]
//                                                     sings it: OUT/Level receives the two tracks
//   songc --show SCORE OUT SHEET                      the charts, the song's stage and its record for the
//                                                     song list; SHEET changes when it has to be sung again,
//                                                     SHEET.d names what else it was made of
//   songc --proofread SCORE...                        names notes that may be wrong
//   songc --catalogue OUT/SongData.json RECORD...     puts the records together, in this order
// --tracks also writes each track by itself, to look for faults; --used names the voices, for the build;
// --heard says how well one hears each stroke that stands in a chart, for songcheck.
#include <malloc.h>

#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <nlohmann/json.hpp>

#include "band.h"
#include "catalogue.h"
#include "chart.h"
#include "ear.h"
#include "font_player.h"
#include "proofreader.h"
#include "sheet.h"
#include "sound_file.h"
#include "source_error.h"
#include "source_files.h"
#include "voice.h"

namespace fs = std::filesystem;
using namespace sound;

namespace {

struct Options {
  std::string soundFont = FontPlayer::installedFont;
  fs::path tracks, used, heard;
};

std::string ReadText(const fs::path& file) {
  std::ifstream in(file);
  if (!in) throw std::runtime_error("cannot read " + file.string());
  return {std::istreambuf_iterator<char>(in), {}};
}

void WriteCharts(const Score& score, const fs::path& out) {
  std::vector<Level> levels = {Level::Easy, Level::Normal, Level::Hard, Level::Voice};
  if (score.HasHell()) levels.push_back(Level::Hell);
  for (Level level : levels)
    WriteText(out / "Level" / (score.id + Suffix(level) + ".json"), ChartText(score, level));
  WriteText(out / "Level" / (score.id + "-events.json"), EventsText(score));
}

void WriteMusic(const Score& score, const fs::path& out, const Options& options) {
  Ear ear(score);
  Recording song = Perform(score, options.soundFont, [&](const Track& track, const Stereo& part) {
    if (!options.tracks.empty()) WriteOgg(options.tracks / (track.name + ".ogg"), part);
    if (!options.heard.empty()) ear.Hear(track, part);
  });
  if (!options.heard.empty()) WriteText(options.heard, TextOf(ear.Compare()));
  if (score.loop) {
    WriteOgg(out / "Audio" / (score.id + ".ogg"), song.instrumental);
  } else {
    WriteOgg(out / "Level" / (score.id + "_Inst.ogg"), song.instrumental);
    WriteOgg(out / "Level" / (score.id + "_Voices.ogg"), song.voices);
  }
}

void Sing(const std::string& file, const fs::path& out, const Options& options) {
  const Score score = ReadScore(file);
  WriteMusic(score, out, options);
  if (!options.used.empty())  // the build knows it by its first file
    WriteVoicesUsed(options.used, score.loop ? out / "Audio" / (score.id + ".ogg")
                                             : out / "Level" / (score.id + "_Inst.ogg"));
}

// What the game shows beside the song. Its line of the score asks for it.
void CheckCompany(const std::string& file, const Score& score, const std::string& record) {
  const std::string week = nlohmann::json::parse(record)["weekId"];
  const auto need = [&](const char* line, const std::string& path, const std::string& reason) {
    try {
      NeedSource(path, reason);
    } catch (const std::exception& fault) {
      throw SourceError(file, score.head.at(line), fault.what());
    }
  };
  need("week", "ui/covers/" + week + ".plan.json", "the week '" + week + "' has no cover");
  const std::string unsaid = "nobody has written what is said";
  if (score.talk) need("talk", "dialogue-texts/" + score.id + ".json", unsaid);
  if (score.farewell) need("farewell", "dialogue-texts/" + score.id + "-farewell.json", unsaid);
}

void WriteShow(const std::string& file, const fs::path& out, const fs::path& sheet) {
  const Score score = ReadScore(file);
  const std::string record = CatalogueRecord(score);
  CheckCompany(file, score, record);
  WriteCharts(score, out);
  WriteText(out / "maps" / (score.id + ".json"), StageMap(score));
  const fs::path listed = out / "catalogue" / (score.id + ".json");
  WriteText(listed, record);
  WriteText(sheet, SheetText(score));
  WriteUsed(sheet.string() + ".d", listed, SourcesUsed());  // the build knows it by its first file
}

void PrintDoubts(const std::vector<std::string>& arguments) {
  for (std::size_t i = 1; i < arguments.size(); ++i)
    for (const Doubt& doubt : Proofread(ReadScore(arguments[i])))
      std::cout << arguments[i] << ":" << doubt.line << ": " << doubt.reason << "\n";
}

// Where a score holds a fault there may be no record of it: the others are listed.
void WriteCatalogue(const std::vector<std::string>& arguments) {
  std::vector<std::string> records;
  for (std::size_t i = 2; i < arguments.size(); ++i)
    if (fs::exists(arguments[i])) records.push_back(ReadText(arguments[i]));
  WriteText(arguments[1], Catalogue(records));
}

void Run(const std::vector<std::string>& arguments) {
  if (arguments.size() < 2)
    throw std::runtime_error(
        "usage: songc SCORE OUT [--font FILE] [--tracks DIR] [--used FILE] [--heard FILE]");
  if (arguments[0] == "--proofread") return PrintDoubts(arguments);
  if (arguments[0] == "--catalogue") return WriteCatalogue(arguments);
  if (arguments[0] == "--show" && arguments.size() == 4)
    return WriteShow(arguments[1], arguments[2], arguments[3]);
  Options options;
  for (std::size_t i = 2; i + 1 < arguments.size(); i += 2) {
    if (arguments[i] == "--font")
      options.soundFont = arguments[i + 1];
    else if (arguments[i] == "--tracks")
      options.tracks = arguments[i + 1];
    else if (arguments[i] == "--used")
      options.used = arguments[i + 1];
    else if (arguments[i] == "--heard")
      options.heard = arguments[i + 1];
    else
      throw std::runtime_error("unknown option " + arguments[i]);
  }
  Sing(arguments[0], arguments[1], options);
}

}  // namespace

int main(int count, char** arguments) try {
  // Tracks are large and live shortly. Keeping their memory saves the time that fresh pages cost, which is a
  // third.
  mallopt(M_ARENA_MAX, 1);
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 1 << 30);
  Run({arguments + 1, arguments + count});
} catch (const std::exception& error) {
  std::cerr << "songc: " << error.what() << "\n";
  return 1;
}
