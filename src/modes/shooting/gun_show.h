// A gun at work, for whoever chooses one: notes fall, and it hits them.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"
#include "engine/objects/routine.h"

namespace quorvel {

class GunController;

class GunShow : public Component {
 public:
  void Show(const std::string& gun);  // its template

 private:
  void Disabled() override { shown_.clear(); }
  void Place(Object& gun) const;
  Routine Perform();

  std::vector<Ref<Object>> notes;  // of one lane each
  std::string shown_;
  Ref<GunController> gun_;
  RoutineHandle performance_;

  FIELDS(GunShow, Component, notes)
};

}  // namespace quorvel
