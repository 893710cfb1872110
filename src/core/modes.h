// The ways to play a song. One is a row: those that came first stand in modes.cpp, and a new one beside its
// class:
//
//   static const NewWay echo({.mode = GameMode(17), .name = "Echo", .scene = "EchoGame",
//                             .title = "Echo", .about = "Whatever you sing comes back."});
//
// Its scene is a template, assets/scenes/EchoGame.json, and its picture in the menu another one,
// assets/ui/ways/Echo.plan.json. Its number is the next one that is free. Numbers and names are for good:
// they stand in players' files. One that is used twice stops the start.
//
// Headers that only pass one on say `enum class GameMode;`.
#pragma once
#include <deque>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

enum class GameMode {
  FreePlay,
  StoryMode,
  EventMode,
  Challenge,
  TilesHopFreePlay,
  FreePlayShottingGame,
  CharacterTest,
  FreePlayNoteUp,
  StoryModeNoteUp,
  TwoVimmer,
  Food,
  CharacterTestV2,
  FreePlayLandscape,
  FreePlayNoteUpLandscape,
  PracticeFreePlay,
  Cloud,
  Online
};

// As of an ENUM, but the list grows by those that stand beside their classes.
extern char namesOfModes[];
constexpr const char* EnumList(GameMode) { return namesOfModes; }

// Which songs there are to choose from.
enum class Repertoire { all, story, rising, solos, event };

// What older versions called a song of this way in the keys of stored values; "{}" is its id. Empty: they did
// not know it.
struct OldKeys {
  const char *song = "", *score = "";
};

// What a way to play is. A column is for what several features ask, or what a new one must not inherit; what
// only one of them wants to know stands there.
struct Mode {
  GameMode mode;
  const char* name;                      // in files and among the screens
  const char* scene;                     // where it is sung
  const char* title = "";                // as players read it; empty: the menu does not offer it
  const char* about = "";                // a sentence for whoever has never tried it
  const char* challenge = "";            // the same as a challenge; empty: it is none
  const char* result = "";               // what follows it; empty: the usual one
  const char* asks = "";                 // a screen that comes before each of its songs; empty: none
  const char* opensAfter = "";           // the value of GameConfig that names the week to win; empty: none
  const char* countedAs = name;          // its songs, where plays are counted
  const char* adsCountedAs = countedAs;  // and the ads that open them
  OldKeys oldKeys = {};
  GameMode scoresOf = mode;  // whose best scores count: a song of the story has those of free play
  GameMode listOf = mode;    // in whose list its songs are chosen and bought
  bool isStory = false;      // songs open one after the other, in weeks
  bool isFree = !isStory;    // songs are chosen one by one, and a closed one has its price
  Repertoire songs = isStory ? Repertoire::story : Repertoire::all;
  bool choosesDifficulty = true;      // false: each song brings its own, and that of the lists stays
  bool leadsOn = true;                // whoever wins a song goes on to another one
  bool suggests = isFree && leadsOn;  // the result shows others that one may like
  bool hasPractice = false;           // whoever loses it may practise it
  bool isPractice = false;            // nothing is earned
  bool canBeLost = !isPractice;       // what helps through a song is of use
  bool isShared = false;              // its songs are made by players
  bool isWide = false;                // the screen lies on its side
  bool hasRanking = false;            // its songs have leaderboards and give performance points
  bool hasGhostTap = true;            // there are wrong taps to forgive
  bool scriptsChangeHealth = true;    // stages may heal and hurt
  bool hasShadows = true;             // singers cast them when several notes come at once
};

// Made before the program begins, and never later.
struct NewWay {
  explicit NewWay(const Mode& way);
};

const std::deque<Mode>& Modes();

// A number that means nothing, as files from elsewhere may hold it, is played as usual.
const Mode& Of(GameMode mode);

}  // namespace quorvel
