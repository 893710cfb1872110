// After the last song of a week: what the week brought, and which one is open now.
#pragma once
#include <optional>

#include "core/quorvel.h"
#include "engine/objects/object.h"
#include "hud/telling.h"

namespace engine {
class Label;
}

namespace quorvel {

class CoinRewardInfo;

// The map of the story, as far as a week that was just won is celebrated there.
class WeekMap {
 public:
  virtual ~WeekMap() = default;
  virtual void Show(std::optional<int> newWeek) = 0;  // as it was before that one opened
  virtual void ScrollToWeek(int week, float seconds) = 0;
  virtual void PlayAnimClearWeek(int week) = 0;
  virtual void PlayAnimUnlockNextWeek() = 0;
};

class JOVWeekClear : public Component {
 public:
  void OnBtnHomeClick();
  void OnBtnContinueClick();

 private:
  void Enabled() override;
  void Frame() override { telling.HearsTap(); }
  Routine Reveal();
  Routine ShowWeekMap(std::optional<int> newWeek);
  bool IsTapMeant() const;

  Ref<Label> txtResult;     // of the week
  Ref<Object> gUnlockWeek;  // shown when a new one is open
  Ref<Label> txtResult2;    // which one
  Ref<WeekMap> weekProgressionUI;
  Ref<CoinRewardInfo> coinRewardInfo;

  Telling telling;
  bool revealed = false;
  double shownSince = 0;

  FIELDS(JOVWeekClear, Component, txtResult, gUnlockWeek, txtResult2, weekProgressionUI, coinRewardInfo)
};

}  // namespace quorvel
