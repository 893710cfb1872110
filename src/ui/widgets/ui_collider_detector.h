// Things that do something when they touch each other: a cursor over a target, a hand over a lamp.
#pragma once
#include "core/base_object_update_manager.h"
#include "core/do_trigger.h"
#include "core/singleton.h"
#include "engine/widgets/collider.h"

namespace quorvel {

// Beside a Collider, whose box counts.
class UIColliderDetector : public Component {
 public:
  void OnTrigger();

 private:
  friend class UIColliderDetectorManager;
  void Enabled() override;
  void Disabled() override;

  Ref<Collider> boxCollider;
  std::vector<Ref<DoTrigger>> triggers;
  std::string myID;
  std::vector<std::string> otherIDs;                    // to whom it reacts
  std::vector<Ref<UIColliderDetector>> otherColliders;  // whom it touches now

  FIELDS(UIColliderDetector, Component, boxCollider, triggers, myID, otherIDs)
};

// The same between things of a stage.
class ColliderDetector : public UIColliderDetector {
  FIELDS(ColliderDetector, UIColliderDetector)
};

// Each contact counts once, until the two have parted.
class UIColliderDetectorManager : public Singleton<UIColliderDetectorManager>,
                                  public BaseObjectUpdateManager<UIColliderDetector> {
 public:
  void RegistorDetector(UIColliderDetector& detector) { AddObject(detector); }
  void UnRegistorDetector(UIColliderDetector& detector) { RemoveObject(detector); }

 private:
  void FixedFrame() override;
  static void Compare(UIColliderDetector& detector, UIColliderDetector& other);
  static bool IsOverlapping(const UIColliderDetector& a, const UIColliderDetector& b);

  FIELDS(UIColliderDetectorManager, Component)
};

}  // namespace quorvel
