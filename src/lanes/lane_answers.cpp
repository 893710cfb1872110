#include "lanes/lane_answers.h"

#include <algorithm>

#include "charts/lanes.h"
#include "core/values/setting_controller.h"
#include "engine/motion/tween.h"
#include "lanes/board.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_object.h"
#include "lanes/tap_area_controller.h"
#include "lanes/touch_effect.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "ui/widgets/image_animate.h"

namespace quorvel {

// ==== targets ====

// A row answers by its controller, or each of its targets is a flip book.
template <class ByRow, class ByTarget>
static void AnswerBy(const Board& board, int lane, ByRow byRow, ByTarget byTarget) {
  for (auto& row : {board.line, board.tapArea}) {
    if (!row) continue;
    if (auto targets = row->Get<TapAreaController>()) {
      byRow(*targets);
    } else if (lane >= 0 && lane < std::ssize(row->Children())) {
      if (auto target = row->Children()[std::size_t(lane)]->Get<ImageAnimate>()) byTarget(*target);
    }
  }
}

// It gives way to the note.
static constexpr float sinkSeconds = 0.1f;
static float Sunk(const Board& board) { return board.rises ? 0.18f : -0.18f; }

void LaneAnswers::PlayTouchAnim(const Board& board, int lane) {
  AnswerBy(
      board, lane, [&](auto& row) { row.PlayTouchAnim(lane, board.rises); },
      [&](ImageAnimate& target) {
        target.isLoop = false;
        target.Play();
        Tweens::Stop(target);
        Sequence(target)
            .Then(MoveYTo(target, Sunk(board), sinkSeconds))
            .Then(MoveYTo(target, 0, sinkSeconds));
      });
}

void LaneAnswers::PlayTouchAnimMiss(const Board& board, int lane) {
  AnswerBy(
      board, lane, [&](auto& row) { row.PlayMissAnim(lane, board.rises); },
      [](ImageAnimate& target) {
        target.isLoop = false;
        target.Play("press");
      });
}

void LaneAnswers::StartLoopTouchAnim(const Board& board, int lane) {
  AnswerBy(
      board, lane, [&](auto& row) { row.StartLongTouchAnim(lane, board.rises); },
      [&](ImageAnimate& target) {
        target.isLoop = true;
        target.Play();
        Tweens::Stop(target);
        MoveYTo(target, Sunk(board), sinkSeconds);
      });
  if (SettingController::IsTouchEffectRepeatingEnable) StartLoopTouchEffect(board, lane);
}

void LaneAnswers::StopLoopTouchAnime(const Board& board, int lane) {
  AnswerBy(
      board, lane, [&](auto& row) { row.EndLongTouchAnim(lane, board.rises); },
      [](ImageAnimate& target) {
        target.Stop();
        Tweens::Stop(target);
        MoveYTo(target, 0, sinkSeconds);
      });
  StopLoopTouchEffect(board, lane);  // also when the player has switched it off meanwhile
}

// ==== splashes ====

// The note's own, else the stage's, else the usual one.
Ref<TouchEffect> LaneAnswers::LookFor(const BoxBase& note) const {
  for (const Ref<Object>& look :
       {note.touchEffPrefab, game_.mapData ? game_.mapData->tapEffect : nullptr, game_.touchEffectPrefab})
    if (auto effect = look ? look->Get<TouchEffect>() : nullptr) return effect;
  return nullptr;
}

ObjectPool& LaneAnswers::GetTouchEffectPool(const TouchEffect& look) {
  return touchEffectPoolHash.Of(look.id, look.Owner(), &game_.Owner());
}

void LaneAnswers::Prepare(const BoxBase& note, const std::string& tag, bool isLong) {
  const Ref<TouchEffect> look = LookFor(note);
  if (!look || !SettingController::IsShowNoteSplash) return;
  const int mostAtOnce = game_.musicController->GetMaxNoteByTag(tag, isLong, look->time);
  game_.Run(GetTouchEffectPool(*look).Prewarm(look->Owner(), game_.Owner(), mostAtOnce));
}

void LaneAnswers::addTouchEffect(const BoxBase& note, bool remember) {
  if (!SettingController::IsShowNoteSplash) return;
  const Ref<TouchEffect> look = LookFor(note);
  if (!look) return;
  Object& made = *GetTouchEffectPool(*look).Get(true);
  Board& board = *note.board;
  made.position = {note.boxPosition.x, board.lineY, note.boxPosition.z};
  made.scale = look->Owner().scale * std::abs(board.size);
  TouchEffect& splash = *made.Get<TouchEffect>();
  Forget(splash);
  splash.SetEffectDirection(board.rises);
  splash.Play(note.animIndex);
  if (!remember) return;
  StopLoopTouchEffect(board, note.lane);  // of a hold that another finger still holds
  board.splashes[std::size_t(note.lane)] = splash;
}

// It served another note before.
void LaneAnswers::Forget(const TouchEffect& splash) {
  for (auto& board : game_.boards)
    for (auto& remembered : board->splashes)
      if (remembered.Get() == &splash) remembered = nullptr;
}

static Ref<TouchEffect> SplashOf(const Board& board, int lane) {
  const Ref<TouchEffect> splash = board.splashes[std::size_t(Lanes::Of(lane))];
  return splash && splash->Owner().IsActive() ? splash : nullptr;
}

void LaneAnswers::StartLoopTouchEffect(const Board& board, int lane) {
  if (auto splash = SplashOf(board, lane)) splash->PlayLongStart(lane);
}
void LaneAnswers::StopLoopTouchEffect(const Board& board, int lane) {
  if (auto splash = SplashOf(board, lane)) splash->PlayLongEnd(lane);
}

}  // namespace quorvel
