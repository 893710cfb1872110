// What opens by itself: a newer game, the daily gift, a prize. It waits for a menu, and until the one before
// is closed, so that nothing ever covers a song or lies over something else that nobody has asked for.
//
//   MenuQueue::Instance().OpenScreen("login-bonus");
#pragma once
#include <functional>
#include <vector>

#include "core/singleton.h"

namespace quorvel {

class MenuQueue : public Singleton<MenuQueue> {
 public:
  using IsOpen = std::function<bool()>;  // until the player has closed it
  using Open = std::function<IsOpen()>;  // none: there is nothing to show any more

  // What waits or is open already under the same name does not come twice.
  void Add(const std::string& name, Open open);
  void OpenScreen(const std::string& screen, const std::string& about = "");
  // What comes of something that the player has just done: over whatever is open, as soon as there is a menu.
  // If it was done on a whole screen it is told there, even over the result of a song.
  void AddOnTop(const std::string& name, Open open);
  bool IsBusy();  // something of it is open, or about to be

 private:
  struct Item {
    std::string name;
    Open open;
    bool isOnTop = false, isOfScreen = false;
    IsOpen isOpen{};
  };
  void Add(Item item);
  void Frame() override;
  void Show(std::vector<Item>::iterator item);

  std::vector<Item> waiting_, open_;

  FIELDS(MenuQueue, Component)
};

}  // namespace quorvel
