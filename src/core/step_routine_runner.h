// Runs what must go on when the screen that began it is gone:
//
//   StepRoutineRunner::Instance().Run(Download(song));
//   StepRoutineRunner::Instance().After(1.5f, [] { ... });
//
// What ends with its screen is run by a component of that screen.
#pragma once
#include "core/singleton.h"

namespace quorvel {

class StepRoutineRunner : public SingletonComponent<StepRoutineRunner> {
  FIELDS(StepRoutineRunner, Component)
};

}  // namespace quorvel
