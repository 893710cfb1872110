// The ways to play a song and how hard it is. Their numbers and names stand in players' files.
#pragma once
#include <iterator>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

enum class GameMode {
#define WAY(name, ...) name,
#include "core/modes.inc"
#undef WAY
};

// "FreePlay, StoryMode, …": all rows as one text, without the comma that stands before the first.
constexpr const char* EnumList(GameMode) {
#define WAY(name, ...) ", " #name
  return &
#include "core/modes.inc"
      [2];
#undef WAY
}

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

inline constexpr Mode modes[] = {
#define WAY(name, ...) {.mode = GameMode::name, __VA_ARGS__},
#include "core/modes.inc"
#undef WAY
};

// A number that means nothing, as files from elsewhere may hold it, is played as usual.
constexpr const Mode& Of(GameMode mode) {
  return modes[std::size_t(mode) < std::size(modes) ? std::size_t(mode) : 0];
}

ENUM(Difficulty, easy, normal, hard, hell)

ENUM(NoteDirection, UP_TO_DOWN, DOWN_TO_UP)

// Whose part somebody sings: the player's, or that of the opponent.
ENUM(CharacterSide, Boyfriend, Opponent)

constexpr CharacterSide OtherSide(CharacterSide side) { return CharacterSide(1 - int(side)); }

// What opens a song that is locked.
ENUM(SongUnlockType, ALL, BY_ADS, BY_COIN, BY_EVENT)

// Items that help through a song.
ENUM(BoostType, Health, SpeedDown, SpeedUp, GhostTap, LuckyStar, Speed)

}  // namespace quorvel
