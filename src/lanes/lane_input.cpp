#include "lanes/lane_input.h"

#include <algorithm>

#include "engine/widgets/fingers.h"
#include "lanes/board_layout.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_field.h"
#include "lanes/note_object.h"
#include "lanes/note_search.h"
#include "lanes/press.h"
#include "play/game_input_manager.h"
#include "play/health.h"
#include "play/hits.h"
#include "play/lucky_items.h"
#include "play/play_flow.h"
#include "play/scoring.h"

namespace quorvel {

bool TappedLanes::IsFollowed(const Press& press) { return press.finger >= 0 && press.finger < maxFingers; }

void TappedLanes::Frame() {
  if (game_.play.isBotPlay) return;
  taken_.clear();
  bool isTouched = false;
  for (const Press& press : Presses()) {
    if (press.phase == Phase::ended || press.phase == Phase::cancelled) continue;
    isTouched |= press.IsFinger();
    if (press.IsFinger() && Hits::IsPointInColliders(game_.hits.touchDownBlockers, press.at)) continue;
    press.phase == Phase::began ? Begin(press, false) : Hold(press);
  }
  LetGo();
  if (!isTouched) game_.hits.touchDownBlockers.clear();
}

// Each finger plays the board that it touches. The first set of keys plays the first board, and the second
// set the second one, if somebody plays that.
std::vector<Press> TappedLanes::Presses() const {
  std::vector<Press> presses;
  const float now = game_.flow.SongTime();
  const bool isHeld = game_.flow.gameState == GameState::PAUSE_TUTORIAL;  // the song, by a lesson
  const auto then = [&](float ago) { return isHeld ? now : now - ago; };
  for (const Touch& touch : Input::The().Touches()) {
    if (!isHeld && Fingers::The().MeansButton(touch.id))
      continue;  // a lesson's own words may be touched, too
    const Vec2 at = game_.mainCamera->ScreenToWorld(touch.position).Flat();
    if (const Ref<Board> board = game_.lanes.BoardAt(at))
      presses.push_back(
          {board, game_.GetLanePress(*board, at.x), touch.id, touch.phase, at, then(touch.ago)});
  }
  const auto& keys = JOV::GameInputManager::Instance().LaneKeys();
  const auto played = keys.empty() ? std::vector<Ref<Board>>() : game_.lanes.PlayedBoards();
  for (auto& key : keys) {
    if (played.empty()) break;
    const Ref<Board> board = played[std::min(std::size_t(key.set), played.size() - 1)];
    if (key.lane < std::ssize(board->lanes))
      presses.push_back({board,
                         key.lane,
                         Press::noFinger,
                         key.phase,
                         {board->LaneX(key.lane), board->tapY},
                         then(key.ago)});
  }
  return presses;
}

bool TappedLanes::CatchLuckyItem(const Press& press) {
  const Board& board = *press.board;
  const Vec2 place = game_.ToPerfectLinePosition(press);
  if (!LuckyItemManager::ins || !LuckyItemManager::ins->HandleTouch(place, board.Way().IsUpward()))
    return false;
  game_.PlayTouchAnim(board, press.lane);
  return true;
}

// The first note that nobody has taken. A hold that was let go still keeps a press on it from being wrong.
void TappedLanes::Begin(const Press& press, bool moved) {
  if (moved && press.board->IsForHands(false)) game_.health.MeetNothing();  // wiping over all lanes is free
  auto notes = game_.search.GetBoxTouched(press, false);
  if (!notes.empty()) {
    auto free = std::ranges::find_if(notes, [](auto& note) { return !note->isTouched; });
    BoxBase& note = **(free == notes.end() ? notes.begin() : free);
    game_.scoring.CardOf(note.isOpponent).AddPressedLane(note.lane);
    game_.HandleTouchOnNote(note, press);
    taken_.push_back(note);
  }
  if (game_.IsPressLine(press) && !CatchLuckyItem(press) && notes.empty()) PressNothing(press, moved);
  if (!IsFollowed(press)) return;
  fingerLanes[std::size_t(press.finger)] = press.lane;
  int& wiped = wiped_[std::size_t(press.finger)];
  if (!notes.empty())
    wiped = 0;
  else if (moved && game_.notes.HasPlayerNoteOnScreen(*press.board))
    ++wiped;
}

void TappedLanes::PressNothing(const Press& press, bool moved) {
  const Board& board = *press.board;
  // Tapping along costs nothing while there is nothing to hit, while the first lessons wait, and while notes
  // take themselves.
  const bool isLesson = game_.flow.gameState == GameState::PAUSE_TUTORIAL;
  if (moved || isLesson || GameConfig.AUTO_PLAY || !game_.notes.HasPlayerNoteOnScreen(board))
    return game_.PlayTouchAnimMiss(board, press.lane);
  const bool isOpponent = !board.IsForHands(false);
  game_.scoring.CardOf(isOpponent).AddPressedLane(press.lane);
  // A note that has just gone by will be a miss of its own.
  if (press.lane < 0 || game_.search.HasMissedNoteInTouchArea(board)) return;
  game_.hits.PressWrong({.lane = press.lane, .isOpponent = isOpponent, .songTime = press.songTime});
}

void TappedLanes::Hold(const Press& press) {
  bool holds = false;
  for (auto& note : game_.search.GetBoxTouched(press, true)) {
    if (!note->canTouchLong) continue;
    note->longTouchedBox(note->PastLine());
    taken_.push_back(note);
    holds = true;
  }
  if (!holds && SlidesToAnotherLane(press)) Begin(press, true);
}

// A slide from one lane to any other crosses those between. A finger that goes on and on over all lanes would
// meet every note without looking, so it has to tap one before it slides again.
bool TappedLanes::SlidesToAnotherLane(const Press& press) const {
  if (!IsFollowed(press) || !game_.CanSlideBetweenLanes()) return false;
  const auto finger = std::size_t(press.finger);
  return fingerLanes[finger] != press.lane && wiped_[finger] < int(std::ssize(press.board->lanes));
}

// Notes that nothing holds any longer.
void TappedLanes::LetGo() {
  for (auto& note : heldNotes_)
    if (note && std::ranges::find(taken_, note) == taken_.end()) note->touchEnd();
  heldNotes_ = taken_;
}

}  // namespace quorvel
