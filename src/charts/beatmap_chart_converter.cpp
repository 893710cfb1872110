/*
 * Turns a loaded beatmap into a chart on disk, puts the music beside it and has the hit sounds
 * mixed into a voice track. Convert checks the id and the beatmap, then Make runs the steps in an
 * order that matters: making the chart also collects the samples, the paths must be chosen before
 * anything is written, and the mix needs the music in place. Faults travel up as text, where an
 * empty one means success, and Convert logs what arrives.
 */
#include "charts/beatmap_chart_converter.h"

#include <cctype>
#include <cmath>
#include <ctime>
#include <numeric>
#include <stdexcept>

#include "charts/lanes.h"
#include "core/random_utils.h"
#include "core/texts/text_utils.h"
#include "engine/media/clip.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"

namespace quorvel {

namespace fs = std::filesystem;

// The `true` asks for the hit objects too; without them the chart would be a single empty section.
BeatmapChartConverter::BeatmapChartConverter(const std::string& beatmapPath, const std::string& outputFolder)
    : beatmap(BeatmapReader::Read(beatmapPath, true)), outputFolder(outputFolder), beatmapPath(beatmapPath) {}

std::string BeatmapChartConverter::Capitalize(const std::string& text) {
  if (text.empty()) throw std::invalid_argument("ARGH!");
  // Bytes of the form 10xxxxxx continue a UTF-8 letter: in "é", which is C3 A9, the loop moves on
  // to 2, so ToUpper gets the whole letter and not half of it.
  std::size_t letter = 1;  // which may be several bytes long
  while (letter < text.size() && (text[letter] & 0xC0) == 0x80) ++letter;
  return TextUtils::ToUpper(text.substr(0, letter)) + text.substr(letter);
}

// The year, the day and the second: "202457".
static std::uint64_t SeedOfNow() {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  // localtime_r fills our own struct, while localtime may share one buffer between threads, and
  // conversions run beside the game.
  localtime_r(&now, &local);
  // tm_year counts from 1900. Nothing is padded: 2024, the 5th and second 7 give 202457, and eight
  // digits are the most there can be.
  return std::stoull(std::to_string(1900 + local.tm_year) + std::to_string(local.tm_mday) +
                     std::to_string(local.tm_sec));
}

bool BeatmapChartConverter::Convert(const std::string& title, const std::string& id, bool mixHitsounds,
                                    int volume, const ConversionOptions& options) {
  songId = id;
  const std::string name = Capitalize(songId);
  // Stands when neither branch below runs: the id is fit, but `beatmap` is an empty optional.
  std::string fault = "Beatmap is null";
  if (!IsFileName(songId))
    fault = "this id cannot name a file";
  else if (beatmap)
    fault = Make(title, mixHitsounds, volume, options);
  if (!fault.empty()) LogError("Error while converting " + name + " : " + fault);
  return fault.empty();
}

std::string BeatmapChartConverter::Make(const std::string& title, bool mixHitsounds, int volume,
                                        const ConversionOptions& options) {
  dice_.Seed(SeedOfNow());
  // Both belong together and to one song. Left over from an earlier Convert, they would bring its
  // hits into this mix.
  samples_.clear();
  taken_.clear();
  const fs::path folder = fs::absolute(beatmapPath).parent_path();
  // AddSample looks its files up in the bank while the chart is made, so this must come before
  // MakeChart.
  bank_ = HitSampleBank::Load(folder);
  const std::string name = Capitalize(songId);
  Log("Converting " + name + " with " + std::to_string(beatmap->HitObjects.size()) + " hitobjects");
  ChartSong chart = MakeChart(title, options);
  // MakeChart has filled samples_ by now. When no object found a sound, there is no voice track,
  // even if one was wanted.
  chart.needsVoices = mixHitsounds && !samples_.empty();

  std::string fault = ChooseFiles(name, options.ownFolder);
  if (fault.empty()) fault = ChartJsonWriter(chart).Write(files.chart);
  if (!fault.empty()) return fault;
  // MixHitsounds decodes this very file, so it comes first. Missing music gives only a warning
  // here, and a chart without voices still succeeds.
  BringMusic();
  if (!chart.needsVoices) return "";
  return MixHitsounds(files.instrumental, samples_, files.voices, folder.string(), volume);
}

// ---- the chart ----

static int WholeTempo(double msPerBeat) {
  constexpr double fastest = 100'000;  // some beatmaps stop the notes with such tempos
  // 500 ms per beat are 60,000 / 500 = 120 beats a minute; 0.001 ms would be 60,000,000 and is cut
  // to 100,000. The cut comes before the conversion, since a double too large for an int has no
  // defined result.
  return int(std::nearbyint(std::min(60'000 / msPerBeat, fastest)));
}

Note BeatmapChartConverter::NewSection() const {
  Note section;
  section.lengthInSteps = stepsPerSection;
  // BPM holds milliseconds per beat, whatever its name says, hence WholeTempo. All sections get
  // this one tempo.
  section.bpm = WholeTempo(beatmap->BPM);
  section.mustHitSection = true;
  return section;
}

// A section for each object, behind an empty one.
ChartSong BeatmapChartConverter::MakeChart(const std::string& title, const ConversionOptions& options) {
  ChartSong chart;
  chart.song = title;
  // A difficulty up to 3 leaves the speed as it is, 7.5 makes it 2.5 times as fast, and from 9 on
  // it stays at 3 times.
  chart.speed = options.speed * float(std::clamp(beatmap->OverallDifficulty / 3, 1., 3.));
  chart.player2 = options.player2;
  chart.player1 = options.player1;
  chart.sections.push_back(NewSection());
  for (const GridHitObject& object : beatmap->HitObjects) {
    const GridTap& tap = object.Tap();
    const GridHold* hold = object.Hold();
    const int lane = PickLane(tap.position.x, tap.position.y, tap.hitSound);
    chart.sections.push_back(NewSection());
    chart.sections.back().sectionNotes.entries.push_back({tap.start, lane, hold ? hold->duration : 0});
    // This fills samples_ as a side effect, which Make relies on. A hold is heard twice: when it
    // begins and, below, when it ends.
    AddSample(tap.hitSound, tap.start);
    if (hold) AddSample(tap.hitSound, object.End());
  }
  return chart;
}

// Objects that lie close together get different lanes.
int BeatmapChartConverter::PickLane(float x, float y, int hitSound) {
  constexpr int cells = 16;
  if (beatmap->Osu_Gamemode == BeatmapGameMode::Taiko) {
    if (hitSound != rememberedHitSound) currentLane = dice_.Int(1, Lanes::count + 1);
    return currentLane;
  }
  // Nothing lies right of 0, so a cell would have no width and the division below no use.
  if (beatmap->file.MaxX == 0) return 0;
  // With a MaxX of 480 a cell is 30 wide, so (95, 65) lies in column 3 and row 2, and the lane is
  // 5 modulo Lanes::count. One cell further in a single direction changes the sum by 1.
  const double cell = beatmap->file.MaxX / cells;
  const double lane = std::fmod(std::abs(std::floor(x / cell) + std::floor(y / cell)), Lanes::count);
  return std::isfinite(lane) ? int(lane) : 0;  // some objects lie beyond all numbers
}

// Two sounds at once are heard one millisecond apart.
void BeatmapChartConverter::AddSample(int hitSound, double time) {
  // A day is 86,400,000 ms, which leaves an int plenty of room for FreeMoment to count on. Times
  // below 0 are heard at 0.
  constexpr double longest = 24 * 3600e3;
  const int moment = int(std::clamp(time, 0., longest));
  // With `true` this answers the first timing point, whatever the moment, so sample set and index
  // are the same for the whole song.
  const TimingPoint point = beatmap->TimingPointForSamples(moment, true);
  const int sample = bank_.Lookup(point.sampleSet, hitSound, point.sampleIndex);
  if (sample == 0) return;
  samples_[FreeMoment(moment)] = bank_.FileOf(sample).string();
}

// The first one from here on that no sound has taken. Thousands may ask for the same.
int BeatmapChartConverter::FreeMoment(int wanted) {
  // Each row runs from its key up to, but without, its value, which is the first free moment
  // behind it. Rows never overlap or touch. With 5 to 8 and 9 to 12 taken, a wish for 6 gets 8;
  // the first row then reaches 9, swallows the second and runs from 5 to 12. So one lookup is
  // enough, however long the row.
  auto row = taken_.upper_bound(wanted);
  // A wish for exactly the end of a row counts as inside and lengthens it.
  const bool isInRow = row != taken_.begin() && std::prev(row)->second >= wanted;
  row = isInRow ? std::prev(row) : taken_.emplace(wanted, wanted).first;
  const int free = row->second++;
  const auto next = std::next(row);
  if (next != taken_.end() && next->first == row->second) {
    row->second = next->second;
    taken_.erase(next);
  }
  return free;
}

// ---- files ----

std::string BeatmapChartConverter::ChooseFiles(const std::string& name, bool ownFolder) {
  fs::path charts = fs::absolute(outputFolder), music = charts / "music";
  std::error_code error;
  if (ownFolder) {
    std::vector<int> numbers(1000);
    std::iota(numbers.begin(), numbers.end(), 0);
    RandomUtils::Shuffle(numbers, dice_);
    fs::create_directories(charts, error);
    // create_directory is true only if it made the folder itself, so looking for a free number and
    // claiming it are one step. The shuffled list tries each number once at most.
    const auto isNew = [&](int number) {
      return fs::create_directory(charts / (name + "_" + std::to_string(number)), error);
    };
    const auto found = std::ranges::find_if(numbers, isNew);
    if (found == numbers.end()) return "there is no room for a new folder in " + charts.string();
    charts /= name + "_" + std::to_string(*found);
    music = charts;
    // A further Convert with this object starts from the new folder.
    outputFolder = charts.string();
  }
  fs::create_directories(music, error);
  if (error) return music.string() + ": " + error.message();
  // The shared music folder needs the song's name in front, as in "Tune_Inst.ogg"; in a folder of
  // its own "Inst.ogg" will do.
  const std::string before = ownFolder ? "" : name + "_";
  files = {(charts / (TextUtils::ToLower(name) + ".json")).string(), (music / (before + "Inst.ogg")).string(),
           (music / (before + "Voices.ogg")).string()};
  return "";
}

// The beatmap's own, as it is: players of sound look at what a file holds, not at its name. What lies there
// already stays.
void BeatmapChartConverter::BringMusic() const {
  if (fs::exists(files.instrumental)) return;
  const std::string& name = beatmap->file.AudioFileName;
  // The name stands in the beatmap's text. If it is no plain file name, it is treated like a file
  // that is not there.
  const auto music =
      IsFileName(name) ? ReadFile(fs::absolute(beatmapPath).parent_path() / name) : std::nullopt;
  if (music)
    WriteFile(files.instrumental, *music);
  else
    LogWarning("The chart of " + songId + " has no music: there is no file \"" + name +
               "\" beside the beatmap");
}

// ffmpeg would mix on to the last hit, though that were a day after the music.
std::string BeatmapChartConverter::MixHitsounds(const std::string& instPath, const HitSamples& samples,
                                                const std::string& voicesPath, const std::string& workFolder,
                                                int volume) {
  double end = 0;
  try {
    // Length is in seconds and the samples count milliseconds, hence the 1000.
    end = DecodeSound(ReadFile(instPath).value_or(""))->Length() * 1000;
  } catch (const std::exception& error) {
    return instPath + ": " + error.what();
  }
  HitSamples heard = samples;
  // For music of 90.5 s a hit at 90,499 stays and one at 90,500 goes. The copy leaves the caller's
  // samples whole.
  std::erase_if(heard, [&](auto& sample) { return sample.first >= end; });
  return AudioTranscoder::MixTracks(instPath, heard, voicesPath, workFolder, volume);
}

}  // namespace quorvel
