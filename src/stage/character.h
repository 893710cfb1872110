// A singer on the stage: the player's, the opponent, or their companion. It sings with the clips of its
// figure.
#pragma once
#include "charts/stage_records.h"
#include "engine/motion/figure.h"

namespace quorvel {

class LevelData;
struct BoxBaseData;

class Character : public Component {
 public:
  // Directions are those of the notes: left, down, up, right. 4 to 7 name other poses of the same ones.
  virtual void Sing(int direction) { Show("Sing", direction); }
  virtual void SingLongStart(int direction) { Show("SingLongStart", direction); }
  virtual void SingLongEnd(int direction) { Show("SingLongEnd", direction); }
  virtual void MissNote(int direction) { Show("MissNote", direction); }

  // Some sing with a voice of their own instead of a recording.
  virtual bool IsVoiceEnabled() const { return false; }
  virtual void InitSoundFont(LevelData& /*voices*/) {}
  virtual void SingVoice(const BoxBaseData& /*note*/) {}
  bool HasTag(const std::string& noteTag) const;  // it sings the notes that carry this tag

  // A singer whose art faces the other way than its role asks for is mirrored, and so are its poses.
  void SetSwapDirection(CharacterRole role);
  int MirrorDirection(int direction) const;

  Ref<Figure> figure;
  PicturePtr icon, iconDie, iconFull;  // on the health bar: usually, losing, winning
  bool isBoyfriendPrefab = false;      // its art faces as the player's side does
  float characterSelectionScale = 1;
  bool isSwapCharacter = false;  // left and right are exchanged
  bool hasShadow = true;         // a copy of it may sing notes that come together with others
  std::string tag;
  std::vector<std::string> tags;

  FIELDS(Character, Component, figure, icon, iconDie, iconFull, isBoyfriendPrefab, characterSelectionScale,
         isSwapCharacter, hasShadow, tag, tags)

 private:
  void Show(const char* action, int direction);
};

}  // namespace quorvel
