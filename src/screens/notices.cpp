#include "screens/notices.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/id_list.h"
#include "core/player_data.h"
#include "core/text_translator.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "ui/alpha_loading.h"
#include "ui/common_popup.h"

namespace quorvel {

REGISTER(NoticeNewVersionController)
REGISTER(NoticeForceUpdateController, OnUpdateNow)
REGISTER(NetworkErrorController, Retry)
REGISTER(ExitGamePopup, Show, Hide, Quit)
REGISTER(ApplicationWarningController)

static std::string Translated(const std::string& text) {
  return TextTranslator::GetCurrentLanguageTextByContentDefault(text);
}

// ---- a newer version of a song ----

bool NoticeNewVersionController::HasNewVersionOfWeek(Id weekId) {
  const auto weeks = SplitIds(GameConfig.WEEK_ID_HAS_NEW_VERSION);
  return std::ranges::find(weeks, weekId) != weeks.end();
}

static void Replace(std::string& text, const std::string& placeholder, const std::string& with) {
  if (auto at = text.find(placeholder); at != text.npos)
    text.replace(at, placeholder.size(), "<color=#FF8000>" + with + "</color>");
}

void NoticeNewVersionController::CheckAndShowNewGameVersionPopup(const SongPtr& song, std::string newGameUrl,
                                                                 std::function<void()> onContinue) {
  if (!song || !HasNewVersionOfSong(*song)) return onContinue();
  std::string message = Translated(GameConfig.NEW_VERSION_GAME_DIALOG_MESSAGE);
  Replace(message, "{song_name}", song->songName);
  Replace(message, "{week_name}", song->singer);
  auto goOn = [onContinue] {
    CommonPopup::ins().Hide();
    onContinue();
  };
  CommonPopup::ins().Show(
      Translated("New Version"), message,
      {{Translated("Yes"), [newGameUrl] { OpenLink(newGameUrl); }}, {Translated("No"), goOn}}, false);
}

// ---- a newer version of the game ----

void NoticeForceUpdateController::Started() {
  if (ShouldShowForceUpdate()) container->SetActive(true);
}

bool NoticeForceUpdateController::ShouldShowForceUpdate() {
  return GameConfig.IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK != 0 && AreRequiredWeeksComplete();
}

bool NoticeForceUpdateController::AreRequiredWeeksComplete() {
  auto& weeks = LevelController::ins->weeks.weeksInfo;
  const int last = GameConfig.NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE;
  const std::size_t count = last == -1 ? weeks.size() : std::min(weeks.size(), std::size_t(last + 1));
  return std::all_of(weeks.begin(), weeks.begin() + count, [](const WeekInfo& week) {
    return PlayerData::IsWeekComplete(GameMode::StoryMode, week.weekId);
  });
}

void NoticeForceUpdateController::OnUpdateNow() { OpenLink(GameConfig.NEW_VERSION_GAME_URL_FORCE_UPDATE); }

// ---- no network ----

void NetworkErrorController::Show(std::function<void()> retry) {
  AlphaLoading::Instance().EndLoading(0.5f);
  DebugLog::Log("OnNetworkError");
  retryAction = std::move(retry);
  if (errorPopup)
    errorPopup->SetActive(true);
  else  // trying again at once would never end when there is no network at all
    LogError("NetworkErrorController: errorPopup is null or has been destroyed");
}

void NetworkErrorController::Retry() {
  if (errorPopup) errorPopup->SetActive(false);  // first: the next failure may come at once
  if (auto action = retryAction) action();
}

// ---- others ----

void ExitGamePopup::Quit() { Engine::The().Quit(); }

void ApplicationWarningController::Show(const std::string& message) {
  txtMessage->SetText(message);
  Owner().SetActive(true);
}

}  // namespace quorvel
