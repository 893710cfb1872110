// The menu at the lower edge, which leads to the sub-screens of a menu scene:
//
//   {"type": "NavigationMenuItem", "menuType": "FreePlay", "targetScene": "/Songs"},
//   {"type": "Button", "onTap": [{"on": "/Menu/Songs", "do": "NavigationMenuItem.Choose"}]}
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/image.h"

namespace quorvel {

ENUM(NavigationMenuType, Battle, CloudSongs, FreePlay, Leaderboard, Event)

class NavigationMenuItem : public Component {
 public:
  void Choose();  // what a tap on it does
  void Active();
  void Blur();
  Color ActiveColor() const { return activeColor; }
  NavigationMenuType Type() const { return menuType; }

 private:
  Ref<Object> targetScene;
  bool canDisableTargetScene = true;
  NavigationMenuType menuType = NavigationMenuType::Battle;
  Ref<Image> imgBackground, imgIcon;
  Color activeColor{10 / 255.f, 10 / 255.f, 10 / 255.f};

  FIELDS(NavigationMenuItem, Component, targetScene, canDisableTargetScene, menuType, imgBackground, imgIcon,
         activeColor)
};

class NavigationMenuController : public Component {
 public:
  // The player comes back to it from other scenes.
  static inline NavigationMenuType CurrentMenuItem = NavigationMenuType::Battle;
  void OnMenuItemClicked(NavigationMenuType type);

 private:
  void Started() override { Apply(); }
  void Apply();

  std::vector<Ref<NavigationMenuItem>> menuItems;
  Ref<Image> imgBackground;  // takes the colour of the chosen one

  FIELDS(NavigationMenuController, Component, menuItems, imgBackground)
};

}  // namespace quorvel
