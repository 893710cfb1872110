// A singer on the stage: the player's, the opponent or their companion. It dances to the beat, sings what is
// hit and shows a miss.
//
// How it moves is a matter of its animator, which plays the clips of its figure or a state machine. The
// singer asks for what it needs by these names, and passes over those that the animator lacks:
//
//   Idle, danceLeft, danceRight      on the beat; who has both dance steps takes turns with them
//   Sing0, SingLongStart0, SingLongEnd0, MissNote0 …
//                                    notes: left, down, up, right; 4 to 7 are other poses of the same ones
//   IdleSpeed, SingLongSpeed0 …      numbers that set the tempo of what is played on the beat
#pragma once
#include <optional>

#include "charts/stage_records.h"
#include "content/custom_object_resource.h"
#include "core/time/beat_tick_receiver.h"
#include "engine/media/clip.h"
#include "engine/motion/animator.h"

namespace quorvel {

class LevelData;
class SoundFontData;
struct BoxBaseData;

// Whoever sings notes.
class ISinger {
 public:
  virtual ~ISinger() = default;
  virtual void Sing(int direction) = 0;
  virtual void SingLongStart(int direction) = 0;
  virtual void SingLongEnd(int direction) = 0;
  virtual void MissNote(int direction) = 0;
};

// A tint that comes within `time` seconds.
struct JOVColor : Asset, Record {
  float r = 1, g = 1, b = 1, a = 1, time = 0;

  FIELDS(JOVColor, Record, r, g, b, a, time)
};

class Character : public Component, public ISinger, public BeatTickReceiver {
 public:
  // ---- what it does ----
  void Sing(int direction) override;
  void SingLongStart(int direction) override;  // a note that is held: it sings on until the end is told
  void SingLongEnd(int direction) override;
  void MissNote(int direction) override;
  void Tick(int bpm) override;  // a beat
  virtual void Idle(int bpm);   // a dance step, unless it has something else to show
  // Shows a clip to its end. Until then it neither sings nor dances.
  virtual void PlayAnimationByName(const std::string& name);
  void PlayAnimation(AnimationClipPtr clip);  // the same; "with": "@characters/pip/Hey"
  void RandomAction();
  bool IsPlayingAction() const;
  void LookAt(const Character& singer);  // who sings looks at the player. For figures with a pose "look"

  virtual void SetTrigger(const std::string& name);
  virtual bool HasParameter(const std::string& name) const;
  virtual bool HasAnimation(const std::string& name) const;
  void ChangeAnimator(StateMachinePtr controller);
  virtual void ApplyTempo(float bpm);

  int danceEveryNumBeats = 2;  // 0: never. One with two dance steps takes both in this time
  float idleSpeedScale = 1;
  float singDuration = 4;  // how long a held note swells, in thirds of a step
  std::string idleSuffix;  // "-tired": it dances with the clips Idle-tired, danceLeft-tired …
  std::string animComboName = "Hey", anim200ComboName = "cheer";  // for a faultless turn, and a long combo

  // ---- a voice of its own, instead of the song's recording ----
  std::string voice;                                   // "Audio/voices/pip"; empty: it has none
  int soundFontSampleRate = Clip::rate;                // in which the places of its notes are counted
  std::optional<CharacterResource> characterResource;  // of one that the player has chosen
  virtual bool IsVoiceEnabled() const;
  virtual void InitSoundFont(const LevelData& voices,
                             bool isForced);   // whatever the player's voice switch says
  void TakeVoice(int averageKey);              // for notes around this key
  virtual void Sing(const BoxBaseData& note);  // heard with the music of now
  const SoundFontData* Voice() const { return voice_.get(); }
  Routine SingGreeting(float step);  // four notes, so many seconds apart; whoever has no voice plays them

  // ---- its notes ----
  std::string tag;  // it sings those that carry this tag, or one of these
  std::vector<std::string> tags;
  bool HasTag(const std::string& noteTag) const;
  bool IsDefaultOpponent() const;  // nobody has chosen another one
  bool hasShadow = true;           // a copy of it sings notes that come together with others

  // Art that faces the other way than the role asks for is mirrored, and so are its poses.
  bool isBoyfriendPrefab = false;  // it faces as the player's side does
  bool isSwapCharacter = false;    // left and right are exchanged
  void SetSwapDirection(CharacterRole role);
  virtual int MirrorDirection(int direction) const;

