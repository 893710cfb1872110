// Plays one clip at a time: a song, a voice, an effect.
#pragma once
#include <limits>

#include "engine/media/clip.h"
#include "engine/objects/object.h"
#include "engine/sound/voice.h"

namespace engine {

// Its position is a matter of arithmetic and as smooth as the frames: it reads the same during one frame, and
// sources that are started, moved or slowed in one frame stay together to the sample.
class AudioSource : public Component {
 public:
  void SetClip(ClipPtr clip);  // stops
  const ClipPtr& GetClip() const { return clip; }

  void Play();   // from where it is; from the beginning after the end
  void Pause();  // keeps the position
  void Stop();   // back to the beginning
  bool IsPlaying() const { return running_ && Reached() < End(); }

  double Time() const;  // seconds into the clip; the clip's length after its end
  void SetTime(double seconds);
  double Length() const { return clip ? clip->Length() : 0; }

  void SetPitch(float newPitch);  // 2 is twice as fast and an octave higher
  void SetVolume(float newVolume) { volume = newVolume; }
  float Volume() const { return volume; }

  void SetLoop(bool on, double from = 0, double to = 0);  // to 0: the clip's end
  bool Loops() const { return loop; }
  void EndAt(double mixerTime);  // stops this run at Mixer::Now() == mixerTime, to the sample

  // What is at the position now meets the ear this much later, whatever the device adds by itself. So things
  // that are to be seen when they are heard get a fixed time to come. 0: as soon as possible.
  void HeardAfter(double seconds) { heardAfter = seconds; }
  double HeardTime() const;  // the position that meets the ear now, for things that dance

 private:
  friend class Mixer;
  void Created() override;
  void Enabled() override;
  void Disabled() override;

  void Anchor();           // the line to the future starts here and now
  double Reached() const;  // counted on without the laps of a loop, past the end
  double End() const;
  double Folded(double reached) const;
  double LoopTo() const;
  double Delay() const;
  bool IsHeard() const;
  Voice MakeVoice() const;

  ClipPtr clip;
  float volume = 1, pitch = 1;
  bool loop = false;
  double loopFrom = 0, loopTo = 0;
  double heardAfter = 0;
  std::string group;           // see Mixer::SetLevel
  bool playWhenShown = false;  // starts whenever its object becomes active

  std::uint32_t number_ = 0, run_ = 0;
  bool active_ = false, running_ = false;
  double start_ = 0, from_ = 0;  // it was at `from_` when the mixer's time was `start_`
  double endAt_ = std::numeric_limits<double>::infinity();

  FIELDS(AudioSource, Component, clip, volume, pitch, loop, loopFrom, loopTo, heardAfter, group,
         playWhenShown)
};

}  // namespace engine
