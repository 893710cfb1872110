#include "ui/focus.h"

#include <cmath>

#include "core/audio_manager2.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/objects/clock.h"
#include "engine/widgets/back_key.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/fingers.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/shown.h"

namespace quorvel {

REGISTER(Focus)
REGISTER(FirstChoice)

namespace {

constexpr int finger = 1000;  // what the main button is among the fingers
namespace Pad {
enum : int { main = 0, back = 1, up = 11, down = 12, left = 13, right = 14 };
}

bool WentDown(std::initializer_list<int> keys, int button, const char* push = "") {
  auto& input = Input::The();
  return input.ButtonDown(button) || input.ButtonDown(input.Push(push)) ||
         std::ranges::any_of(keys, [&](int key) { return input.KeyDown(key); });
}

bool IsReached(const Ref<Button>& button, Vec2 at) {
  if (!button || !button->Owner().IsActiveInScene()) return false;
  auto hit = Fingers::Hit(at);
  return hit && hit->Owner().IsBelow(button->Owner());
}

// When they changed, so that a tap on the beat counts where it was heard. 0: with the frame, as scripts do.
double TimeOf(std::initializer_list<int> keys, int button) {
  auto& input = Input::The();
  float ago = input.ButtonAgo(button);
  for (int key : keys) ago = std::max(ago, input.KeyAgo(key));
  return ago > 0 ? Input::Now() - double(ago) : 0;
}

Vec2 CornerOf(const Button& button) {
  const Rect area = button.Area();
  return ToScreen(button.Owner(), {area.x, area.y});
}

Vec2 SizeOf(const Button& button) {
  const Rect area = button.Area();
  return ToScreen(button.Owner(), {area.Right(), area.Top()}) - CornerOf(button);
}

// Buttons that a finger could touch now, a row before those that lie in it.
void Collect(const std::vector<Shown>& shown, std::vector<std::pair<Ref<Button>, Vec2>>& into) {
  for (auto& one : shown) {
    Ref<Button> button = one.object->Get<Button>();
    if (button && button->usable && IsReached(button, one.at)) into.emplace_back(button, one.at);
    Collect(one.children, into);
  }
}

}  // namespace

static bool IsFirst(const Ref<Button>& button) {
  auto first = button ? button->Owner().Get<FirstChoice>() : nullptr;
  return first && first->IsOn();
}

static bool LiesInARow(const Button& button) {
  return button.Owner().Parent() && button.Owner().Parent()->InParents<Button>();
}

Vec2 Focus::Direction() {
  Vec2 way;
  if (WentDown({Key::left}, Pad::left, "Horizontal-")) way.x -= 1;
  if (WentDown({Key::right}, Pad::right, "Horizontal+")) way.x += 1;
  if (WentDown({Key::down}, Pad::down, "Vertical-")) way.y -= 1;
  if (WentDown({Key::up}, Pad::up, "Vertical+")) way.y += 1;
  return way;
}

void Focus::Frame() {
  if (InputField::Current()) return;  // its keys write
  if (Input::The().ButtonDown(Pad::back)) BackKey::Press();
  if (std::ranges::any_of(Input::The().Touches(), [](auto& touch) { return touch.id != finger; })) Leave();
  if (const Vec2 way = Direction(); way != Vec2()) Step(way);
  Press();
  Follow();
}

void Focus::Step(Vec2 way) {
  awaitsFirst = false;
  if (!std::exchange(isSteered, true) || !IsReached(chosen, at)) return Choose({});
  const Ref<Button> before = chosen;
  Choose(way);
  if (chosen != before) AudioManager2::Instance().PlaySFX("se_bt");
  if (chosen == before || IsCutOff())  // there may be more behind
    Input::The().Feed({.kind = InputEvent::scroll, .position = at, .turned = way});
}

// It reaches out of the list in which it lies.
bool Focus::IsCutOff() const { return (corner + SizeOf(*chosen) * 0.5f - at).Length() > 1; }

// The nearest one, or the nearest of those that begin on that way: what lies aside seems farther. So up and
// down lead from row to row, and sideways to the buttons of one.
void Focus::Choose(Vec2 way) {
  std::vector<std::pair<Ref<Button>, Vec2>> all;
  Collect(ShownNow(), all);
  const Vec2 from = at;
  float shortest = INFINITY;
  for (auto& [button, place] : all) {
    const Vec2 to = place - from;
    const Vec2 half = SizeOf(*button) * 0.5f;
    const float along = to.x * way.x + to.y * way.y;
    const float across = std::abs(to.x * way.y - to.y * way.x);
    const float aside = std::max(0.f, across - std::abs(half.x * way.y) - std::abs(half.y * way.x));
    if (way == Vec2() ? LiesInARow(*button) : along < 1 + std::abs(half.x * way.x) + std::abs(half.y * way.y))
      continue;
    const float length = way != Vec2() ? along + 2 * aside : IsFirst(button) ? -1 : to.Length();
    if (length >= shortest) continue;
    shortest = length;
    chosen = button;
    at = place;
    corner = CornerOf(*button);
  }
}

void Focus::Press() {
  auto& input = Input::The();
  const std::initializer_list<int> keys{Key::enter, Key::keypadEnter, Key::space};
  auto touch = [&](InputEvent::Kind kind) {
    input.Feed({.kind = kind, .id = finger, .position = at, .time = TimeOf(keys, Pad::main)});
  };
  if (WentDown(keys, Pad::main)) {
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
  const bool isLost = !IsReached(chosen, at);
  if (isLost || IsFirst(chosen)) awaitsFirst = isLost;
  if (isSteered && (isLost || awaitsFirst)) Choose({});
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
}

}  // namespace quorvel
