#include "lanes/lane_input.h"

#include <algorithm>

#include "engine/widgets/button.h"
#include "engine/widgets/fingers.h"
#include "lanes/note_object.h"
#include "play/game_input_manager.h"

namespace quorvel {

void TappedLanes::Frame() {
  if (game_.play.isBotPlay) return;
  taken_.clear();
  bool isTouched = false;
  for (const Press& press : Presses()) {
    if (press.phase == Phase::ended || press.phase == Phase::cancelled) continue;
    isTouched = true;
    if (Hits::IsPointInColliders(game_.hits.touchDownBlockers, press.at)) continue;
    press.phase == Phase::began ? Begin(press, false) : Hold(press);
  }
  LetGo();
  if (!isTouched) game_.hits.touchDownBlockers.clear();
}

// One that came down on a button of the screen means that button, and nothing that lies behind it.
static bool MeansButton(const Touch& touch) {
  const Ref<Widget> under = Fingers::The().Under(touch.id);
  return under && under->Owner().InParents<Button>();
}

// Each finger plays the board that it touches. The first set of keys plays the first board, and the second
// set the second one, if somebody plays that.
std::vector<Press> TappedLanes::Presses() const {
  std::vector<Press> presses;
  const float now = game_.notes.SongTime();
  const bool isHeld = game_.flow.gameState == GameState::PAUSE_TUTORIAL;  // the song, by a lesson
  const auto then = [&](float ago) { return isHeld ? now : now - ago; };
  for (const Touch& touch : Input::The().Touches()) {
    if (!isHeld && MeansButton(touch)) continue;  // a lesson's own words may be touched, too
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

// The first note that nobody has taken. A hold that was let go still keeps a press on it from being wrong.
void TappedLanes::Begin(const Press& press, bool moved) {
  auto notes = game_.hits.GetBoxTouched(press, false);
  if (!notes.empty()) {
    auto free = std::ranges::find_if(notes, [](auto& note) { return !note->isTouched; });
    BoxBase& note = **(free == notes.end() ? notes.begin() : free);
    game_.scoring.CardOf(note.isOpponent).AddPressedLane(note.lane);
    game_.HandleTouchOnNote(note, press);
    taken_.push_back(note);
  }
  game_.hits.HandleTouch(press, !notes.empty(), moved);
  if (IsFinger(press)) fingerLanes[std::size_t(press.finger)] = press.lane;
}

void TappedLanes::Hold(const Press& press) {
  bool holds = false;
  for (auto& note : game_.hits.GetBoxTouched(press, true)) {
    if (!note->canTouchLong) continue;
    note->longTouchedBox(note->PastLine());
    taken_.push_back(note);
    holds = true;
  }
  if (!holds && SlidesToAnotherLane(press)) Begin(press, true);
}

bool TappedLanes::SlidesToAnotherLane(const Press& press) const {
  return IsFinger(press) && fingerLanes[std::size_t(press.finger)] != press.lane &&
         game_.CanSlideBetweenLanes();
}

// Notes that nothing holds any longer.
void TappedLanes::LetGo() {
  for (auto& note : heldNotes_)
    if (note && std::ranges::find(taken_, note) == taken_.end()) note->touchEnd();
  heldNotes_ = taken_;
}

}  // namespace quorvel
