// Mixes sounds into tracks with the program ffmpeg. That takes its time (20 s for 1,000 hits), so do it
// beside the game.
#pragma once
#include <map>
#include <string>

namespace quorvel {

using HitSamples = std::map<int, std::string>;  // by the millisecond at which each is heard: its file

class AudioTranscoder {
 public:
  // Both answer what went wrong; empty when nothing did. `volume` is in percent.

  // The samples alone, on a track as long as the one at `basePath`.
  static std::string MixTracks(const std::string& basePath, const HitSamples& samples,
                               const std::string& outputName, const std::string& workFolder, int volume);
  // Makes the mix as loud all along as one can listen to: MixTracks ends with it.
  static std::string NormalizeTrack(const std::string& outputName, int volume);
};

}  // namespace quorvel
