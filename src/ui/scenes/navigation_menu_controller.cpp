#include "ui/scenes/navigation_menu_controller.h"

#include "ads/analytics_hub.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(NavigationMenuItem)
REGISTER(NavigationMenuController, OnMenuItemClicked)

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

void NavigationMenuItem::Active() {
  if (imgBackground) imgBackground->color = activeColor;
  if (imgIcon) imgIcon->color.a = 1;
  Tweens::Stop(*this);
  ScaleTo(*this, 1.2f, 0.5f);
  Owner().SetSiblingIndex(int(Owner().Parent()->Children().size()) - 1);
  if (!targetScene) return;
  if (auto target = targetScene->Get<NavigationTarget>())
    target->Show();
  else
    targetScene->SetActive(true);
}

void NavigationMenuItem::Blur() {
  if (imgBackground) imgBackground->color = {0.5f, 0.5f, 0.5f};
  if (imgIcon) imgIcon->color.a = 0.6f;
  Tweens::Stop(*this);
  ScaleTo(*this, 1, 0.2f);
  if (canDisableTargetScene && targetScene) targetScene->SetActive(false);
}

}  // namespace quorvel
