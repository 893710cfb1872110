#include "core/modes.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string>

namespace quorvel {

using enum GameMode;

static constexpr OldKeys byId{"{}", "{}"};

// What a row leaves out is as in free play. The scene that it names is a template, and a way to play whose
// template does not exist yet is not offered.
// clang-format off
#define WAY(mode_) .mode = mode_, .name = #mode_
static constexpr Mode first[] = {
    {WAY(FreePlay), .scene = "Game", .title = "Songs",
     .about = "Any song that is open, and your best score to beat.",
     .challenge = "GameChallenge", .oldKeys = byId, .hasPractice = true, .hasRanking = true},
    {WAY(StoryMode), .scene = "Game", .title = "Story",
     .about = "Sing against your neighbours, and light up the town week by week.",
     .challenge = "GameChallenge", .adsCountedAs = "FreePlay", .oldKeys = byId, .scoresOf = FreePlay,
     .isStory = true, .hasPractice = true, .hasRanking = true},
    {WAY(EventMode), .scene = "Game",
     .adsCountedAs = "FreePlay", .oldKeys = byId, .isFree = false, .songs = Repertoire::event},
    {WAY(Challenge), .scene = "GameChallenge", .title = "Challenges",
     .about = "Hard mode with multi target, dare you to play.",
     .challenge = "GameChallenge", .result = "ChallengeGameResult", .opensAfter = "CHALLENGE_UNLOCK_WEEK",
     .adsCountedAs = "FreePlay", .oldKeys = byId, .isFree = false, .choosesDifficulty = false,
     .leadsOn = false},
    {WAY(TilesHopFreePlay), .scene = "TilesHopGame", .title = "Zodir Edo",
     .about = "Hop the ball follow the music.",
     .challenge = "GameChallengeTilesHop", .opensAfter = "TILES_HOP_MODE_UNLOCK_WEEK",
     .oldKeys = {"-2vimmer{}", "-2vimmer{}"}, .suggests = false, .hasGhostTap = false,
     .scriptsChangeHealth = false},
    {WAY(FreePlayShottingGame), .scene = "ShottingGame", .title = "Shooting",
     .about = "Hold and drag the Gun follow the rhythm (music)",
     .challenge = "GameChallengeShooting", .opensAfter = "SHOTTING_GAME_MODE_UNLOCK_WEEK",
     .countedAs = "ShootingGameFreePlay", .adsCountedAs = "ShottingGameFreePlay",
     .oldKeys = {"shotting-{}", "shotting-{}"}, .hasGhostTap = false, .scriptsChangeHealth = false},
    {WAY(CharacterTest), .scene = "GameCharTestSimulator", .title = "Voice piano",
     .about = "Play test your character",
     .opensAfter = "CHARACTER_TEST_MODE_UNLOCK_WEEK", .countedAs = "CharacterTestFreePlay",
     .adsCountedAs = "FreePlay", .oldKeys = {"ctest--{}", "ctest-{}"}, .songs = Repertoire::solos,
     .leadsOn = false, .canBeLost = false, .scriptsChangeHealth = false},
    {WAY(FreePlayNoteUp), .scene = "GameDownToUp",
     .challenge = "GameChallengeDownToUp", .countedAs = "FreePlay", .oldKeys = byId, .listOf = FreePlay,
     .songs = Repertoire::rising},
    {WAY(StoryModeNoteUp), .scene = "GameDownToUp", .title = "Notes up",
     .about = "Music note will move from bottom to top.",
     .opensAfter = "NODE_UP_MODE_UNLOCK_WEEk", .countedAs = "StoryMode", .adsCountedAs = "FreePlay",
     .oldKeys = {"{}", "note-up{}"}, .scoresOf = FreePlayNoteUp, .isStory = true,
     .songs = Repertoire::rising},
    {WAY(TwoVimmer), .scene = "GameTwoVimmer", .title = "Two players",
     .about = "2 Player vs offline in single screen.",
     .result = "TwoVimmerGameResult", .asks = "two-players", .opensAfter = "TWO_VIMMER_MODE_UNLOCK_WEEK",
     .countedAs = "TwoVimmerFreePlay", .oldKeys = {"{}-2vimmer", "-2vimmer{}"}, .leadsOn = false,
     .canBeLost = false, .scriptsChangeHealth = false},
    {WAY(Food), .scene = "GameFood", .title = "Food run",
     .about = "A song waits under every cover. How many plates can you eat?",
     .result = "GameResultFood", .countedAs = "FreePlay", .oldKeys = byId, .isFree = false,
     .choosesDifficulty = false, .leadsOn = false, .scriptsChangeHealth = false, .hasShadows = false},
    {WAY(CharacterTestV2), .scene = "GameCharTestSimulatorV2", .title = "Solo",
     .about = "One singer, one melody: it sounds for as long as you hit the notes.",
     .opensAfter = "CHARACTER_TEST_MODE_UNLOCK_WEEK", .countedAs = "ShootingGameFreePlay",
     .adsCountedAs = "ShottingGameFreePlay", .oldKeys = byId, .choosesDifficulty = false, .leadsOn = false,
     .canBeLost = false, .scriptsChangeHealth = false},
    {WAY(FreePlayLandscape), .scene = "GameLandscape", .title = "Wide screen",
     .about = "The stage fills the window.",
     .asks = "hold", .adsCountedAs = "FreePlay", .oldKeys = byId, .isWide = true},
    {WAY(FreePlayNoteUpLandscape), .scene = "GameDownToUpLandscape",
     .asks = "hold", .countedAs = "FreePlayLandscape", .adsCountedAs = "FreePlay", .oldKeys = byId,
     .listOf = FreePlayLandscape, .suggests = false, .isWide = true},
    {WAY(PracticeFreePlay), .scene = "Game", .title = "Practice",
     .about = "Nothing counts here, and whoever falls simply goes on.",
     .adsCountedAs = "FreePlay", .oldKeys = byId, .isFree = false, .isPractice = true},
    {WAY(Cloud), .scene = "CloudGame", .title = "Shared songs",
     .about = "Songs that players have made for each other.",
     .countedAs = "FreePlay", .oldKeys = byId, .isFree = false, .leadsOn = false, .isShared = true},
    {WAY(Online), .scene = "BattleGame", .title = "Battle",
     .about = "Sing against somebody else, wherever they are.",
     .adsCountedAs = "FreePlay", .oldKeys = byId, .isFree = false, .choosesDifficulty = false,
     .leadsOn = false, .canBeLost = false, .scriptsChangeHealth = false},
};
#undef WAY
// clang-format on

static std::deque<Mode>& All() {
  static std::deque<Mode> all(std::begin(first), std::end(first));
  return all;
}

const std::deque<Mode>& Modes() { return All(); }

// ---- their names, for whatever reads and writes them ----

char namesOfModes[4096];

[[noreturn]] static void Refuse(const Mode& way, const char* why) {
  std::fprintf(stderr, "the way to play %d, \"%s\", %s\n", int(way.mode), way.name, why);
  std::abort();
}

// A number that was given up stays free, and is its own name.
static std::string Names() {
  std::string names;
  const int last = int(std::ranges::max(Modes(), {}, &Mode::mode).mode);
  for (int number = 0; number <= last; ++number) {
    const auto row = std::ranges::find(Modes(), GameMode(number), &Mode::mode);
    names += (number > 0 ? ", " : "") + (row == Modes().end() ? std::to_string(number) : row->name);
  }
  return names;
}

static bool ListNames() {
  const std::string names = Names();
  if (names.size() >= sizeof namesOfModes) Refuse(Modes().back(), "has a number or a name that is too large");
  names.copy(namesOfModes, names.size());
  return true;
}
static const bool isListed = ListNames();

NewWay::NewWay(const Mode& way) {
  for (const Mode& other : All())
    if (other.mode == way.mode || other.name == std::string_view(way.name))
      Refuse(way, (std::string("takes the number or the name of \"") + other.name + "\"").c_str());
  All().push_back(way);
  ListNames();
}

const Mode& Of(GameMode mode) {
  const auto row = std::ranges::find(Modes(), mode, &Mode::mode);
  return row == Modes().end() ? Modes().front() : *row;
}

}  // namespace quorvel
