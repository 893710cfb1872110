// The weeks of the story, one card below the other.
#pragma once
#include "catalogue/level_controller.h"
#include "engine/widgets/list_view.h"

namespace quorvel {

class WeekSelect : public Component, public ListView::Source {
 public:
  void SelectWeek(int week);
  static bool CanPlayWeek(int week);

  Event<> onStart;  // the chosen week shall begin

 private:
  void Enabled() override;

  int Count() override;
  float Size(int row) override;
  void Build(Object& cell, int kind) override;
  void Bind(Object& cell, int row) override;

  Ref<ListView> list;
  Ref<Object> cardTemplate;
  std::vector<WeekInfo> weeks;

  FIELDS(WeekSelect, Component, list, cardTemplate, onStart)
};

}  // namespace quorvel
