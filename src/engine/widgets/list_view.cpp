/*
 * Shows a long list with cells for the rows in view, and hands those of rows that leave to rows
 * that come. Reload measures the rows into lines_, sizes the content and makes the shown cells
 * spare; ShowRows then works out which rows are in view, fills cells for those that have none and
 * switches off what is over. LateFrame repeats this as the content moves. Lines are measured from
 * the content's beginning, down or sideways, and hold until the next Reload, so the source has to
 * call for one when its rows change in number or size.
 */
#include "list_view.h"

#include <algorithm>

#include "engine/draw/group.h"
#include "engine/objects/clock.h"
#include "engine/objects/log.h"
#include "engine/widgets/fingers.h"

namespace engine {

REGISTER(ListView, JumpTo, Refresh)

float ListView::Source::Size(int row, Axis along) { return RectTransform::Of(&Model(row))->Length(along); }

// ---- the whole list ----
void ListView::MakeContent() {
  if (!content) {
    content = Object::Make("Content", &Owner()).Add<RectTransform>();
    content->sizeDelta = {};
  }
  // It hangs on the view's upper edge, or on its left one.
  content->anchorMin = vertical ? Vec2(0, 1) : Vec2(0, 0);
  // Stretched across the list and fixed along it, so the sizeDelta that Reload sets is 0 across
  // and the full length along.
  content->anchorMax = vertical ? Vec2(1, 1) : Vec2(0, 1);
  content->pivot = {0, 1};
}

// Each is as long as the longest row in it.
void ListView::ArrangeLines() {
  Source* source = Current();
  // The former lines are kept, as Place lets rows slide from there.
  formerLines_ = std::exchange(lines_, {{.start = before}});
  for (int row = 0, count = source ? source->Count() : 0; row < count;) {
    const int columns = source->Columns(row), end = row + columns;
    float length = 0;
    // Takes one row in any case, so the outer loop gets on. The line ends when it is full, or at a
    // row that wants another number of columns.
    do length = std::max(length, source->Size(row, Along()));
    while (++row < count && row < end && source->Columns(row) == columns);
    lines_.back().columns = columns;
    // The new last line is the empty one, and its `first` is the number of rows. With `before` 20,
    // spacing 10, two rows of 100 side by side and one of 50 below, the lines start at 20, 130 and
    // 190, with first rows 0, 2 and 3.
    lines_.push_back({.start = lines_.back().start + length + spacing, .first = row});
  }
}

void ListView::Reload(bool keepPosition) {
  MakeContent();
  ArrangeLines();
  stillToSlide_ = keepPosition ? 1 : 0;
  // The last row's start already has a gap added behind it, which is not part of the list.
  const float length = lines_.back().start - (RowCount() > 0 ? spacing : 0) + after;
  content->sizeDelta = vertical ? Vec2(0, length) : Vec2(length, 0);

  // They stay switched on for now: a row that still shows gets its own cell back in ShowRows
  // without going off and on.
  for (Shown& cell : shown_) spare_.push_back(cell);
  shown_.clear();
  if (!keepPosition) {
    Stop();
    content->Owner().position = {};
  } else if (float beyond = Beyond(Along()); beyond != 0) {
    content->Owner().position += vertical ? Vec2(0, beyond) : Vec2(beyond, 0);
  }
  ShowRows();
}

void ListView::Refresh() {
  Source* source = Current();
  if (!source) return;
  for (std::size_t i = 0; i < shown_.size(); ++i)  // binding may reload the list
    if (Object* cell = shown_[i].cell.Get()) source->Bind(*cell, shown_[i].row);
}

// The list may lie over a paused game.
static Routine IgnoreTaps(Ref<Group> rows) {
  constexpr float doubleTap = 0.4f;
  // The search for what a finger meets turns back at a group that is not touchable, so no row is
  // found below it.
  rows->touchable = false;
  co_await RealSeconds(doubleTap);
  rows->touchable = true;
}
void ListView::IgnoreSecondTap() { Run(IgnoreTaps(Owner().GetOrAdd<Group>())); }

void ListView::JumpTo(int row) { GoTo(PlaceFor(row, 0)); }
void ListView::Reveal(int row) { GoTo(PlaceToShow(row)); }

void ListView::GoTo(Vec2 place) {
  Stop();
  content->Owner().position = place;
  // Not left to LateFrame, so that Cell finds the rows right after a jump.
  ShowRows();
}

// The first line that begins behind a row, or behind a place of the list.
template <class T>
ListView::Lines::const_iterator ListView::NextLine(const Lines& lines, T behind, T Line::*beginning) {
  // The empty last line is left out of the search but may be the result, so what comes back can be
  // read in any case. With first rows 0, 2 and 3, row 1 gives the second line, and the one before
  // it holds the row.
  return std::ranges::upper_bound(lines.begin(), lines.end() - 1, behind, {}, beginning);
}

Vec2 ListView::PlaceFor(int row, float part) const {
  if (RowCount() == 0) return {};
  const auto next = NextLine(lines_, std::clamp(row, 0, RowCount() - 1), &Line::first), line = next - 1;
  const float view = vertical ? Area().height : Area().width;
  const float length = next->start - line->start - spacing;
  // At 0 the gap before the line stays in view. Otherwise the free room is shared out: a line of
  // 100 in a view of 500 has 200 before it at 0.5.
  const float lead = part > 0 ? (view - length) * part : line->first > 0 ? spacing : before;
  return PlaceAfter(line->start - lead);
}

Vec2 ListView::PlaceToShow(int row) const {
  if (row < 0 || row >= RowCount()) return PlaceAfter(Passed());
  const auto next = NextLine(lines_, row, &Line::first), line = next - 1;
  const float view = vertical ? Area().height : Area().width;
  const float end = next->start + (next == lines_.end() - 1 ? after : 0);  // clear of what lies over the end
  // The min brings the beginning into view, the max the end, which wins if the line is longer than
  // the view. With 100 passed, a view of 300 and an end at 510, 210 are passed afterwards.
  return PlaceAfter(std::max(std::min(Passed(), line->start - spacing), end - view));
}

Vec2 ListView::PlaceAfter(float passed) const {
  const float view = vertical ? Area().height : Area().width;
  // Keeps the view within the content. Content shorter than the view stays at its beginning.
  passed = std::clamp(passed, 0.f, std::max(On(Along(), content->sizeDelta) - view, 0.f));
  return vertical ? Vec2(0, passed) : Vec2(-passed, 0);
}

// ---- the rows that show ----
float ListView::Passed() const {
  Rect view = Area(), all = ContentArea();
  return vertical ? all.Top() - view.Top() : view.x - all.x;
}

// Cells are added as their rows come into view, not in the order of rows, so both ends have to be
// searched for.
int ListView::First() const { return shown_.empty() ? 0 : std::ranges::min(shown_, {}, &Shown::row).row; }
int ListView::Last() const { return shown_.empty() ? -1 : std::ranges::max(shown_, {}, &Shown::row).row; }

Ref<Object> ListView::Cell(int row) const {
  const auto shown = std::ranges::find(shown_, row, &Shown::row);
  return shown == shown_.end() ? nullptr : shown->cell;
}

void ListView::LateFrame() {
  // A source that was a component may be gone by now; ShowRow would need it.
  if (RowCount() == 0 || !Current()) return;
  if (stillToSlide_ > 0) Settle();
  ShowRows();
}

void ListView::Settle() {
  constexpr float seconds = 0.1f;
  // Goes evenly from 1 to 0 in a tenth of a second, also while the game is paused.
  stillToSlide_ = std::max(stillToSlide_ - Time().unscaledStep / seconds, 0.f);
  for (Shown& each : shown_)
    if (each.cell) Place(*each.cell, each.row);
}

// Cells of rows that have left go to the rows that come, and only what is over is switched off.
void ListView::ShowRows() {
  const float passed = Passed(), length = vertical ? Area().height : Area().width;
  constexpr float rounding = 0.5f;
  // Of a line whose gap alone is left, nothing shows.
  const auto second = NextLine(lines_, passed + spacing + rounding, &Line::start);
  // The line before `second` is the first that shows. With starts 20, 130 and 190, a gap of 10 and
  // 125 passed, `second` starts at 190, so row 2 is first: the line before it ended at 120.
  const int first = second == lines_.begin() ? 0 : second[-1].first;
  // The first row that no longer shows; the number of rows if the list ends within the view.
  const int end = NextLine(lines_, passed + length - rounding, &Line::start)->first;
  std::erase_if(shown_, [&](Shown& each) {
    const bool stays = each.cell && each.row >= first && each.row < end;
    if (!stays && each.cell) spare_.push_back(each);
    return !stays;
  });
  for (int row = first; row < end && row < RowCount(); ++row)  // binding may reload the list
    if (std::ranges::find(shown_, row, &Shown::row) == shown_.end()) ShowRow(row);
  for (std::size_t i = 0; i < spare_.size(); ++i) {  // what is switched off may reload the list too
    Ref<Object> cell = spare_[i].cell;
    // One that is already off stays in stock for a later row with the same template.
    if (!cell || !cell->Parent()->IsActive()) continue;
    Fingers::LetGo(*cell);
    cell->Parent()->SetActive(false);
  }
}

void ListView::ShowRow(int row) {
  Source& source = *Current();
  const Object& model = source.Model(row);
  Object& cell = Take(row, model);
  // Noted before Bind, so that a reload from within it finds this cell, and a row that cannot be
  // filled is not tried again in each frame.
  shown_.push_back({row, model, cell});
  Place(cell, row);
  try {
    source.Bind(cell, row);
  } catch (const std::exception& error) {  // the other rows still show
    LogError(Owner().name + ": row " + std::to_string(row) + " cannot be filled: " + error.what());
  }
  cell.Parent()->SetActive(true);
}

// The one in which the row stood before, if it is still free.
Object& ListView::Take(int row, const Object& model) {
  auto fits = [&](Shown& each) { return each.cell && each.model.Get() == &model; };
  auto spare = std::ranges::find_if(spare_, [&](Shown& each) { return fits(each) && each.row == row; });
  if (spare == spare_.end()) spare = std::ranges::find_if(spare_, fits);
  if (spare != spare_.end()) {
    // Fetched before the erase, after which `spare` no longer points at this entry.
    Object& cell = *spare->cell;
    spare_.erase(spare);
    Fingers::LetGo(cell);
    return cell;
  }
  Object& place = Object::Make("Row", &content->Owner());
  place.SetActive(false);  // the parts of a cell start once they are filled
  place.Add<RectTransform>();
  Object& cell = Object::Copy(model, &place);
  cell.SetActive(true);
  // Comes once for a copy, before its first Bind. Cells that are used again have been through it.
  Current()->Made(cell);
  return cell;
}

void ListView::Place(Object& cell, int row) {
  const auto next = NextLine(lines_, row, &Line::first), line = next - 1;
  const float length = next->start - line->start - spacing;
  float middle = line->start + length / 2;
  // A row number that existed before starts from its former place: moved from 200 to 100, it is
  // drawn 100 further on at first, 50 at half time and then not at all.
  if (row < formerLines_.back().first)
    middle += (NextLine(formerLines_, row, &Line::first)[-1].start - line->start) * stillToSlide_;
  const auto place = cell.Parent()->Get<RectTransform>();
  place->anchorMin = vertical ? Vec2(0, 1) : Vec2(0, 0);
  place->anchorMax = vertical ? Vec2(1, 1) : Vec2(0, 1);
  place->sizeDelta = vertical ? Vec2(0, length) : Vec2(length, 0);
  place->Owner().position = vertical ? Vec2(0, -middle) : Vec2(middle, 0);
  if (line->columns > 1) PlaceInColumn(cell, row - line->first, line->columns);
}

// Those as wide as the list share its width.
void ListView::PlaceInColumn(Object& cell, int column, int columns) {
  const auto own = cell.Get<RectTransform>(), place = cell.Parent()->Get<RectTransform>();
  const bool isShared = own->Spread().x > 0;
  // Place has just set the place to the full width, and the width of a stretched cell is measured
  // from that. For 310, a gap of 10 and two columns the step is 160: the place shrinks by 160 to
  // 150, and the middles lie at -80 and 80. A cell of fixed width steps by its own width and the
  // gap.
  const float step = (own->Length(Axis::x) + spacing) / float(isShared ? columns : 1);
  place->sizeDelta.x = -step * float(columns - 1);
  place->Owner().position.x = step * (float(column) - float(columns - 1) / 2);
}

}  // namespace engine
