// One week in the map or in the list of the story: its picture, whether it is open and done, and the roads to
// the next ones.
#pragma once
#include "catalogue/weeks.h"
#include "engine/motion/tween.h"
#include "engine/widgets/image.h"
#include "ui/widgets/line_path.h"

namespace engine {
class Label;
}

namespace quorvel {

// Whoever shows such cells. It stands above them, and answers their taps.
class ShowsWeeks {
 public:
  virtual ~ShowsWeeks() = default;
  virtual void OnClickWeekItem(int week) = 0;
};

// The screen around them, which makes the week that of the menus.
class ChoosesWeeks {
 public:
  virtual ~ChoosesWeeks() = default;
  virtual void SelectWeek(int week) = 0;
};

// What sets some weeks apart from the others that are shown.
struct MarkedWeeks {
  std::optional<int> chosen;
  std::optional<int> seemsUnfinished, seemsClosed;  // until an animation has told that it is not
};

class WeekProgressionItem : public Component {
 public:
  // As one of these, `step` from one to the next. Roads lead from the chosen one, below all others.
  void ShowAmong(const std::vector<WeekInfo>& shown, int place, Vec2 step, const MarkedWeeks& marked);
  void SetInfo(const WeekInfo& info, bool unlocked, bool cleared);
  void SetWeekSelected(bool selected);  // a chosen one is larger, and has a frame
  void SetScale(float scale) { container->scale = {scale, scale}; }
  void OnClickWeekItem();

  // ---- what a player brings about there ----
  Tween Open() { return FadeTo(lockIcon, 0, 0.2f); }
  Tween Finish() { return FadeTo(clearIcon, 1, 0.2f); }
  Tween Pulse();

  // ---- roads. Each leaves from the first point and passes the one of its number ----
  void DisableAllLine();
  // To all weeks that follow and are shown.
  void DrawLines(const std::vector<WeekInfo>& shown, Vec2 step, std::optional<int> seemsClosed = {});
  void DrawLine(Vec2 way, int index, bool unlocked);

  WeekInfo weekInfo;
  bool isSelected = false;

 private:
  Vec2 Point(int index) const { return points[index]->position.Flat(); }

  Ref<Object> container, border;
  Ref<Image> weekIcon, lockIcon, clearIcon;
  Ref<Label> weekName;
  Ref<Label> mod;    // in a list
  Ref<Object> fold;  // there, the sign of a mod that has more weeks to show
  std::vector<Ref<Object>> points;
  std::vector<Ref<LinePath>> linePaths;

  FIELDS(WeekProgressionItem, Component, container, border, weekIcon, lockIcon, clearIcon, weekName, mod,
         fold, points, linePaths)
};

}  // namespace quorvel
