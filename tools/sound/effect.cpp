/*
 * Turns a recipe of text lines into one finished stereo sound. RenderEffect splits each line and
 * hands it to a Recipe, which renders a layer into a buffer of its own, brings it to the asked
 * peak and mixes it into the shared effect. Lines for the room and the end are only remembered, so
 * they may stand anywhere; Finish applies them once all layers are in.
 */
#include "effect.h"

#include <algorithm>
#include <fstream>
#include <optional>
#include <stdexcept>

#include "drums.h"
#include "font_player.h"
#include "harmony.h"
#include "mixing.h"
#include "singer.h"
#include "source_error.h"
#include "tones.h"
#include "words.h"

namespace sound {

namespace {

constexpr double longest = 6;  // seconds

// The first word names the kind of layer and the rest are its arguments. Word throws on a missing
// one, so the players below can ask for arguments without counting them first.
struct Layer {
  Words words;  // what comes before the options
  std::size_t start = 0, length = Samples(0.2);
  double decibels = -6, pan = 0;

  const std::string& Word(std::size_t i) const {
    if (i >= words.size()) throw std::runtime_error("'" + Join(words) + "' is not complete");
    return words[i];
  }
};

// Options may stand anywhere in the line, and a repeated one overrides the earlier. "bell d5 at 60
// for 100 db -12" leaves the words bell and d5, a start of 0.06 s, a length of 0.1 s and a peak of
// -12 dB.
Layer ReadLayer(const Words& line) {
  Layer layer;
  for (std::size_t i = 0; i < line.size(); ++i) {
    const std::string& word = line[i];
    // Moves i on to the number, so that the loop doesn't take it for a word of the layer.
    auto value = [&](double lowest, double highest) {
      if (i + 1 == line.size()) throw std::runtime_error("'" + word + "' lacks its number");
      return Number(line[++i], lowest, highest);
    };
    if (word == "at")
      layer.start = Samples(value(0, longest * 1000) / 1000);
    else if (word == "for")
      layer.length = Samples(value(1, longest * 1000) / 1000);
    else if (word == "db")
      layer.decibels = value(-90, 12);
    else if (word == "pan")
      layer.pan = value(-1, 1);
    else
      layer.words.push_back(word);
  }
  // Start and length can each be in range and still be too long together: at 4000 for 3000 ends at
  // 7 s.
  if (layer.start + layer.length > Samples(longest)) throw std::runtime_error("an effect lasts at most 6 s");
  return layer;
}

// The lower bound keeps both ends of a glide above zero, as Sweep and Air divide one by the other
// and raise the result to a power.
double Pitch(const std::string& word) { return Number(word, 10, 20000); }  // in Hz

void Sweep(Stereo& out, const Layer& layer) {
  const double from = Pitch(layer.Word(1)), to = Pitch(layer.Word(2));
  Sine sine;
  for (std::size_t i = 0; i < layer.length; ++i) {
    double part = double(i) / double(layer.length);
    // The pitch moves by equal ratios in equal times: from 420 to 150 Hz it is at 251 Hz halfway,
    // not 285. The loudness rises over the first twentieth and falls to nothing at the end.
    double sample =
        sine(from * std::pow(to / from, part)) * std::min(1.0, part * 20) * std::pow(1 - part, 1.5);
    out.Add(layer.start + i, sample, sample);
  }
}

void Air(Stereo& out, const Layer& layer) {
  const double from = Pitch(layer.Word(1)), to = Pitch(layer.Word(2));
  Noise noise(99);
  Filter filter(from, 1.6);
  for (std::size_t i = 0; i < layer.length; ++i) {
    double part = double(i) / double(layer.length);
    filter.Tune(from * std::pow(to / from, part), 1.6);
    filter.Run(noise());
    // The power of 0.6 brings the loudest point forward to a little under a third of the length.
    double sample = filter.band * std::sin(std::numbers::pi * std::pow(part, 0.6));
    out.Add(layer.start + i, sample, sample);
  }
}

void SingOne(Stereo& out, const Layer& layer) {
  std::string syllable = layer.words.size() > 3 ? layer.words[3] : "la";
  Sing(layer.Word(1), out, {{layer.start, layer.start + layer.length, KeyOf(layer.Word(2)), syllable}});
}

// Eighteen voices that call out and rise, and their hands.
void Crowd(Stereo& out, const Layer& layer) {
  // All random choices come from one generator with a fixed seed, so the crowd is the same each
  // time. Adding, removing or reordering a draw changes every voice and clap after it.
  constexpr int voices = 18;
  const char* who[] = {"pip", "miri", "skipper"};
  Noise chance(5);
  double length = double(layer.length);
  for (int i = 0; i < voices; ++i) {
    std::size_t start = layer.start + Samples(0.09 * (chance() + 1));
    std::size_t rise = start + std::size_t(length * 0.35);
    std::size_t end = start + std::size_t(length * (0.75 + 0.1 * chance()));
    int key = 62 + int(9 * chance()) - (i % 3 == 2 ? 12 : 0);
    Stereo voice(out.Size());
    Sing(who[i % 3], voice, {{start, rise, key, i % 2 ? "ya" : "we"}, {rise, end, key + 4, "a"}});
    Mix(out, voice, 0.3, chance());
  }
  std::vector<Hit> claps;
  // Here at is a fraction of the length, which gives 61 ever softer claps whatever the length; in
  // a crowd of 2200 ms they come about 35 ms apart.
  for (double at = 0.03; at < 1; at += 0.016)
    claps.push_back({layer.start + std::size_t(length * (at + 0.006 * chance())), 0.12 * (1 - at)});
  PlayDrum("clap", out, claps);
}

class Recipe {
 public:
  explicit Recipe(const std::string& soundFont) : soundFont_(soundFont), effect_(Samples(longest)) {}

