#include "ui/scenes/menu_queue.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/scenes/scene_controller.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(MenuQueue)

static bool IsInMenu() {
  const auto scene = World::The().ActiveScene().Get<SceneController>();
  const bool isLeaving = SceneLoading::IsShown() || (scene && scene->IsLeaving());
  return !isLeaving && !LevelController::IsAnySung() && Scenes::ActiveName() != SceneController::SCENE_HOME;
}

void MenuQueue::Add(const std::string& name, Open open) { Add({name, std::move(open)}); }
void MenuQueue::AddOnTop(const std::string& name, Open open) { Add({name, std::move(open), true}); }

void MenuQueue::OpenScreen(const std::string& screen, const std::string& about) {
  Add(screen + " " + about, [=]() -> IsOpen {
    const Ref<Page> page = Screens::Open(screen, about);
    return [page] { return page && page->IsOpen(); };
  });
}

void MenuQueue::Add(Item item) {
  std::erase_if(open_, [](auto& each) { return !each.isOpen(); });
  for (auto items : {&waiting_, &open_})
    if (std::ranges::find(*items, item.name, &Item::name) != items->end()) return;
  waiting_.push_back(std::move(item));
}

void MenuQueue::Frame() {
  if (waiting_.empty() || !IsInMenu()) return;
  std::erase_if(open_, [](auto& each) { return !each.isOpen(); });
  auto next = std::ranges::find(waiting_, true, &Item::isOnTop);
  const bool isFree = open_.empty() && !(CommonPopup::Exists() && CommonPopup::ins().IsShown());
  if (next == waiting_.end() && isFree) next = waiting_.begin();
  if (next != waiting_.end()) Show(next);
}

void MenuQueue::Show(std::vector<Item>::iterator next) {
  Item item = std::move(*next);
  waiting_.erase(next);
  item.isOpen = item.open();  // it may add others
  if (item.isOpen) open_.push_back(std::move(item));
}

}  // namespace quorvel
