#include "screens/mode_locker.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/format.h"
#include "core/texts/text_translator.h"
#include "core/values/game_config.h"
#include "ui/popups/common_popup.h"

namespace quorvel {

REGISTER(WayToPlay)
REGISTER(ModeLocker)

void WayToPlay::Enabled() {
  if (!Play{.mode = mode}.HasScene()) Owner().SetActive(false);
}

int ModeLocker::RequiredWeek() const {
  const auto value = GetField(GameConfig.Class(), &GameConfig, week);
  const double* number = value ? std::get_if<double>(&*value) : nullptr;
  return std::min(number ? int(*number) : -1, LevelController::ins->weeks.GetMaxWeek());
}

// Winning a week opens the next one, which the last week lacks.
bool ModeLocker::IsLocked() const {
  const auto& weeks = LevelController::ins->weeks;
  const int required = RequiredWeek();
  if (required >= weeks.GetMaxWeekLocal())
    return !weeks.IsWeekCompleted(GameMode::StoryMode, weeks.GetMaxWeekLocal());
  return required >= weeks.GetLastWeekReached(GameMode::StoryMode);
}

std::string ModeLocker::RequiredWeekName() const {
  const int required = RequiredWeek();
  const std::string name = LevelController::ins->weeks.GetWeekName(required);
  return name.empty() ? Format(Translated("Week {0}"), required) : name;
}

// The player may have won since the menu was seen last.
void ModeLocker::Enabled() {
  const bool isLocked = IsLocked();
  lockIcon->SetActive(isLocked);
  auto button = Owner().Get<Button>();
  button->onTap.boundOn = !isLocked;
  button->onTap.Remove(this);
  if (isLocked) button->onTap.Add(this, [this] { OnLockedClick(); });
  Owner().Get<Image>()->color = isLocked ? Color{0.5f, 0.5f, 0.5f} : Color{};
}

void ModeLocker::OnLockedClick() {
  const std::string way = Format(Translated("Clear {0} in STORY MODE to unlock."), RequiredWeekName());
  CommonPopup::ins().Show("", Translated(about) + "\n\n<color=#1AA200>" + way + "</color>",
                          {{Translated("OK"), {}}}, true);
}

}  // namespace quorvel
