// The lucky star, which may come down the lanes when health was lost, and the one that a boost puts beside
// the health bar. A caught one stands there as long as it helps.
#pragma once
#include "core/time/beat_tick_receiver.h"
#include "engine/draw/sprite.h"
#include "engine/media/clip.h"
#include "play/lucky_items.h"
#include "play/on_tap_sprite.h"

namespace quorvel {

class Board;

class LuckyStarItemController : public LuckyItemController {
 public:
  int GetSpawnProbability() const override;  // the less health is left, the likelier

  FIELDS(LuckyStarItemController, LuckyItemController, percentHp1, percentHp2, probability_hp1,
         probability_hp2, probability_hp3)

 private:
  int percentHp1 = 50, percentHp2 = 25;  // of health
  int probability_hp1 = 2, probability_hp2 = 5, probability_hp3 = 10;
};

class LuckyStar : public LuckyItem {
 public:
  void OnActivate() override;
  void OnFinishActivating() override;

  FIELDS(LuckyStar, LuckyItem, activateSoundEff, worth)

 protected:
  void Created() override;
  void Rest();
  static Vec2 BesideBar(Vec2 place);  // in the world

  ClipPtr activateSoundEff;
  Ref<Object> worth;  // says what it does, while it does so
};

class LuckyStarItem : public LuckyStar, public BeatTickReceiver {
 public:
  void Init(const LuckyItemInfo& info) override;
  void OnActivate() override;
  void Tick(int bpm) override;

  FIELDS(LuckyStarItem, LuckyStar, trail, speedRate, numBpmChangeLane, speedChangeLane, defaultPosY)

 private:
  void Started() override;
  void Frame() override;
  void ChangeLane();

  Ref<Object> trail;          // while it falls
  float speedRate = 2;        // as fast as notes, so many times
  int numBpmChangeLane = 1;   // beats after which it changes its lane; 0: it never does
  float speedChangeLane = 3;  // units a second
  float defaultPosY = 10;     // from there it comes, and as far behind the middle it is gone

  Ref<Board> board_;
  int lane_ = 0, beats_ = 0;
};

class LuckyStarBoostItem : public LuckyStar {
 public:
  void Init(const LuckyItemInfo& info) override;
  void OnActivate() override;

  FIELDS(LuckyStarBoostItem, LuckyStar, iconOn, iconOff, iconHand)

 private:
  Ref<Sprite> iconOn, iconOff;
  Ref<Sprite> iconHand;  // shows for a while that it can be tapped
};

}  // namespace quorvel
