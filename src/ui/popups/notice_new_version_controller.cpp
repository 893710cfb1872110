/*
 * Asks the player about a newer version if the week of a song is listed in the config, and
 * otherwise lets the game go on at once. The caller's onContinue is the way forward in both cases.
 */
#include "ui/popups/notice_new_version_controller.h"

#include <algorithm>

#include "core/id_list.h"
#include "core/texts/text_translator.h"
#include "core/values/game_config.h"
#include "engine/driver/engine.h"
#include "ui/popups/common_popup.h"

namespace quorvel {

REGISTER(NoticeNewVersionController)

bool NoticeNewVersionController::HasNewVersionOfWeek(Id weekId) {
  const auto weeks = SplitIds(GameConfig.WEEK_ID_HAS_NEW_VERSION);
  return std::ranges::find(weeks, weekId) != weeks.end();
}

static void Replace(std::string& text, const std::string& placeholder, const std::string& with) {
  // Colours what it puts in and replaces the first find only; a text without the placeholder stays
  // as it is.
  if (auto at = text.find(placeholder); at != text.npos)
    text.replace(at, placeholder.size(), "<color=#FF8000>" + with + "</color>");
}

void NoticeNewVersionController::CheckAndShowNewGameVersionPopup(const SongPtr& song, std::string newGameUrl,
                                                                 std::function<void()> onContinue) {
  // Without a song there is nothing to compare, so it goes on as well.
  if (!song || !HasNewVersionOfSong(*song)) return onContinue();
  std::string message = Translated(GameConfig.NEW_VERSION_GAME_DIALOG_MESSAGE);
  Replace(message, "{song_name}", song->songName);
  Replace(message, "{week_name}", Translated(song->singer));
  auto goOn = [onContinue] {
    CommonPopup::ins().Hide();
    onContinue();
  };
  // Yes opens the link and leaves the box standing; only No hides it and goes on. A tap beside the
  // box does not close it.
  CommonPopup::ins().Show(
      Translated("New Version"), message,
      {{Translated("Yes"), [newGameUrl] { OpenLink(newGameUrl); }}, {Translated("No"), goOn}}, false);
}

}  // namespace quorvel
