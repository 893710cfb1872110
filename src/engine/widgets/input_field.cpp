/*
 * Lets one field at a time take what is typed and turns it into changes of its text. While a field
 * is edited, its Frame ends that on a touch elsewhere, or else goes through key commands, typed
 * text, held keys and enter, in this order. Insert and Erase change the text, and Show then copies
 * it, or dots, to the label. ShowCursor leaves the places of cursor and selection in the
 * TextCursor on the label's object, which draws them, and shifts the label so that the cursor
 * stays in sight.
 */
#include "input_field.h"

#include <algorithm>
#include <utility>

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

// In UTF-8 the further bytes of a letter have 10 as their top bits: "é" is c3 a9, and only c3
// begins a letter.
bool BeginsLetter(char byte) { return (byte & 0xc0) != 0x80; }

std::size_t LetterAfter(const std::string& text, std::size_t at) {
  // This step leaves the letter's first byte, and the loop passes its further ones. At the end of
  // the text the place stays as it is.
  if (at < text.size()) ++at;
  while (at < text.size() && !BeginsLetter(text[at])) ++at;
  return at;
}

std::size_t LetterBefore(const std::string& text, std::size_t at) {
  // In "aé" the way from 3 leads to 2, a further byte of "é", and on to 1, where it begins. At 0
  // it stays.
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
  // Up relies on this: editing that goes on keeps its cursor and selection.
  if (current == this) return;
  if (current) current->EndEdit();
  current = this;
  cursor_ = text.size();
  allSelected_ = replaces && !text.empty();
  if (!back_) back_ = Owner().Add<BackKey>([](BackKey& key) { key.SetOn(false); });
  // The key is kept from one editing to the next, so the former handler has to go before it is
  // added again.
  back_->onBack.Clear();
  back_->onBack.Add(this, [this] { EndEdit(); });
  back_->SetOn(true);
  Show();
}

void InputField::EndEdit() {
  // Disabled calls this for a field that may not be edited at all; onEnd must not tell of an end
  // then.
  if (!(current == this)) return;
  // Cleared before Show, which hides the cursor by it, and before onEnd, whose handlers may begin
  // to edit again.
  current = nullptr;
  if (back_) back_->SetOn(false);
  Show();
  onEnd();
}

void InputField::Up(const Finger&, bool inside) {
  if (!inside) return;
  // A tap on a field in use selects all or nothing in turn. This has to come before Edit, or the
  // first tap would at once undo the selection that `replaces` asks for.
  if (current == this) allSelected_ = !allSelected_;
  Edit();
  Show();
}

void InputField::Set(const std::string& to, bool tell) {
  // The same text again leaves cursor and selection alone and tells nobody. Neither `limit` nor
  // `allowed` is looked at here, only in Insert.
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
  // The cast matters where char is signed: bytes of letters beyond ASCII are negative there and
  // would count as less than a space.
  if (!listens || current || typed.empty() || std::uint8_t(typed[0]) <= ' ') return false;
  auto hit = Fingers::Hit(ToScreen(Owner(), Area().Center()));
  return hit && hit->Owner().IsBelow(Owner());
}

void InputField::Frame() {
  // Comes before Take, so that the letter that begins the editing is also written.
  if (IsMeant()) Edit();
  if (!(current == this)) return;
  Input& input = Input::The();
  for (const Touch& touch : input.Touches()) {
    Ref<Widget> under = Fingers::The().Under(touch.id);
    bool elsewhere = !under || !under->Owner().IsBelow(Owner());
    // A finger that began on the field may slide off it. Keys of a frame that ends the editing
    // here are dropped.
    if (touch.phase == Phase::began && elsewhere) return EndEdit();
  }

  TakeCommands();
  Take(input.Typed());
  RepeatHeld();
  ShowCursor();
  if (input.KeyDown(Key::enter) || input.KeyDown(Key::keypadEnter)) {
    // The editing is over before onSubmit, so its handlers may open another field, and onEnd comes
    // first.
    EndEdit();
    onSubmit(text);
  }
}

void InputField::Take(const std::string& typed) {
  static const std::string strokes = {Stroke::home,  Stroke::left,      Stroke::end,
                                      Stroke::right, Stroke::backspace, Stroke::del};
  // Text and strokes take turns: "ab", a backspace and "c" become Insert("ab"), Strike,
  // Insert("c"), which adds "ac".
  for (std::size_t at = 0; at < typed.size();) {
    const std::size_t next = std::min(typed.find_first_of(strokes, at), typed.size());
    Insert(typed.substr(at, next - at));
    if (next < typed.size()) Strike(typed[next]);
    at = next + 1;
  }
}

void InputField::Strike(char stroke) {
  const auto move = [this](std::size_t to) {
    cursor_ = to;
    allSelected_ = false;
  };
  switch (stroke) {
    case Stroke::backspace:
      return allSelected_ ? Erase(0, text.size()) : Erase(LetterBefore(text, cursor_), cursor_);
    case Stroke::del:
      return allSelected_ ? Erase(0, text.size()) : Erase(cursor_, LetterAfter(text, cursor_));
    case Stroke::left: return move(allSelected_ ? 0 : LetterBefore(text, cursor_));
    case Stroke::right: return move(LetterAfter(text, cursor_));
    case Stroke::home: return move(0);
    case Stroke::end: return move(text.size());
  }
}

