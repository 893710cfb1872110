#include "ui/scenes/navigation_menu_controller.h"

#include "ads/analytics_hub.h"
#include "core/common_utils.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(NavigationMenuItem, Choose)
REGISTER(NavigationMenuController)

void NavigationMenuController::OnMenuItemClicked(NavigationMenuType type) {
  CurrentMenuItem = type;
  Apply();
  AnalyticsHub::ProgressEvents.OnMenuOpened(std::string(NameOf(type)));
}

void NavigationMenuController::Apply() {
  for (auto& item : menuItems) {
    if (item->Type() != CurrentMenuItem) {
      item->Blur();
      continue;
    }
    item->Active();
    if (imgBackground) imgBackground->color = item->ActiveColor();
  }
}

void NavigationMenuItem::Choose() {
  if (auto menu = Owner().InParents<NavigationMenuController>()) menu->OnMenuItemClicked(menuType);
}

void NavigationMenuItem::Active() {
  if (imgBackground) imgBackground->color = activeColor;
  if (imgIcon) CommonUtils::SetImageAlpha(*imgIcon, 1);
  Tweens::Stop(*this);
  ScaleTo(*this, 1.2f, 0.5f);
  Owner().SetSiblingIndex(int(Owner().Parent()->Children().size()) - 1);
  if (targetScene) targetScene->SetActive(true);
}

void NavigationMenuItem::Blur() {
  if (imgBackground) imgBackground->color = {0.5f, 0.5f, 0.5f};
  if (imgIcon) CommonUtils::SetImageAlpha(*imgIcon, 0.6f);
  Tweens::Stop(*this);
  ScaleTo(*this, 1, 0.2f);
  if (canDisableTargetScene && targetScene) targetScene->SetActive(false);
}

}  // namespace quorvel
