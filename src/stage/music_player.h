// Plays a song: the instrumental, whose position is the time of everything that happens in a song, and the
// voices, which stay with it to the sample.
//
//   player->onLoadMusicCompleted.Add(this, [this] { player->Play(); });
//   player->LoadSongAudio(song, map);
#pragma once
#include <optional>

#include "catalogue/song.h"
#include "engine/media/clip.h"
#include "engine/objects/background.h"
#include "engine/sound/audio_source.h"

namespace quorvel {

class MapData;

class MusicPlayer : public Component {
 public:
  // ---- loading: one of the events follows, once. Files are decoded beside the game ----
  virtual void LoadSongAudio(const Song& song, Ref<MapData> map);  // the stage's music, else files
  virtual void LoadSongAudio(const Song& song, const ClipPtr& clip,
                             const ClipPtr& voices = nullptr);  // these
  // Of a song whose stage has no music: how long its files play, in seconds. 0: one is missing, or damaged.
  static Answer<double> LengthOfFiles(Song song);
  void LoadCloudSongAudio(const Song& song);  // the player's own music, wherever it is
  virtual bool IsReadyToPlay() const;
  Event<> onLoadMusicCompleted, onLoadMusicError;
  void Dispose();  // forgets the music

  // ---- playing ----
  virtual void Play();
  virtual void Pause();
  virtual void ChangeTime(float seconds);
  virtual void ChangePlaybackSpeed(float speed);
  // What is at this time meets the ear SoundDelay() later, on any output that tells its latency.
  virtual float GetTime() const;
  virtual float GetLength() const;

  virtual void SetVolume(bool voices, float volume);  // times the master volume
  Ref<AudioSource> GetAudioSource() const { return instrumentalSource; }

 protected:
  void Created() override;

  void Begin(bool hasVocal);  // forgets what was played or loaded before
  bool IsLoading() const { return !isLoadCompleteRaised; }
  virtual void OnClipLoaded();  // another part of the song has come; it may have been the last
  void Fail(const std::string& reason);

 private:
  using Track = Background<ClipPtr>;
  Routine TakeClips(ClipPtr instrumental, ClipPtr voices);
  Routine TakeFiles(Track instrumental, std::optional<Track> voices);
  void PlayVoices();
  void ApplyVolume();

  Ref<AudioSource> instrumentalSource, voicesSource;
  bool hasVocal_ = false;
  bool isLoadCompleteRaised = true;  // or the error, of the load that was asked for last
  float instrumentalVolume_ = 1, voicesVolume_ = 1;
  RoutineHandle load_;

  FIELDS(MusicPlayer, Component)
};

}  // namespace quorvel
