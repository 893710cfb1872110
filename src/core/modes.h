// The ways to play a song. Their numbers and names stand in players' files: a new one goes to the end, and
// modes.cpp tells what it is.
//
// Headers that only pass one on say `enum class GameMode;`, so that a new one builds little anew.
#pragma once
#include <span>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

ENUM(GameMode, FreePlay, StoryMode, EventMode, Challenge, TilesHopFreePlay, FreePlayShottingGame,
     CharacterTest, FreePlayNoteUp, StoryModeNoteUp, TwoVimmer, Food, CharacterTestV2, FreePlayLandscape,
     FreePlayNoteUpLandscape, PracticeFreePlay, Cloud, Online)

// What a way to play is. A column is for what several features ask; what only one of them wants to know
// stands there.
struct Mode {
  GameMode mode;
  const char* scene;                // where it is sung
  const char* challenge = "";       // the same as a challenge; empty: it is none
  const char* result = "";          // what follows it; empty: the usual one
  const char* asks = "";            // a screen that comes before each of its songs; empty: none
  GameMode scoresOf = mode;         // whose best scores count: a song of the story has those of free play
  GameMode listOf = mode;           // in whose list its songs are chosen and bought
  bool isStory = false;             // songs open one after the other, in weeks
  bool isFree = !isStory;           // songs are chosen one by one, and a closed one has its price
  bool choosesDifficulty = true;    // false: each song brings its own, and that of the lists stays
  bool leadsOn = true;              // whoever wins a song goes on to another one
  bool hasPractice = false;         // whoever loses it may practise it
  bool isPractice = false;          // nothing is earned
  bool isShared = false;            // its songs are made by players
  bool isWide = false;              // the screen lies on its side
  bool hasRanking = false;          // its songs have leaderboards and give performance points
  bool hasGhostTap = true;          // there are wrong taps to forgive
  bool scriptsChangeHealth = true;  // stages may heal and hurt
  bool hasShadows = true;           // singers cast them when several notes come at once
};

extern const std::span<const Mode> modes;

// A number that means nothing, as files from elsewhere may hold it, is played as usual.
const Mode& Of(GameMode mode);

}  // namespace quorvel
