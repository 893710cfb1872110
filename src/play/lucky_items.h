// Things that fly by during a song and help whoever catches them for a while: more points, and mistakes that
// cost no health. Each kind has a controller, which brings its items and uses them again.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class LuckyItem;

ENUM(LuckyItemType, LuckyStar, LuckyStarItemBoost)

struct LuckyItemInfo : Record {
  LuckyItemType type = LuckyItemType::LuckyStar;
  int numberItemMax = -1;       // in one song; -1: as many as come
  int probabilityActive = 100;  // percent, each time that one is asked for
  float timeActivating = 0;     // seconds that a caught one helps, on the player's clock
  Ref<LuckyItem> itemPrefab;
  float scoreBoostRate = 0;  // 1: twice the points
  bool isNotLoseHpWhenTouchWrong = false, isNotLoseHPWhenMissNote = false;

  FIELDS(LuckyItemInfo, Record, type, numberItemMax, probabilityActive, timeActivating, itemPrefab,
         scoreBoostRate, isNotLoseHpWhenTouchWrong, isNotLoseHPWhenMissNote)
};

class LuckyItem : public Component {
 public:
  virtual void Init(const LuckyItemInfo& info);  // it comes
  virtual void OnActivate();                     // it was caught
  virtual void OnFinishActivating();             // it has helped
  virtual void End();                            // nobody caught it
  virtual bool IsActivating() const { return timeLeft_ > 0; }
  void Leave();                                  // whatever it does
  bool IsStarted() const { return isStarted_; }  // it is there to be caught
  bool IsAt(Vec2 position) const;
  const LuckyItemInfo& Info() const { return info_; }

  float offsetTouchX = 2, offsetTouchY = 2;  // half of the box in which a touch meets it

  FIELDS(LuckyItem, Component, offsetTouchX, offsetTouchY)

 protected:
  void Frame() override;
  bool isStarted_ = false;

 private:
  LuckyItemInfo info_;
  float timeLeft_ = 0;
};

class LuckyItemController : public Component {
 public:
  LuckyItemInfo itemInfo;
  virtual int GetSpawnProbability() const { return itemInfo.probabilityActive; }  // percent
  bool CanGenerateItem() const;                                                   // this time
  void GenerateItem();
  bool HasBroughtAny() const { return spawned_ > 0; }  // in this song
  void Reset();
  const std::vector<Ref<LuckyItem>>& AllLuckyItems() const { return items_; }

  FIELDS(LuckyItemController, Component, itemInfo)

 private:
  std::vector<Ref<LuckyItem>> items_;
  int spawned_ = 0;  // in this song
};

class LuckyItemManager : public Component {
 public:
  static inline Ref<LuckyItemManager> ins;  // none: a scene without such items

  void Reset();                 // a song begins
  float GetScoreBoost() const;  // what points are multiplied by
  bool IsNotLoseHpWhenMissNote() const;
  bool IsNotLoseHpWhenTouchWrong() const;
  Ref<LuckyItemController> GetListLuckyItemsByType(LuckyItemType type) const;
  void GenerateLuckyItem(LuckyItemType type);   // when it is time for one
  bool HandleTouch(Vec2 position, bool rises);  // whether one was caught; they fly up or down

  std::vector<Ref<LuckyItemController>> luckyItemsController;
  // Each layout has room elsewhere. Counted from the right end of the health bar.
  Vec2 waitingPlace, caughtPlace;

  FIELDS(LuckyItemManager, Component, luckyItemsController, waitingPlace, caughtPlace)

 private:
  void Created() override;
  void ForEachActive(auto&& tell) const;
};

}  // namespace quorvel
