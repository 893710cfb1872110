// A singer that is only a figure and its clips: it has no shader for its misses and no steps of its own, but
// takes whatever colour it is told as a whole.
#pragma once
#include "stage/character.h"

namespace quorvel {

class SkeletalCharacter : public Character {
 public:
  void Sing(int direction) override;
  void SingLongStart(int direction) override;
  void SingLongEnd(int direction) override;
  void MissNote(int direction) override;
  void Idle(int bpm) override;
  using Character::SetColor;
  void SetColor(std::shared_ptr<JOVColor> to) override;  // at once
  void SetSortingOrder(int order) override;

  FIELDS(SkeletalCharacter, Character)

 private:
  void Created() override;
  void Show(const std::string& action, int direction);
  void Tint(const Color& to);

  Ref<Figure> skeleton;
};

}  // namespace quorvel
