// For those who make songs: plays one, shows how strong each band of it is, and writes down when its beats
// are heard (scenes/examples/beats.json).
#pragma once
#include "stage/music_visuals.h"

namespace quorvel {

class DNBGenerateDataController : public Visual {
 public:
  void StartGenerateData();
  void FinishGenerateData();  // keeps the beats under the song's id

  std::string songID, songName, singer;
  Ref<AudioSource> audioSource;
  Ref<AudioProcessor> audioProcessor;  // which listens to that source
  bool isPlaying = false;
  float currentTime = 0;         // seconds of the music, as it is heard
  std::vector<float> listNotes;  // when its beats were

  FIELDS(DNBGenerateDataController, Visual, songID, songName, singer, audioSource, audioProcessor)

 private:
  void Started() override;
  void Frame() override;
  void KeepBeat();
  void Draw(Painter& painter) override;  // a line for each band, as high as it is strong

  std::vector<float> spectrum;
};

}  // namespace quorvel
