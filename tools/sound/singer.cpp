#include "singer.h"

#include <algorithm>
#include <array>
#include <map>

#include "drums.h"
#include "tones.h"
#include "voice.h"

namespace sound {

namespace {

constexpr int resonators = 5;
using Resonances = std::array<double, resonators>;

// The shape of the mouth: where it resonates, how loudly and how broadly.
struct Vowel {
  Resonances frequency, decibels, width;
};

const std::map<char, Vowel> vowels = {
    {'a', {{700, 1150, 2600, 3200, 3900}, {0, -5, -13, -16, -26}, {90, 100, 130, 150, 180}}},
    {'e', {{430, 1850, 2600, 3300, 3900}, {0, -11, -14, -16, -26}, {80, 100, 120, 140, 170}}},
    {'i', {{310, 2100, 2850, 3400, 3900}, {0, -13, -17, -19, -28}, {60, 100, 120, 140, 170}}},
    {'o', {{450, 820, 2550, 3100, 3800}, {0, -7, -20, -21, -30}, {80, 90, 120, 140, 170}}},
    {'u', {{340, 680, 2450, 3000, 3800}, {0, -13, -25, -26, -34}, {60, 80, 120, 140, 170}}},
};

// How a consonant closes the mouth: its two lowest resonances and how much still comes out.
struct Closure {
  double first, second, open;
};

Closure ClosureOf(char consonant) {
  switch (consonant) {
    case 'b':
    case 'p':
    case 'm':
    case 'w': return {280, 720, 0.1};
    case 'd':
    case 't':
    case 'n': return {320, 1750, 0.1};
    case 's':
    case 'z': return {300, 1900, 0.2};
    case 'y': return {290, 2200, 0.3};
    case 'l': return {360, 1250, 0.3};
    default: return {320, 1500, 0.6};
  }
}

// Pitch and loudness of the voice for every sample; loudness 0 is silence.
struct Line {
  std::vector<float> frequency, loudness;
};

// Whoever has time for it lets a note grow until its last quarter: in loudness, and in vibrato, which begins
// small. What is over soon stays as it is.
struct Growth {
  double loudness = 1, vibrato = 1;
};

Growth GrowthAt(double t, double seconds) {
  constexpr double shortest = 0.6, lastQuarter = 0.75, louder = 0.6, firstVibrato = 0.5;
  if (seconds <= shortest) return {};
  const double part = std::min(1.0, t / (lastQuarter * seconds)), grown = part * part * (3 - 2 * part);
  return {1 + louder * grown, firstVibrato + grown};
}

Line DrawLine(const Voice& singer, const std::vector<SungNote>& notes, std::size_t size) {
  constexpr double attack = 0.012, release = 0.025, glide = 0.014, vibratoStart = 0.3, vibratoRise = 0.3;
  constexpr std::size_t tail = 4800, legatoGap = 480;
  constexpr double scoop = -90;  // cents below a note that follows a rest

  Line line{std::vector<float>(size), std::vector<float>(size)};
  for (std::size_t k = 0; k < notes.size(); ++k) {
    const SungNote& note = notes[k];
    std::size_t length = note.end - note.start;
    std::size_t sung = std::size_t(double(length) * singer.sung);
    std::size_t next = k + 1 < notes.size() ? notes[k + 1].start : size;
    std::size_t end = std::min({size, note.end + tail, next});
    // The voice lets go a little early, so that the next syllable can be heard.
    std::size_t letGo = note.start + std::max(sung / 2, sung - std::min<std::size_t>(2200, sung / 5));

    bool legato = k > 0 && note.start < notes[k - 1].end + legatoGap;
    double from = legato ? (notes[k - 1].key - note.key) * 100.0 : scoop;
    double before =
        note.start ? line.loudness[note.start - 1] : 0;  // no jump where notes run into each other
    Decay slide(glide), settle(0.12), fade(release);
    Sine vibrato;
    const double cents = note.isStraight ? 0 : singer.vibrato;
    const double seconds = note.isStraight ? 0 : double(sung) / sampleRate;
    for (std::size_t i = note.start; i < end; ++i) {
      double t = double(i - note.start) / sampleRate;
      const Growth growth = GrowthAt(t, seconds);
      double swing = cents * growth.vibrato * std::clamp((t - vibratoStart) / vibratoRise, 0.0, 1.0) *
                     vibrato(singer.trembling);
      line.frequency[i] = float(Frequency(note.key + (from * slide() + swing) / 100));
      double loudness =
          (before + (1 - before) * std::min(1.0, t / attack)) * (0.82 + 0.18 * settle()) * growth.loudness;
      line.loudness[i] = float(i > letGo ? loudness * fade() : loudness);
    }
  }
  return line;
}

// One band-limited impulse a period: the vocal cords.
class Cords {
 public:
  Cords() : pulse_(length * steps + 1) {
    constexpr double bandwidth = 0.8;
    for (int i = 0; i <= length * steps; ++i) {
      double t = double(i) / steps - length / 2.0, x = std::numbers::pi * t * bandwidth;
      double window = 0.42 + 0.5 * std::cos(tau * t / length) + 0.08 * std::cos(2 * tau * t / length);
      pulse_[std::size_t(i)] = float((std::abs(t) < 1e-9 ? 1 : std::sin(x) / x) * bandwidth * window);
    }
  }

