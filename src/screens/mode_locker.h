// What the menu's buttons for ways to play have in common.
#pragma once
#include "core/modes.h"
#include "engine/widgets/button.h"

namespace quorvel {

// Its button is there as soon as this way to play has a scene.
class WayToPlay : public Component {
  void Enabled() override;

  GameMode mode{};

  FIELDS(WayToPlay, Component, mode)
};

// Keeps a way to play closed until a week of the story has been won. The button then only tells which one:
//   {"type": "ModeLocker", "week": "TWO_VIMMER_MODE_UNLOCK_WEEK", "about": "Two players on one screen."}
class ModeLocker : public Component {
 public:
  int RequiredWeek() const;
  std::string RequiredWeekName() const;
  bool IsLocked() const;

 private:
  void Enabled() override;
  void OnLockedClick();

  std::string week;  // the value of GameConfig that names it
  std::string about;
  Ref<Object> lockIcon;

  FIELDS(ModeLocker, Component, week, about, lockIcon)
};

}  // namespace quorvel
