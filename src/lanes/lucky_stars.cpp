/*
 * Governs lucky stars: how likely one is to come, how it falls along the lanes, and how it rests
 * beside the health bar once activated. The falling one is placed by Init and moved by Frame; Tick
 * only picks a new lane, towards which Frame then glides. The waiting one starts beside the bar
 * and lights up there. Both end in Rest, whose endless tween belongs to the star, so stopping the
 * star's tweens ends it.
 */
#include "lanes/lucky_stars.h"

#include <cmath>

#include "charts/lanes.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "engine/motion/tween.h"
#include "engine/objects/clock.h"
#include "engine/objects/random.h"
#include "engine/widgets/canvas.h"
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/lane_game_controller.h"
#include "play/health_bar.h"
#include "play/scroll_speed.h"
#include "stage/music_controller.h"

namespace quorvel {

REGISTER(LuckyStarItemController)
REGISTER(LuckyStar)
REGISTER(LuckyStarItem, OnActivate)
REGISTER(LuckyStarBoostItem, OnActivate)

int LuckyStarItemController::GetSpawnProbability() const {
  const auto game = GameController::THIS;
  if (!game || !game->healthBar) return 0;
  const float percent = game->healthBar->Share() * 100;
  // A share right on a limit belongs to the band below it: by default 51 percent gives 2, 50 gives
  // 5 and 25 gives 10.
  if (percent > float(percentHp1)) return probability_hp1;
  return percent > float(percentHp2) ? probability_hp2 : probability_hp3;
}

// ==== beside the health bar ====

static constexpr float small = 0.5f, large = 0.7f;

void LuckyStar::Created() {
  if (worth) worth->SetActive(false);
}

// The bar has a layout of its own, so the middle of its right edge goes to the screen first and
// from there through the main camera. The offset is added in world units; without a game, bar or
// camera it is dropped and the result is the origin.
Vec2 LuckyStar::BesideBar(Vec2 place) {
  const auto game = GameController::THIS;
  if (!game || !game->healthBar || !game->mainCamera) return {};
  const Object& bar = game->healthBar->Owner();
  const Rect area = bar.Anchored() ? bar.Anchored()->Area() : Rect();
  const Vec2 end = ToScreen(bar, {area.Right(), area.y + area.height / 2});
  return game->mainCamera->ScreenToWorld(end).Flat() + place;
}

void LuckyStar::OnActivate() {
  LuckyItem::OnActivate();
  if (worth) worth->SetActive(true);
  AudioManager2::Instance().PlaySFX(activateSoundEff);
}

void LuckyStar::OnFinishActivating() {
  Tweens::Stop(this);
  if (worth) worth->SetActive(false);
  LuckyItem::OnFinishActivating();
}

void LuckyStar::Rest() {
  Sequence(this).Then(ScaleTo(Owner(), large, 0.2f)).Then(ScaleTo(Owner(), small, 0.2f)).Loop();
}

// ==== the one that falls ====

void LuckyStarItem::Started() {
  if (auto clock = MusicController::Running) clock->Add(Owner());
}

void LuckyStarItem::Init(const LuckyItemInfo& info) {
  LuckyItem::Init(info);
  const auto game = LaneGameController::THIS;
  board_ = game ? game->lanes.BoardOf(false) : nullptr;
  if (!board_) return End();
  beats_ = 0;
  lane_ = Dice().Int(0, Lanes::count);
  if (trail) trail->SetActive(true);
  Owner().scale = {1, 1};
  Owner().position = {board_->LaneX(lane_), board_->Way().Beyond(0, -defaultPosY)};
}

void LuckyStarItem::Frame() {
  LuckyItem::Frame();
  const auto game = GameController::THIS;
  if (!IsStarted() || !game || !game->isPlaying() || !board_) return;
  Vec3& at = Owner().position;
  at.y = board_->Way().Beyond(at.y, game->speed.boxSpeed * speedRate * Time().step);
  const float way = board_->LaneX(lane_) - at.x, most = speedChangeLane * Time().step;
  // The step is capped in both directions, so the star glides and does not overshoot its lane: at
  // 3 units a second and a step of 0.02 it moves sideways by 0.06 at most.
  at.x += std::clamp(way, -most, most);
  if (board_->Way().Past(at.y, 0) > defaultPosY) End();
}

// Where lanes lie far apart it would come down between them, and no press would catch it.
void LuckyStarItem::Tick(int) {
  const auto game = GameController::THIS;
  // The beat is counted last in this test, so beats that an earlier condition turns away bring no
  // change nearer. With numBpmChangeLane at 2, the lane changes on every second counted beat.
  if (!game || Of(game->play.mode).isWide || !IsStarted() || numBpmChangeLane <= 0 ||
      ++beats_ < numBpmChangeLane)
    return;
  beats_ = 0;
  ChangeLane();
}

void LuckyStarItem::ChangeLane() {
  const int last = Lanes::count - 1;
  // The outer lanes lead only inwards, which keeps the lane from 0 to 3; between them a coin
  // decides.
  const int way = lane_ == 0 ? 1 : lane_ == last ? -1 : Dice().Chance(0.5f) ? 1 : -1;
  lane_ += way;
}

void LuckyStarItem::OnActivate() {
  if (!IsStarted()) return;
  LuckyStar::OnActivate();
  if (trail) trail->SetActive(false);
  Sequence(this)
      .Then(MoveTo(Owner(), BesideBar(LuckyItemManager::ins->caughtPlace), 0.5f))
      .And(ScaleTo(Owner(), small, 0.5f))
      .Ended(this, [this] { Rest(); });
}

// ==== the one that waits ====

void LuckyStarBoostItem::Init(const LuckyItemInfo& info) {
  LuckyItem::Init(info);
  Tweens::Stop(this);
  const Vec2 place = BesideBar(LuckyItemManager::ins->waitingPlace);
  Owner().position = {place.x, place.y};
  Owner().scale = {small, small};
  iconOn->SetOn(false);
  iconOff->SetOn(true);
  if (auto tap = Owner().Get<OnTapSprite>()) tap->SetOn(true);
  iconOff->color.a = 0.5f;
  FadeTo(iconOff, 1, 1).ThereAndBack().For(this);
  if (!iconHand) return;
  const float near = -0.5f, far = -0.8f;
  iconHand->SetOn(true);
  Sequence(this)
      .Then(MoveYTo(iconHand, near, 0.3f))
      .Then(MoveYTo(iconHand, far, 0.3f))
      .Loop(10)
      .Ended(this, [this] { iconHand->SetOn(false); });
}

void LuckyStarBoostItem::OnActivate() {
  if (!IsStarted()) return;
  // This has to come before Rest, which starts a new tween on the same star. It may also cut the
  // hand's bobbing short, so the hand is hidden separately.
  Tweens::Stop(this);
  if (auto tap = Owner().Get<OnTapSprite>()) tap->SetOn(false);
  if (iconHand) iconHand->SetOn(false);
  iconOff->SetOn(false);
  iconOn->SetOn(true);
  LuckyStar::OnActivate();
  Rest();
}

}  // namespace quorvel
