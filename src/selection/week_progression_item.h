// One week on the map of the story: its picture, whether it is open and done, and the roads to the next ones.
#pragma once
#include "catalogue/weeks.h"
#include "core/asks.h"
#include "engine/motion/tween.h"
#include "engine/widgets/image.h"
#include "ui/line_path.h"

namespace engine {
class Label;
}

namespace quorvel {

class WeekProgressionItem : public Component {
 public:
  static inline Asks<void(int week)> ChooseWeek{
      "WeekProgressionItem::ChooseWeek"};  // the map's answer to a tap

  void SetInfo(const WeekInfo& info, bool unlocked, bool cleared);
  void SetInfo(int week, std::string weekId, const std::string& icon, const std::string& name, bool unlocked,
               bool cleared);
  void SetScale(float scale) { container->scale = {scale, scale}; }
  void SetWeekSelected(bool selected);
  void RefreshCellView();
  void OnClickWeekItem() { ChooseWeek(week); }

  // ---- what a player brings about there ----
  Tween Open() { return FadeTo(lockIcon, 0, 0.2f); }
  Tween Finish() { return FadeTo(clearIcon, 1, 0.2f); }
  Tween Pulse();

  // ---- roads. Each leaves from the first point and passes the one of its number ----
  void DisableAllLine();
  void DrawLine(float offsetX, int index, bool unlocked);
  void DrawLine(const WeekProgressionItem& other, int index);

  int week = 0;
  std::string weekId;
  std::optional<WeekInfo> weekInfo;
  bool isSelected = false;

 private:
  Vec2 Point(int index) const { return points[index]->position.Flat(); }
  void Draw(int index, std::vector<Vec2> path, bool unlocked);

  Ref<Object> container, border;
  Ref<Image> weekIcon, lockIcon, clearIcon;
  Ref<Label> weekName;
  std::vector<Ref<Object>> points;
  std::vector<Ref<LinePath>> linePaths;

  FIELDS(WeekProgressionItem, Component, container, border, weekIcon, lockIcon, clearIcon, weekName, points,
         linePaths)
};

}  // namespace quorvel
