/*
 * Fires the triggers of a detector when its box begins to overlap that of another whose ID it
 * listens for. Detectors register with the manager while enabled, and it compares them in pairs on
 * each fixed frame. What a detector touches is kept in its own otherColliders, so a lasting
 * contact stays quiet.
 */
#include "ui/widgets/ui_collider_detector.h"

#include <algorithm>

namespace quorvel {

REGISTER(UIColliderDetector, OnTrigger)
REGISTER(ColliderDetector)
REGISTER(UIColliderDetectorManager)

void UIColliderDetector::Enabled() {
  if (!boxCollider) boxCollider = Owner().Get<Collider>();
  UIColliderDetectorManager::Instance().RegistorDetector(*this);
}

void UIColliderDetector::OnTrigger() {
  // Runs over a copy, so a trigger may change the list meanwhile.
  for (auto& trigger : std::vector(triggers))
    if (trigger) trigger->Trigger();
}

void UIColliderDetector::Disabled() { UIColliderDetectorManager::Instance().UnRegistorDetector(*this); }

void UIColliderDetectorManager::FixedFrame() {
  for (std::size_t i = 0; i < objects.size(); ++i)  // what they trigger may add or remove some
    for (std::size_t k = 0; k < objects.size() && i < objects.size(); ++k)
      if (Ref<UIColliderDetector> one = objects[i], other = objects[k]; one && other && one != other)
        Compare(*one, *other);
}

void UIColliderDetectorManager::Compare(UIColliderDetector& detector, UIColliderDetector& other) {
  // One direction only: the pair comes again with the roles swapped.
  if (detector.triggers.empty() ||
      std::ranges::find(detector.otherIDs, other.myID) == detector.otherIDs.end())
    return;
  auto& touched = detector.otherColliders;
  const bool isKnown = std::ranges::find(touched, Ref<UIColliderDetector>(other)) != touched.end();
  if (!IsOverlapping(detector, other)) {
    std::erase(touched, Ref<UIColliderDetector>(other));
  } else if (!isKnown) {
    touched.push_back(other);
    detector.OnTrigger();
  }
}

bool UIColliderDetectorManager::IsOverlapping(const UIColliderDetector& a, const UIColliderDetector& b) {
  if (!a.boxCollider || !b.boxCollider) return false;
  const Rect one = a.boxCollider->Bounds(), two = b.boxCollider->Bounds();
  // Strict, so boxes that merely share an edge, such as 0 to 10 and 10 to 20, do not touch.
  return one.x < two.Right() && two.x < one.Right() && one.y < two.Top() && two.y < one.Top();
}

}  // namespace quorvel
