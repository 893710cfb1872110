// The menu at the lower edge, which leads to the sub-screens of a menu scene.
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/image.h"

namespace quorvel {

ENUM(NavigationMenuType, Battle, CloudSongs, FreePlay, Leaderboard, Event)

// A sub-screen that has more to do than to become active when the menu leads to it.
class NavigationTarget {
 public:
  virtual ~NavigationTarget() = default;
  virtual void Show() = 0;
};

class NavigationMenuItem : public Component {
 public:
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
