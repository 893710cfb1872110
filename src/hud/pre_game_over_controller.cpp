#include "hud/pre_game_over_controller.h"

#include <algorithm>

#include "charts/lanes.h"
#include "core/sounds/audio_manager2.h"
#include "engine/input/input.h"
#include "engine/motion/tween.h"
#include "engine/objects/random.h"
#include "lanes/board_layout.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_field.h"
#include "lanes/note_object.h"
#include "play/death.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/play_flow.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(PreGameOverController)

void PreGameOverController::Created() {
  ins = this;
  culprit->SetActive(false);
  shade->opacity = 0;
}

// Whoever leaves the song meanwhile takes no slow time along.
void PreGameOverController::Disabled() {
  if (isSlow_ && GameController::THIS) GameController::THIS->camera.FinishSlowMotion();
}

void PreGameOverController::PreGameOver(std::function<void()> onFinish) {
  onFinishPreGameOver = std::move(onFinish);
  Run(PlayCue());
}

Routine PreGameOverController::PlayCue() {
  co_await NextFrame();  // until everything that happened together has told its part in it
  const DeathCause& cause = GameController::THIS->health.deathCause;
  const auto game = LaneGameController::THIS;  // without lanes there is no note to show
  const Ref<BoxBase> note = game ? game->notes.Of(cause.hit.note) : nullptr;
  SlowDown();
  LetOthersAnswer();
  if (cause.gameOverReason == GameOverReason::MISS_NOTE && note)
    co_await PlayMissedNoteCue(note);
  else if (cause.gameOverReason == GameOverReason::WRONG_NOTE && game)
    co_await PlayWrongTapCue(cause.hit.lane);
  else if (cause.gameOverReason == GameOverReason::HURT_NOTE && note)
    co_await PlayHurtNoteCue(note);
  else
    co_await PlayDefaultCue();
  if (auto finish = std::exchange(onFinishPreGameOver, {})) finish();
}

// ==== the cues ====

Routine PreGameOverController::PlayMissedNoteCue(Ref<BoxBase> note) {
  Accuse(Object::Copy(note->Owner(), culprit.Get()), note->boxPosition, missFace);
  note->endMoving();
  return Laugh(note->lane);
}

Routine PreGameOverController::PlayHurtNoteCue(Ref<BoxBase> note) {
  Accuse(Object::Copy(note->Owner(), culprit.Get()), note->boxPosition, hurtFace);
  return Laugh(note->lane);
}

// There was no note. The one that the player must have seen comes up now.
Routine PreGameOverController::PlayWrongTapCue(int lane) {
  LaneGameController& game = *LaneGameController::THIS;
  lane = std::clamp(lane, 0, Lanes::count - 1);
  const Board& board = *game.lanes.BoardOf(false);
  Object& note = Object::Copy(*game.boxSquarePrefab, culprit.Get());
  auto box = note.Get<BoxBase>();
  box->SetInfo(game);
  box->reset();
  box->lane = lane;
  box->initBox();
  box->setScaleBox(GameConfig.NOTE_SCALE_RATIO);
  Accuse(note, {board.LaneX(lane), board.lineY}, wrongFace);
  return Laugh(lane);
}

Routine PreGameOverController::PlayDefaultCue() {
  LightSinger();
  Suffer(Dice().Int(0, Lanes::count));
  co_await Grieve(1);
  FinishSlowMotion();
  co_await Seconds(0.5f);
}

// ==== what they are made of ====

void PreGameOverController::SlowDown() {
  isSlow_ = true;
  GameController::THIS->camera.StartSlowMotion();
}

void PreGameOverController::Accuse(Object& note, Vec3 place, const PicturePtr& looks) {
  accused_ = note;
  note.position = {};
  note.SetActive(true);
  auto box = note.Get<BoxBase>();
  if (box->icon) box->icon->SetOn(true);
  if (box->lineObj) box->lineObj->SetActive(false);
  face->picture = looks;
  culprit->position = place;
  culprit->scale = {1, 1};
  culprit->SetActive(true);
  Light(WhereAllIsSeen(place));
}

