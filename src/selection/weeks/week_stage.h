// Shows the stage of one week at a time, where its singer dances. Another one appears over it.
#pragma once
#include "core/values/kept_values.h"
#include "selection/weeks/week_select_item.h"
#include "stage/bpm_tick.h"

namespace quorvel {

class WeekStage : public Component {
 public:
  void Show(Id weekId, bool isOpen);  // a closed week lies dark; empty: nobody sings there

 private:
  Routine Load(std::string weekId, bool isOpen);
  void ShowItem(const std::string& path);

  Ref<BPMTick> beat;  // to which they dance

  Ref<WeekSelectItem> item;
  std::string itemPath;
  RoutineHandle load;

  FIELDS(WeekStage, Component, beat)
};

}  // namespace quorvel
