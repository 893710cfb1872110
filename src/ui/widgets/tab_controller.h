// A bar of tabs, one of which is chosen.
#pragma once
#include "core/values/game_config.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class TabController;

class TabHeader : public Component {
 public:
  virtual void SetActive(bool on);  // choosing one lets go of the others
  void Select() { SetActive(true); }
  bool IsChosen() const { return active; }

  Event<> onActive, onInActive;
  Event<> OnLoadedResourceEvent;  // a tab that had to load its list first has done so, and is chosen
  void InvokeOnSelected() { OnLoadedResourceEvent(); }

 protected:
  void Started() override;

  bool active = false;
  std::vector<Ref<Object>> listObjActive;  // shown while it is chosen
  Ref<Object> objInActive;                 // and while it is not
  Ref<Label> text;
  Color activeColor = GameConfig.mainColor, inactiveColor;     // of the text
  Ref<Object> characterContainer, cloudCharacterCellTemplate;  // of tabs that show a list of their own

 private:
  void Show();
  Ref<TabController> controller;

  FIELDS(TabHeader, Component, active, listObjActive, objInActive, text, activeColor, inactiveColor,
         characterContainer, cloudCharacterCellTemplate, onActive, onInActive)
};

class TabController : public Component {
 public:
  void Init();  // again after tabs were added
  void DisableAllTab();

 private:
  void Started() override { Init(); }
  std::vector<Ref<TabHeader>> tabs;

  FIELDS(TabController, Component)
};

}  // namespace quorvel