  void Strike(std::vector<float>& out, std::size_t at, double lateBy, double gain) const {
    for (int j = 0; j < length; ++j) {
      int index = int(j * steps + steps - (1 - lateBy) * steps);
      std::size_t sample = at + std::size_t(j);
      if (index >= 0 && index <= length * steps && sample < out.size())
        out[sample] += float(pulse_[std::size_t(index)] * gain);
    }
  }

 private:
  static constexpr int length = 24, steps = 64;
  std::vector<float> pulse_;
};

struct Source {
  std::vector<float> cords, flute;
};

Source Breathe(const Voice& singer, const Line& line) {
  static const Cords vocalCords;
  std::size_t size = line.loudness.size();
  Source source{std::vector<float>(size), std::vector<float>(size)};
  Noise air(7);
  double phase = 0;
  for (std::size_t i = 0; i < size; ++i) {
    double loudness = line.loudness[i], frequency = line.frequency[i];
    if (loudness <= 0) {
      phase = 0;
      continue;
    }
    double step = frequency / sampleRate;
    phase += step;
    if (phase >= 1) {
      phase -= 1;
      vocalCords.Strike(source.cords, i, phase / step, loudness * std::sqrt(sampleRate / frequency / 100));
    }
    double turn = tau * phase;
    source.cords[i] += float(air() * singer.breath * loudness * (0.6 + 0.4 * std::cos(turn)));
    double flute = std::sin(turn) + 0.25 * std::sin(2 * turn);
    source.flute[i] = float(flute * loudness * singer.flute * 0.16);
  }
  return source;
}

// Moves from vowel to vowel, closing for the consonants in between.
class Mouth {
 public:
  explicit Mouth(const Voice& singer) : singer_(singer) {
    OpenFor('a');
    frequency_ = toFrequency_;
    gain_ = toGain_;
    width_ = toWidth_;
  }

  void CloseFor(char consonant) {
    Closure closure = ClosureOf(consonant);
    toFrequency_[0] = closure.first * singer_.throat;
    toFrequency_[1] = closure.second * singer_.throat;
    toOpen_ = closure.open;
    speed_ = 0.06;
  }

  void OpenFor(char letter) {
    const Vowel& vowel = vowels.at(letter);
    for (int j = 0; j < resonators; ++j) {
      toFrequency_[j] = vowel.frequency[j] * singer_.throat;
      toGain_[j] = Decibels(vowel.decibels[j] + (j ? singer_.ring : 0));
      toWidth_[j] = vowel.width[j];
    }
    toOpen_ = 1;
    speed_ = 0.03;
  }

