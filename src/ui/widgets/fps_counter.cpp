/*
 * Rebuilds the label's text at most once per _hudRefreshRate seconds, and not at all while ShowFPS
 * has hidden it.
 */
#include "ui/widgets/fps_counter.h"

#include <unistd.h>

#include "catalogue/level_controller.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/draw/label.h"
#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(FpsCounter)

void FpsCounter::Started() { ShowFPS(SettingController::IsShowFPSStatus()); }

void FpsCounter::ShowFPS(bool shown) {
  isShown = shown;
  _fpsText->Owner().SetActive(shown);
}

void FpsCounter::Frame() {
  if (!isShown || Time().real <= nextUpdateTime) return;
  _fpsText->SetText(Text());
  nextUpdateTime = Time().real + _hudRefreshRate;
}

static std::string Megabytes(int pages) {
  constexpr long megabyte = 1048576;
  // pages is the sysconf name to ask for, not a count. Multiplying first rounds down just once:
  // 1000 pages of 4096 bytes are 4096000 bytes, so 3MB.
  return std::to_string(sysconf(pages) * sysconf(_SC_PAGESIZE) / megabyte) + "MB";
}

std::string FpsCounter::Text() const {
  const bool isWide = LevelController::ins && LevelController::ins->IsPCMode();
  // The rate is that of a single frame, cut to a whole number: a step of 0.016 gives 62.
  std::string text = "v" + GameConfig.GAME_VERSION_STR + (isWide ? "\nFPS: " : " FPS: ") +
                     std::to_string(int(1 / Time().unscaledStep));
  if (PlayerData::IsDebugMode)
    text += "\nAvaiableMem: " + Megabytes(_SC_AVPHYS_PAGES) + "\nTotalMem: " + Megabytes(_SC_PHYS_PAGES);
  return text;
}

}  // namespace quorvel
