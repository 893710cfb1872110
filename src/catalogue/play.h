// One play of one song. The menus' choice stands in LevelController; whoever starts a song makes this of it,
// and from then on nobody looks back: a preview, a queue of downloads or a battle can each have their own.
#pragma once
#include "catalogue/song.h"
#include "engine/media/clip.h"

namespace quorvel {

struct Play {
  SongPtr song;
  GameMode mode = GameMode::FreePlay;
  GameMode sungAs = mode;  // of a challenge: the way in which its song is sung
  Difficulty difficulty = Difficulty::normal;
  bool isSwapCharacter = false;  // the player sings the opponent's side
  bool isSelectPlayer1 = true;   // of two at one device: the lower one sings the player's side
  int tapAreaControlMode = 1;    // how a wide screen is held; see LandscapeGameController

  // ---- as the player wants to hear it ----
  bool isBotPlay = false;                      // it plays itself, and nothing counts
  int startTimeCustom = 0, endTimeCustom = 0;  // seconds of the music; below 1: all of it
  ClipPtr customAudioClip;                     // other music for it

  bool Counts() const { return !isBotPlay && !Of(mode).isPractice; }

  std::string Scene() const { return mode == GameMode::Challenge ? Of(sungAs).challenge : Of(mode).scene; }
  bool HasScene() const;  // not every way to play has one yet: whoever offers it asks first
};

}  // namespace quorvel
