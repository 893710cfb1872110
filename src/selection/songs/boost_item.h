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

class LookPreview;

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

// Beside them: the way to each list of looks for the next song, and whoever sings it.
class BoostItemUI : public Component {
  void Started() override;
  void ShowSinger();

  Ref<Object> looks, lookTemplate;
  Ref<Object> stage;  // for which only a wide screen has room
  Ref<LookPreview> player;

  FIELDS(BoostItemUI, Component, looks, lookTemplate, stage, player)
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
