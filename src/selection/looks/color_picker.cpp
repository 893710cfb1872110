/*
 * Lets the player mix a colour for each lane of a note skin, and writes each change straight to
 * PlayerData. Opening sets the skin, then selects its stored slot, which selects a note, which
 * fills the sliders and number fields. From there a moved slider or a finished input updates its
 * counterpart, stores the colour and repaints the icons. While colour changing is enabled, Frame
 * turns the hues of the icons on top of the stored colours without altering them.
 */
#include "selection/looks/color_picker.h"

#include <algorithm>

#include "core/read_number.h"
#include "core/values/player_data.h"
#include "engine/objects/clock.h"
#include "lanes/note_colors.h"
#include "lanes/note_object.h"

namespace quorvel {

REGISTER(ColorPicker, OnSelectNote, OnSelectSlot, OnNoteColorChangingToggleChanged,
         CloseCustomNoteColorDetail)

void ColorPicker::Created() {
  // `part` is captured by value, so each handler keeps its own index into parts, sliders and
  // values after the loop has ended.
  for (std::size_t part = 0; part < parts.size(); ++part) {
    sliders[part]->onChange.Add(*this, [this, part](float value) { OnSlider(part, value); });
    values[part]->onEnd.Add(*this, [this, part] { OnInput(part); });
  }
}

// The skin has to be set before the slot is read, and noteIndex put right before OnSelectSlot,
// which goes on to select that note. A theme without a short note, or one without a BoxBase,
// counts as zero icons and hides them all.
void ColorPicker::OpenCustomNoteColorDetail(const NoteThemeData& theme, const std::string& skinId) {
  skin = skinId;
  const Ref<BoxBase> note = theme.shortNote ? theme.shortNote->Get<BoxBase>() : nullptr;
  const std::size_t count = note ? note->Icons().size() : 0;
  for (std::size_t lane = 0; lane < listNotesIcon.size(); ++lane) {
    listNotesIcon[lane]->Owner().Parent()->SetActive(lane < count);
    if (lane < count) listNotesIcon[lane]->picture = note->Icons()[lane];
  }
  Owner().SetActive(true);
  noteColorChangingToggle->Set(PlayerData::IsNoteColorChangingEnabled(), false);
  // The picker keeps its last note between openings: lane 5 of one skin falls back to lane 0 when
  // the next has only four.
  if (std::size_t(noteIndex) >= count) noteIndex = 0;
  OnSelectSlot(PlayerData::GetNoteColorSlot(skin));
}

// ==== which note, and which of its colours ====

Color ColorPicker::Painted(int lane) const {
  // One key for each skin and lane; the slot is passed beside it, so the sets of a lane do not
  // overwrite each other.
  return PlayerData::GetNoteColor(Key(skin, "_", lane), colorSlot);
}

void ColorPicker::OnSelectNote(int lane) {
  noteIndex = lane;
  for (std::size_t each = 0; each < listNotesSelected.size(); ++each)
    listNotesSelected[each]->SetActive(int(each) == lane);
  SetDefaultColor(Painted(lane));
}

void ColorPicker::OnSelectSlot(int slot) {
  colorSlot = slot;
  for (std::size_t each = 0; each < slotsSelected.size(); ++each)
    slotsSelected[each]->SetActive(int(each) == slot);
  PlayerData::SetNoteColorSlot(skin, slot);
  OnSelectNote(noteIndex);
  ShowColors();
}

// ==== the colour ====

static constexpr float whole = 255;

void ColorPicker::SetDefaultColor(const Color& color) {
  const float shares[] = {color.r, color.g, color.b};
  for (std::size_t part = 0; part < parts.size(); ++part) {
    // Cuts off the fraction: a share of 0.5 gives 127. It is set before the slider, so that
    // OnSlider, if called with this share, finds the same number and stores nothing.
    parts[part] = int(shares[part] * whole);
    sliders[part]->Set(shares[part], false);
    values[part]->Set(std::to_string(parts[part]), false);
  }
}

void ColorPicker::OnSlider(std::size_t part, float value) {
  const int number = int(value * whole);
  // Moves too small to change the whole number are not stored.
  if (number == parts[part]) return;
  parts[part] = number;
  values[part]->Set(std::to_string(number), false);
  Store();
}

// Empty is nothing, and more than there is is all of it. What is no number changes none.
void ColorPicker::OnInput(std::size_t part) {
  std::string text = values[part]->Text();
  if (text.empty()) text = "0";
  const bool isNumber = std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
  // "300" becomes 255, an empty field 0, and "12a" keeps the number from before. Digits that
  // ReadNumber cannot turn into an int count as 255. The field is then rewritten with the result,
  // even when nothing else changes.
  const int number =
      isNumber ? std::min(ReadNumber<int>(text).value_or(int(whole)), int(whole)) : parts[part];
  values[part]->Set(std::to_string(number), false);
  if (number == parts[part]) return;
  parts[part] = number;
  sliders[part]->Set(float(number) / whole, false);
  Store();
}

// Takes the shares from the sliders, not from `parts`, so a slider's finer position is kept.
// OnInput therefore has to move its slider before it calls this.
void ColorPicker::Store() {
  PlayerData::SetNoteColor(Key(skin, "_", noteIndex),
                           {sliders[0]->Value(), sliders[1]->Value(), sliders[2]->Value()}, colorSlot);
  ShowColors();
}

void ColorPicker::ShowColors() {
  colors.clear();
  for (std::size_t lane = 0; lane < listNotesIcon.size(); ++lane) {
    colors.push_back(Painted(int(lane)));
    listNotesIcon[lane]->material = NoteColors::Dye(colors.back());
  }
  onPainted();
}

void ColorPicker::Frame() {
  if (!PlayerData::IsNoteColorChangingEnabled()) return;
  // Three seconds into a cycle of six give 0.5. The lower bound of 0.01 keeps a cycle time of zero
  // from dividing by zero.
  const float turned = float(Time().real) / std::max(PlayerData::GetNoteColorChangingCycleTime(), 0.01f);
  // Turns from the colours kept in `colors`, not from what the dye shows now, so the turns do not
  // add up from frame to frame. Until ShowColors has filled `colors`, this does nothing.
  for (std::size_t lane = 0; lane < colors.size(); ++lane)
    if (auto& dye = listNotesIcon[lane]->material)
      NoteColors::Change(*dye, NoteColors::TurnHue(colors[lane], turned));
}

void ColorPicker::OnNoteColorChangingToggleChanged(bool on) {
  PlayerData::SetNoteColorChangingEnabled(on);
  // Gives the icons their plain colours again; once switched off, Frame would leave them at the
  // last hue it had turned them to.
  ShowColors();
}

}  // namespace quorvel
