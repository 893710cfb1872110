/*
 * Fills one week's cell with its cover, name, lock and clear marks, and draws the lines that lead
 * from it to other cells. SetInfo stores the week number that a tap later reports, while Pulse
 * hands back a tween for the caller to chain. Both kinds of road end in the same Draw, which
 * replaces the points and colour of one line.
 */
#include "selection/week_progression_item.h"

#include "catalogue/level_controller.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"
#include "ui/image_fit_utils.h"

namespace quorvel {

REGISTER(WeekProgressionItem, OnClickWeekItem)

void WeekProgressionItem::SetInfo(const WeekInfo& info, bool unlocked, bool cleared) {
  weekInfo = info;
  SetInfo(info.week, info.weekId, info.iconOP.name, info.weekName, unlocked, cleared);
}

void WeekProgressionItem::SetInfo(int number, std::string id, const std::string& icon,
                                  const std::string& name, bool unlocked, bool cleared) {
  week = number;
  weekId = std::move(id);
  LatePicture::Show(*weekIcon, icon, [this] { ImageFitUtils::FitHeightToSprite(*weekIcon); });
  weekName->SetText(name);
  // The icons are hidden by alpha and not switched off, because Open and Finish fade that same
  // alpha afterwards.
  lockIcon->color.a = unlocked ? 0 : 1;
  clearIcon->color.a = cleared ? 1 : 0;
}

void WeekProgressionItem::SetWeekSelected(bool selected) {
  isSelected = selected;
  border->SetActive(selected);
}

void WeekProgressionItem::RefreshCellView() {
  SetScale(isSelected ? 1.1f : 1);
  border->SetActive(isSelected);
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

// Index 0 gives a straight road of two points, another index a detour of four. With offsetX 300
// and index 1 the path is Point(0), Point(1), Point(1) + (300, 0), Point(0) + (300, 0). The index
// picks the waypoint and the line alike, so points and linePaths both need an entry for it.
void WeekProgressionItem::DrawLine(float offsetX, int index, bool unlocked) {
  const Vec2 aside{offsetX, 0};
  if (index == 0) return Draw(0, {Point(0), Point(0) + aside}, unlocked);
  Draw(index, {Point(0), Point(index), Point(index) + aside, Point(0) + aside}, unlocked);
}

void WeekProgressionItem::DrawLine(const WeekProgressionItem& other, int index) {
  auto& level = *LevelController::ins;
  const bool unlocked = level.weeks.IsWeekUnlocked(level.gameMode, other.week);
  // The points of the other cell are relative to that cell, so the distance between the two owners
  // is added to bring them into this one's space.
  const Vec2 way = (other.Owner().position - Owner().position).Flat();
  if (index == 0) return Draw(0, {Point(0), other.Point(0) + way}, unlocked);
  Draw(index, {Point(0), Point(index), other.Point(index) + way, other.Point(0) + way}, unlocked);
}

void WeekProgressionItem::Draw(int index, std::vector<Vec2> path, bool unlocked) {
  linePaths[index]->points = std::move(path);
  linePaths[index]->color = unlocked ? Color{0, 200 / 255.f, 1} : Color{0.5f, 0.5f, 0.5f};
}

}  // namespace quorvel
