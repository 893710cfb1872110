// All weeks of the story below each other: one row for each mod, which opens into the rows of its weeks. A
// search finds weeks by their songs.
#pragma once
#include <optional>

#include "engine/widgets/input_field.h"
#include "engine/widgets/list_view.h"
#include "selection/weeks/week_progression_item.h"

namespace quorvel {

class ModListUI : public Component, public ListView::Source, public ShowsWeeks {
 public:
  void ReloadData();
  void OnClickWeekItem(int week) override;  // chooses it; a second tap closes its mod again
  void OnSelectWeekItem(int week);          // it has been chosen elsewhere
  void OnSearchValueChanged(const std::string& text);

 private:
  void Enabled() override;
  void Disabled() override;

  void BuildMods();
  void BuildFound();
  void ToggleMod(int week);
  void OpenMod(std::size_t row);
  void CloseMod(std::size_t row);
  void UpdateState(int week, float seconds);
  std::optional<int> RowOf(int week) const;

  int Count() override { return int(listModInfo.size()); }
  const Object& Model(int) override { return *weekItemPrefab; }
  void Bind(Object& cell, int row) override;

  Ref<Object> weekItemPrefab;
  Ref<ListView> scroller;
  Ref<InputField> searchInputField;
  Ref<Object> requestSongButton;  // shown when a search finds nothing

  std::vector<WeekInfo> listModInfo;  // the rows
  int selectedWeek = 0;
  std::string lastSearchKey;

  FIELDS(ModListUI, Component, weekItemPrefab, scroller, searchInputField, requestSongButton)
};

}  // namespace quorvel
