/*
 * Shows one week of a list in a cell and draws the roads from it to the following weeks in that
 * list. ShowAmong is the way in for a holder that binds cells: it sets the info and the selection,
 * then draws or clears the lines. The distance to a target is counted in places of the list, so
 * the target needs no cell of its own. Taps go up to the nearest ShowsWeeks.
 */
#include "selection/weeks/week_progression_item.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/common_utils.h"
#include "core/texts/text_translator.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"
#include "ui/scenes/image_fit_utils.h"

namespace quorvel {

REGISTER(WeekProgressionItem, OnClickWeekItem)

// A week from elsewhere has no cover, but somebody sings there.
static std::string PictureOf(const WeekInfo& info) {
  const std::string cover = "ui/covers/" + info.weekId;
  // The check needs the file ending, while the picture is named without it.
  return Assets::Has(cover + ".png") ? cover : info.iconOP.name;
}

void WeekProgressionItem::SetInfo(const WeekInfo& info, bool unlocked, bool cleared) {
  weekInfo = info;
  LatePicture::Show(*weekIcon, PictureOf(info), [this] { ImageFitUtils::FitHeightToSprite(*weekIcon); });
  weekName->SetText(Translated(info.weekName));
  // The name of the mod stays blank where it would only repeat that of the week. Both mod and fold
  // may be unset, as in cells outside a list.
  if (mod) mod->SetText(info.modName == info.weekName ? "" : Translated(info.modName));
  if (fold) fold->SetActive(info.canExpand);
  if (fold) fold->rotation = info.isExpand ? 0 : 90;
  CommonUtils::SetImageAlpha(*lockIcon, unlocked || info.IsBanner() ? 0 : 1);
  CommonUtils::SetImageAlpha(*clearIcon, cleared ? 1 : 0);
}

void WeekProgressionItem::ShowAmong(const std::vector<WeekInfo>& shown, int place, Vec2 step,
                                    const MarkedWeeks& marked) {
  const auto& level = *LevelController::ins;
  const WeekInfo& info = shown[std::size_t(place)];
  const int week = info.week;
  Owner().name = info.weekId;
  // A marked week is shown as closed or unfinished whatever the progress says. An empty mark
  // equals no week, so then the real state counts.
  SetInfo(info, week != marked.seemsClosed && level.weeks.IsWeekUnlocked(level.gameMode(), week),
          week != marked.seemsUnfinished && level.weeks.IsWeekCompleted(level.gameMode(), week));
  SetWeekSelected(week == marked.chosen);
  // The cell may have shown the chosen week before, so its old roads have to go.
  if (week != marked.chosen || info.IsBanner()) return DisableAllLine();
  Owner().Parent()->SetSiblingIndex(0);
  DrawLines(shown, step, marked.seemsClosed);
}

void WeekProgressionItem::SetWeekSelected(bool selected) {
  isSelected = selected;
  border->SetActive(selected);
  SetScale(selected ? 1.1f : 1);
}

void WeekProgressionItem::OnClickWeekItem() {
  if (auto holder = Owner().InParents<ShowsWeeks>()) holder->OnClickWeekItem(weekInfo.week);
}

Tween WeekProgressionItem::Pulse() {
  return Sequence(weekIcon->Owner())
      .Then(ScaleTo(weekIcon->Owner(), 1.5f, 0.2f))
      .Then(ScaleTo(weekIcon->Owner(), 1, 0.2f));
}

// ---- roads ----

void WeekProgressionItem::DisableAllLine() {
  for (auto& line : linePaths) line->Clear();
}

// The first road is a straight one to the neighbour, the others go round what lies between.
void WeekProgressionItem::DrawLines(const std::vector<WeekInfo>& shown, Vec2 step,
                                    std::optional<int> seemsClosed) {
  DisableAllLine();
  const auto& level = *LevelController::ins;
  // The places of the targets are counted from here, so this week must itself be in the list;
  // ShowAmong sees to that by setting the info from the same list.
  const auto own = std::ranges::find(shown, weekInfo.week, &WeekInfo::week);
  std::optional<int> road;
  for (int next : level.weeks.GetNextWeeks(weekInfo.week)) {
    const auto place = std::ranges::find(shown, next, &WeekInfo::week);
    if (place == shown.end()) continue;
    // Settled once, by the first following week that is shown. From place 2 to places 3 and 5 the
    // roads are 0 and 1, with ways of one and three steps; if the nearest were at place 4,
    // numbering would start at 1.
    if (!road) road = std::abs(place - own) > 1 ? 1 : 0;
    // Each road takes a line of its own, so drawing ends when the lines are used up.
    if (*road >= std::ssize(linePaths)) return;
    const bool isOpen = next != seemsClosed && level.weeks.IsWeekUnlocked(level.gameMode(), next);
    DrawLine(step * float(place - own), (*road)++, isOpen);
  }
}

// Index 2 with a way of (0, -300) gives Point(0), Point(2), Point(2) + way, Point(0) + way; index
// 0 keeps only the first and the last. The far end reuses this cell's points, which presumes that
// all cells are laid out alike.
void WeekProgressionItem::DrawLine(Vec2 way, int index, bool unlocked) {
  std::vector<Vec2> path{Point(0)};
  if (index > 0) path.insert(path.end(), {Point(index), Point(index) + way});
  path.push_back(Point(0) + way);
  linePaths[index]->points = std::move(path);
  linePaths[index]->color = unlocked ? Color{0, 200 / 255.f, 1} : Color{0.5f, 0.5f, 0.5f};
}

}  // namespace quorvel
