/*
 * Choosing a tab makes its controller switch off the collected tabs first; then the header marks
 * itself, updates its looks and raises its event.
 */
#include "ui/widgets/tab_controller.h"

#include "engine/draw/label.h"

namespace quorvel {

REGISTER(TabHeader, SetActive, Select)
REGISTER(TabController, Init, DisableAllTab)

void TabHeader::Started() {
  controller = Owner().InParents<TabController>();
  Show();
}

void TabHeader::SetActive(bool on) {
  // This tab is among those switched off, so active is set only afterwards.
  if (controller && on && !active) controller->DisableAllTab();
  active = on;
  Show();
  on ? onActive() : onInActive();
}

void TabHeader::Show() {
  for (auto& object : listObjActive) object->SetActive(active);
  if (objInActive) objInActive->SetActive(!active);
  if (text) text->color = active ? activeColor : inactiveColor;
}

void TabController::Init() { tabs = Owner().AllInChildren<TabHeader>(true); }

void TabController::DisableAllTab() {
  // Handlers may call Init and replace tabs, hence the copy.
  for (auto& tab : std::vector(tabs))
    if (tab) tab->SetActive(false);
}

}  // namespace quorvel