void InputField::RepeatHeld() {
  constexpr float pause = 0.4f, rhythm = 0.04f;
  constexpr int repeating[] = {Key::backspace, Key::del, Key::left, Key::right};
  const auto held = std::ranges::find_if(repeating, [](int key) { return Input::The().KeyHeld(key); });
  const float before =
      std::exchange(heldFor_, held == std::end(repeating) ? 0 : heldFor_ + Time().unscaledStep);
  // Strikes when the time passes a multiple of `rhythm`: from 0.43 to 0.45 s the quotient goes
  // from 10 to 11. A long frame still gives one stroke. With no such key held the time is 0, so
  // `held` points at a key here.
  if (heldFor_ >= pause && int(heldFor_ / rhythm) != int(before / rhythm)) Strike(StrokeOf(*held));
}

// With control, or command on some keyboards: all, copy, cut, paste.
void InputField::TakeCommands() {
  Input& input = Input::The();
  constexpr int commands[] = {Key::leftControl, Key::rightControl, Key::leftCommand, Key::rightCommand};
  if (std::ranges::none_of(commands, [&](int key) { return input.KeyHeld(key); })) return;
  if (input.KeyDown('a')) allSelected_ = !text.empty();
  // A secret text does not get to the clipboard, though cutting still erases it. Copying comes
  // before Erase, which empties the text and ends the selection.
  if (allSelected_ && !secret && (input.KeyDown('c') || input.KeyDown('x'))) SetClipboardText(text);
  if (allSelected_ && input.KeyDown('x')) Erase(0, text.size());
  if (input.KeyDown('v')) Insert(ClipboardText());
}

void InputField::Insert(const std::string& keys) {
  const std::string typed = spelling ? spelling(keys) : keys;
  std::string fits;
  bool isWhole = true;
  // What is selected will be replaced and so takes no room: with a limit of 5 and "abc" there is
  // room for 2 letters, or for 5 if all is selected.
  int room = limit > 0 ? limit - (allSelected_ ? 0 : Letters(text)) : INT32_MAX;
  for (std::size_t at = 0; at < typed.size();) {
    std::string letter = typed.substr(at, LetterAfter(typed, at) - at);
    at += letter.size();
    // Control characters, such as the line breaks of a pasted text, are left out without counting
    // as refused.
    if (letter.size() == 1 && std::uint8_t(letter[0]) < ' ') continue;
    const bool isAllowed = allowed.empty() || allowed.find(letter) != allowed.npos;
    if (isAllowed && room > 0) {
      fits += letter;
      --room;
    } else {
      isWhole = false;
    }
  }
  // Too long a text is cut, not turned away: with room for 2, "xyz" writes "xy" and onRefused
  // comes before onChange.
  if (!isWhole) onRefused();
  // Returns before the selection is cleared, so a selected text is not lost to keys of which none
  // fits.
  if (fits.empty()) return;
  if (allSelected_) text.clear(), cursor_ = 0;
  allSelected_ = false;
  text.insert(cursor_, fits);
  cursor_ += fits.size();
  Show();
  onChange(text);
}

void InputField::Erase(std::size_t from, std::size_t to) {
  // Backspace at the beginning and delete at the end come here with nothing to erase, and onChange
  // stays silent.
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
    // The label counts bytes of what it shows, and a dot has three: in a secret "ab" with cursor_
    // at 1 this is byte 3.
    mark_->at = label->Find(Visible(cursor_).size());
    mark_->from = label->Find(0).along;
    // Equal ends mean that nothing is selected. Over several lines the whole width is marked.
    mark_->to = !allSelected_ ? mark_->from : wraps ? room.width : end.along;
    mark_->lines = end.line + 1;
    if (wraps) mark_->at.along = std::min(mark_->at.along, room.width);  // spaces go on beyond it
    shift = mark_->ShiftIn(room);
  }
  // Only the difference to the last shift is added, so the label's own position is kept, and it is
  // back there once the editing ends and the shift is zero.
  label->Owner().position += Vec3(shift - mark_->shift);
  mark_->shift = shift;
}

// As far from where it is as the cursor needs.
Vec2 TextCursor::ShiftIn(const Rect& room) const {
  const float height = LineHeight(*Owner().Get<Label>()), above = float(at.line) * height;
  // Moves only when the cursor would leave the room: 100 wide and the cursor at 130, the shift
  // becomes -30. Back at 120 it stays -30, and the cursor is seen at 90.
  const float x = std::clamp(shift.x, -at.along, room.width - at.along);
  const float y = std::min(std::max(shift.y, above + height - room.height), above);
  return {x, y};
}

void TextCursor::Prepare(Painter& painter) {
  constexpr float rim = 4;  // the cursor at either end stays whole
  const Anchoring* anchored = Owner().Anchored();
  if (!anchored) return;
  Rect area = anchored->Area();
  // The area has moved along with the label, so the shift is taken off again to keep the window in
  // its place.
  painter.Clip({area.x - shift.x - rim, area.y - shift.y, area.width + 2 * rim, area.height});
}

void TextCursor::Draw(Painter& painter) {
  auto label = Owner().Get<Label>();
  if (!visible || !label || !Owner().Anchored()) return;
  Rect area = Owner().Anchored()->Area();
  const float height = LineHeight(*label);
  // Unless the label begins at its top, the text is taken for one line in the middle of the area.
  const float top = label->level == Level::top ? area.Top() : area.Center().y + height / 2;
  const float low = top - height * float(at.line + 1), whole = height * float(lines);
  Color color = label->color;
  if (to > from)
    painter.Fill({area.x + from, top - whole, to - from, whole}, color.WithAlpha(color.a * 0.3f));
  constexpr double blink = 1.06;
  // Seen for the first 0.53 s of every 1.06 s, and centred on its place between two letters.
  if (std::fmod(Time().real, blink) < blink / 2) painter.Fill({area.x + at.along - 2, low, 4, height}, color);
}

}  // namespace engine
