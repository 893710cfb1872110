/*
 * Plays a dialogue line by line. Load ends whatever ran before, reads the lines and calls Advance,
 * which makes the next one line_, shows its speaker, turns the box and lets Type start voice, face
 * and letters together. Once the letters are out, OnTyped silences the speaker and, if no tap is
 * expected, schedules the next Advance. End stops the typing, hides the box and hands over the
 * stored callback.
 */
#include "hud/dialog.h"

#include <algorithm>
#include <cmath>

#include "core/debug_log.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/draw/group.h"
#include "engine/objects/overloads.h"
#include "engine/objects/random.h"
#include "play/game_controller.h"
#include "play/play_flow.h"
#include "ui/widgets/image_animate.h"

namespace quorvel {

REGISTER(CharacterDialog)

static constexpr Operation operations[] = {
    OperationNamed<Overload<Dialog>(&Dialog::Load)>("Load"),
    OperationNamed<&Dialog::AddSound>("AddSound"),
    OperationNamed<&Dialog::OnSkip>("OnSkip"),
    OperationNamed<&Dialog::End>("End"),
};
static const Registered registered(Dialog::Class(), operations);

static bool IsSameName(const std::string& one, const std::string& other) {
  return TextUtils::ToLower(one) == TextUtils::ToLower(other);
}

// ==== its text ====

static TextPtr TextAt(const std::string& path) {
  // Looked for under both endings but loaded without one; a text that is not there gives null, so
  // that callers can try the next place.
  const bool isThere = Assets::Has(path + ".json") || Assets::Has(path + ".txt");
  return isThere ? Assets::Load<TextAsset>(path) : nullptr;
}

TextPtr Dialog::FindTranslation(const std::string& path) const {
  if (GameConfig.SETTING_LANGUAGE_ENABLE < 1) return nullptr;
  // A negative language becomes a huge index here and fails the bounds test below.
  const auto language = std::size_t(int(SettingController::CurrentLanguage));
  if (language < listDialogTextAsset.size() && listDialogTextAsset[language])
    return listDialogTextAsset[language];
  const std::string code = SettingController::CurrentLanguageCode();
  // English has no suffix: "maps/intro" stays as it is, while the code "de" makes it
  // "maps/intro-de".
  return TextAt(code == "en" ? path : path + "-" + code);
}

TextPtr Dialog::FindText(const std::string& path) const {
  // A translation beats the box's own asset, which in turn beats the untranslated resource.
  if (TextPtr found = FindTranslation(path)) return found;
  if (dialogTextAsset) return dialogTextAsset;
  const std::string folder = "maps/", fileName = path.substr(path.rfind('/') + 1);
  // "maps/week/intro" is tried as it stands, then as "week/intro", then as "intro". A path without
  // a slash is its own file name, since npos + 1 is 0.
  for (auto& place : {path, path.starts_with(folder) ? path.substr(folder.size()) : fileName, fileName})
    if (TextPtr found = TextAt(place)) return found;
  return nullptr;
}

void Dialog::ReadText(const std::string& textId) {
  if (TextPtr found = FindText(dialogTextId.empty() ? textId : "maps/" + dialogTextId)) {
    lines_ = ReadDialogue(found->text);
    // JSON is kept whole even in a random box; the draw is for the format with a line for each
    // thing said.
    const bool isOneOfMany = isRandomText && !found->text.starts_with('{');
    if (isOneOfMany && !lines_.empty()) lines_ = {lines_[std::size_t(Dice().Int(0, int(lines_.size())))]};
    return;
  }
  LogError("Error load text assets " + textId + ". Creating default empty dialogue.");
  // One line takes the place of the missing text, so the box still opens and its callback still
  // comes. Its portrait "bf" counts as the player speaking.
  lines_.assign(1, {});
  lines_[0].portrait = "bf";
  lines_[0].text = Translated("Sorry, dialogue not found.");
}

// ==== from line to line ====

void Dialog::Load(const std::string& textId, std::function<void()> onEnd) {
  // Must come before the new onEnd is stored, or the new callback would be told at once in place
  // of the old one.
  End();
  ReadText(textId);
  if (!defaultPlayerSound) defaultPlayerSound = Assets::Load<Clip>("Audio/pixelText");
  // Advance counts up before it reads, so the first line gets index 0.
  lineIndex = -1;
  line_ = {};
  onEnd_ = std::move(onEnd);
  // A text without lines tells the new callback immediately.
  if (lines_.empty()) return End();
  // Settled once for the whole dialogue, even if playing starts or stops meanwhile.
  isAmongNotes_ = GameController::THIS && GameController::THIS->isPlaying();
  Owner().GetOrAdd<Group>().touchable = !isAmongNotes_;
  Owner().SetActive(true);
  Advance();
}

void Dialog::OnSkip() {
  auto game = GameController::THIS;
  // While the game allows no touches, a tap is ignored; without a game it always counts.
  if (game && !game->flow.canTouchedNote) return;
  Advance();
  if (hasSound) AudioManager2::Instance().PlaySFX("clickText");
}

void Dialog::GoOnInSilence() {
  hasSound = false;
  // Advance would merely complete a line that is still being typed, so the typing is finished
  // first and the call below can move on. The sound stays off for the lines that follow.
  if (typing_) typing_->Finish();
  Advance();
}

void Dialog::Advance() {
  // Otherwise the scheduled step would come on top of this one and pass over a line.
  if (next_) next_->Stop();  // a tap came first
  if (typing_) return typing_->Finish();
  // With three lines and lineIndex at 2, 3 >= 3 ends the dialogue.
  if (lineIndex + 1 >= std::ssize(lines_)) return End();
  // Before the first line this is the empty one set by Load, so any portrait with a name counts as
  // a new speaker.
  const DialogueLine before = std::exchange(line_, lines_[std::size_t(++lineIndex)]);
  ShowFormer(before);
  ShowSpeaker();
  TurnBox(line_.portrait != before.portrait, line_.boxState != before.boxState);
  Type();
}

// The callback may open the next box.
void Dialog::End() {
  if (typing_) typing_->Stop();
  FallSilent();
  Owner().SetActive(false);
  // Emptied before the call: hiding the box can lead back here through Disabled, and the callback
  // may load this box again. Either way each callback is told once.
  if (auto tell = std::exchange(onEnd_, nullptr)) tell();
}

// ==== the words ====

void Dialog::Type() {
  const float secondsPerLetter = 0.05f;
  DebugLog::Log("char name ", line_.portrait, " text : ", line_.text, " :: expression = ", line_.expression);
  voice_ = Run(Speak(VoiceOfLine()));
  StartExpression();
  dialogText->SetText(line_.text);
  // Counted after the text is set, because the typing time depends on it: 40 letters take 2
  // seconds.
  const int letters = dialogText->Letters();
  typing_ = Change(dialogText, 0, letters, float(letters) * secondsPerLetter,
                   [this](int shown) { dialogText->shown = shown; })
                .With(Ease::linear)
                .Ended(this, &Dialog::OnTyped);
}

void Dialog::OnTyped() {
  FallSilent();
  if (autoRun || isAmongNotes_) next_ = After(1, [this] { Advance(); });
}

// Runs when a line is fully typed and again at the end. It relies on line_ still being the line
// that was spoken, so it has to come before Advance replaces it.
void Dialog::FallSilent() {
  if (voice_) voice_->Stop();
  StopExpression();
}

// Over and over while the words appear.
Routine Dialog::Speak(ClipPtr voice) {
  while (voice) {
    // The wait comes first, so a clip of 0.2 seconds is heard at 0.2, 0.4 and so on. A null voice
    // ends the routine at once, and hasSound is read again in each round.
    co_await Seconds(float(voice->Length()));
    if (hasSound) AudioManager2::Instance().PlaySFX(voice);
  }
}

ClipPtr Dialog::VoiceOfLine() const {
  // The line's own voice wins, then the usual one of the speaker's side, then the default.
  if (ClipPtr own = GetSound(line_.sound)) return own;
  const ClipPtr& usual = IsPlayerSpeaking() ? myPlayerSound : opPlayerSound;
  return usual ? usual : defaultPlayerSound;
}

void Dialog::AddSound(const ClipPtr& voice) {
  if (std::ranges::find(listCustomSound, voice) == listCustomSound.end()) listCustomSound.push_back(voice);
}

ClipPtr Dialog::GetSound(const std::string& name) const {
  auto isNamed = [&](const ClipPtr& voice) { return voice && IsSameName(voice->name, name); };
  auto found = std::ranges::find_if(listCustomSound, isNamed);
  // An empty name finds nothing, so that such a line falls back to the usual voice.
  return name.empty() || found == listCustomSound.end() ? nullptr : *found;
}

// ==== who says them ====

static void ShowOnly(const std::vector<Ref<Object>>& speakers, const std::string& name) {
  for (auto& speaker : speakers)
    if (speaker) speaker->SetActive(IsSameName(speaker->name, name));
}

void Dialog::ShowFormer(const DialogueLine& before) {
  ShowOnly(listCustomPlayerBefore, before.portrait);
  if (dialogTextBefore) dialogTextBefore->SetText(before.text);
}

void Dialog::ShowSpeaker() {
  if (isUseCustomCharacter) {
    ShowOnly(listCustomPlayer, line_.portrait);
    // The speaker just shown becomes myPlayer, which the box and the face then work with. If no
    // name matched, myPlayer stays as it was.
    for (auto& speaker : listCustomPlayer)
      if (speaker && speaker->IsActive()) myPlayer = speaker;
    return;
  }
  if (opPlayer) opPlayer->SetActive(!IsPlayerSpeaking());
  if (myPlayer) myPlayer->SetActive(IsPlayerSpeaking());
}

Ref<Object> Dialog::GetCurrentPlayer() {
  // Fills whichever side is unset from the list; with an empty list the result can be null.
  if (!listCustomPlayer.empty()) {
    if (!myPlayer) myPlayer = listCustomPlayer.front();
    if (!opPlayer) opPlayer = listCustomPlayer.front();
  }
  return isUseCustomCharacter || IsPlayerSpeaking() ? myPlayer : opPlayer;
}

// The box opens towards whoever begins to speak.
void Dialog::TurnBox(bool speakerChanged, bool boxStateChanged) {
  if (!animBoxState) return;
  const float nearMiddle = 2;
  Ref<Object> speaker = GetCurrentPlayer();
  // Without a speaker x is 2, which is not below 2, so the box opens unmirrored, as for somebody
  // on the right.
  const float x = speaker ? speaker->WorldPlacement().x : nearMiddle;
  const bool isInMiddle = std::abs(x) < nearMiddle;
  const std::string trigger = (isInMiddle ? "center-" : "") + line_.boxState;
  if (speakerChanged) {
    // At x = -3 the box is mirrored and gets "normal-open"; at x = 1 it keeps its last direction
    // and gets "center-normal-open".
    if (!isInMiddle) animBoxState->Owner().scale = {x < 0 ? -1.f : 1.f, 1};
    animBoxState->SetTrigger(trigger + "-open");
    if (hasSound && dialogCloseSound) AudioManager2::Instance().PlaySFX(dialogCloseSound);
  } else if (boxStateChanged) {
    animBoxState->SetTrigger(trigger);
  }
}

// ---- their face: the clip of the expression's name, which stands at its beginning once they are silent ----

static std::string FindFace(const Ref<Animator>& face, const std::string& expression) {
  if (face)
    for (auto& clip : face->Clips())
      if (IsSameName(clip->name, expression)) return clip->name;
  return "";
}

void Dialog::StartExpression() {
  Ref<Object> speaker = GetCurrentPlayer();
  if (!speaker) return;
  if (auto pictures = speaker->Get<ImageAnimate>()) pictures->Play();
  auto face = speaker->Get<Animator>();
  const std::string clip = FindFace(face, line_.expression);
  if (clip.empty()) return;
  face->SetOn(true);
  face->Play(clip);
}

void Dialog::StopExpression() {
  Ref<Object> speaker = GetCurrentPlayer();
  if (!speaker) return;
  if (auto pictures = speaker->Get<ImageAnimate>()) pictures->Stop();
  auto face = speaker->Get<Animator>();
  // A face that is already off stays untouched, so a second call does not play it again.
  if (!face || !face->IsOn()) return;
  // Played before it is switched off, which leaves it at the clip's beginning.
  if (const std::string clip = FindFace(face, line_.expression); !clip.empty()) face->Play(clip);
  face->SetOn(false);
}

}  // namespace quorvel
