#include "play/lane_input.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "play/game_input_manager.h"
#include "play/note_object.h"

namespace quorvel {

void TappedLanes::Frame() {
  if (LevelController::ins && LevelController::ins->isBotPlay) return;
  taken_.clear();
  bool isTouched = false;
  for (const Press& press : Presses()) {
    bool ends = press.phase == Phase::ended || press.phase == Phase::cancelled;
    isTouched |= !ends;
    if (ends)
      End(press);
    else if (Hits::IsPointInColliders(game_.hits.touchDownBlockers, press.at))
      continue;
    else if (press.phase == Phase::began)
      Begin(press, false);
    else
      Hold(press);
  }
  LetGo();
  if (!isTouched) game_.hits.ClearBlockers();
}

// A key stands for a finger at the foot of its lane.
std::vector<TappedLanes::Press> TappedLanes::Presses() const {
  std::vector<Press> presses;
  for (const Touch& touch : Input::The().Touches()) {
    Vec3 at = game_.mainCamera->ScreenToWorld(touch.position);
    presses.push_back(
        {touch.id, touch.phase, {at.x, at.y}, game_.GetLanePress(at.x, game_.lanes.IsUpward(at.y))});
  }
  auto targets = game_.GetDefaultBoxPos(game_.isNoteDownToUp, false);
  float foot = std::min(0.f, game_.GetPerfectAreaPosition(game_.isNoteDownToUp).y);
  for (auto& key : JOV::GameInputManager::Instance().LaneKeys())
    if (std::size_t(key.lane) < targets.size())
      presses.push_back(
          {noFinger, key.phase, {Lanes::WhereIs(targets[std::size_t(key.lane)]).x, foot}, key.lane});
  return presses;
}

GameController::BoxRefs TappedLanes::NotesUnder(const Press& press, bool longOnly, bool forEnd) const {
  auto notes = game_.GetBoxTouched(press.at, longOnly, forEnd);
  if (press.id == noFinger) std::erase_if(notes, [&](auto& note) { return note->lane != press.lane; });
  return notes;
}

// The first note that nobody has taken. A hold that was let go still keeps a press on it from being wrong.
void TappedLanes::Begin(const Press& press, bool moved) {
  GameController::Objects taken;
  auto notes = NotesUnder(press, false, false);
  if (!notes.empty()) {
    auto free = std::ranges::find_if(notes, [](auto& note) { return !note->isTouched; });
    BoxBase& note = **(free == notes.end() ? notes.begin() : free);
    game_.scoring.card.AddPressedLane(note.lane);
    game_.HandleTouchOnNote(note, press.id, {press.at.x, 0}, press.at);
    taken.push_back(note.Owner());
    taken_.push_back(note);
  }
  game_.HandleTouch(press.at, taken, moved);
  if (IsFinger(press)) fingerLanes[std::size_t(press.id)] = press.lane;
}

void TappedLanes::Hold(const Press& press) {
  bool holds = false;
  for (auto& note : NotesUnder(press, true, false)) {
    if (!note->canTouchLong) continue;
    game_.hits.HandleLongTouchedOnNote(*note);
    taken_.push_back(note);
    holds = true;
  }
  if (!holds && SlidesToAnotherLane(press)) Begin(press, true);
}

bool TappedLanes::SlidesToAnotherLane(const Press& press) const {
  return IsFinger(press) && fingerLanes[std::size_t(press.id)] != press.lane && game_.CanSlideBetweenLanes();
}

void TappedLanes::End(const Press& press) {
  if (Hits::IsPointInColliders(game_.hits.touchUpBlockers, press.at)) return;
  for (auto& note : NotesUnder(press, false, true)) note->touchEnd();
}

// Notes that nothing holds any longer.
void TappedLanes::LetGo() {
  for (auto& note : heldNotes_)
    if (note && std::ranges::find(taken_, note) == taken_.end()) note->touchEnd();
  heldNotes_ = taken_;
}

}  // namespace quorvel
