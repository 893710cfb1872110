// One play of one song, from the tap to the way home. Whoever starts a song makes this of what the menus have
// chosen, and from then on nobody looks back: a preview, a queue of downloads or a battle can each have their
// own. The one that is sung stands in LevelController::presentPlay.
#pragma once
#include "catalogue/song.h"
#include "catalogue/song_list.h"
#include "engine/assets/text_asset.h"
#include "engine/media/clip.h"

namespace quorvel {

// What a play is about beside its song. Challenges, battles and runs of songs derive their own.
struct Errand {
  virtual ~Errand() = default;
};

// A screen that was open, what it was about, and from which list one chose there. Without a name: the scene
// below all screens.
struct SeenScreen {
  std::string screen, about;
  SongList list;
};

// Where the player came from, and goes back to: a scene, and what was open there.
struct Origin {
  std::string scene, screen, about;
  SongList list{};
  std::vector<SeenScreen> below{};  // what the screen lay over, the lowest first
};

struct Play {
  SongPtr song;
  GameMode mode{};
  std::string event{};  // whose song it is; empty: of none
  GameMode sungAs{};    // of a challenge; all else is sung as its mode says
  Difficulty difficulty = Difficulty::normal;
  bool isTryWeek = false;        // one week to try: it ends with that week, and opens nothing
  bool isSwapCharacter = false;  // the player sings the opponent's side
  bool isSelectPlayer1 = true;   // of two at one device: the lower one sings the player's side
  int tapAreaControlMode = 1;    // how a wide screen is held; see LandscapeGameController

  // ---- as the player wants to hear it ----
  bool isSungAgain = false;                    // just after it was sung: what is told before it is known
  bool isBotPlay = false;                      // it plays itself, and nothing counts
  int startTimeCustom = 0, endTimeCustom = 0;  // seconds of the music; below 1: all of it
  ClipPtr customAudioClip;            // music that the player has brought, on the stage of another song
  ClipPtr customVoices;               // of that music; none: it has them in it
  std::vector<TextPtr> customCharts;  // and its charts: easy, normal, hard, hell
  bool standsAlone = false;           // with options of its own: no song follows it

  // ---- lent by other songs, for this one alone, which earn nothing with it; none: its own ----
  SongPtr stageOf, musicOf;

  Origin from;  // none: the menu
  std::shared_ptr<Errand> errand;

  SongList List() const;  // in which it stands: there it has its price, and another song follows it
  bool IsInWeekOf(const Song& other) const;
  bool Counts() const;  // whoever wins it has earned something
  bool IsPart() const { return startTimeCustom > 0 || endTimeCustom > 0; }
  GameMode SungAs() const;
  void SetSong(SongPtr other);  // which borrows nothing
  // It is the song now, and the one that was chosen lends its stage.
  void BringMusic(const std::string& title, const std::string& singer, ClipPtr music, ClipPtr voices,
                  std::vector<TextPtr> charts);
  const Song& OfStage() const { return customAudioClip ? *stageOf : *song; }  // whose files there are
  Play Then(SongPtr next) const;  // in the same way, as far as that song is open for it

  std::string Scene() const;
  bool HasScene() const;  // not every way to play has one yet: whoever offers it asks first
};

}  // namespace quorvel
