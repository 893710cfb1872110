// The dialogue box of the story. Who speaks is seen and heard while the words appear; a tap shows the whole
// line at once, or leads to the next one.
#pragma once
#include "core/quorvel.h"
#include "engine/assets/text_asset.h"
#include "engine/draw/label.h"
#include "engine/media/clip.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "hud/dialogue_text.h"
#include "play/sequences.h"

namespace quorvel {

// Beside a portrait. Charts of other makers carry it; the box turns to whoever speaks by itself.
class CharacterDialog : public Component {
 public:
  std::string dialogue_pos;

  FIELDS(CharacterDialog, Component, dialogue_pos)
};

// While notes are played, no hand is free for it: it goes on without taps, and lets fingers reach the lanes.
class Dialog : public Component, public Told {
 public:
  // "maps/tiltDialogue", unless the box has a text of its own. At its end it hides itself, and then tells.
  void Load(const std::string& textId, std::function<void()> onEnd) override;
  void Load() { Load("", {}); }
  void OnSkip();         // a tap
  void GoOnInSilence();  // to the next line; something else wants to be heard
  void End();

  void AddSound(const ClipPtr& voice);
  ClipPtr GetSound(const std::string& name) const;
  Ref<Object> GetCurrentPlayer();

 private:
  void Disabled() override { End(); }
  void Advance();

  void ReadText(const std::string& textId);
  TextPtr FindText(const std::string& path) const;
  TextPtr FindTranslation(const std::string& path) const;

  void Type();
  void OnTyped();
  void FallSilent();
  Routine Speak(ClipPtr voice);
  ClipPtr VoiceOfLine() const;

  void ShowFormer(const DialogueLine& before);
  void ShowSpeaker();
  void TurnBox(bool speakerChanged, bool boxStateChanged);
  void StartExpression();
  void StopExpression();
  bool IsPlayerSpeaking() const { return line_.portrait == "bf"; }

  // ---- who speaks: one of the two, or whoever has the line's name ----
  Ref<Object> opPlayer, myPlayer;
  bool isUseCustomCharacter = false;
  std::vector<Ref<Object>> listCustomPlayer, listCustomPlayerBefore;  // now, and in the line before
  std::vector<ClipPtr> listCustomSound;                               // voices by name
  ClipPtr opPlayerSound, myPlayerSound, defaultPlayerSound, dialogCloseSound;

  // ---- what is said ----
  Ref<Label> dialogText, dialogTextBefore;
  std::string dialogTextId;                  // of this box's own text, below "maps/"
  TextPtr dialogTextAsset;                   // when there is no other
  std::vector<TextPtr> listDialogTextAsset;  // by language
  bool isRandomText = false;                 // only one of its lines
  bool autoRun = false;                      // goes on without taps
  bool hasSound = true;
  Ref<Animator> animBoxState;

  std::vector<DialogueLine> lines_;
  int lineIndex = -1;
  DialogueLine line_;
  std::function<void()> onEnd_;
  TweenHandle typing_;
  RoutineHandle voice_, next_;  // the latter goes on without a tap
  bool isAmongNotes_ = false;

  FIELDS(Dialog, Component, opPlayer, myPlayer, isUseCustomCharacter, listCustomPlayer,
         listCustomPlayerBefore, dialogText, dialogTextBefore, dialogTextId, dialogTextAsset, isRandomText,
         listDialogTextAsset, listCustomSound, opPlayerSound, myPlayerSound, defaultPlayerSound,
         dialogCloseSound, autoRun, animBoxState, hasSound)
};

}  // namespace quorvel
