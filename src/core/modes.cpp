#include "core/modes.h"

#include <algorithm>

namespace quorvel {

using enum GameMode;

// What a row leaves out is as in free play. The scene that it names is a template, and a way to play whose
// template does not exist yet is not offered.
// clang-format off
static constexpr Mode rows[] = {
    {.mode = FreePlay,                .scene = "Game",                    .challenge = "GameChallenge",         .hasPractice = true, .hasRanking = true},
    {.mode = StoryMode,               .scene = "Game",                    .challenge = "GameChallenge",         .scoresOf = FreePlay, .isStory = true, .hasPractice = true, .hasRanking = true},
    {.mode = EventMode,               .scene = "Game",                    .isFree = false},
    {.mode = Challenge,               .scene = "GameChallenge",           .challenge = "GameChallenge",         .result = "ChallengeGameResult", .isFree = false, .choosesDifficulty = false, .leadsOn = false},
    {.mode = TilesHopFreePlay,        .scene = "TilesHopGame",            .challenge = "GameChallengeTilesHop", .hasGhostTap = false, .scriptsChangeHealth = false},
    {.mode = FreePlayShottingGame,    .scene = "ShottingGame",            .challenge = "GameChallengeShooting", .hasGhostTap = false, .scriptsChangeHealth = false},
    {.mode = CharacterTest,           .scene = "GameCharTestSimulator",   .leadsOn = false, .scriptsChangeHealth = false},
    {.mode = FreePlayNoteUp,          .scene = "GameDownToUp",            .challenge = "GameChallengeDownToUp", .listOf = FreePlay},
    {.mode = StoryModeNoteUp,         .scene = "GameDownToUp",            .scoresOf = FreePlayNoteUp, .isStory = true},
    {.mode = TwoVimmer,               .scene = "GameTwoVimmer",           .result = "TwoVimmerGameResult", .asks = "two-players", .leadsOn = false, .scriptsChangeHealth = false},
    {.mode = Food,                    .scene = "GameFood",                .result = "GameResultFood", .isFree = false, .choosesDifficulty = false, .leadsOn = false, .scriptsChangeHealth = false, .hasShadows = false},
    {.mode = CharacterTestV2,         .scene = "GameCharTestSimulatorV2", .choosesDifficulty = false, .leadsOn = false, .scriptsChangeHealth = false},
    {.mode = FreePlayLandscape,       .scene = "GameLandscape",           .asks = "hold", .isWide = true},
    {.mode = FreePlayNoteUpLandscape, .scene = "GameDownToUpLandscape",   .asks = "hold", .listOf = FreePlayLandscape, .isWide = true},
    {.mode = PracticeFreePlay,        .scene = "Game",                    .isFree = false, .isPractice = true},
    {.mode = Cloud,                   .scene = "CloudGame",               .isFree = false, .leadsOn = false, .isShared = true},
    {.mode = Online,                  .scene = "BattleGame",              .isFree = false, .choosesDifficulty = false, .leadsOn = false, .scriptsChangeHealth = false},
};
// clang-format on
static_assert(NameOf(GameMode(std::size(rows))).empty(), "a way to play of modes.h has no row here");

constinit const std::span<const Mode> modes = rows;

const Mode& Of(GameMode mode) {
  const auto* row = std::ranges::find(rows, mode, &Mode::mode);
  return row == std::end(rows) ? rows[0] : *row;
}

}  // namespace quorvel
