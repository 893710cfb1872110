/*
 * Registers the base controller; its preview hook does nothing unless overridden.
 */
#include "selection/base_object_list_controller.h"

namespace quorvel {

REGISTER(BaseObjectListController)

}  // namespace quorvel