  // Called every few samples: muscles are slow. A high voice opens wider, or some of its notes would fall
  // between the resonances and come out thin.
  void Move(double pitch) {
    constexpr double opening = 0.45;
    for (int j = 0; j < resonators; ++j) {
      frequency_[j] += (toFrequency_[j] - frequency_[j]) * speed_;
      gain_[j] += (toGain_[j] - gain_[j]) * 0.03;
      width_[j] += (toWidth_[j] - width_[j]) * 0.03;
      double r = std::exp(-std::numbers::pi * std::max(width_[j], opening * pitch) / sampleRate);
      first_[j] = 2 * r * std::cos(tau * frequency_[j] / sampleRate);
      second_[j] = -r * r;
      scale_[j] = gain_[j] * (1 - r * r) * 0.5 * (j % 2 ? -1 : 1);
    }
    open_ += (toOpen_ - open_) * (toOpen_ < 1 ? 0.05 : 0.03);
  }

  double Shape(double in) {
    double edge = in - beforeLast_, sum = 0;
    beforeLast_ = last_;
    last_ = in;
    for (int j = 0; j < resonators; ++j) {
      double out = edge + first_[j] * one_[j] + second_[j] * two_[j];
      two_[j] = one_[j];
      one_[j] = out;
      sum += out * scale_[j];
    }
    return sum;
  }
  double Open() const { return open_; }

