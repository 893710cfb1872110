// Between the player's last mistake and the end of the song: in slow motion the stage shows what it was.
#pragma once
#include "engine/draw/group.h"
#include "engine/draw/sprite.h"
#include "engine/motion/particles.h"
#include "stage/character.h"

namespace quorvel {

class BoxBase;

class PreGameOverController : public Component {
 public:
  static inline Ref<PreGameOverController> ins;  // of the running song

  void PreGameOver(std::function<void()> onFinish);

 protected:
  virtual Routine PlayWrongTapCue(int lane);
  virtual Routine PlayHurtNoteCue(Ref<BoxBase> note);
  virtual Routine PlayDefaultCue();
  virtual Routine PlayMissedNoteCue(Ref<BoxBase> note);

 private:
  void Created() override;
  void Frame() override;
  void Disabled() override;

  Routine PlayCue();
  void SlowDown();
  void FinishSlowMotion();
  void Accuse(Object& note, Vec3 place, const PicturePtr& looks);
  void Light(Vec2 place);
  void LightSinger();
  Routine Laugh(int lane);
  static Vec2 WhereAllIsSeen(Vec3 place);
  static Ref<Character> Singer();
  static void LetOthersAnswer();
  static void Suffer(int lane);
  Routine Grieve(float seconds);

  Ref<Group> shade;     // darkens all around it
  Ref<Object> culprit;  // holds the note that was the last one
  Ref<Sprite> face;     // with which it looks at the player
  Ref<Particles> smoke;
  PicturePtr missFace, wrongFace, hurtFace;

  std::function<void()> onFinishPreGameOver;
  Ref<Object> accused_;
  bool isSlow_ = false, isDark_ = false;
  int revivals_ = 0;        // before it became dark
  bool isHurried_ = false;  // the player has pressed something since the second laugh began

  FIELDS(PreGameOverController, Component, shade, culprit, face, smoke, missFace, wrongFace, hurtFace)
};

}  // namespace quorvel
