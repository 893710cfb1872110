// A row of four targets: how they answer presses, how clearly they show, and what they cover. Its first four
// children are the targets of the lanes. A stage may bring a row without this component, whose targets are
// flip books (lanes/lane_answers.h).
#pragma once
#include "core/quorvel.h"
#include "core/time/beat_tick_receiver.h"
#include "engine/draw/sprite.h"
#include "engine/motion/animator.h"

namespace quorvel {

class TapAreaController : public Component, public BeatTickReceiver {
 public:
  // `noteUp`: for notes that rise. A look may have answers of its own for them.
  void PlayTouchAnim(int lane, bool noteUp) { Fire("Touch", lane, noteUp); }
  void PlayMissAnim(int lane, bool noteUp) { Fire("Miss", lane, noteUp); }
  void StartLongTouchAnim(int lane, bool noteUp);
  void EndLongTouchAnim(int lane, bool noteUp);
  void Tick(int bpm) override;  // those at rest nod to the beat

  void UpdateTransparent(float alpha);

  // ---- draw order. Offsets count from the recorded one ----
  void PrepareSortingOrderLayer();  // records it
  int SortingOrderLayer1() const { return Lowest(layer1SortingOrders); }
  int SortingOrderLayer2() const { return Lowest(layer2SortingOrders); }
  void ChangeSortingOrderLayer1ByOffset(int offset);
  void ChangeSortingOrderLayer2ByOffset(int offset);
  void ChangeLayer1(int order);
  void ChangeLayer2(int order);

  bool IsNoteSprite(const Object& child) const;    // or holds one; all else was hung on the row by a stage
  void Dye(const std::vector<MaterialPtr>& dyes);  // by lane

  std::vector<Ref<Animator>> targets;  // one for each lane, which is told "Touch", "Miss", "LongTouch" …
  Ref<Animator> animator;              // of the whole row, which is told "Touch0" to "Touch3" …
  std::vector<Ref<Sprite>> sNotesLayer1, sNotesLayer2;  // by lane

  FIELDS(TapAreaController, Component, targets, animator, sNotesLayer1, sNotesLayer2)

 private:
  using Sprites = std::vector<Ref<Sprite>>;
  using Orders = std::vector<int>;
  void Created() override;
  void Started() override;
  Ref<Animator> Target(int lane) const;
  void Fire(const std::string& what, int lane, bool noteUp);
  void ResetHoldTriggers(int lane);
  static int Lowest(const Orders& orders);
  static void Raise(const Sprites& sprites, const Orders& orders, int offset);

  Orders layer1SortingOrders, layer2SortingOrders;
};

}  // namespace quorvel
