/*
 * Turns presses into animator triggers, sent both to the animator of the whole row and to the
 * target of the lane, and sets opacity, material and draw order of two layers of sprites. Creation
 * cleans the layers, scales them and then records their orders, which later offsets build on.
 * Either animator may be absent; the other still answers.
 */
#include "lanes/tap_area_controller.h"

#include <algorithm>

#include "charts/lanes.h"
#include "core/values/game_config.h"

namespace quorvel {

REGISTER(TapAreaController, ChangeSortingOrderLayer1ByOffset, ChangeSortingOrderLayer2ByOffset, ChangeLayer1,
         ChangeLayer2)

void TapAreaController::Created() {
  for (auto* layer : {&sNotesLayer1, &sNotesLayer2}) {
    // Has to come before the orders are recorded: they are matched to the sprites by index, and
    // the recording reads each sprite without a null test.
    std::erase(*layer, nullptr);  // their template has said why
    for (auto& sprite : *layer) sprite->Owner().scale = sprite->Owner().scale * GameConfig.NOTE_SCALE_RATIO;
  }
  PrepareSortingOrderLayer();
}

void TapAreaController::Started() {
  // An animator set in the template wins; the row's own is only the fallback.
  if (!animator) animator = Owner().Get<Animator>();
}

// ---- answers ----

Ref<Animator> TapAreaController::Target(int lane) const {
  // A lane beyond the list yields null, which callers take as no target.
  const std::size_t place = std::size_t(Lanes::Of(lane));
  return place < targets.size() ? targets[place] : nullptr;
}

void TapAreaController::Fire(const std::string& what, int lane, bool noteUp) {
  // A miss of a rising note, where Lanes::Of gives 2, sets "NoteUpMiss2" on the row. The target
  // gets "NoteUpMiss", or plain "Miss" if it has no such parameter.
  const std::string name = noteUp ? "NoteUp" + what : what;
  if (animator) animator->SetTrigger(name + std::to_string(Lanes::Of(lane)));
  if (auto target = Target(lane)) target->SetTrigger(target->HasParameter(name) ? name : what);
}

// An end that came in the same frame as the next beginning would undo it.
void TapAreaController::ResetHoldTriggers(int lane) {
  const Ref<Animator> target = Target(lane);
  // These must match the names that Fire builds; a new kind of hold trigger has to be added here
  // too.
  for (const char* name : {"LongTouch", "EndLongTouch", "NoteUpLongTouch", "NoteUpEndLongTouch"}) {
    if (animator) animator->ResetTrigger(name + std::to_string(Lanes::Of(lane)));
    if (target) target->ResetTrigger(name);
  }
}

void TapAreaController::StartLongTouchAnim(int lane, bool noteUp) {
  // Resetting comes first, as it would otherwise wipe out the very trigger that Fire sets.
  ResetHoldTriggers(lane);
  Fire("LongTouch", lane, noteUp);
}
void TapAreaController::EndLongTouchAnim(int lane, bool noteUp) {
  ResetHoldTriggers(lane);
  Fire("EndLongTouch", lane, noteUp);
}

void TapAreaController::Tick(int) {
  // Only targets in "Idle" are started, so a beat does not cut off an answer still playing.
  for (auto& target : targets)
    if (target && target->State() == "Idle" && target->FindClip("Beat")) target->Play("Beat");
}

// ---- looks ----

void TapAreaController::UpdateTransparent(float alpha) {
  for (auto* layer : {&sNotesLayer1, &sNotesLayer2})
    for (auto& sprite : *layer)
      if (sprite) sprite->color.a = alpha;
}

void TapAreaController::Dye(const std::vector<MaterialPtr>& dyes) {
  for (auto* layer : {&sNotesLayer1, &sNotesLayer2})
    for (std::size_t lane = 0; lane < std::min(layer->size(), dyes.size()); ++lane)
      if (auto& sprite = (*layer)[lane]) sprite->material = dyes[lane];
}

bool TapAreaController::IsNoteSprite(const Object& child) const {
  // Asks from the sprite upwards, so a child that merely contains a layer sprite counts as well.
  auto isBelow = [&](const Ref<Sprite>& sprite) { return sprite && sprite->Owner().IsBelow(child); };
  return std::ranges::any_of(sNotesLayer1, isBelow) || std::ranges::any_of(sNotesLayer2, isBelow);
}

// ---- draw order ----

void TapAreaController::PrepareSortingOrderLayer() {
  auto record = [](const Sprites& sprites, Orders& orders) {
    orders.clear();
    for (auto& sprite : sprites) orders.push_back(sprite->order);
  };
  record(sNotesLayer1, layer1SortingOrders);
  record(sNotesLayer2, layer2SortingOrders);
}

int TapAreaController::Lowest(const Orders& orders) {
  // An empty layer has no minimum to read, so it reports 0.
  return orders.empty() ? 0 : *std::ranges::min_element(orders);
}

void TapAreaController::Raise(const Sprites& sprites, const Orders& orders, int offset) {
  // Adds to the recorded order, not the current one, so calls do not pile up: 5 and 7 with offset
  // 10 become 15 and 17, and offset 0 brings back 5 and 7.
  for (std::size_t i = 0; i < std::min(sprites.size(), orders.size()); ++i)
    sprites[i]->order = offset + orders[i];
}
void TapAreaController::ChangeSortingOrderLayer1ByOffset(int offset) {
  Raise(sNotesLayer1, layer1SortingOrders, offset);
}
void TapAreaController::ChangeSortingOrderLayer2ByOffset(int offset) {
  Raise(sNotesLayer2, layer2SortingOrders, offset);
}

void TapAreaController::ChangeLayer1(int order) {
  // Flattens the layer to one order but leaves the record alone, so a later change by offset
  // restores the differences between sprites.
  for (auto& sprite : sNotesLayer1) sprite->order = order;
}
void TapAreaController::ChangeLayer2(int order) {
  for (auto& sprite : sNotesLayer2) sprite->order = order;
}

}  // namespace quorvel
