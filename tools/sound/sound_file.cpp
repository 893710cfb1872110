/*
 * Turns stereo samples into Ogg Vorbis files and back, and writes texts, throwing when a file
 * cannot be opened or written. Both writers hand WriteWhole a function that fills a temporary
 * neighbour, which takes the final name only once that function has returned. A failure inside it
 * must therefore be thrown, or a broken file would be renamed into place.
 */
#include "sound_file.h"

#include <sndfile.h>

#include <algorithm>
#include <fstream>
#include <iterator>
#include <memory>
#include <stdexcept>

namespace sound {

namespace fs = std::filesystem;

namespace {

using File = std::unique_ptr<SNDFILE, decltype(&sf_close)>;

[[noreturn]] void Fail(const std::string& what, const fs::path& file) {
  throw std::runtime_error(what + " " + file.string());
}

void WriteFrames(SNDFILE* file, const std::vector<float>& samples, std::size_t channels,
                 const fs::path& path) {
  constexpr std::size_t atOnce = 4096;  // one huge write overflows the encoder's stack
  std::size_t frames = samples.size() / channels;
  // Channels are interleaved, so frame `at` begins at sample at * channels. 10000 frames go out as
  // 4096, 4096 and 1808.
  for (std::size_t at = 0; at < frames; at += atOnce) {
    auto count = sf_count_t(std::min(atOnce, frames - at));
    if (sf_writef_float(file, &samples[at * channels], count) != count) Fail("cannot write", path);
  }
}

}  // namespace

void WriteWhole(const fs::path& file, const std::function<void(const fs::path&)>& write) {
  if (file.has_parent_path()) fs::create_directories(file.parent_path());
  fs::path unfinished = file;
  unfinished += ".unfinished";
  try {
    write(unfinished);
    fs::rename(unfinished, file);
  } catch (...) {
    // With an error code, remove does not throw, so the caller gets the first fault even if there
    // is nothing to remove.
    std::error_code ignored;
    fs::remove(unfinished, ignored);
    throw;
  }
}

static bool Holds(const fs::path& file, const std::string& text) {
  std::ifstream in(file, std::ios::binary);
  return in && std::string(std::istreambuf_iterator<char>(in), {}) == text;
}

void WriteText(const fs::path& file, const std::string& text) {
  if (Holds(file, text)) return;
  WriteWhole(file, [&](const fs::path& path) {
    std::ofstream out(path);
    out << text;
    // Buffered text may fail only when it is flushed, so the stream is closed before its state is
    // tested.
    out.close();
    if (!out) Fail("cannot write", file);
  });
}

void WriteOgg(const fs::path& file, const Stereo& sound, Channels channels) {
  auto count = std::size_t(channels);
  std::vector<float> samples;
  samples.reserve(sound.Size() * count);
  for (std::size_t i = 0; i < sound.Size(); ++i) {
    samples.push_back(sound.left[i]);
    if (channels == Channels::Stereo) samples.push_back(sound.right[i]);
  }
  WriteWhole(file, [&](const fs::path& path) {
    SF_INFO info{};
    info.samplerate = int(sampleRate);
    info.channels = int(count);
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    // Its destructor closes the file when this function returns, thus before WriteWhole renames
    // it.
    File out(sf_open(path.c_str(), SFM_WRITE, &info), sf_close);
    if (!out) Fail("cannot write", file);
    double quality = 0.45;
    sf_command(out.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    WriteFrames(out.get(), samples, count, file);
  });
}

Stereo ReadSound(const fs::path& file) {
  SF_INFO info{};
  File in(sf_open(file.c_str(), SFM_READ, &info), sf_close);
  if (!in) Fail("cannot read", file);
  auto channels = std::size_t(info.channels);
  std::vector<float> samples(std::size_t(info.frames) * channels);
  sf_readf_float(in.get(), samples.data(), info.frames);
  Stereo sound{std::size_t(info.frames)};
  for (std::size_t i = 0; i < sound.Size(); ++i) {
    sound.left[i] = samples[i * channels];
    // The last channel of the frame: of two it is sample 2i + 1, of one it is the left sample
    // again.
    sound.right[i] = samples[i * channels + channels - 1];
  }
  return sound;
}

}  // namespace sound
