/*
 * Switches two lists of objects in opposite directions. Show and Hide only switch the owner; its
 * Enabled and Disabled then call Exchange.
 */
#include "ui/widgets/object_display_controller.h"

namespace quorvel {

REGISTER(ObjectDisplayController, Show, Hide)

void ObjectDisplayController::Exchange(bool isShown) {
  for (auto& object : listObjectsEnable)
    if (object) object->SetActive(isShown);
  for (auto& object : listObjectsDisable)
    if (object) object->SetActive(!isShown);
}

}  // namespace quorvel