// It wanders from one to the next, and all is bright again only with the player's own flame.
void PreGameOverController::Light(Vec2 place) {
  revivals_ = GameController::THIS->death.numRevival;
  if (std::exchange(isDark_, true))
    MoveTo(shade, place, 0.3f).With(Ease::outQuad);
  else
    shade->Owner().position = place;
  FadeTo(shade, 1, 0.1f);
}

void PreGameOverController::LightSinger() {
  const GameController& game = *GameController::THIS;
  auto singer = Singer();
  if (!singer) return;
  const Vec3 heart = singer->Owner().WorldPlacement()({0, 3});
  Light(game.mainCamera->ScreenToWorld(game.mapCamera->WorldToScreen(heart)).Flat());
}

void PreGameOverController::Frame() {
  if (!isDark_) return;
  auto& input = Input::The();
  isHurried_ |= !input.KeysDown().empty() || !input.Buttons().AllDown().empty() ||
                std::ranges::any_of(input.Touches(), [](auto& touch) { return touch.phase == Phase::began; });
  const auto& game = *GameController::THIS;
  const bool isLit = game.death.numRevival > revivals_ || !game.flow.IsOver();
  if (!isLit) return;
  isDark_ = false;
  FadeTo(shade, 0, 0.3f);
}

// It comes forward, laughs at the player, and is gone: sooner when somebody has seen enough. The first laughs
// are for those whose hands are still singing.
Routine PreGameOverController::Laugh(int lane) {
  constexpr float size = 1.4f;
  Suffer(lane);
  MoveTo(culprit, WhereAllIsSeen(culprit->position), 0.2f);
  co_await Done(ScaleTo(culprit, size, 0.2f).With(Ease::outBack));
  for (int laugh = 0; laugh < 2 || (laugh < 5 && !isHurried_); ++laugh) {
    if (laugh == 1) isHurried_ = false;
    if (auto singer = Singer()) singer->MissNote(lane);
    co_await Done(ScaleTo(culprit, size * 1.3f, 0.15f).ThereAndBack(1));
  }
  smoke->Owner().position = culprit->position;
  smoke->Play();
  co_await Done(ScaleTo(culprit, size * 3, 0.2f));
  culprit->SetActive(false);
  accused_->Destroy();
  Suffer(lane);
  FinishSlowMotion();
  LightSinger();
  co_await Grieve(1);
}

// Between the edges of the screen, and above the score.
Vec2 PreGameOverController::WhereAllIsSeen(Vec3 place) {
  return {std::clamp(place.x, -1.8f, 1.8f), std::max(place.y, -3.2f)};
}

void PreGameOverController::FinishSlowMotion() {
  auto game = GameController::THIS;
  if (game->healthBar) game->healthBar->UpdateBar(false);
  isSlow_ = false;
  game->camera.FinishSlowMotion();
}

// ---- the singer ----

Ref<Character> PreGameOverController::Singer() {
  auto map = GameController::THIS->mapData;
  return map ? map->CurrentMyPlayer() : nullptr;
}

// The opponent enjoys it, and the companion cannot watch. When the song goes on, so do they.
void PreGameOverController::LetOthersAnswer() {
  const auto stage = GameController::THIS->mapData;
  if (!stage) return;
  if (auto opponent = stage->CurrentOpPlayer()) opponent->SetTrigger("win");
  if (auto companion = stage->CurrentGirlFriendPlayer()) companion->SetTrigger("sad");
}

void PreGameOverController::Suffer(int lane) {
  AudioManager2::Instance().PlaySFX("missnote1", "", 0.1f);
  if (auto singer = Singer()) singer->MissNote(lane);
}

Routine PreGameOverController::Grieve(float seconds) {
  constexpr float shock = 0.4f;
  co_await Seconds(shock);
  if (auto singer = Singer()) {
    singer->SetMaterial(nullptr);  // the light of a miss would hide the face
    singer->PlayAnimationByName("sad");
  }
  co_await Seconds(seconds - shock);
}

}  // namespace quorvel