  void Add(const Words& line) {
    if (line[0] == "room") {
      roomSeconds_ = line.size() == 3 ? Number(line[1], 0, 20)
                                      : throw std::runtime_error("room needs seconds and strength");
      roomStrength_ = Number(line[2], 0, 4);
      return;
    }
    if (line[0] == "end") {
      end_ = Samples(Number(Join(line, 1), 1, longest * 1000) / 1000);
      return;
    }
    Layer layer = ReadLayer(line);
    Stereo sound(effect_.Size());
    Play(sound, layer);
    double peak = 0;
    for (auto* side : {&sound.left, &sound.right})
      for (float sample : *side) peak = std::max<double>(peak, std::abs(sample));
    // Dividing by the measured peak makes db mean the same for every instrument: a layer that
    // peaks at 0.25 gets a gain of about 2 for -6 dB. A silent layer is left out, as it would
    // divide by zero.
    if (peak > 0) Mix(effect_, sound, Decibels(layer.decibels) / peak, layer.pan);
  }

  // The order matters: the echo comes before the cut, so that end silences it too, and the limiter
  // sees only what remains. The effect is moved out at the end, so call this once, after the last
  // Add.
  Stereo Finish() {
    constexpr double peak = -1.5, silence = 3e-4;
    if (roomStrength_ > 0) {
      Stereo room = effect_;
      Reverberate(room, roomSeconds_);
      Mix(effect_, room, roomStrength_);
    }
    if (end_) {
      effect_.Resize(std::min(*end_, effect_.Size()));
      FadeOut(effect_, double(*end_) / sampleRate / 2);
    }
    std::size_t end = effect_.Size();
    // Both sides must be silent for a sample to go, and 20 ms stay even if nothing sounds.
    while (end > Samples(0.02) && std::abs(effect_.left[end - 1]) < silence &&
           std::abs(effect_.right[end - 1]) < silence)
      --end;
    effect_.Resize(end);
    Limit({&effect_}, peak);
    FadeOut(effect_, 0.01);
    return std::move(effect_);
  }

 private:
  void Play(Stereo& out, const Layer& layer) {
    const std::string& kind = layer.Word(0);
    if (kind == "drum")
      PlayDrum(layer.Word(1), out, {{layer.start, 1}});
    else if (kind == "sweep")
      Sweep(out, layer);
    else if (kind == "air")
      Air(out, layer);
    else if (kind == "sing")
      SingOne(out, layer);
    else if (kind == "crowd")
      Crowd(out, layer);
    else if (kind == "font")
      Font().Play(layer.Word(1), out, {{layer.start, layer.length, double(KeyOf(layer.Word(2))), 1}});
    else {
      NeedTone(kind);  // before its note is read: it may be a misspelt layer
      PlayTone(kind, out, {layer.start, layer.length, double(KeyOf(layer.Word(1))), 1});
    }
  }

  FontPlayer& Font() {  // loading it takes longer than all the rest, so only when it is needed
    if (!fontPlayer_) fontPlayer_.emplace(soundFont_);
    return *fontPlayer_;
  }

  std::string soundFont_;
  std::optional<FontPlayer> fontPlayer_;
  Stereo effect_;
  double roomSeconds_ = 0, roomStrength_ = 0;
  // Empty means that no end was given; the effect then stops where its sound dies away.
  std::optional<std::size_t> end_;
};

}  // namespace

Stereo RenderEffect(const std::string& file, const std::string& soundFont) {
  std::ifstream in(file);
  if (!in) throw std::runtime_error("cannot read " + file);
  Recipe recipe(soundFont);
  int number = 0;
  for (std::string text; std::getline(in, text);) {
    // Blank lines count as well, so that an error names the right line, but they never reach Add,
    // which reads the first word unchecked.
    ++number;
    Words line = Split(text);
    if (line.empty()) continue;
    try {
      recipe.Add(line);
    } catch (const std::exception& error) {
      throw SourceError(file, number, error.what());
    }
  }
  return recipe.Finish();
}

}  // namespace sound
