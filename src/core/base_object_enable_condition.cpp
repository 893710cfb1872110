/*
 * Registers the abstract base of conditions that decide whether an object exists.
 */
#include "core/base_object_enable_condition.h"

namespace quorvel {

REGISTER(BaseObjectEnableCondition)

}  // namespace quorvel
