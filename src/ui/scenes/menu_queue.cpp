/*
 * Holds back things that want to open and lets at most one through each frame, when the player is
 * free for it. Add refuses names that are already waiting or open, Frame chooses the next item,
 * and Show opens it and moves it to open_. It stays there until its isOpen says no, which is asked
 * whenever the list is cleared up.
 */
#include "ui/scenes/menu_queue.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/scenes/scene_controller.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(MenuQueue)

static bool IsLeaving() {
  const auto scene = World::The().ActiveScene().Get<SceneController>();
  return SceneLoading::IsShown() || (scene && scene->IsLeaving());
}
static bool IsInMenu() {
  return !LevelController::IsAnySung() && Scenes::ActiveName() != SceneController::SCENE_HOME;
}

void MenuQueue::Add(const std::string& name, Open open) { Add({name, std::move(open)}); }
void MenuQueue::AddOnTop(const std::string& name, Open open) {
  Add({name, std::move(open), true, Screens::IsCovered()});
}

void MenuQueue::OpenScreen(const std::string& screen, const std::string& about) {
  Add(screen + " " + about, [=]() -> IsOpen {
    const Ref<Page> page = Screens::Open(screen, about);
    // A page that no longer exists counts as closed, so it cannot block the queue.
    return [page] { return page && page->IsOpen(); };
  });
}

bool MenuQueue::IsBusy() {
  std::erase_if(open_, [](auto& each) { return !each.isOpen(); });
  return !waiting_.empty() || !open_.empty();
}

void MenuQueue::Add(Item item) {
  std::erase_if(open_, [](auto& each) { return !each.isOpen(); });
  // A duplicate keeps the place and the function of the first item; the new one only adds its
  // isOfScreen mark.
  for (auto items : {&waiting_, &open_})
    if (auto same = std::ranges::find(*items, item.name, &Item::name); same != items->end())
      return void(same->isOfScreen |= item.isOfScreen);
  waiting_.push_back(std::move(item));
}

void MenuQueue::Frame() {
  if (waiting_.empty() || IsLeaving()) return;
  std::erase_if(open_, [](auto& each) { return !each.isOpen(); });
  const bool isInMenu = IsInMenu();
  // Items on top go first and do not wait for open ones to close. Outside the menu they need the
  // isOfScreen mark and a screen that still covers the scene.
  auto next = std::ranges::find_if(waiting_, [isInMenu](const Item& item) {
    return item.isOnTop && (isInMenu || (item.isOfScreen && Screens::IsCovered()));
  });
  const bool isFree = isInMenu && open_.empty() && !(CommonPopup::Exists() && CommonPopup::ins().IsShown());
  // All others go in the order they came, and only in the menu with nothing open and no common
  // popup showing.
  if (next == waiting_.end() && isFree) next = waiting_.begin();
  if (next != waiting_.end()) Show(next);
}

void MenuQueue::Show(std::vector<Item>::iterator next) {
  // Taken out before it is opened: an Add from within open() may move the vector's storage and
  // leave next invalid.
  Item item = std::move(*next);
  waiting_.erase(next);
  item.isOpen = item.open();  // it may add others
  // An item that returns no isOpen is not tracked, so nothing waits for it to close.
  if (item.isOpen) open_.push_back(std::move(item));
}

}  // namespace quorvel
