// How much the player has of one item.
#pragma once
#include "content/item_master.h"
#include "core/quorvel.h"
#include "engine/widgets/image.h"

namespace engine {
class Label;
}

namespace quorvel {

struct ItemCountInfo {
  std::string id;
  Icon icon;
  int count = 0;
};

class PlayerItemInfoUI : public Component {
 public:
  void SetItemInfo(const ItemCountInfo& info);

 protected:
  Ref<Label> itemCountText;
  Ref<Image> itemIcon;

  FIELDS(PlayerItemInfoUI, Component, itemCountText, itemIcon)
};

// Energy for the songs of events, of which a little comes back by itself: how much of it there is, out of how
// much, and when all of it will be there.
class PlayerEnergyItemInfoUI : public PlayerItemInfoUI {
 public:
  void SetItemInfo(const ItemMaster& item);

 private:
  void Enabled() override { Listen(); }
  void Disabled() override { StopListening(); }
  void Listen();
  void StopListening();
  void OnItemUpdate(int count, int secondsToFull);
  int FillUp() const;

  Ref<Label> refillTimeText;
  Ref<Image> fillImage;  // may be none
  ItemMaster item;       // without an id: none is shown

  FIELDS(PlayerEnergyItemInfoUI, PlayerItemInfoUI, refillTimeText, fillImage)
};

}  // namespace quorvel
