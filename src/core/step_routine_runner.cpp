#include "core/step_routine_runner.h"

namespace quorvel {

REGISTER(StepRoutineRunner)

}  // namespace quorvel
