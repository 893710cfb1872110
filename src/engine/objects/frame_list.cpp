#include "frame_list.h"

#include "world.h"

namespace engine {

void FrameList::Add(Component& component) { waiting_.push_back(&component); }

void FrameList::Remove(Component& component) {
  if (!component.inFrames_) return;
  component.inFrames_ = false;
  rows_[component.info_->frameOrder][component.frameIndex_] = nullptr;
  hasGaps_ = true;
}

void FrameList::Admit() {
  for (std::size_t i = 0; i < waiting_.size(); ++i) {  // starting one may add others
    Component* component = waiting_[i].Get();
    if (!component || !component->enabled_ || component->inFrames_) continue;
    if (!std::exchange(component->started_, true))
      World::Guard(*component, "Started", [&] { component->Started(); });
    if (!component->enabled_ || component->inFrames_) continue;  // Started may have switched it off
    auto& row = rows_[component->info_->frameOrder];
    component->inFrames_ = true;
    component->frameIndex_ = std::uint32_t(row.size());
    row.push_back(component);
  }
  waiting_.clear();
}

void FrameList::CloseGaps() {
  if (!std::exchange(hasGaps_, false)) return;
  for (auto& [order, row] : rows_) {
    std::erase(row, nullptr);
    for (std::size_t i = 0; i < row.size(); ++i) row[i]->frameIndex_ = std::uint32_t(i);
  }
}

}  // namespace engine
