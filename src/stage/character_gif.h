// A singer of animated pictures, one for each pose. One player shows them all; the first picture of each pose
// is at hand, so that a hit is seen at once.
//
// It has no state machine: it leaves the pose of a note when the time of a note is over, not with the beat.
#pragma once
#include "content/custom_character_list.h"
#include "content/gif_pictures.h"
#include "engine/motion/video_player.h"
#include "stage/character.h"

namespace quorvel {

class CharacterGif : public Character, public GifCharacter {
 public:
  Routine LoadCharacterResource() override;  // of what is on this device: a song waits for no server
  bool HasArt() const override { return !poses.empty(); }
  Routine RefreshGif();  // after its description has changed: fetches what is missing
  Routine LoadAnew();    // the same with what is here
  // Why poses are not seen, by their names: what players are told, in English.
  const std::map<std::string, GifPictures::Fault>& Faults() const { return faults; }

  void Sing(int direction) override;
  void SingLongStart(int direction) override;
  void SingLongEnd(int direction) override;
  void MissNote(int direction) override;
  void Idle(int bpm) override;
  void ApplyTempo(float bpm) override;
  void PlayAnimationByName(const std::string& name) override;         // for one round
  void PlayAnimationByName(const std::string& name, float duration);  // for so many seconds

  void SetTrigger(const std::string& name) override;
  bool HasParameter(const std::string& name) const override { return HasAnimation(name); }
  bool HasAnimation(const std::string& name) const override { return characterData.FindAnimation(name); }

  Ref<VideoPlayer> player;

  FIELDS(CharacterGif, Character, characterData, player)

 private:
  Routine LoadPoses();
  Routine LoadIcons();
  void TakeDescription();
  void ShowPose(const std::string& name);
  float SpeedOf(const GifAnimation& animation) const;
  void ReturnToIdle(float seconds);

  std::map<std::string, GifPicturePtr> poses;  // by their names
  std::map<std::string, GifPictures::Fault> faults;
  bool isLoaded = false;
  float tempo = 0;
  RoutineHandle returning;
};

}  // namespace quorvel
