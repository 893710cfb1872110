// Boosts before a song: the screen "boosts" has a row for each, and a button of the menus leads there.
#pragma once
#include "core/values/player_data.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/switch.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

// One kind: what it does, how many the player has, and whether the next song has it. Whoever has none is led
// to where there are some.
class BoostItem : public Component {
 public:
  void OnBtnClick();
  void OnSliderValueChange();

 private:
  void Enabled() override;
  void Choose(bool on);
  void Refresh();

  BoostType boostType{};
  Ref<Image> icon;
  Ref<Label> txtName, txtInfo, txtNum;
  Ref<Switch> gInUse;
  Ref<Object> gGet;     // in its place while there is nothing to switch on
  Ref<Object> gSlider;  // in place of the effect, while the speed can be chosen
  Ref<Slider> slider;
  Ref<Label> txtRate;

  FIELDS(BoostItem, Component, boostType, icon, txtName, txtInfo, txtNum, gInUse, gGet, gSlider, slider,
         txtRate)
};

// Below them: the way to each list of looks for the next song.
class BoostItemUI : public Component {
  void Started() override;

  Ref<Object> looks, lookTemplate;

  FIELDS(BoostItemUI, Component, looks, lookTemplate)
};

// On the button that leads to them: its mark tells how many are on. It hides where none can help.
class BoostButton : public Component {
  void Enabled() override;
  void Frame() override;

  Ref<Object> mark;
  Ref<Label> count;

  FIELDS(BoostButton, Component, mark, count)
};

}  // namespace quorvel
