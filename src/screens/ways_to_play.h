// The ways to play that the menu offers, as players see them one after the other. A new one is a row here,
// and a picture: assets/ui/ways/<its picture>.plan.json. Weeks::RequiredWeek says when it opens.
#pragma once
#include "content/remote_config.h"
#include "core/modes.h"

namespace quorvel {

struct WayToPlay {
  GameMode mode;
  const char* title;
  const char* about;                     // a sentence for whoever has never tried it
  const char* screen = "songs";          // where its songs are chosen
  const char* scene = "";                // comes in place of the menu, if there is nothing to choose here
  std::string_view name = NameOf(mode);  // of its screen in players' files
  std::string_view counted = name;       // among the taps of the menu
  const char* road = "";                 // which is counted as begun, too; empty: none
  std::string_view picture = NameOf(mode);
  FeatureFlag feature{};  // switches it from afar
  bool needsServers = false;

  bool IsOffered() const;  // there is a scene for it, and nobody has switched it off
  bool IsLocked() const;
  std::string RequiredWeekName() const;
};

// clang-format off
inline constexpr WayToPlay waysToPlay[] = {
    {.mode = GameMode::StoryMode, .title = "Story", .about = "Sing against your neighbours, and light up the town week by week.", .screen = "weeks"},
    {.mode = GameMode::FreePlay, .title = "Songs", .about = "Any song that is open, and your best score to beat.", .road = "FreePlay"},
    {.mode = GameMode::FreePlay, .title = "Your music", .about = "Sing to any song that you have on this device.", .screen = "own-music",
     .name = "OwnMusic", .picture = "OwnMusic"},
    {.mode = GameMode::PracticeFreePlay, .title = "Practice", .about = "Nothing counts here, and whoever falls simply goes on.",
     .screen = "practice", .feature = FeatureFlag::PRACTICE_MODE_ENABLE},
    {.mode = GameMode::TwoVimmer, .title = "Two players", .about = "2 Player vs offline in single screen.",
     .feature = FeatureFlag::TWO_VIMMER_MODE},
    {.mode = GameMode::StoryModeNoteUp, .title = "Notes up", .about = "Music note will move from bottom to top.",
     .screen = "weeks", .counted = "NoteUp", .feature = FeatureFlag::NOTE_UP_MODE},
    {.mode = GameMode::FreePlayLandscape, .title = "Wide screen", .about = "The whole stage, with the device on its side.",
     .feature = FeatureFlag::FREE_PLAY_LANDSCAPE_MODE},
    {.mode = GameMode::TilesHopFreePlay, .title = "Zodir Edo", .about = "Hop the ball follow the music.",
     .feature = FeatureFlag::TILES_HOP_MODE},
    {.mode = GameMode::FreePlayShottingGame, .title = "Shooting", .about = "Hold and drag the Gun follow the rhythm (music)",
     .screen = "shooting", .name = "FreePlayShotting", .counted = "Shotting", .feature = FeatureFlag::SHOOTING_GAME_MODE},
    {.mode = GameMode::Food, .title = "Food run", .about = "A song waits under every cover. How many plates can you eat?",
     .scene = "GameFood", .counted = "Food Mode", .feature = FeatureFlag::FOOD_MODE},
    {.mode = GameMode::CharacterTest, .title = "Voice piano", .about = "Play test your character", .screen = "singers",
     .name = "FirstCharacterTest", .counted = "Character test", .feature = FeatureFlag::CHARACTER_TEST_MODE},
    {.mode = GameMode::CharacterTestV2, .title = "Solo", .about = "One singer, one melody: it sounds for as long as you hit the notes.",
     .name = "CharacterTest", .counted = "Character test V2", .feature = FeatureFlag::CHARACTER_TEST_MODE2},
    {.mode = GameMode::Challenge, .title = "Challenges", .about = "Hard mode with multi target, dare you to play.",
     .screen = "challenges", .feature = FeatureFlag::CHALLENGE_MODE},
    {.mode = GameMode::Online, .title = "Battle", .about = "Sing against somebody else, wherever they are.",
     .scene = "Battle", .counted = "Battle", .road = "Battle", .needsServers = true},
    {.mode = GameMode::Cloud, .title = "Shared songs", .about = "Songs that players have made for each other.",
     .scene = "CloudSong", .road = "CloudSongs", .needsServers = true},
};
// clang-format on

}  // namespace quorvel
