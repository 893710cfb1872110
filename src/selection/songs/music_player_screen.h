// Lets one hear songs before one sings them: a piece of each, one after the other. The music of the menus
// rests meanwhile, and a song that starts silences it.
#pragma once
#include "catalogue/song.h"
#include "engine/draw/label.h"
#include "engine/sound/audio_source.h"
#include "engine/widgets/image.h"
#include "engine/widgets/slider.h"

namespace quorvel {

class MusicPlayerScreen : public Component {
 public:
  static inline Ref<MusicPlayerScreen> ins;
  static bool Has(const Song& song);  // something of it to play

  void Play(const SongPtr& song);    // one that plays or waits already goes on as it is
  void Toggle(const SongPtr& song);  // what its row does: a second tap ends it
  bool IsPlaying() const { return isPlaying; }
  const SongPtr& Current() const { return currentSong; }

  // ---- its buttons ----
  void OnClickButtonPlay();
  void OnClickButtonPause();
  void OnClickButtonNext() { Step(1); }
  void OnClickButtonPrevious() { Step(-1); }
  void OnClickButtonRandomMusic();
  void OnClickButtonRepeatMusic();
  void OnSongProgressChanged(float second);
  void OnClickButtonHide();  // off the left edge, while the music goes on
  void OnClickButtonShow();
  void Hide();  // the menus get their music back

  static inline Event<> changed;  // which song plays: its row shows it

 private:
  enum Repeat { PLAY_REPEAT_NONE, PLAY_REPEAT_ONE, PLAY_REPEAT_ALL };

  void Created() override { ins = this; }
  void Started() override;
  void Frame() override;
  void Disabled() override;

  static SongPtrs Playlist();
  void Step(int by);
  void PlayAny();
  void EndTrack();
  void SetPlaying(bool playing);
  void ShowTime(float second);
  void ShowChoices();
  Routine Load(SongPtr song);
  void Fail();

  Ref<Object> container, btnPlay, btnPause;
  Ref<Object> btnShow;  // in its place while it is away
  Ref<AudioSource> audioSource;
  Ref<Image> btnRandomImage, btnRepaeatImage;
  Ref<Image> discImage;
  Ref<Label> repeatTypeTxt, songNameTxt, songTimeTxt;
  Ref<Slider> songPlayProgress;

  SongPtr currentSong;
  bool isPlaying = false;
  bool isPaused_ = false;  // by the player, perhaps before the music has come
  RoutineHandle loadRoutine;

  FIELDS(MusicPlayerScreen, Component, container, btnShow, audioSource, btnPlay, btnPause, btnRandomImage,
         btnRepaeatImage, discImage, repeatTypeTxt, songNameTxt, songTimeTxt, songPlayProgress)
};

}  // namespace quorvel
