#include "list_view.h"

#include <algorithm>

#include "engine/draw/group.h"
#include "engine/objects/clock.h"
#include "engine/objects/log.h"
#include "engine/widgets/fingers.h"

namespace engine {

REGISTER(ListView, JumpTo, Refresh)

// ---- the whole list ----
void ListView::MakeContent() {
  if (!content) {
    content = Object::Make("Content", &Owner()).Add<RectTransform>();
    content->sizeDelta = {};
  }
  // It hangs on the view's upper edge, or on its left one.
  content->anchorMin = vertical ? Vec2(0, 1) : Vec2(0, 0);
  content->anchorMax = vertical ? Vec2(1, 1) : Vec2(0, 1);
  content->pivot = {0, 1};
}

void ListView::Reload(bool keepPosition) {
  Source* source = Current();
  MakeContent();
  formerStarts_ = std::exchange(starts_, {});
  stillToSlide_ = keepPosition ? 1 : 0;
  float end = before;
  for (int row = 0, count = source ? source->Count() : 0; row < count; ++row) {
    starts_.push_back(end);
    end += source->Size(row) + spacing;
  }
  starts_.push_back(end);
  float length = end - (starts_.size() > 1 ? spacing : 0) + after;
  (vertical ? content->sizeDelta.y : content->sizeDelta.x) = length;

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
    if (Object* cell = shown_[i].object.Get()) source->Bind(*cell, shown_[i].row);
}

// The list may lie over a paused game.
static Routine IgnoreTaps(Ref<Group> rows) {
  constexpr float doubleTap = 0.4f;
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
  ShowRows();
}

Vec2 ListView::PlaceFor(int row, float part) const {
  if (starts_.size() < 2) return {};
  row = std::clamp(row, 0, int(starts_.size()) - 2);
  const float view = vertical ? Area().height : Area().width;
  const float length = starts_[row + 1] - starts_[row] - spacing;
  const float lead = part > 0 ? (view - length) * part : row > 0 ? spacing : before;
  return PlaceAfter(starts_[row] - lead);
}

Vec2 ListView::PlaceToShow(int row) const {
  if (row < 0 || row + 1 >= int(starts_.size())) return PlaceAfter(Passed());
  const float view = vertical ? Area().height : Area().width;
  return PlaceAfter(std::max(std::min(Passed(), starts_[row] - spacing), starts_[row + 1] - view));
}

Vec2 ListView::PlaceAfter(float passed) const {
  const float view = vertical ? Area().height : Area().width;
  passed = std::clamp(passed, 0.f, std::max(On(Along(), content->sizeDelta) - view, 0.f));
  return vertical ? Vec2(0, passed) : Vec2(-passed, 0);
}

// ---- the rows that show ----
float ListView::Passed() const {
  Rect view = Area(), all = ContentArea();
  return vertical ? all.Top() - view.Top() : view.x - all.x;
}

int ListView::RowAt(float place) const {
  auto next = std::upper_bound(starts_.begin(), starts_.end() - 1, place);
  return std::max(int(next - starts_.begin()) - 1, 0);
}

int ListView::First() const { return shown_.empty() ? -1 : std::ranges::min(shown_, {}, &Shown::row).row; }
int ListView::Last() const { return shown_.empty() ? -1 : std::ranges::max(shown_, {}, &Shown::row).row; }

Ref<Object> ListView::Cell(int row) const {
  auto cell = std::ranges::find(shown_, row, &Shown::row);
  return cell == shown_.end() ? nullptr : cell->object;
}

void ListView::LateFrame() {
  if (starts_.size() < 2 || !Current()) return;
  if (stillToSlide_ > 0) Settle();
  ShowRows();
}

void ListView::Settle() {
  constexpr float seconds = 0.1f;
  stillToSlide_ = std::max(stillToSlide_ - Time().unscaledStep / seconds, 0.f);
  for (Shown& cell : shown_)
    if (cell.object) Place(*cell.object, cell.row);
}

// Cells of rows that have left go to the rows that come, and only what is over is switched off.
void ListView::ShowRows() {
  float passed = Passed(), length = vertical ? Area().height : Area().width;
  int count = int(starts_.size()) - 1;
  constexpr float rounding = 0.5f;
  int first = RowAt(passed + spacing + rounding);  // of one whose gap alone is left nothing shows
  int last = count > 0 ? RowAt(passed + length - rounding) : -1;
  std::erase_if(shown_, [&](Shown& cell) {
    bool stays = cell.object && cell.row >= first && cell.row <= last;
    if (!stays && cell.object) spare_.push_back(cell);
    return !stays;
  });
  for (int row = first; row <= last && row + 1 < int(starts_.size()); ++row)  // binding may reload the list
    if (std::ranges::find(shown_, row, &Shown::row) == shown_.end()) ShowRow(row);
  for (std::size_t i = 0; i < spare_.size(); ++i) {  // what is switched off may reload the list too
    Ref<Object> cell = spare_[i].object;
    if (!cell || !cell->IsActive()) continue;
    Fingers::LetGo(*cell);
    cell->SetActive(false);
  }
}

void ListView::ShowRow(int row) {
  Source& source = *Current();
  int kind = source.Kind(row);
  Object& cell = Take(row, kind);
  shown_.push_back({row, kind, cell});
  Place(cell, row);
  try {
    source.Bind(cell, row);
  } catch (const std::exception& error) {  // the other rows still show
    LogError(Owner().name + ": row " + std::to_string(row) + " cannot be filled: " + error.what());
  }
  cell.SetActive(true);
}

// The one in which the row stood before, if it is still free.
Object& ListView::Take(int row, int kind) {
  auto fits = [&](Shown& cell) { return cell.object && cell.kind == kind; };
  auto spare = std::ranges::find_if(spare_, [&](Shown& cell) { return fits(cell) && cell.row == row; });
  if (spare == spare_.end()) spare = std::ranges::find_if(spare_, fits);
  if (spare != spare_.end()) {
    Object& cell = *spare->object;
    spare_.erase(spare);
    Fingers::LetGo(cell);
    return cell;
  }
  Object& cell = Object::Make("Row", &content->Owner());
  cell.SetActive(false);  // its parts start once they are filled
  cell.Add<RectTransform>();
  Current()->Build(cell, kind);
  return cell;
}

void ListView::Place(Object& cell, int row) {
  auto rect = cell.Get<RectTransform>();
  float length = starts_[row + 1] - starts_[row] - spacing, middle = starts_[row] + length / 2;
  if (row + 1 < int(formerStarts_.size())) middle += (formerStarts_[row] - starts_[row]) * stillToSlide_;
  rect->anchorMin = vertical ? Vec2(0, 1) : Vec2(0, 0);
  rect->anchorMax = vertical ? Vec2(1, 1) : Vec2(0, 1);
  rect->sizeDelta = vertical ? Vec2(0, length) : Vec2(length, 0);
  cell.position = vertical ? Vec2(0, -middle) : Vec2(middle, 0);
}

}  // namespace engine
