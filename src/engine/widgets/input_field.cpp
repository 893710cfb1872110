#include "input_field.h"

#include <algorithm>

#include "engine/input/keys.h"
#include "engine/input/window_input.h"
#include "engine/objects/clock.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/fingers.h"

namespace engine {

REGISTER(TextCursor)
REGISTER(InputField, SetText, Edit, EndEdit)

// ---- letters of one to four bytes ----
namespace {

bool BeginsLetter(char byte) { return (byte & 0xc0) != 0x80; }

std::size_t LetterAfter(const std::string& text, std::size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && !BeginsLetter(text[at])) ++at;
  return at;
}

std::size_t LetterBefore(const std::string& text, std::size_t at) {
  if (at > 0) --at;
  while (at > 0 && !BeginsLetter(text[at])) --at;
  return at;
}

int Letters(const std::string& text) { return int(std::ranges::count_if(text, BeginsLetter)); }

}  // namespace

// ---- editing begins and ends ----
static Ref<InputField> current;
Ref<InputField> InputField::Current() { return current; }

void InputField::Edit() {
  if (current == this) return;
  if (current) current->EndEdit();
  current = this;
  cursor_ = text.size();
  allSelected_ = replaces && !text.empty();
  if (!back_) back_ = Owner().Add<BackKey>([](BackKey& key) { key.SetOn(false); });
  back_->onBack.Clear();
  back_->onBack.Add(this, [this] { EndEdit(); });
  back_->SetOn(true);
  Show();
}

void InputField::EndEdit() {
  if (!(current == this)) return;
  current = nullptr;
  if (back_) back_->SetOn(false);
  Show();
  onEnd();
}

void InputField::Up(const Finger&, bool inside) {
  if (!inside) return;
  if (current == this) allSelected_ = !allSelected_;
  Edit();
  Show();
}

void InputField::Set(const std::string& to, bool tell) {
  if (text == to) return;
  text = to;
  cursor_ = text.size();
  allSelected_ = false;
  Show();
  if (tell) onChange(text);
}

// ---- keys ----

// A space presses buttons, and what lies over the field has the keys for itself.
bool InputField::IsMeant() const {
  const std::string& typed = Input::The().Typed();
  if (!listens || current || typed.empty() || std::uint8_t(typed[0]) <= ' ') return false;
  auto hit = Fingers::Hit(ToScreen(Owner(), Area().Center()));
  return hit && hit->Owner().IsBelow(Owner());
}

void InputField::Frame() {
  if (IsMeant()) Edit();
  if (!(current == this)) return;
  Input& input = Input::The();
  for (const Touch& touch : input.Touches()) {
    Ref<Widget> under = Fingers::The().Under(touch.id);
    bool elsewhere = !under || !under->Owner().IsBelow(Owner());
    if (touch.phase == Phase::began && elsewhere) return EndEdit();
  }

  constexpr int repeating[] = {Key::backspace, Key::del, Key::left, Key::right};
  bool held = std::ranges::any_of(repeating, [&](int key) { return input.KeyHeld(key); });
  heldFor_ = held ? heldFor_ + Time().unscaledStep : 0;
  TakeCommands();
  Insert(input.Typed());
  MoveCursor();
  ShowCursor();
  if (input.KeyDown(Key::enter) || input.KeyDown(Key::keypadEnter)) {
    EndEdit();
    onSubmit(text);
  }
}

bool InputField::Strikes(int key) const {
  constexpr float pause = 0.4f, rhythm = 0.04f;
  if (Input::The().KeyDown(key)) return true;
  if (!Input::The().KeyHeld(key) || heldFor_ < pause) return false;
  return int(heldFor_ / rhythm) != int((heldFor_ - Time().unscaledStep) / rhythm);
}

void InputField::MoveCursor() {
  Input& input = Input::The();
  if (Strikes(Key::backspace))
    allSelected_ ? Erase(0, text.size()) : Erase(LetterBefore(text, cursor_), cursor_);
  if (Strikes(Key::del)) allSelected_ ? Erase(0, text.size()) : Erase(cursor_, LetterAfter(text, cursor_));
  auto move = [this](bool wanted, std::size_t to) {
    if (!wanted) return;
    cursor_ = to;
    allSelected_ = false;
  };
  move(Strikes(Key::left), allSelected_ ? 0 : LetterBefore(text, cursor_));
  move(Strikes(Key::right), LetterAfter(text, cursor_));
  move(input.KeyDown(Key::home), 0);
  move(input.KeyDown(Key::end), text.size());
}

