#include "ear.h"

#include <algorithm>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "chart_notes.h"

namespace sound {

namespace {

constexpr double lowest = 63, highest = 13000;  // Hz
constexpr double sharpness = 4.3;               // a third of an octave wide, as ears divide what they hear

std::vector<float> Band(const std::vector<float>& sound, double frequency) {
  Filter filter(frequency, sharpness);
  std::vector<float> band(sound.size());
  for (std::size_t i = 0; i < sound.size(); ++i) {
    filter.Run(sound[i]);
    band[i] = float(filter.band);
  }
  return band;
}

double Energy(const std::vector<float>& sound, std::size_t from, std::size_t length) {
  double energy = 1e-9;
  for (std::size_t i = from; i < std::min(from + length, sound.size()); ++i) energy += sound[i] * sound[i];
  return energy;
}

// What sounds in one band while a note begins: of its own, and of all others.
struct Sounding {
  double own, others;
};

// Among the bands that carry a note, it is heard in the one where it stands out most.
double StandsOut(const std::vector<Sounding>& bands) {
  constexpr double carries = 0.1;  // of the energy in the strongest
  const double most = std::ranges::max(bands, {}, &Sounding::own).own;
  double best = 0;
  for (const Sounding& band : bands)
    if (band.own > carries * most) best = std::max(best, band.own / band.others);
  return 10 * std::log10(best);
}

const Track& TrackOf(const Score& score, const std::string& name) {
  return *std::ranges::find(score.tracks, name, &Track::name);
}

}  // namespace

Ear::Ear(const Score& score) : score_(score) {
  for (Level level : {Level::Easy, Level::Normal, Level::Hard, Level::Hell})
    for (const std::string& track : TappedTracks(score, level)) names_.insert(track);
}

void Ear::Hear(const Track& track, const Stereo& sound) {
  if (track.side != Side::None) return;  // a voice is another thing to listen to, however loud it is
  std::vector<float> middle(sound.Size());
  for (std::size_t i = 0; i < middle.size(); ++i) middle[i] = (sound.left[i] + sound.right[i]) / 2;
  all_.resize(std::max(all_.size(), middle.size()));
  for (std::size_t i = 0; i < middle.size(); ++i) all_[i] += middle[i];
  if (names_.contains(track.name)) tapped_[track.name] = std::move(middle);
}

std::map<std::string, Strokes> Ear::Compare() const {
  const std::size_t listening = Samples(0.12);  // what comes later belongs to the next note
  std::map<std::string, Strokes> heard;
  for (auto& [name, sound] : tapped_) {
    std::vector<float> rest = all_;
    for (std::size_t i = 0; i < sound.size(); ++i) rest[i] -= sound[i];
    std::map<int, std::vector<Sounding>> strokes;
    for (double frequency = lowest; frequency < highest; frequency *= std::cbrt(2)) {
      const std::vector<float> own = Band(sound, frequency), others = Band(rest, frequency);
      for (const Note& note : TrackOf(score_, name).notes) {
        const std::size_t at = Samples(score_.timeline.Seconds(note.step));
        strokes[int(note.step)].push_back({Energy(own, at, listening), Energy(others, at, listening)});
      }
    }
    for (auto& [step, bands] : strokes) heard[name][step] = StandsOut(bands);
  }
  return heard;
}

std::string TextOf(const std::map<std::string, Strokes>& heard) {
  std::ostringstream text;
  text.precision(3);
  for (auto& [track, strokes] : heard)
    for (auto& [step, decibels] : strokes) text << track << ' ' << step << ' ' << decibels << '\n';
  return text.str();
}

std::map<std::string, Strokes> ReadStrokes(const std::string& file) {
  std::ifstream in(file);
  if (!in) throw std::runtime_error("cannot read " + file + ": sing the song first");
  std::map<std::string, Strokes> heard;
  std::string track;
  int step = 0;
  double decibels = 0;
  while (in >> track >> step >> decibels) heard[track][step] = decibels;
  return heard;
}

}  // namespace sound
