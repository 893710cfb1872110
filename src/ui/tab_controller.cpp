/*
 * Keeps one tab on at a time: a header that turns on first has its controller switch off the
 * gathered headers, itself included.
 */
#include "ui/tab_controller.h"

#include "engine/draw/label.h"

namespace quorvel {

REGISTER(TabHeader, SetActive, Select)
REGISTER(TabController, Init, DisableAllTab)

void TabHeader::Started() { controller = Owner().InParents<TabController>(); }

void TabHeader::SetActive(bool on) {
  if (controller && on && !active) controller->DisableAllTab();
  active = on;
  for (auto& object : listObjActive) object->SetActive(on);
  if (objInActive) objInActive->SetActive(!on);
  if (text) text->color = on ? activeColor : inactiveColor;
  on ? onActive() : onInActive();
}

void TabController::Init() { tabs = Owner().AllInChildren<TabHeader>(true); }

void TabController::DisableAllTab() {
  // Walks a copy, because the events that SetActive fires may call Init, which replaces the list.
  for (auto& tab : std::vector(tabs))
    if (tab) tab->SetActive(false);
}

}  // namespace quorvel