 private:
  const Voice& singer_;
  Resonances frequency_{}, gain_{}, width_{}, toFrequency_{}, toGain_{}, toWidth_{};
  Resonances first_{}, second_{}, scale_{}, one_{}, two_{};
  double last_ = 0, beforeLast_ = 0, open_ = 1, toOpen_ = 1, speed_ = 0.03;
};

std::string SyllableOf(const Voice& singer, const std::vector<SungNote>& notes, std::size_t k) {
  return notes[k].syllable.empty() ? singer.syllables[k % singer.syllables.size()] : notes[k].syllable;
}

std::vector<float> Speak(const Voice& singer, const std::vector<SungNote>& notes, const Line& line) {
  const Source source = Breathe(singer, line);
  constexpr std::size_t closeBefore = 1300, moveEvery = 16;  // the mouth closes just before the beat ...
  constexpr std::size_t ringOut = 4800;
  std::vector<float> voice(source.cords.size());
  Mouth mouth(singer);
  double soft = 0, softness = 1 - std::exp(-tau * singer.warmth / sampleRate);
  std::size_t closing = 0, opening = 0, quietSince = 0;
  for (std::size_t i = 0; i < voice.size(); ++i) {
    if (closing < notes.size() && i + closeBefore >= notes[closing].start)
      mouth.CloseFor(SyllableOf(singer, notes, closing++)[0]);
    if (opening < notes.size() && i >= notes[opening].start)  // ... and opens on it
      mouth.OpenFor(SyllableOf(singer, notes, opening++).back());
    if (i % moveEvery == 0) mouth.Move(line.frequency[i]);
    if (source.cords[i] != 0) quietSince = i;
    if (i > quietSince + ringOut) continue;  // nothing is left to hear in a long rest

    soft += (mouth.Shape(source.cords[i]) - soft) * softness;
    double sample = (source.flute[i] + soft * 2.2) * mouth.Open();
    voice[i] = float(std::tanh(sample * singer.buzz) / singer.buzz);
  }
  return voice;
}

// Some vowels ring far louder than others. Singers make up for most of it, so that the tune stays one line,
// and only what is meant stands out of it.
void EvenOut(std::vector<float>& voice, const std::vector<SungNote>& notes) {
  constexpr double madeUp = 0.85, smoothing = 0.005;
  std::vector<double> levels;
  double sum = 0;
  for (const SungNote& note : notes) {
    double energy = 1e-9;
    for (std::size_t i = note.start; i < std::min(note.end, voice.size()); ++i) energy += voice[i] * voice[i];
    levels.push_back(std::sqrt(energy / double(note.end - note.start)));
    sum += levels.back();
  }
  double gain = 1;
  for (std::size_t i = 0, k = 0; i < voice.size() && !notes.empty(); ++i) {
    while (k + 1 < notes.size() && notes[k + 1].start <= i) ++k;
    double wanted = std::pow(sum / double(notes.size()) / levels[k], madeUp) * notes[k].loudness;
    gain += (wanted - gain) * smoothing;
    voice[i] *= float(gain);
  }
}

// The noise of a consonant: a click of the tongue, a hiss or a breath around the beginning of the note.
struct Hiss {
  double frequency, sharpness;
  double before, after;  // seconds
  double level;
};

const std::map<char, Hiss> hisses = {
    {'t', {4200, 1.5, 0.004, 0.016, 0.025}}, {'d', {2600, 1.5, 0.004, 0.012, 0.012}},
    {'s', {6500, 2.0, 0.05, 0.02, 0.017}},   {'z', {5600, 2.5, 0.04, 0.03, 0.014}},
    {'h', {1500, 0.8, 0.06, 0.04, 0.017}},
};

void AddHiss(std::vector<float>& voice, const Hiss& hiss, double level, std::size_t onset) {
  Noise air(std::uint32_t(hiss.frequency));
  Filter teeth(hiss.frequency, hiss.sharpness);
  std::size_t rise = std::min(onset, Samples(hiss.before)), length = rise + Samples(hiss.after);
  for (std::size_t i = 0; i < length && onset - rise + i < voice.size(); ++i) {
    double part = i < rise ? double(i) / double(rise) : double(length - i) / double(length - rise);
    teeth.Run(air());
    voice[onset - rise + i] += float(teeth.band * part * level);
  }
}

// Two faint copies, a few milliseconds late and slowly wandering, give the voice some width.
void Widen(Stereo& out, const std::vector<float>& voice) {
  auto late = [&](std::size_t i, double milliseconds) {
    double position = double(i) - milliseconds * sampleRate / 1000;
    if (position < 1) return 0.0;
    auto whole = std::size_t(position);
    double part = position - double(whole);
    return voice[whole] * (1 - part) + voice[whole + 1] * part;
  };
  Sine wander;
  for (std::size_t i = 0; i < voice.size(); ++i) {
    double shift = 0.8 * wander(0.7);
    out.Add(i, voice[i] + 0.22 * late(i, 11 + shift), voice[i] + 0.22 * late(i, 14 - shift));
  }
}

void Sparkle(const Voice& singer, Stereo& out, const std::vector<SungNote>& notes) {
  constexpr std::size_t apart = 4000;  // quick runs sparkle once
  std::vector<Hit> ticks;
  for (std::size_t k = 0; k < notes.size(); ++k) {
    if (k && notes[k].start < notes[k - 1].start + apart) continue;
    if (singer.light == "tick")
      ticks.push_back({notes[k].start, singer.lightLevel});
    else
      PlayTone(singer.light, out, {notes[k].start, 3000, notes[k].key + singer.lightKey, singer.lightLevel});
  }
  if (!ticks.empty()) PlayDrum(singer.light, out, ticks);
}

}  // namespace

void Sing(const std::string& name, Stereo& out, const std::vector<SungNote>& notes) {
  const Voice& singer = VoiceOf(name);
  constexpr double breathiness = 20;  // who has much air in the voice also hisses more
  std::vector<float> voice = Speak(singer, notes, DrawLine(singer, notes, out.Size()));
  EvenOut(voice, notes);
  for (std::size_t k = 0; k < notes.size(); ++k)
    if (auto hiss = hisses.find(SyllableOf(singer, notes, k)[0]); hiss != hisses.end())
      AddHiss(voice, hiss->second, hiss->second.level * (1 + breathiness * singer.breath), notes[k].start);
  Widen(out, voice);
  Sparkle(singer, out, notes);
}

}  // namespace sound
