// What dances to sound and film themselves, not to the chart.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/painter.h"
#include "engine/motion/video_player.h"
#include "engine/sound/audio_source.h"

namespace quorvel {

// Listens to the song, or to any other source, as it is heard.
class AudioProcessor : public Component {
 public:
  Event<> onBeat;                               // a strong stroke in the lowest notes
  Event<const std::vector<float>&> onSpectrum;  // in every frame: how strong each band is, from low to high

  Ref<AudioSource> source;  // none: the song's
  int bandCount = 12;

  FIELDS(AudioProcessor, Component, source, bandCount, onBeat)

 private:
  void Frame() override;
  void FindBeat(float bass);

  std::vector<float> bands;
  float usualBass = 0;
  double lastBeat = 0;
};

// A row of things that are as tall as their part of the sound is strong.
class SpectrumEffects : public Component {
  void Started() override;
  void Show(const std::vector<float>& bands);

  std::vector<Ref<Object>> cubeList;  // one for each band
  float height = 1, width = 1;

  FIELDS(SpectrumEffects, Component, cubeList, height, width)
};

// Lights a thing of the stage in the colours of a film, which were written down beforehand.
class ColorFromVideo : public Component {
  void Frame() override;

  Ref<VideoPlayer> videoPlayer;
  std::vector<Color> Colors;
  std::vector<float> ColorTimes;  // seconds of the film, one for each of them
  Ref<Tinted> targetSpriteRenderer;

  std::size_t next = 0;

  FIELDS(ColorFromVideo, Component, videoPlayer, Colors, ColorTimes, targetSpriteRenderer)
};

}  // namespace quorvel