  // ---- how it looks ----
  void LoadSpriteRenderer();                              // again after its parts have changed
  virtual Routine LoadCharacterResource() { return {}; }  // whoever has to fetch its art does so here
  virtual bool HasArt() const { return true; }            // and can be seen then
  void TakeAfter(const Character& other);                 // its looks, its moves and its ways
  virtual void SetColor(const Color& color);
  virtual void SetColor(std::shared_ptr<JOVColor> color);
  virtual void SetAlpha(float alpha);
  virtual float GetAlpha() const;
  virtual void SetMaterial(MaterialPtr material);  // none: as it was drawn
  void SetMissMaterial(MaterialPtr material);      // that shows a miss, instead of the usual one
  PicturePtr GetSprite();                          // of its main part; none for a figure
  void ResetSpritePosition();                      // its main part stands where the singer does
  virtual void SetSortingOrder(int order);         // of its hindmost part; the others stay in front of it
  virtual int GetSortingOrder() const;
  void ResetScale(bool mirrored);

  Ref<Animator> animator;
  Ref<Tinted> spriteRenderer;  // the main one of all that it consists of
  std::vector<Ref<Tinted>> spriteRenderers;
  float characterSelectionScale = 1;
  std::shared_ptr<JOVColor> color;
  Color colorChangeWhenMiss{85 / 255.f, 40 / 255.f, 193 / 255.f};

  // ---- on the health bar: usually, losing, winning; as pictures, and as films ----
  PicturePtr icon, iconDie, iconFull;
  std::vector<PicturePtr> iconAnimated, iconDieAnimated, iconFullAnimated;
  bool isCustomHealthBarColor = false;  // its side of the bar has its own colour
  Color healthBarColor{0, 0, 0, 0};
  void PrepareCharacterIcon();

  // ---- where it is, in the world ----
  virtual Vec3 GetFootPosition() const;
  virtual void SetPosition(Vec3 foot);
  virtual void SetPosition(const Character& other) { SetPosition(other.GetFootPosition()); }
  void SetFootTransform(Ref<Object> node);  // takes over where another one stands
  virtual Vec3 GetCenterPosition() const { return OnBody(0.5f); }
  Vec3 GetTopPosition() const { return OnBody(1); }
  virtual Vec3 GetBottomPosition() const { return OnBody(0); }
  virtual Vec3 GetLeftPosition() const { return Beside(-1); }
  virtual Vec3 GetRightPosition() const { return Beside(1); }
  virtual Ref<Object> GetFocusTransform() const { return focusCameraTranform; }
  void SetFocusTransform(Ref<Object> node) { focusCameraTranform = node; }
  virtual float GetFocusScale() const { return focusCameraTranform ? focusScale : 1; }

  Ref<Object> footTranform;         // what stands on the floor; none: the object itself
  Ref<Object> focusCameraTranform;  // what the camera looks at
  float focusScale = 1;             // and how closely
  float offsetShowCam = 1;          // from the centre to its sides

  // ---- as charts name them ----
  static std::string GetCharacterName(std::string_view name);
  static int GetCharacterType(std::string_view text);  // a CharacterRole, or whatever number it says

  FIELDS(Character, Component, animator, idleSpeedScale, danceEveryNumBeats, icon, iconDie, iconFull,
         iconAnimated, iconDieAnimated, iconFullAnimated, offsetShowCam, footTranform, focusCameraTranform,
         isBoyfriendPrefab, characterSelectionScale, focusScale, color, colorChangeWhenMiss, isSwapCharacter,
         tag, tags, isCustomHealthBarColor, healthBarColor, singDuration, idleSuffix, animComboName,
         anim200ComboName, hasShadow, voice, soundFontSampleRate)

 protected:
  void Created() override;
  void Frame() override;
  void LateFrame() override;
  void ShiftSortingOrder(int by);
  bool IsAtRest() const;
  float SingTime() const;
  void Brighten() { SetMaterial(normalMaterial_); }  // the dark colour of a miss is over

  std::string curAnim;  // what it has asked the animator for last

 private:
  void ShowPose(const std::string& action, int direction);
  void Darken(float strength);
  void TurnFace();
  bool IsShowingPose() const;
  int BeatsPerStep() const;
  std::string NextStep();
  bool HasDanceSteps() const;
  Vec3 OnBody(float height) const;  // from 0 at its feet to 1
  Vec3 Beside(float side) const;

  bool isAction_ = false;  // what it does now must come to its end
  bool danced_ = false;    // the next step goes to the left
  float lastBpm_ = 0;
  bool isHolding_ = false;
  int holdDirection_ = 0;
  float holdTimer_ = 0;
  float gaze_ = 0, face_ = 0;  // where it wants to look and does, from -1 to 1 to the right of its drawing
  MaterialPtr normalMaterial_, materialMiss_;
  std::shared_ptr<SoundFontData> voice_;
  bool isVoiceForced_ = false;
};

}  // namespace quorvel
