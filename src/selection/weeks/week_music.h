// Lets the chosen week be heard while one looks at it. Its music comes with the stage of its first song,
// which then begins sooner.
#pragma once
#include "core/quorvel.h"
#include "engine/media/clip.h"
#include "engine/objects/object.h"

namespace quorvel {

class WeekMusic : public Component {
 public:
  void Follow();  // another week has been chosen, or another screen has come or gone

 private:
  void Enabled() override;
  void Disabled() override;
  Routine Load();
  void Play(const Object& stage);
  void GoBack();

  RoutineHandle load_;
  ClipPtr ofWeek_, ofMenus_;

  FIELDS(WeekMusic, Component)
};

}  // namespace quorvel
