// The ways to play a song and how hard it is. Their numbers and names stand in players' files.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

ENUM(GameMode, FreePlay, StoryMode, EventMode, Challenge, TilesHopFreePlay, FreePlayShottingGame,
     CharacterTest, FreePlayNoteUp, StoryModeNoteUp, TwoVimmer, Food, CharacterTestV2, FreePlayLandscape,
     FreePlayNoteUpLandscape, PracticeFreePlay, Cloud, Online)

ENUM(Difficulty, easy, normal, hard, hell)

ENUM(NoteDirection, UP_TO_DOWN, DOWN_TO_UP)

// What opens a song that is locked.
ENUM(SongUnlockType, ALL, BY_ADS, BY_COIN, BY_EVENT)

// Items that help through a song.
ENUM(BoostType, Health, SpeedDown, SpeedUp, GhostTap, LuckyStar, Speed)

}  // namespace quorvel
