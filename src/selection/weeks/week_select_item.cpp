/*
 * Lights or darkens a stage by tinting its group and, where the rig has it, blending in the pose
 * "bad".
 */
#include "selection/weeks/week_select_item.h"

#include "engine/draw/group.h"

namespace quorvel {

REGISTER(WeekSelectItem)

void WeekSelectItem::SetLit(bool isOpen) {
  if (stage->rig && stage->rig->FindPose("bad")) stage->Blend("bad", isOpen ? 0 : 1);
  Owner().GetOrAdd<Group>().color = isOpen ? Color{} : Color{0.45f, 0.42f, 0.62f};
}

}  // namespace quorvel
