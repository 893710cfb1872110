/*
 * Keeps the flat list of rows that the scroller shows: one for each mod, more below a mod that is
 * open, or the hits of a search. A tap changes the rows first, then reloads the scroller, and only
 * then moves the selection and tells the screen around it. That order matters because ToggleMod
 * compares the tapped week with the one selected before. The flags canExpand, isExpand and
 * isMainWeek in the rows carry the state of the folds.
 */
#include "selection/weeks/mod_list_ui.h"

#include <algorithm>
#include <map>
#include <set>

#include "catalogue/level_controller.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "engine/objects/place_in.h"

namespace quorvel {

REGISTER(ModListUI, OnSearchValueChanged)

void ModListUI::Enabled() { ReloadData(); }

void ModListUI::Disabled() {
  // The key is emptied along with the field, since Enabled builds the mod rows again; an old key
  // would make the same search look unchanged and be ignored.
  lastSearchKey.clear();
  searchInputField->Set("", false);
  requestSongButton->SetActive(false);
}

void ModListUI::ReloadData() {
  const int week = LevelController::ins->currentWeek();
  BuildMods();
  // Opens the mod of the current week if that week has no row yet, so that UpdateState can find
  // one to scroll to.
  ToggleMod(week);
  scroller->SetSource(this);
  UpdateState(week, 0);
}

// ---- the rows ----

std::optional<int> ModListUI::RowOf(int week) const {
  return PlaceIn(listModInfo, std::ranges::find(listModInfo, week, &WeekInfo::week));
}

// The first week of a mod stands for it.
void ModListUI::BuildMods() {
  listModInfo.clear();
  std::map<std::string, std::size_t, std::less<>> rows;
  for (WeekInfo& info : LevelController::ins->weeks.GetPages()) {
    // Maps each mod to the row of its first week. Weeks a1, a2, b1 become the rows a1 and b1, and
    // a2 merely marks a1 as one that can be opened.
    const auto [row, isFirst] = rows.try_emplace(info.modId, listModInfo.size());
    if (!isFirst) {
      listModInfo[row->second].canExpand = true;
      continue;
    }
    info.canExpand = false;
    info.isMainWeek = true;
    listModInfo.push_back(std::move(info));
  }
}

void ModListUI::OpenMod(std::size_t row) {
  listModInfo[row].isExpand = true;
  const std::string mod = listModInfo[row].modId, first = listModInfo[row].weekId;
  std::vector<WeekInfo> others = LevelController::ins->weeks.GetPlayableWeeks();
  // The first week is left out because it already stands as the row of the mod; the others go in
  // right below it.
  std::erase_if(others, [&](auto& info) { return info.modId != mod || info.weekId == first; });
  for (auto& info : others) info.canExpand = false;
  listModInfo.insert(listModInfo.begin() + std::ptrdiff_t(row) + 1, others.begin(), others.end());
}

void ModListUI::CloseMod(std::size_t row) {
  listModInfo[row].isExpand = false;
  // A copy is needed here: erase_if moves rows about while the condition still compares with this
  // name.
  const std::string mod = listModInfo[row].modId;
  std::erase_if(listModInfo, [&](auto& info) { return info.modId == mod && !info.isMainWeek; });
}

void ModListUI::ToggleMod(int week) {
  if (const auto row = RowOf(week)) {
    if (!listModInfo[*row].canExpand) return;
    if (!listModInfo[*row].isExpand) return OpenMod(*row);
    // An open mod closes only when its week was already the selected one, so the first tap on it
    // just selects and the next one folds it.
    if (week == selectedWeek) CloseMod(*row);
    return;
  }
  // A week without a row may belong to a folded mod, so its mod is looked up in the full list of
  // weeks and opened.
  const auto& weeks = LevelController::ins->weeks.weeksInfo;
  const auto info = std::ranges::find(weeks, week, &WeekInfo::week);
  if (info == weeks.end()) return;
  const auto mod = std::ranges::find(listModInfo, info->modId, &WeekInfo::modId);
  if (mod != listModInfo.end() && mod->canExpand) OpenMod(std::size_t(mod - listModInfo.begin()));
}

// ---- choosing ----

void ModListUI::OnClickWeekItem(int week) {
  ToggleMod(week);
  scroller->Reload(true);
  UpdateState(week, 0.3f);
  if (auto screen = Owner().InParents<ChoosesWeeks>()) screen->SelectWeek(week);
}

void ModListUI::OnSelectWeekItem(int week) {
  // Without the comparison, news of the week already selected would count as a second tap and
  // close its mod.
  if (week != selectedWeek && Owner().IsActiveInScene()) OnClickWeekItem(week);
}

void ModListUI::UpdateState(int week, float seconds) {
  selectedWeek = week;
  scroller->Refresh();
  const auto row = RowOf(week);
  // The selection stands even when the week has no row, for example during a search; only the
  // scrolling is left out.
  if (!row) return;
  scroller->Stop();
  MoveTo(scroller->content, scroller->PlaceFor(*row, 0.5f), seconds).With(Ease::outBack);
}

// ---- one row ----

void ModListUI::Bind(Object& cell, int row) {
  // Rows follow each other downwards, so the step is the height plus the spacing, with a negative
  // y.
  const float step = Size(row, Axis::y) + scroller->spacing;
  cell.Get<WeekProgressionItem>()->ShowAmong(listModInfo, row, {0, -step}, {.chosen = selectedWeek});
}

// ---- the search ----

void ModListUI::OnSearchValueChanged(const std::string& text) {
  const std::string key = TextUtils::ToSearchable(text);
  if (key == lastSearchKey) return;
  lastSearchKey = key;
  // An empty key brings the mods back, all of them folded.
  key.empty() ? BuildMods() : BuildFound();
  requestSongButton->SetActive(listModInfo.empty());
  scroller->Reload(false);
}

// Each week of which a song is meant, in their order.
void ModListUI::BuildFound() {
  std::set<int> found;
  for (auto& song : LevelController::ins->listSong())
    for (const std::string& text :
         {song->songName, song->singer, Translated(song->singer), song->id, song->modName, song->modId})
      if (TextUtils::ToSearchable(text).find(lastSearchKey) != std::string::npos) found.insert(song->week);
  // The order comes from the playable weeks; the set only tells which of them to keep. The hits
  // are main rows that cannot be opened.
  listModInfo = LevelController::ins->weeks.GetPlayableWeeks();
  std::erase_if(listModInfo, [&](auto& info) { return !found.contains(info.week); });
  for (auto& info : listModInfo) {
    info.canExpand = false;
    info.isMainWeek = true;
  }
}

}  // namespace quorvel
