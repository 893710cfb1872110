/*
 * Gives each touch to one owner at a time and remembers it between calls. Begin looks up the
 * widget hit and the owner above it, Move may hand the finger on to a widget that follows its
 * direction, and End tells the owner whether the finger lifted over it. The mouse pointer and the
 * wheel also start from the widget hit and climb the tree from there.
 */
#include "fingers.h"

#include <algorithm>

#include "engine/draw/seen_places.h"
#include "engine/objects/clock.h"
#include "engine/objects/world.h"
#include "engine/widgets/button.h"
#include "engine/widgets/reach.h"

namespace engine {

REGISTER(Fingers)

static Ref<Fingers> theFingers;

Fingers& Fingers::The() {
  if (!theFingers) theFingers = Object::Make("Fingers", &World::The().Kept()).Add<Fingers>();
  return *theFingers;
}

// ---- whom a finger means. What lies under it, and each frame, is in hits.cpp ----
namespace {

// The first widget from here upwards of which something is true.
template <class Test>
Ref<Widget> Above(Ref<Widget> from, Test test) {
  for (const Object* at = from ? &from->Owner() : nullptr; at; at = at->Parent())
    for (Component* component : at->Components())
      if (auto* widget = dynamic_cast<Widget*>(component); widget && widget->IsOn() && test(*widget))
        return widget;
  return nullptr;
}

Ref<Widget> OwnerOf(Ref<Widget> hit) {
  // One that catches wins over a nearer one that merely takes, so the whole way up is searched for
  // it first.
  if (auto catches = Above(hit, [](Widget& w) { return w.Catches(); })) return catches;
  return Above(hit, [](Widget& w) { return w.Takes(); });
}

Finger On(const Widget& widget, int id, Vec2 now, Vec2 before) {
  // Both points are converted before they are subtracted, so the movement is in the widget's own
  // units too.
  Vec2 at = FromScreen(widget.Owner(), now);
  return {id, at, at - FromScreen(widget.Owner(), before)};
}

}  // namespace

// Answers with what was hit, not with the owner, so a finger whose owner has been lost still
// counts as being on a widget.
Ref<Widget> Fingers::Under(int finger) const {
  auto held = std::ranges::find(held_, finger, &Held::id);
  return held == held_.end() ? nullptr : held->hit;
}

bool Fingers::MeansButton(int finger) const {
  const Ref<Widget> under = Under(finger);
  return under && under->Owner().InParents<Button>();
}

void Fingers::LetGo(const Object& tree) {
  if (!theFingers) return;
  for (Held& held : theFingers->held_) {
    // The owner is cleared before it hears of the loss. The finger stays in the list, but its
    // later moves and its lifting reach nobody.
    if (held.owner && held.owner->Owner().IsBelow(tree)) std::exchange(held.owner, nullptr)->Lost();
  }
}

// ---- one finger ----
void Fingers::Follow(const Touch& touch) {
  if (touch.phase == Phase::began) return Begin(touch);
  auto held = std::ranges::find(held_, touch.id, &Held::id);
  // A touch whose beginning was not recorded is ignored to its end.
  if (held == held_.end()) return;
  // It was switched off under the finger.
  if (held->owner && !(held->owner->Owner().IsActiveInScene() && held->owner->IsOn())) held->owner = nullptr;
  if (touch.phase == Phase::moved) return Move(*held, touch);
  if (touch.phase == Phase::stationary) return;
  // Marked but not erased here, so that Under still answers for this finger.
  held->lifted = true;
  if (touch.phase == Phase::ended) return End(*held, touch);
  // What remains is a touch that was broken off: the owner lets go without an Up, so no tap comes
  // of it.
  if (held->owner) held->owner->Lost();
}

// A double tap means what its first half met, and nothing that has opened under the finger since.
bool Fingers::IsSecondHalf(Vec2 at, const Widget& on) const {
  constexpr double soon = 0.35;
  constexpr float near = 60;
  // A widget active since before the last lift can be tapped as fast as one likes. One switched on
  // at that lift or later refuses a finger that comes down too soon and too near.
  return on.Owner().ActiveSince() >= tappedAt_ && Time().real - tappedAt_ < soon &&
         (at - tapped_).Length() < near;
}

void Fingers::Begin(const Touch& touch) {
  Ref<Widget> hit = MeantAt(touch.position), owner = OwnerOf(hit);
  if (owner && IsSecondHalf(touch.position, *owner)) owner = nullptr;
  // Kept even without an owner: the hit still tells that the finger is not free for the stage.
  held_.push_back({touch.id, hit, owner, touch.position, touch.position});
  if (owner) owner->Down(On(*owner, touch.id, touch.position, touch.position));
}

void Fingers::Move(Held& held, const Touch& touch) {
  constexpr float tapEnds = 12;
  // The way counts from the start, so a slow drag of many small steps also passes the limit.
  Vec2 before = std::exchange(held.last, touch.position), way = touch.position - held.start;
  if (!held.owner) return;
  if (!held.moves && way.Length() > tapEnds) {
    // Set once, so a change of owner is considered a single time, with the direction the finger
    // has at that moment.
    held.moves = true;
    Ref<Widget> next =
        held.owner->Keeps() ? nullptr : Above(held.owner, [&](Widget& w) { return w.Follows(way); });
    if (next && !(next == held.owner)) {
      std::exchange(held.owner, next)->Lost();
      // Goes down at the previous point, so that the Move below gives the new owner this whole
      // step.
      next->Down(On(*next, touch.id, before, before));
    }
  }
  if (held.owner) held.owner->Move(On(*held.owner, touch.id, touch.position, before));
}

void Fingers::End(Held& held, const Touch& touch) {
  if (!(held.last == touch.position)) Move(held, touch);  // a flick may end in the frame in which it moves
  // Asked again after the Move above, which may have changed the owner.
  if (!held.owner) return;
  tapped_ = touch.position;
  tappedAt_ = Time().real;
  // Compares owners, not hits: a finger may come down on a button's label and lift over its edge,
  // and it is still inside.
  bool inside = OwnerOf(MeantAt(touch.position)) == held.owner;
  held.owner->Up(On(*held.owner, touch.id, touch.position, touch.position), inside);
}

// What appears under a mouse that stands still does not mean it.
void Fingers::Point() {
  const auto mouse = Input::The().Mouse();
  if (mouse == mouse_) return;
  mouse_ = mouse;
  Button::pointed = mouse ? OwnerOf(MeantAt(*mouse)) : nullptr;
}

void Fingers::TurnWheel() {
  Vec2 notches = Input::The().Scrolled();
  // The first widget whose Wheel returns true ends the climb; one that returns false leaves the
  // notches to those above.
  Above(Hit(Input::The().ScrolledAt()), [&](Widget& w) { return w.Wheel(notches); });
}

}  // namespace engine
