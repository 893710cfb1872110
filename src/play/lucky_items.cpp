/*
 * Takes items through three states: there to be caught (isStarted_), helping (timeLeft_ above 0),
 * and idle, when their controller may bring them again. The manager asks a controller whether a
 * new item may come, gives a touch to one flying item, and combines what the helping ones offer.
 * Init hands an item the settings on which its time and its help then rest.
 */
#include "play/lucky_items.h"

#include <algorithm>
#include <cmath>

#include "core/given.h"
#include "engine/objects/clock.h"
#include "engine/objects/random.h"
#include "play/game_controller.h"

namespace quorvel {

REGISTER(LuckyItem, OnActivate)
REGISTER(LuckyItemController)
REGISTER(LuckyItemManager)

// ==== one of them ====

void LuckyItem::Init(const LuckyItemInfo& info) {
  info_ = info;
  isStarted_ = true;
  timeLeft_ = 0;
  Owner().SetActive(true);
}

void LuckyItem::OnActivate() {
  isStarted_ = false;
  timeLeft_ = info_.timeActivating;
}

void LuckyItem::OnFinishActivating() { Owner().SetActive(false); }

void LuckyItem::End() {
  isStarted_ = false;
  Owner().SetActive(false);
}

void LuckyItem::Leave() {
  timeLeft_ = 0;
  isStarted_ = false;
  OnFinishActivating();
}

bool LuckyItem::IsAt(Vec2 position) const {
  const Vec3 here = Owner().WorldPlacement().Origin();
  // The edges count as hits: an offset of 2 makes a box 4 wide around the item.
  return std::abs(position.x - here.x) <= offsetTouchX && std::abs(position.y - here.y) <= offsetTouchY;
}

// Slow motion does not stretch its time, and a pause does not take any of it.
void LuckyItem::Frame() {
  const auto game = GameController::THIS;
  // An item that is not helping stops here, so that its end is not told again in each frame.
  // Without a game controller the time runs on.
  if (timeLeft_ <= 0 || (game && !game->isPlaying())) return;
  timeLeft_ -= Time().unscaledStep;
  if (timeLeft_ <= 0) OnFinishActivating();
}

// ==== all of a kind ====

bool LuckyItemController::CanGenerateItem() const {
  // The limit counts arrivals, not objects: at numberItemMax 2 one item may fly twice, and a third
  // flight is refused.
  if (const auto most = Given(itemInfo.numberItemMax); most && spawned_ >= *most) return false;
  return itemInfo.itemPrefab && Dice().Int(0, 100) < GetSpawnProbability();
}

void LuckyItemController::GenerateItem() {
  // An idle item is taken up again, so the list grows only while the others are in flight or
  // helping.
  auto free = std::ranges::find_if(
      items_, [](auto& item) { return item && !item->IsStarted() && !item->IsActivating(); });
  Ref<LuckyItem> item = free == items_.end() ? nullptr : *free;
  if (!item) {
    item = Object::Copy(itemInfo.itemPrefab->Owner(), &Owner()).Get<LuckyItem>();
    items_.push_back(item);
  }
  item->Init(itemInfo);
  ++spawned_;
}

void LuckyItemController::Reset() {
  spawned_ = 0;
  for (auto& item : items_)
    if (item) item->Leave();
}

// ==== all of a scene ====

void LuckyItemManager::Created() {
  ins = this;
  // Empty entries go here, so that the loops below can call each controller without a test.
  std::erase(luckyItemsController, nullptr);  // their templates have said why
}

void LuckyItemManager::Reset() {
  for (auto& controller : luckyItemsController) controller->Reset();
}

void LuckyItemManager::ForEachActive(auto&& tell) const {
  for (auto& controller : luckyItemsController)
    for (auto& item : controller->AllLuckyItems())
      if (item && item->IsActivating()) tell(item->Info());
}

float LuckyItemManager::GetScoreBoost() const {
  float boost = 1;
  // Rates add up and do not multiply: 1 and 0.5 at once make 1 + 1 + 0.5 = 2.5.
  ForEachActive([&](const LuckyItemInfo& info) { boost += info.scoreBoostRate; });
  return boost;
}

bool LuckyItemManager::IsNotLoseHpWhenMissNote() const {
  bool isSafe = false;
  ForEachActive([&](const LuckyItemInfo& info) { isSafe |= info.isNotLoseHPWhenMissNote; });
  return isSafe;
}

bool LuckyItemManager::IsNotLoseHpWhenTouchWrong() const {
  bool isSafe = false;
  ForEachActive([&](const LuckyItemInfo& info) { isSafe |= info.isNotLoseHpWhenTouchWrong; });
  return isSafe;
}

Ref<LuckyItemController> LuckyItemManager::GetListLuckyItemsByType(LuckyItemType type) const {
  // Of two controllers with the same type only the first is found.
  auto found = std::ranges::find_if(luckyItemsController,
                                    [=](auto& controller) { return controller->itemInfo.type == type; });
  return found == luckyItemsController.end() ? nullptr : *found;
}

void LuckyItemManager::GenerateLuckyItem(LuckyItemType type) {
  if (auto kind = GetListLuckyItemsByType(type); kind && kind->CanGenerateItem()) kind->GenerateItem();
}

// The one that will be gone first.
bool LuckyItemManager::HandleTouch(Vec2 position, bool rises) {
  Ref<LuckyItem> caught;
  float furthest = 0;
  for (auto& controller : luckyItemsController)
    for (auto& item : controller->AllLuckyItems()) {
      if (!item || !item->IsStarted() || !item->IsAt(position)) continue;
      // Falling items count their height negated: at y = 1 and y = -2 these are -1 and 2, so the
      // lower one is caught.
      const float height = item->Owner().WorldPlacement().y, past = rises ? height : -height;
      // Asking for caught first keeps the initial 0 from shutting out items whose value is
      // negative. Of equal ones the first found stays.
      if (caught && past <= furthest) continue;
      caught = item;
      furthest = past;
    }
  if (caught) caught->OnActivate();
  return bool(caught);
}

}  // namespace quorvel
