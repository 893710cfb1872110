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
#include "engine/widgets/slider.h"

namespace quorvel {

REGISTER(Focus)
REGISTER(FirstChoice)

namespace {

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

// Nobody has to be shown where such a one is: "Tap to start".
bool FillsScreen(const Widget& widget) {
  const Vec2 size = SizeOf(widget), screen = Screen::The().Size();
  return size.x >= screen.x * 0.95f && size.y >= screen.y * 0.95f;
}

Ref<Widget> WhatToPress(const Object& object) {
  auto ifUsable = [](auto widget) {
    return widget->usable && widget->IsOn() ? Ref<Widget>(widget) : nullptr;
  };
  if (auto button = object.Get<Button>()) return ifUsable(button);
  if (auto slider = object.Get<Slider>()) return ifUsable(slider);
  return object.Get<InputField>();
}

// All that a finger could press now, a row before the buttons that lie in it. Something small may lie over
// the middle of a wide one; but what fills the screen behind a popup is no button to go to. A list that shows
// no button is there to be read, and arrows move it.
void Collect(const std::vector<Shown>& shown, std::vector<Focus::Place>& into) {
  for (auto& one : shown) {
    const Ref<Widget> widget = WhatToPress(*one.object);
    const float quarter = widget && !FillsScreen(*widget) ? SizeOf(*widget).x / 4 : 0;
    for (float aside : {0.f, -quarter, quarter})
      if (IsReached(widget, one.at + Vec2(aside, 0))) {
        into.emplace_back(widget, one.at + Vec2(aside, 0));
        break;
      }
    const std::size_t known = into.size();
    Collect(one.children, into);
    const Ref<ScrollView> list = one.object->Get<ScrollView>();
    const bool isRead = list && into.size() == known && (list->Follows({0, 1}) || list->Follows({1, 0}));
    if (isRead && IsReached(list, one.at)) into.emplace_back(list, one.at);
  }
}

}  // namespace

static Ref<FirstChoice> MarkOf(const Ref<Widget>& widget) {
  auto mark = widget ? widget->Owner().InChildren<FirstChoice>() : nullptr;
  return mark && mark->IsOn() ? mark : nullptr;
}

template <class T>
static Ref<T> Around(const Ref<Widget>& widget) {
  return widget && widget->Owner().Parent() ? widget->Owner().Parent()->InParents<T>() : nullptr;
}
static Ref<Widget> RowOf(const Ref<Widget>& widget) { return Around<Button>(widget); }
static Ref<ScrollView> ListOf(const Ref<Widget>& widget) { return Around<ScrollView>(widget); }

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

Ref<Widget> Focus::Chosen() const { return ring->Owner().IsActive() ? chosen : nullptr; }

void Focus::Frame() {
  if (Input::The().ButtonDown(Pad::back)) BackKey::Press();
  if (!Input::The().AreKeysLast() && !comesByItself) return Hide();
  const Vec2 way = Direction();
  if (auto field = InputField::Current()) {
    if (way.y == 0) {  // its keys write, and only up and down lead on
      if (!IsReached(chosen, at)) ring->Owner().SetActive(false);  // a search has left nothing there
      return;
    }
    field->EndEdit();
    StandOn(field, CornerOf(*field) + SizeOf(*field) * 0.5f);
  }
  if (way != Vec2()) Step(way);
  Follow();
  Press();
}

void Focus::Step(Vec2 way) {
  if (!IsReached(chosen, at)) return;  // it has to come first
  awaitsFirst = false;
  shownFor = 1;  // the player has pointed at it
  if (chosen->Steer(way)) return AudioManager2::Instance().PlaySFX("se_bt");
  const auto next = Find(way);
  const Ref<ScrollView> list = ListOf(chosen);
  const bool isEnd = list && !(next && next->first->Owner().IsBelow(list->Owner()));
  if (isEnd && list->Steer(way)) return;  // there is more of it, and the next arrow leads there
  if (!next) return;
  StandOn(next->first, next->second);
  shownFor = 1;
  AudioManager2::Instance().PlaySFX("se_bt");
  BringIntoSight();
}

// With a piece of what follows it in its list, where the ring can go next.
void Focus::BringIntoSight() const {
  const Ref<ScrollView> list = ListOf(chosen);
  if (!list) return;
  const Vec2 low = FromScreen(list->Owner(), corner),
             size = FromScreen(list->Owner(), corner + SizeOf(*chosen)) - low;
  const auto piece = [](float own, float view) { return std::clamp((view - own) / 2, 0.f, 60 + own / 4); };
  const Vec2 more{piece(size.x, list->Area().width), piece(size.y, list->Area().height)};
  list->GlideTo({low.x - more.x, low.y - more.y, size.x + 2 * more.x, size.y + 2 * more.y});
}

// Where to begin, or where an arrow leads.
std::optional<Focus::Place> Focus::Find(Vec2 way) const {
  std::vector<Place> all;
  Collect(ShownNow(), all);
  std::optional<Place> best;
  float shortest = INFINITY;
  for (const Place& each : all) {
    const float length = way == Vec2() ? FirstnessOf(each) : LengthTo(each.first, way);
    if (length < shortest) shortest = length, best = each;
  }
  return best;
}

// To the nearest one that begins on that way: what lies aside seems farther. So up and down lead from row to
// row, and sideways to the buttons of one, and to what lies level, before anything else. Nobody looks for
// something to the right that lies above.
float Focus::LengthTo(const Ref<Widget>& widget, Vec2 way) const {
  const auto part = [](Vec2 size, Vec2 of) { return std::abs(size.x * of.x) + std::abs(size.y * of.y); };
  const Vec2 half = SizeOf(*widget) * 0.5f, own = SizeOf(*chosen) * 0.5f, side{way.y, way.x};
  const Vec2 to = CornerOf(*widget) + half - CornerOf(*chosen) - own;
  const bool isInside = widget->Owner().IsBelow(chosen->Owner());
  const float along = to.x * way.x + to.y * way.y, across = part(to, side);
  const float begins = isInside ? 0 : along - part(half, way);
  if (widget == chosen || along < 1 || (!isInside && begins < 1)) return INFINITY;
  const float between = std::max(0.f, begins - part(own, way)),
              aside = std::max(0.f, across - part(half, side));
  const Ref<Widget> row = RowOf(widget);  // one comes from it to its buttons
  if (way.y != 0) return row ? INFINITY : between + 2 * aside + to.x / 100;  // of two as near, the left one
  if (row && !isInside && !(row == RowOf(chosen))) return INFINITY;
  const Ref<ScrollView> list = ListOf(chosen);
  const bool isInLine = list && list->horizontal;  // nobody wants to leap out of it
  if (aside - (isInLine ? 0 : own.y) > (isInLine ? 0 : between)) return INFINITY;
  const bool isLevel = across <= std::max(half.y, own.y);
  return along + 2 * aside + Screen::The().Size().x * float(isInside ? -1 : isLevel ? 0 : 1);
}

// The least one is where to begin: where the player was before, what is marked as first, the top of a list,
// the way back, or the nearest. Of several marks, the nearest counts when the ring's own button has gone.
float Focus::FirstnessOf(const Place& place) const {
  const auto& [widget, middle] = place;
  const Vec2 size = Screen::The().Size();
  const auto part = [&size](float length) { return length / (size.x + size.y); };
  const auto before = std::ranges::find(left, widget);
  if (before != left.end()) return -4 - float(before - left.begin());
  const Ref<FirstChoice> mark = MarkOf(widget), present = MarkOf(chosen);
  const bool isNew = !(screen == widget->Owner().InParents<Canvas>());
  if (mark && !mark->isFallback) return -3 + (isNew ? 0 : part((middle - at).Length()));
  if (RowOf(widget)) return INFINITY;
  const Ref<ScrollView> list = ListOf(widget);
  const bool isAwaited =
      isNew || (present && present->isFallback);  // it may come after the rest of its screen
  if (list && list->vertical && isAwaited) return -2 + part(size.y - middle.y + middle.x);
  return mark && isNew ? -1 : (middle - at).Length();
}

void Focus::StandOn(const Ref<Widget>& widget, Vec2 place) {
  if (!(chosen == widget)) shownFor = 0;
  chosen = widget;
  screen = widget->Owner().InParents<Canvas>();
  at = place;
  corner = CornerOf(*widget);
}

// A key that strikes while the ring is just coming was meant for what stood there before.
void Focus::Press() {
  constexpr float moment = 0.25f;
  auto& input = Input::The();
  const std::initializer_list<int> keys{Key::enter, Key::keypadEnter, Key::space};
  auto touch = [&](InputEvent::Kind kind) {
    const double time = TimeOf(keys, Pad::main);
    input.Feed({.kind = kind, .id = Input::keyFinger, .position = at, .time = time});
  };
  if (WentDown(keys, Pad::main)) {
    const bool isShown = Chosen() && (shownFor > moment || FillsScreen(*chosen));
    isPressing = isShown && !chosen->Owner().Get<Slider>();
    if (isPressing) touch(InputEvent::down);
  } else if (isPressing) {
    isPressing = false;
    touch(InputEvent::up);
  }
}

// Its button may move, or vanish behind a popup that has buttons of its own.
void Focus::Follow() {
  if (chosen) at += CornerOf(*chosen) - std::exchange(corner, CornerOf(*chosen));
  constexpr float glance = 0.05f;  // seconds between two looks at all that shows
  if (!awaitsFirst && !IsReached(chosen, at)) {
    if (chosen) left.push_back(chosen);
    awaitsFirst = true;
    lookedAgo = glance;
  }
  if (awaitsFirst && (lookedAgo += Time().unscaledStep) > glance) {
    lookedAgo = 0;
    const Ref<Widget> last = chosen;
    if (const auto first = Find({})) StandOn(first->first, first->second);
    if (!(chosen == last)) BringIntoSight();
  }
  const auto before = std::ranges::find(left, chosen);
  const bool isBack = before != left.end() && IsReached(chosen, at);
  if (isBack) left.erase(before, left.end());  // what lay over it is gone
  const Ref<FirstChoice> mark = MarkOf(chosen);
  if (isBack || (mark && !mark->isFallback)) awaitsFirst = false;
  const bool shows = IsReached(chosen, at);
  ring->Owner().SetActive(shows);
  if (!shows) return;
  shownFor += Time().unscaledStep;
  const Vec2 size = SizeOf(*chosen);
  const float air = FillsScreen(*chosen) ? 400 : 66;  // the ring's own light around its line
  ring->sizeDelta = size + Vec2(air, air);
  ring->Owner().position = corner + size * 0.5f;
}

void Focus::Hide() {
  ring->Owner().SetActive(false);
  chosen = nullptr;
  left.clear();
}

}  // namespace quorvel
