/*
 * Shows the chosen option and opens a list to choose another. Open copies the model row once for
 * each option, then Raise moves the list onto a shield at the top of the tree; Close undoes both,
 * whether a row, the shield, the back key or a disabling asks for it. The reference to the shield
 * doubles as the open state, and the list's old parent and place are kept until Close restores
 * them.
 */
#include "drop_down.h"

#include <algorithm>

#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/widgets/back_key.h"
#include "engine/widgets/canvas.h"

namespace engine {

REGISTER(DropDown, SetValue, Open, Close)

void DropDown::Set(int to, bool tell) {
  // With three options, 5 becomes 2. With none, the upper limit stays 0 instead of -1, because
  // clamp needs limits in order.
  to = std::clamp(to, 0, std::max(int(options.size()) - 1, 0));
  if (to == value) return;
  value = to;
  Show();
  if (tell) onChange(value);
}

void DropDown::SetOptions(std::vector<Option> to) {
  // The rows hold indices into the old options, so they must go before these are replaced.
  Close();
  options = std::move(to);
  // A choice of 4 becomes 2 when only three options remain, and onChange does not hear of it.
  value = std::clamp(value, 0, std::max(int(options.size()) - 1, 0));
  Show();
}

static void Fill(const Option& option, Ref<Label> label, Ref<Image> picture) {
  if (label) label->text = option.text;
  if (!picture) return;
  picture->picture = option.picture;
  picture->Owner().SetActive(bool(option.picture));
}

void DropDown::Show() {
  // Without a known option, an empty one clears the label and hides the picture.
  bool known = value >= 0 && value < int(options.size());
  Fill(known ? options[value] : Option(), label, picture);
}

void DropDown::Tap() {
  // Button::Tap checks this too, but returns without saying so, and the list would open all the
  // same.
  if (!usable) return;
  Button::Tap();
  IsOpen() ? Close() : Open();
}

void DropDown::Disabled() {
  Close();
  Button::Disabled();
}

// ---- the list ----
void DropDown::Open() {
  if (IsOpen() || !list || !row || options.empty()) return;
  MakeRows();
  list->Owner().SetActive(true);
  Raise();
}

void DropDown::MakeRows() {
  // Keeps the model itself from showing among its copies.
  row->Owner().SetActive(false);
  for (int i = 0; i < int(options.size()); ++i) {
    Object& made = Object::Copy(row->Owner(), row->Owner().Parent());
    auto seen = made.Find("Picture");
    Fill(options[i], made.InChildren<Label>(true), seen ? seen->Get<Image>() : nullptr);
    // Closes first, so that handlers of onChange find the list closed and may open or refill it.
    made.Get<Button>()->onTap.Add(this, [this, i] {
      Close();
      Set(i);
    });
    made.SetActive(true);
    rows_.push_back(made);
  }
}

// The list moves to the end of the canvas, where nothing covers or cuts it, and keeps its place on the
// screen. A list that would reach beyond the canvas moves back inside.
void DropDown::Raise() {
  Object* top = &Owner();
  int order = 0;  // of the popup that the choice stands in
  // Ends at the topmost rectangle. Its own group is not added, since the shield will stand inside
  // it.
  for (; RectTransform::Of(top->Parent()); top = top->Parent())
    if (auto group = top->Get<Group>()) order += group->order;
  Object& shield = Object::Make("Shield", top);
  shield.Add<Group>().order = order;
  shield.Add<RectTransform>().Stretch();
  shield.Add<Button>().onTap.Add(this, [this] { Close(); });
  // Enabled after the popup around the choice, so the key closes the list before that popup hears
  // of it.
  shield.Add<BackKey>().onBack.Add(this, [this] { Close(); });

  Object& object = list->Owner();
  // Place and size have to be measured before the list changes its parent and anchors.
  Placement place = shield.WorldPlacement().Inverse() * object.WorldPlacement();
  Vec2 size = list->Size();
  closed_ = {object.SiblingIndex(), object.position, object.scale,
             list->anchorMin,       list->anchorMax, list->sizeDelta};
  listParent_ = object.Parent();
  shield_ = shield;
  object.SetParent(&shield);
  // With both anchors in one point, sizeDelta is the whole size, whatever the new parent measures.
  list->anchorMin = list->anchorMax = {0.5f, 0.5f};
  list->sizeDelta = size;
  object.scale = {place.xx, place.yy};

  Rect room = RectTransform::Of(&shield)->Area(), own = list->Area();
  auto inside = [](float at, float low, float high, float from, float to) {
    // In a room from -500 to 500, a list reaching 100 to each side moves from 450 to 400. If it is
    // larger than the room, the low edge wins.
    return std::max(std::min(at, to - high), from - low);
  };
  object.position.x = inside(place.x, own.x * place.xx, own.Right() * place.xx, room.x, room.Right());
  object.position.y = inside(place.y, own.y * place.yy, own.Top() * place.yy, room.y, room.Top());
}

void DropDown::Close() {
  if (!shield_) return;
  // Emptied before anything is switched off or destroyed, so that a Close called meanwhile returns
  // at once.
  Ref<Object> shield = std::exchange(shield_, nullptr);
  for (auto& made : rows_)
    if (made) made->Destroy();
  rows_.clear();
  if (list && listParent_) {
    Object& object = list->Owner();
    object.SetActive(false);
    // The list is the shield's child until here and must leave before the shield is destroyed. The
    // index counts among the old siblings, so it follows the parent.
    object.SetParent(listParent_.Get());
    object.SetSiblingIndex(closed_.index);
    object.position = closed_.position;
    object.scale = closed_.scale;
    list->anchorMin = closed_.anchorMin;
    list->anchorMax = closed_.anchorMax;
    list->sizeDelta = closed_.sizeDelta;
  }
  shield->Destroy();
}

}  // namespace engine
