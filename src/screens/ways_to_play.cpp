#include "screens/ways_to_play.h"

#include <algorithm>

#include "achievements/song_filters.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "engine/assets/assets.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

static bool HasScene(const std::string& name) { return Assets::Has("scenes/" + name + ".json"); }

// Whoever sings with rising notes does so in the story and outside of it.
static const auto names = GameModeFilter::DisplayName.Answer([](GameMode mode) {
  auto way = std::ranges::find(waysToPlay, mode, &WayToPlay::mode);
  if (way == std::end(waysToPlay))
    way = std::ranges::find_if(
        waysToPlay, [&](auto& each) { return Of(each.mode).scene == std::string_view(Of(mode).scene); });
  return way == std::end(waysToPlay) ? std::string(NameOf(mode)) : Translated(way->title);
});

static const auto menus = SceneController::MenuFor.Answer([](GameMode mode) -> Origin {
  const SongList list{.mode = Of(mode).listOf};
  const auto way = std::ranges::find(waysToPlay, list.mode, &WayToPlay::mode);
  if (way == std::end(waysToPlay) || *way->scene) return {};
  return {SceneController::SCENE_MODE_SELECT, way->screen, "", list};
});

bool WayToPlay::IsOffered() const {
  return Play{.mode = mode}.HasScene() && (!*scene || HasScene(scene)) &&
         RemoteConfig::GetRemoteInt(KeyOf(feature), 1) > 0 &&
         (!needsServers || GameConfig.IS_ENABLE_ONLINE_MODE > 0);
}

// Winning a week opens the next one, which the last week lacks.
bool WayToPlay::IsLocked() const {
  const auto& weeks = LevelController::ins->weeks;
  const int required = weeks.RequiredWeek(mode);
  return required >= weeks.GetLastWeekReached(GameMode::StoryMode) &&
         !weeks.IsWeekCompleted(GameMode::StoryMode, required);
}

std::string WayToPlay::RequiredWeekName() const {
  const auto& weeks = LevelController::ins->weeks;
  const int required = weeks.RequiredWeek(mode);
  const std::string name = weeks.GetWeekName(required);
  return name.empty() ? Translated("Week {0}", required) : name;
}

}  // namespace quorvel