// With control, or command on some keyboards: all, copy, cut, paste.
void InputField::TakeCommands() {
  Input& input = Input::The();
  constexpr int commands[] = {Key::leftControl, Key::rightControl, Key::leftCommand, Key::rightCommand};
  if (std::ranges::none_of(commands, [&](int key) { return input.KeyHeld(key); })) return;
  if (input.KeyDown('a')) allSelected_ = !text.empty();
  if (allSelected_ && !secret && (input.KeyDown('c') || input.KeyDown('x'))) SetClipboardText(text);
  if (allSelected_ && input.KeyDown('x')) Erase(0, text.size());
  if (input.KeyDown('v')) Insert(ClipboardText());
}

void InputField::Insert(const std::string& keys) {
  const std::string typed = spelling ? spelling(keys) : keys;
  std::string fits;
  bool isWhole = true;
  int room = limit > 0 ? limit - (allSelected_ ? 0 : Letters(text)) : INT32_MAX;
  for (std::size_t at = 0; at < typed.size();) {
    std::string letter = typed.substr(at, LetterAfter(typed, at) - at);
    at += letter.size();
    if (letter.size() == 1 && std::uint8_t(letter[0]) < ' ') continue;
    const bool isAllowed = allowed.empty() || allowed.find(letter) != allowed.npos;
    if (isAllowed && room > 0) {
      fits += letter;
      --room;
    } else {
      isWhole = false;
    }
  }
  if (!isWhole) onRefused();
  if (fits.empty()) return;
  if (allSelected_) text.clear(), cursor_ = 0;
  allSelected_ = false;
  text.insert(cursor_, fits);
  cursor_ += fits.size();
  Show();
  onChange(text);
}

void InputField::Erase(std::size_t from, std::size_t to) {
  if (from == to) return;
  text.erase(from, to - from);
  cursor_ = from;
  allSelected_ = false;
  Show();
  onChange(text);
}

// ---- how it looks ----
std::string InputField::Visible(std::size_t end) const {
  std::string part = text.substr(0, end), dots;
  if (!secret) return part;
  for (int i = Letters(part); i > 0; --i) dots += "•";
  return dots;
}

void InputField::Show() {
  if (hint) hint->SetActive(text.empty());
  if (!label) return;
  label->tags = false;
  label->wrap = wraps;
  label->text = Visible(text.size());
  ShowCursor();
}

static float LineHeight(const Label& label) { return label.size * label.lineHeight; }

void InputField::ShowCursor() {
  if (!label) return;
  if (!mark_) mark_ = label->Owner().GetOrAdd<TextCursor>();
  mark_->visible = current == this;
  Vec2 shift;
  if (current == this) {
    const Anchoring* box = label->Owner().Anchored();
    const Rect room = box ? box->Area() : Rect();
    const LetterPlace end = label->Find(label->text.size());
    mark_->at = label->Find(Visible(cursor_).size());
    mark_->from = label->Find(0).along;
    mark_->to = !allSelected_ ? mark_->from : wraps ? room.width : end.along;
    mark_->lines = end.line + 1;
    if (wraps) mark_->at.along = std::min(mark_->at.along, room.width);  // spaces go on beyond it
    shift = mark_->ShiftIn(room);
  }
  label->Owner().position += Vec3(shift - mark_->shift);
  mark_->shift = shift;
}

// As far from where it is as the cursor needs.
Vec2 TextCursor::ShiftIn(const Rect& room) const {
  const float height = LineHeight(*Owner().Get<Label>()), above = float(at.line) * height;
  const float x = std::clamp(shift.x, -at.along, room.width - at.along);
  const float y = std::min(std::max(shift.y, above + height - room.height), above);
  return {x, y};
}

void TextCursor::Prepare(Painter& painter) {
  constexpr float rim = 4;  // the cursor at either end stays whole
  const Anchoring* anchored = Owner().Anchored();
  if (!anchored) return;
  Rect area = anchored->Area();
  painter.Clip({area.x - shift.x - rim, area.y - shift.y, area.width + 2 * rim, area.height});
}

void TextCursor::Draw(Painter& painter) {
  auto label = Owner().Get<Label>();
  if (!visible || !label || !Owner().Anchored()) return;
  Rect area = Owner().Anchored()->Area();
  const float height = LineHeight(*label);
  const float top = label->level == Level::top ? area.Top() : area.Center().y + height / 2;
  const float low = top - height * float(at.line + 1), whole = height * float(lines);
  Color color = label->color;
  if (to > from)
    painter.Fill({area.x + from, top - whole, to - from, whole}, color.WithAlpha(color.a * 0.3f));
  constexpr double blink = 1.06;
  if (std::fmod(Time().real, blink) < blink / 2) painter.Fill({area.x + at.along - 2, low, 4, height}, color);
}

}  // namespace engine
