#include "mixing.h"

#include <algorithm>
#include <array>
#include <deque>

namespace sound {

void Mix(Stereo& out, const Stereo& in, double gain, double pan) {
  auto l = float(gain * std::min(1.0, 1 - pan)), r = float(gain * std::min(1.0, 1 + pan));
  for (std::size_t i = 0; i < std::min(out.Size(), in.Size()); ++i) {
    out.left[i] += in.left[i] * l;
    out.right[i] += in.right[i] * r;
  }
}

void Spread(Stereo& sound, double width, double seconds) {
  constexpr double bassBelow = 300;
  Filter bass(bassBelow, 0.7);
  std::vector<float> later(Samples(seconds));
  for (std::size_t i = 0, at = 0; i < sound.Size(); ++i, at = (at + 1) % later.size()) {
    bass.Run(later[at]);
    later[at] = (sound.left[i] + sound.right[i]) / 2;
    sound.left[i] += float(bass.high * width);
    sound.right[i] -= float(bass.high * width);
  }
}

void Duck(Stereo& sound, const std::vector<std::size_t>& kicks, double depth) {
  constexpr double recovery = 0.09, smoothing = 0.004;  // the dip itself must not click
  Decay dip(recovery);
  double target = 0, now = 0;
  std::size_t next = 0;
  for (std::size_t i = 0; i < sound.Size(); ++i) {
    if (next < kicks.size() && kicks[next] <= i) {
      dip = Decay(recovery);
      target = depth;
      ++next;
    }
    now += (target * dip() - now) * smoothing;
    sound.left[i] *= float(1 - now);
    sound.right[i] *= float(1 - now);
  }
}

void StepBack(Stereo& sound, const std::vector<std::pair<std::size_t, std::size_t>>& sung, double depth) {
  constexpr double back = 0.03, forth = 0.3;  // seconds: nobody should hear it between two words
  const double goes = 1 / (back * sampleRate), comes = 1 / (forth * sampleRate);
  double now = 0;
  std::size_t next = 0, end = 0;
  for (std::size_t i = 0; i < sound.Size(); ++i) {
    for (; next < sung.size() && sung[next].first <= i; ++next) end = std::max(end, sung[next].second);
    const double target = i < end ? depth : 0;
    now += (target - now) * (target > now ? goes : comes);
    sound.left[i] *= float(1 - now);
    sound.right[i] *= float(1 - now);
  }
}

namespace {

// The ear hears bass less and the upper middle more: the two filters of BS.1770, for 48 kHz.
class Ear {
 public:
  double Hear(double in) {
    double a = in + 1.69065929318241 * a1_ - 0.73248077421585 * a2_;
    double shelf = 1.53512485958697 * a - 2.69169618940638 * a1_ + 1.19839281085285 * a2_;
    a2_ = a1_;
    a1_ = a;
    double b = shelf + 1.99004745483398 * b1_ - 0.99007225036621 * b2_;
    double out = b - 2 * b1_ + b2_;
    b2_ = b1_;
    b1_ = b;
    return out;
  }

