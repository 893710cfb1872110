#include "hud/tutorial_controller.h"

#include <algorithm>

#include "core/sounds/audio_manager2.h"
#include "core/values/game_config.h"
#include "engine/assets/assets.h"
#include "engine/input/window_input.h"
#include "engine/motion/tween.h"
#include "engine/objects/template.h"
#include "engine/widgets/canvas.h"
#include "hud/dialog.h"
#include "hud/key_hints.h"
#include "lanes/board_layout.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_field.h"
#include "lanes/note_object.h"
#include "play/play_flow.h"
#include "play/song_screen.h"
#include "play/stage_lights.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

REGISTER(TutorialController)

// The opponent's notes appear once the player knows what a note is.
void TutorialController::Started() {
  game_ = Owner().Get<LaneGameController>();
  game_->onHit.Add(this, [this](const Hit& hit) {
    if (hit.kind == Hit::taken) OnTouchBox();
    if (hit.kind == Hit::missed || hit.kind == Hit::wrongPress) OnMissOrWrongTap();
  });
  GameConfig.IS_SHOW_OP_NOTE_IN_TUTORIAL = 0;
  tillReady_ = Assets::Load<Clip>("Audio/tillReady");
}

void TutorialController::Destroyed() { GameConfig.IS_SHOW_OP_NOTE_IN_TUTORIAL = 1; }

void TutorialController::Frame() {
  if (game_->flow.IsOver()) return End();  // somebody had enough of it
  if (!game_->isPlaying()) return;
  for (auto& note : game_->notes.Alive())
    if (note && (note->isOpponent ? TeachOpponentNote(*note) : TeachPlayersNote(*note))) return;
}

// ---- the player's notes ----

bool TutorialController::TeachPlayersNote(BoxBase& note) {
  if (note.isTouched || note.ignoreTouch || GameConfig.AUTO_PLAY) return false;
  const bool isFirstLongNote = note.IsLongNote() && !isLongNoteTold_;
  // Whoever has tapped once and is only a little late needs no help.
  const float margin = isFirstLongNote || !hasTapped_ ? 0 : GameConfig.OFFSET_BOX_TOUCHED / 2;
  if (note.PastLine() < margin) return false;
  WaitFor(note);
  if (isFirstLongNote) tipOfHold_ = Tell("tutorial-long-note", {});
  isLongNoteTold_ |= isFirstLongNote;
  return true;
}

// Silence would sound as if something were broken.
void TutorialController::HoldSong() {
  game_->flow.PauseTutorial();
  AudioManager2::Instance().PlayBGMusicTemp(tillReady_, false);
}

void TutorialController::EndWait() {
  auto& sounds = AudioManager2::Instance();
  if (tillReady_ && sounds.GetBgmClip() == tillReady_) sounds.StopBGM();
}

void TutorialController::WaitFor(BoxBase& note) {
  HoldSong();
  if (game_->flow.clock.musicLeadTimeLeft <= 0) GoBackTo(note);
  if (auto keys = Keys()) return keys->Ask(note.lane);
  Point("tutorial-hand", note.boxPosition.x);
  auto hand = hint_->InChildren<Animator>();
  hand->SetFlag("holds", note.IsLongNote());
  if (note.boxPosition.x > 0) hand->Owner().scale.x = -1;  // a left one, which stays on the screen
}

// Whoever has them needs no hand.
Ref<KeyHints> TutorialController::Keys() const {
  return WindowInput::isTouched ? nullptr : game_->gameUI->Owner().InChildren<KeyHints>();
}

// To the note's moment, so that the tap is a perfect one and brings the whole tone. The eye follows more
// slowly.
void TutorialController::GoBackTo(const BoxBase& note) {
  const Ref<Object> notes = note.board->notes;
  const float seen = notes->position.y;
  game_->musicController->SetTimePlayMusic(note.noteStartTime + game_->GetNoteTimeOffset());
  game_->RepositionNotes();
  const float there = std::exchange(notes->position.y, seen);
  Tweens::Stop(this);
  MoveYTo(notes, there, 0.25f).With(Ease::outQuad).For(this);
}

// In a whole song it takes a phrase to light one.
void TutorialController::LightLampWithEachNote() {
  constexpr int lamps = 4;
  if (!game_->mapData) return;
  if (auto lights = game_->mapData->Owner().InChildren<StageLights>()) lights->notes = lamps;
}

void TutorialController::OnTouchBox() {
  hasTapped_ = true;
  LightLampWithEachNote();
  if (game_->flow.gameState != GameState::PAUSE_TUTORIAL || !game_->flow.canTouchedNote) return;
  GameConfig.IS_SHOW_OP_NOTE_IN_TUTORIAL = 1;
  GoOn();
}

// ---- what needs a few words ----

bool TutorialController::TeachOpponentNote(BoxBase& note) {
  const bool isShown = GameConfig.IS_SHOW_OP_NOTE_IN_TUTORIAL >= 1 && note.isShowNote;
  if (isOpponentNoteTold_ || !isShown || !note.IsBoxTouchLine()) return false;
  isOpponentNoteTold_ = true;
  HoldSong();
  Point("tutorial-warning", note.boxPosition.x);
  const int inFront = 200, before = std::exchange(note.icon->order, inFront);
  tip_ = Tell("tutorial-opponent-note", [this, icon = note.icon, before] {
    if (icon) icon->order = before;
    GoOn();
  });
  return true;
}

// The tip speaks of an arrow that comes, so one has to be in sight.
bool TutorialController::SeesPlayersNote() const {
  constexpr float belowTheClock = 4;
  return std::ranges::any_of(game_->notes.Alive(), [](auto& note) {
    return note && !note->isOpponent && note->boxPosition.y < belowTheClock;
  });
}

void TutorialController::OnMissOrWrongTap() {
  if (isWrongTapTold_ || !game_->isPlaying() || !game_->flow.canTouchedNote || !SeesPlayersNote()) return;
  isWrongTapTold_ = true;
  HoldSong();
  Point("tutorial-warning", 0);
  tip_ = Tell("tutorial-wrong-tap", [this] { GoOn(); });
}

Object& TutorialController::Tell(const std::string& name, std::function<void()> onEnd) {
  Object& tip = Templates::Instantiate("hud/" + name);
  // The scene may close while it is being said.
  tip.Get<Dialog>()->Load("", [lessons = Ref<TutorialController>(this), onEnd] {
    if (lessons && onEnd) onEnd();
  });
  return tip;
}

// On a canvas of its own, above the score line.
void TutorialController::Point(const std::string& name, float x) {
  if (hint_) hint_->Destroy();
  hint_ = Templates::Instantiate("hud/" + name);
  const Vec3 target{x, game_->lanes.BoardOf(false)->tapY};
  hint_->Find("Here")->position = FromScreen(*hint_, game_->mainCamera->WorldToScreen(target));
}

// What was still being said ends here, and not in a later lesson.
static void PutAway(Ref<Object>& shown) {
  if (auto gone = std::exchange(shown, nullptr)) gone->DestroyNow();
}

void TutorialController::End() {
  EndWait();
  for (auto* shown : {&hint_, &tip_, &tipOfHold_}) PutAway(*shown);
}

void TutorialController::GoOn() {
  Tweens::Finish(this);
  if (auto keys = Keys()) keys->EndAsking();
  PutAway(hint_);
  PutAway(tip_);
  EndWait();
  game_->flow.ResumeTutorial();
}

}  // namespace quorvel
