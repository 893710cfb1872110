// Where the player paints the notes of a look: a colour for each lane, in one of four sets. What is chosen
// here is kept at once, and is the colour that notes have in songs.
#pragma once
#include <array>

#include "charts/stage_records.h"
#include "engine/widgets/image.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/switch.h"

namespace quorvel {

class ColorPicker : public Component {
 public:
  void OpenCustomNoteColorDetail(const NoteThemeData& theme, const std::string& skinId);
  void CloseCustomNoteColorDetail() { Owner().SetActive(false); }

  void OnSelectNote(int lane);
  void OnSelectSlot(int slot);
  void OnNoteColorChangingToggleChanged(bool on);  // all hues in turn

  Event<> onPainted;

 private:
  void Created() override;
  void Frame() override;

  Color Painted(int lane) const;
  void SetDefaultColor(const Color& color);
  void OnSlider(std::size_t part, float value);
  void OnInput(std::size_t part);
  void Store();
  void ShowColors();

  std::string skin;
  std::vector<Color> colors;  // by lane
  int noteIndex = 0, colorSlot = 0;
  std::array<int, 3> parts{};  // red, green and blue, from 0 to 255

  std::vector<Ref<Slider>> sliders;
  std::vector<Ref<InputField>> values;
  std::vector<Ref<Image>> listNotesIcon;
  std::vector<Ref<Object>> listNotesSelected;
  std::vector<Ref<Object>> slotsSelected;
  Ref<Switch> noteColorChangingToggle;

  FIELDS(ColorPicker, Component, sliders, values, listNotesIcon, listNotesSelected, slotsSelected,
         noteColorChangingToggle, onPainted)
};

}  // namespace quorvel
