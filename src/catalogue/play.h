// One play of one song, from the tap to the way home. Whoever starts a song makes this of what the menus have
// chosen, and from then on nobody looks back: a preview, a queue of downloads or a battle can each have their
// own. The one that is sung stands in LevelController::presentPlay.
#pragma once
#include "catalogue/song.h"
#include "engine/assets/text_asset.h"
#include "engine/media/clip.h"

namespace quorvel {

// What a play is about beside its song. Challenges, battles and runs of songs derive their own.
struct Errand {
  virtual ~Errand() = default;
};

// Where the player came from, and goes back to: a scene, the screen that was open there, and what it was
// about.
struct Origin {
  std::string scene, screen, about;
};

struct Play {
  SongPtr song;
  GameMode mode = GameMode::FreePlay;
  GameMode sungAs = GameMode::FreePlay;  // of a challenge; all else is sung as its mode says
  Difficulty difficulty = Difficulty::normal;
  bool isTryWeek = false;        // one week to try: it ends with that week, and opens nothing
  bool isSwapCharacter = false;  // the player sings the opponent's side
  bool isSelectPlayer1 = true;   // of two at one device: the lower one sings the player's side
  int tapAreaControlMode = 1;    // how a wide screen is held; see LandscapeGameController

  // ---- as the player wants to hear it ----
  bool isBotPlay = false;                      // it plays itself, and nothing counts
  int startTimeCustom = 0, endTimeCustom = 0;  // seconds of the music; below 1: all of it
  ClipPtr customAudioClip;                     // music that the player has brought; the song lends its stage
  ClipPtr customVoices;                        // of that music; none: it has them in it
  std::vector<TextPtr> customCharts;           // and its charts: easy, normal, hard, hell
  bool standsAlone = false;                    // with options of its own: no song follows it

  // ---- lent by other songs, for this one alone; none: its own ----
  SongPtr stageOf, musicOf;

  Origin from;  // none: the menu
  std::shared_ptr<Errand> errand;

  bool Counts() const { return !isBotPlay && !Of(mode).isPractice; }
  bool IsPart() const { return startTimeCustom > 0 || endTimeCustom > 0; }
  GameMode SungAs() const { return mode == GameMode::Challenge ? sungAs : mode; }
  void SetSong(SongPtr other);  // which borrows nothing
  void BringMusic(const std::string& title, const std::string& singer, ClipPtr music, ClipPtr voices,
                  std::vector<TextPtr> charts);  // from now on the song only lends its stage
  Play Then(SongPtr next) const;                 // in the same way, as far as that song is open for it

  std::string Scene() const { return mode == GameMode::Challenge ? Of(sungAs).challenge : Of(mode).scene; }
  bool HasScene() const;  // not every way to play has one yet: whoever offers it asks first
};

}  // namespace quorvel
