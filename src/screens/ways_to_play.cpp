/*
 * Builds the menu's list of ways once, from a fixed table followed by the titled modes that the
 * table leaves out, and hands out pointers into it. From that list it also answers what a mode is
 * called and which menu belongs to it. Whether a way is offered or locked is not stored but worked
 * out at each call, from scenes, remote settings and the player's progress in the story.
 */
#include "screens/ways_to_play.h"

#include <algorithm>

#include "achievements/song_filters.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "engine/assets/assets.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

// clang-format off
static const std::vector<WayToPlay>& Placed() {
  using enum GameMode;
  // The order here is the order in the menu, and it decides lookups by mode as well: FreePlay
  // stands here twice, and FindWay(FreePlay) gives the upper row, so "Your music" has to stay
  // below it. What a row leaves out is filled in from its mode, which works because mode is the
  // first field and is set before the others.
  static const std::vector<WayToPlay> ways{
      {.mode = StoryMode},
      {.mode = FreePlay, .road = "FreePlay"},
      {.mode = FreePlay, .title = "Your music", .about = "Sing to any song that you have on this device.", .screen = "own-music",
       .name = "OwnMusic", .picture = "OwnMusic"},
      {.mode = PracticeFreePlay, .screen = "practice", .feature = FeatureFlag::PRACTICE_MODE_ENABLE},
      {.mode = TwoVimmer, .feature = FeatureFlag::TWO_VIMMER_MODE},
      {.mode = StoryModeNoteUp, .counted = "NoteUp", .feature = FeatureFlag::NOTE_UP_MODE},
      {.mode = FreePlayLandscape, .feature = FeatureFlag::FREE_PLAY_LANDSCAPE_MODE},
      {.mode = TilesHopFreePlay, .feature = FeatureFlag::TILES_HOP_MODE},
      {.mode = FreePlayShottingGame, .screen = "shooting", .name = "FreePlayShotting", .counted = "Shotting",
       .feature = FeatureFlag::SHOOTING_GAME_MODE},
      {.mode = Food, .scene = "GameFood", .counted = "Food Mode", .feature = FeatureFlag::FOOD_MODE},
      {.mode = CharacterTest, .screen = "singers", .name = "FirstCharacterTest", .counted = "Character test",
       .feature = FeatureFlag::CHARACTER_TEST_MODE},
      {.mode = CharacterTestV2, .name = "CharacterTest", .counted = "Character test V2", .feature = FeatureFlag::CHARACTER_TEST_MODE2},
      {.mode = Challenge, .screen = "challenges", .feature = FeatureFlag::CHALLENGE_MODE},
      {.mode = Online, .scene = "Battle", .counted = "Battle", .road = "Battle", .needsServers = true},
      {.mode = Cloud, .scene = "CloudSong", .road = "CloudSongs", .needsServers = true},
  };
  return ways;
}
// clang-format on

static std::vector<WayToPlay> AllWays() {
  std::vector<WayToPlay> ways = Placed();
  // A mode with an empty title stays out of the menu, and one that has a row above is not added a
  // second time.
  for (const Mode& mode : Modes())
    if (*mode.title && !std::ranges::count(Placed(), mode.mode, &WayToPlay::mode))
      ways.push_back({.mode = mode.mode});
  return ways;
}

const std::vector<WayToPlay>& WaysToPlay() {
  // Built at the first call and never changed afterwards, so pointers to its elements stay valid.
  static const std::vector<WayToPlay> ways = AllWays();
  return ways;
}

static const WayToPlay* Find(auto field, auto value) {
  // The field is a member pointer by which the ways are compared; the first match wins.
  const auto way = std::ranges::find(WaysToPlay(), value, field);
  return way == WaysToPlay().end() ? nullptr : &*way;
}
const WayToPlay* FindWay(GameMode mode) { return Find(&WayToPlay::mode, mode); }
const WayToPlay* FindWay(std::string_view name) { return Find(&WayToPlay::name, name); }

static bool HasScene(const std::string& name) { return Assets::Has("scenes/" + name + ".json"); }

// Whoever sings with rising notes does so in the story and outside of it.
static const auto names = GameModeFilter::DisplayName.Answer([](GameMode mode) {
  if (const WayToPlay* way = FindWay(mode)) return Translated(way->title);
  // As a string_view, so that scenes are compared by their text and not by the address of it.
  const std::string_view scene = Of(mode).scene;
  const auto like =
      std::ranges::find_if(WaysToPlay(), [&](auto& way) { return Of(way.mode).scene == scene; });
  // Without a way that shares the scene, the bare name of the mode is left, untranslated.
  return like == WaysToPlay().end() ? std::string(NameOf(mode)) : Translated(like->title);
});

static const auto menus = SceneController::MenuFor.Answer([](GameMode mode) -> Origin {
  // A mode may use the list of another one, so the way is looked up for the mode that the list
  // belongs to.
  const SongList list{.mode = Of(mode).listOf};
  const WayToPlay* way = FindWay(list.mode);
  // A way with a scene of its own has no list to go back to, which the empty Origin tells.
  if (!way || *way->scene) return {};
  return {SceneController::SCENE_MODE_SELECT, way->screen, "", list};
});

bool WayToPlay::IsOffered() const {
  // All conditions must hold: the mode has its scene, the way's own scene exists if it names one,
  // the remote value is above 0, and servers are allowed if it needs them. A remote value of 0
  // thus takes the way out of the menu.
  return Play{.mode = mode}.HasScene() && (!*scene || HasScene(scene)) &&
         RemoteConfig::GetRemoteInt(KeyOf(feature), 1) > 0 &&
         (!needsServers || GameConfig.IS_ENABLE_ONLINE_MODE > 0);
}

// Winning a week opens the next one, which the last week lacks.
bool WayToPlay::IsLocked() const {
  const auto& weeks = LevelController::ins->weeks;
  const int required = weeks.RequiredWeek(mode);
  // With week 3 required and week 5 reached, 3 >= 5 fails and the way is open. With week 3
  // required and reached, it stays locked until week 3 is completed. The second test matters most
  // for the last week, since winning that never raises the week reached.
  return required >= weeks.GetLastWeekReached(GameMode::StoryMode) &&
         !weeks.IsWeekCompleted(GameMode::StoryMode, required);
}

std::string WayToPlay::RequiredWeekName() const {
  const auto& weeks = LevelController::ins->weeks;
  const int required = weeks.RequiredWeek(mode);
  const std::string name = weeks.GetWeekName(required);
  // A week without a name is called by its number: 3 gives "Week 3", translated.
  return name.empty() ? Translated("Week {0}", required) : name;
}

}  // namespace quorvel