 private:
  double a1_ = 0, a2_ = 0, b1_ = 0, b2_ = 0;
};

// Energy of overlapping blocks of 0.4 s.
std::vector<double> Blocks(const Stereo& sound) {
  constexpr std::size_t hop = 4800, hops = 4;
  Ear left, right;
  std::vector<double> energy, blocks;
  for (std::size_t at = 0; at + hop <= sound.Size(); at += hop) {
    double sum = 0;
    for (std::size_t i = at; i < at + hop; ++i) {
      double l = left.Hear(sound.left[i]), r = right.Hear(sound.right[i]);
      sum += l * l + r * r;
    }
    energy.push_back(sum / (hop * hops));
  }
  for (std::size_t i = 0; i + hops <= energy.size(); ++i)
    blocks.push_back(energy[i] + energy[i + 1] + energy[i + 2] + energy[i + 3]);
  return blocks;
}

double MeanAbove(const std::vector<double>& blocks, double gate) {
  double sum = 0;
  int count = 0;
  for (double block : blocks)
    if (block > gate) {
      sum += block;
      ++count;
    }
  return count ? sum / count : 1e-12;
}

}  // namespace

double Loudness(const Stereo& sound) {
  constexpr double offset = -0.691, silence = -70, relativeGate = 0.1;  // all from BS.1770
  auto blocks = Blocks(sound);
  double gate = std::pow(10, (silence - offset) / 10);
  gate = std::max(gate, MeanAbove(blocks, gate) * relativeGate);
  return offset + 10 * std::log10(MeanAbove(blocks, gate));
}

bool SetLoudness(Stereo& sound, double lufs) {
  constexpr double nothing = -90;
  double now = Loudness(sound);
  if (now < nothing) return false;
  sound.Scale(Decibels(lufs - now));
  return true;
}

namespace {

constexpr int phases = 4, taps = 12;  // four points for each sample, as the standard for true peaks asks

std::array<std::array<float, taps>, phases> MakeInterpolation() {
  std::array<std::array<float, taps>, phases> table{};
  for (int phase = 0; phase < phases; ++phase) {
    double sum = 0;
    for (int tap = 0; tap < taps; ++tap) {
      double t = tap - (taps / 2 - 1) - double(phase) / phases, x = std::numbers::pi * t;
      double window = 0.5 + 0.5 * std::cos(tau * t / (taps + 1));
      double value = (std::abs(t) < 1e-9 ? 1 : std::sin(x) / x) * window;
      table[std::size_t(phase)][std::size_t(tap)] = float(value);
      sum += value;
    }
    for (float& value : table[std::size_t(phase)]) value /= float(sum);
  }
  return table;
}

// Raises `highest` to the highest point between each sample and the next one. Goes by blocks, tap by tap,
// which the compiler turns into wide instructions: this is the most expensive step of a mix.
void RaiseTo(std::vector<float>& highest, const std::vector<float>& in) {
  static const auto table = MakeInterpolation();
  constexpr std::size_t before = taps / 2 - 1, block = 512;
  std::array<float, block + taps> around{};
  for (std::size_t at = 0; at < in.size(); at += block) {
    for (std::size_t i = 0; i < around.size(); ++i) {
      std::size_t sample = at + i;  // counted from `before` samples earlier
      around[i] = sample >= before && sample - before < in.size() ? in[sample - before] : 0;
    }
    std::array<float, block> peaks{};
    for (const auto& phase : table) {
      std::array<float, block> between{};
      for (std::size_t tap = 0; tap < taps; ++tap)
        for (std::size_t i = 0; i < block; ++i) between[i] += around[i + tap] * phase[tap];
      for (std::size_t i = 0; i < block; ++i) peaks[i] = std::max(peaks[i], std::abs(between[i]));
    }
    for (std::size_t i = 0; i < std::min(block, in.size() - at); ++i)
      highest[at + i] = std::max(highest[at + i], peaks[i]);
  }
}

void RaiseTo(std::vector<float>& highest, const Stereo& sound) {
  RaiseTo(highest, sound.left);
  RaiseTo(highest, sound.right);
}

}  // namespace

double TruePeak(const Stereo& sound) {
  std::vector<float> highest(sound.Size());
  RaiseTo(highest, sound);
  float peak = highest.empty() ? 0 : *std::max_element(highest.begin(), highest.end());
  return 20 * std::log10(std::max(peak, 1e-6f));
}

void Reverberate(Stereo& sound, double seconds) {
  // Eight delay lines of unrelated lengths, each fed from all: the echoes get dense quickly.
  constexpr int lines = 8;
  constexpr std::array<std::size_t, lines> lengths = {1447, 1693, 1931, 2179, 2417, 2729, 3023, 3361};
  constexpr std::size_t firstEcho = 720;
  constexpr double airDamping = 0.55, lowest = 220;

  std::array<std::vector<float>, lines> delay;
  std::array<double, lines> gain{}, dull{}, out{};
  std::array<std::size_t, lines> at{};
  for (int k = 0; k < lines; ++k) {
    delay[k].resize(lengths[k]);
    gain[k] = std::pow(10, -3 * double(lengths[k]) / sampleRate / seconds);
  }
  Filter left(lowest, 0.7), right(lowest, 0.7);
  std::vector<float> wait(firstEcho);
  for (std::size_t i = 0, w = 0; i < sound.Size(); ++i, w = (w + 1) % firstEcho) {
    double in = wait[w], sum = 0;
    wait[w] = (sound.left[i] + sound.right[i]) * 0.5f;
    for (int k = 0; k < lines; ++k) {
      dull[k] += (delay[k][at[k]] - dull[k]) * airDamping;
      out[k] = dull[k] * gain[k];
      sum += out[k];
    }
    for (int k = 0; k < lines; ++k) {
      delay[k][at[k]] = float(in * 0.35 + out[k] - sum * 2 / lines);
      if (++at[k] == lengths[k]) at[k] = 0;
    }
    left.Run(out[0] + out[2] - out[4] + out[6]);
    right.Run(out[1] - out[3] + out[5] + out[7]);
    sound.left[i] = float(left.high);
    sound.right[i] = float(right.high);
  }
}

void Limit(const std::vector<Stereo*>& tracks, double ceilingDecibels, double release) {
  constexpr std::size_t lookAhead = 240;  // 5 ms: turned down before the peak comes, so nothing clicks
  std::size_t size = tracks.at(0)->Size();
  auto ceiling = float(Decibels(ceilingDecibels));

  std::vector<float> highest(size);
  Stereo sum(size);
  for (Stereo* track : tracks) {
    RaiseTo(highest, *track);
    Mix(sum, *track, 1);
  }
  if (tracks.size() > 1) RaiseTo(highest, sum);

  std::vector<float> gain(size);
  std::deque<std::size_t> coming;  // samples within the look-ahead, each lower than those behind it
  for (std::size_t i = 0, ahead = 0; i < size; ++i) {
    for (; ahead < std::min(size, i + lookAhead + 1); ++ahead) {
      while (!coming.empty() && highest[coming.back()] <= highest[ahead]) coming.pop_back();
      coming.push_back(ahead);
    }
    while (coming.front() < i) coming.pop_front();
    gain[i] = std::min(1.0f, ceiling / std::max(highest[coming.front()], 1e-9f));
  }

  double now = 1;
  for (std::size_t i = 0; i < size; ++i) {
    if (gain[i] < now)
      now = std::max<double>(gain[i], now - (1 - gain[i]) / (lookAhead / 4.0));
    else
      now += (gain[i] - now) * release;
    for (Stereo* track : tracks) {
      track->left[i] *= float(now);
      track->right[i] *= float(now);
    }
  }
}

void Brighten(Stereo& sound, double frequency, double decibels) {
  double more = Decibels(decibels) - 1;
  for (auto* side : {&sound.left, &sound.right}) {
    Filter air(frequency, 0.7);
    for (float& sample : *side) {
      air.Run(sample);
      sample += float(air.high * more);
    }
  }
}

void FadeOut(Stereo& sound, double seconds) {
  std::size_t length = std::min(sound.Size(), Samples(seconds));
  for (std::size_t i = 0; i < length; ++i) {
    float gain = float(i) / float(length);
    sound.left[sound.Size() - 1 - i] *= gain;
    sound.right[sound.Size() - 1 - i] *= gain;
  }
}

}  // namespace sound
