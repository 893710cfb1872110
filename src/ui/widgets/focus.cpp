#include "ui/widgets/focus.h"

#include <cmath>

#include "core/sounds/audio_manager2.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/objects/clock.h"
#include "engine/widgets/back_key.h"
#include "engine/widgets/button.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/fingers.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/shown.h"

namespace quorvel {

REGISTER(Focus)
REGISTER(FirstChoice)

namespace {

constexpr int finger = 1000;  // what the main button is among the fingers
namespace Pad {
enum : int { main = 0, back = 1, up = 11, down = 12, left = 13, right = 14 };
}

struct Arrow {
  Vec2 way;
  int key, button;
  const char* push;  // of a stick
};
const Arrow arrows[] = {{{-1, 0}, Key::left, Pad::left, "Horizontal-"},
                        {{1, 0}, Key::right, Pad::right, "Horizontal+"},
                        {{0, -1}, Key::down, Pad::down, "Vertical-"},
                        {{0, 1}, Key::up, Pad::up, "Vertical+"}};

bool WentDown(std::initializer_list<int> keys, int button) {
  auto& input = Input::The();
  return input.ButtonDown(button) || std::ranges::any_of(keys, [&](int key) { return input.KeyDown(key); });
}

bool IsReached(const Ref<Widget>& widget, Vec2 at) {
  if (!widget || !widget->Owner().IsActiveInScene()) return false;
  auto hit = Fingers::Hit(at);
  return hit && hit->Owner().IsBelow(widget->Owner());
}

// When they changed, so that a tap on the beat counts where it was heard. 0: with the frame, as scripts do.
double TimeOf(std::initializer_list<int> keys, int button) {
  auto& input = Input::The();
  float ago = input.ButtonAgo(button);
  for (int key : keys) ago = std::max(ago, input.KeyAgo(key));
  return ago > 0 ? Input::Now() - double(ago) : 0;
}

Vec2 CornerOf(const Widget& widget) {
  const Rect area = widget.Area();
  return ToScreen(widget.Owner(), {area.x, area.y});
}

Vec2 SizeOf(const Widget& widget) {
  const Rect area = widget.Area();
  return ToScreen(widget.Owner(), {area.Right(), area.Top()}) - CornerOf(widget);
}

Ref<Widget> WhatToPress(const Object& object) {
  if (auto button = object.Get<Button>()) return button->usable ? Ref<Widget>(button) : nullptr;
  return object.Get<InputField>();
}

// All that a finger could press now, a row before the buttons that lie in it.
void Collect(const std::vector<Shown>& shown, std::vector<std::pair<Ref<Widget>, Vec2>>& into) {
  for (auto& one : shown) {
    const Ref<Widget> widget = WhatToPress(*one.object);
    if (IsReached(widget, one.at)) into.emplace_back(widget, one.at);
    Collect(one.children, into);
  }
}

}  // namespace

static bool IsFirst(const Ref<Widget>& widget) {
  auto first = widget ? widget->Owner().InChildren<FirstChoice>() : nullptr;
  return first && first->IsOn();
}

static bool LiesInARow(const Widget& widget) {
  return widget.Owner().Parent() && widget.Owner().Parent()->InParents<Button>();
}

static Ref<ScrollView> ListOf(const Ref<Widget>& widget) {
  return widget ? widget->Owner().InParents<ScrollView>() : nullptr;
}

// The way of an arrow that went down, and again and again while it is held: lists are long.
Vec2 Focus::Direction() {
  constexpr float pause = 0.4f, rhythm = 0.08f;
  auto& input = Input::The();
  Vec2 pressed, held;
  for (const Arrow& arrow : arrows) {
    const int push = input.Push(arrow.push);
    if (input.KeyDown(arrow.key) || input.ButtonDown(arrow.button) || input.ButtonDown(push))
      pressed += arrow.way;
    if (input.KeyHeld(arrow.key) || input.ButtonHeld(arrow.button) || input.ButtonHeld(push))
      held += arrow.way;
  }
  heldFor = pressed != Vec2() || held == Vec2() ? 0 : heldFor + Time().unscaledStep;
  if (heldFor < pause) return pressed;
  heldFor -= rhythm;
  return held;
}

void Focus::Frame() {
  if (Input::The().ButtonDown(Pad::back)) BackKey::Press();
  if (std::ranges::any_of(Input::The().Touches(), [](auto& touch) { return touch.id != finger; })) Leave();
  const Vec2 way = Direction();
  if (auto field = InputField::Current()) {
    if (way.y == 0) return;  // its keys write, and only up and down lead on
    field->EndEdit();
    StandOn(field, CornerOf(*field) + SizeOf(*field) * 0.5f);
    isSteered = true;
  }
  if (way != Vec2()) Step(way);
  Press();
  Follow();
}

void Focus::Step(Vec2 way) {
  awaitsFirst = false;
  if (!std::exchange(isSteered, true) || !IsReached(chosen, at)) {
    Choose({});
    return BringIntoSight();
  }
  const Ref<Widget> before = chosen;
  Choose(way);
  if (chosen == before)  // there may be more behind
    return Input::The().Feed({.kind = InputEvent::scroll, .position = at, .turned = way});
  AudioManager2::Instance().PlaySFX("se_bt");
  BringIntoSight();
}

// With a piece of what follows it in its list, where the ring can go next.
void Focus::BringIntoSight() const {
  constexpr float piece = 60;
  const Ref<ScrollView> list = ListOf(chosen);
  if (!list) return;
  const Vec2 low = FromScreen(list->Owner(), corner),
             size = FromScreen(list->Owner(), corner + SizeOf(*chosen)) - low;
  list->GlideTo({low.x - piece, low.y - piece, size.x + 2 * piece, size.y + 2 * piece});
}

// The nearest one, or the nearest of those that begin on that way: what lies aside seems farther. So up and
// down lead from row to row, and sideways to the buttons of one, however near others are.
void Focus::Choose(Vec2 way) {
  std::vector<std::pair<Ref<Widget>, Vec2>> all;
  Collect(ShownNow(), all);
  const Vec2 from = at;
  const Ref<Widget> row = chosen;
  const Ref<ScrollView> list = ListOf(chosen);
  const bool isInLine = list && list->horizontal;
  float shortest = INFINITY;
  for (auto& [widget, place] : all) {
    const Vec2 to = place - from;
    const Vec2 half = SizeOf(*widget) * 0.5f;
    const float along = to.x * way.x + to.y * way.y;
    const float across = std::abs(to.x * way.y - to.y * way.x);
    const float aside = std::max(0.f, across - std::abs(half.x * way.y) - std::abs(half.y * way.x));
    if (way != Vec2() && along < 1 + std::abs(half.x * way.x) + std::abs(half.y * way.y)) continue;
    if (way.x != 0 && aside > (isInLine ? 0 : along)) continue;  // nobody wants to leap out of a list
    if (way.y != 0 && LiesInARow(*widget)) continue;             // one comes to it from its row
    float length = way != Vec2() ? along + 2 * aside : FirstnessOf(widget, to);
    if (way.x != 0 && row && widget->Owner().IsBelow(row->Owner())) length -= Screen::The().Size().x;
    if (length >= shortest) continue;
    shortest = length;
    StandOn(widget, place);
  }
}

// The least one is where to begin: where the player was before, what is marked as first, or the nearest.
float Focus::FirstnessOf(const Ref<Widget>& widget, Vec2 to) const {
  const auto before = std::ranges::find(left, widget);
  if (before != left.end()) return -2 - float(before - left.begin());
  return IsFirst(widget) ? -1 : LiesInARow(*widget) ? INFINITY : to.Length();
}

void Focus::StandOn(const Ref<Widget>& widget, Vec2 place) {
  chosen = widget;
  at = place;
  corner = CornerOf(*widget);
}

void Focus::Press() {
  auto& input = Input::The();
  const std::initializer_list<int> keys{Key::enter, Key::keypadEnter, Key::space};
  auto touch = [&](InputEvent::Kind kind) {
    input.Feed({.kind = kind, .id = finger, .position = at, .time = TimeOf(keys, Pad::main)});
  };
  if (WentDown(keys, Pad::main)) {
    awaitsFirst = false;
    if (!std::exchange(isSteered, true)) Choose({});
    isPressing = IsReached(chosen, at);
    if (isPressing) touch(InputEvent::down);
  } else if (isPressing) {
    isPressing = false;
    touch(InputEvent::up);
  }
}

// Its button may move, or vanish behind a popup that has buttons of its own.
void Focus::Follow() {
  if (isSteered && chosen) at += CornerOf(*chosen) - std::exchange(corner, CornerOf(*chosen));
  if (isSteered && !IsReached(chosen, at)) {
    if (chosen && !awaitsFirst) left.push_back(chosen);
    awaitsFirst = true;
  }
  if (isSteered && awaitsFirst) Choose({});
  const auto before = std::ranges::find(left, chosen);
  const bool isBack = before != left.end() && IsReached(chosen, at);
  if (isBack) left.erase(before, left.end());  // what lay over it is gone
  if (isBack || IsFirst(chosen)) awaitsFirst = false;
  const bool shows = isSteered && IsReached(chosen, at);
  ring->Owner().SetActive(shows);
  if (!shows) return;
  const Vec2 size = SizeOf(*chosen);
  constexpr float air = 66;  // the ring's own light around its line
  ring->sizeDelta = size + Vec2(air, air);
  ring->Owner().position = corner + size * 0.5f;
}

void Focus::Leave() {
  isSteered = false;
  chosen = nullptr;
  left.clear();
}

}  // namespace quorvel
