#include <random>

#include "played_song.h"

#include "lanes/note_field.h"
#include "play/play_flow.h"
#include "play/scoring.h"

using namespace quorvel;

// Somebody on their first evening: reads one arrow after the other, each only when it is nearly there, has to
// think which finger it means, and presses a little early or late. Two arrows side by side are one picture,
// for two fingers. What came too fast is given up.
class Beginner : public PlayedSong {
 protected:
  void Move(LaneGameController& game, Hands& hands) override {
    if (!game.isPlaying()) return;
    const float now = game.GetCurrentTimePlay() - game.flow.clock.NoteDelay();
    for (auto& note : game.notes.Alive())
      if (note && !note->isOpponent && !note->ignoreTouch &&
          note->noteStartTime > lastRead_[std::size_t(note->lane)] &&
          note->noteStartTime < now + sight / practice)
        Read(*note, now);
    for (Press& press : presses_) {
      if (!press.isDown && press.from <= now) hands.Press(press.lane, press.isDown = true);
      if (press.isDown && press.until <= now) hands.Press(press.lane, false);
    }
    std::erase_if(presses_, [&](const Press& press) { return press.until <= now; });
  }

  GameResultType Sing(const std::string& song) {
    result.reset();
    lastRead_.fill(-100);
    thinksUntil_ = -100;
    lastLane_ = -1;
    presses_.clear();
    LaneGameController& game = Load(song);
    Fingers fingers(game);
    Play(game, &fingers);
    misses = game.scoring.card.missCount;
    return result.value_or(GameResultType::LOSE);
  }

  int misses = 0;
  float practice = 1;   // less with every evening: of the time that everything takes
  float leavesOut = 0;  // this part of the notes, for no reason

 private:
  // Seconds. Choosing among four fingers takes a novice that long; the same finger again is no choice.
  static constexpr float sight = 0.6f, choice = 0.5f, sameAgain = 0.3f, inaccuracy = 0.08f, givesUp = 0.3f;

  struct Press {
    int lane;
    float from, until;
    bool isDown = false;
  };

  void Read(const BoxBase& note, float now) {
    const bool isSecond = std::ranges::find(lastRead_, note.noteStartTime) != lastRead_.end();
    lastRead_[std::size_t(note.lane)] = note.noteStartTime;
    if (std::uniform_real_distribution<float>()(hand_) < leavesOut) return;
    if (!isSecond)
      thinksUntil_ = std::max(thinksUntil_, now) + (note.lane == lastLane_ ? sameAgain : choice) * practice;
    lastLane_ = note.lane;
    const float from = std::max(thinksUntil_, note.noteStartTime + inaccuracy * practice * chance_(hand_));
    const float tap = 0.08f;
    if (from < note.noteStartTime + givesUp)
      presses_.push_back({note.lane, from, std::max(from + tap, note.noteStartTime + note.lengthNote)});
  }

  std::mt19937 hand_{1};
  std::normal_distribution<float> chance_;
  std::array<float, 4> lastRead_{};  // in each lane
  float thinksUntil_ = 0;
  int lastLane_ = -1;
  std::vector<Press> presses_;
};

static const std::vector<std::string> finales = {"thirteen-oclock", "every-lamp-in-town", "tilt",
                                                 "chain-letter",    "count-to-thunder",   "at-both-ends"};

static std::vector<std::string> AllSongs() {
  std::vector<std::string> songs;
  for (auto& song : std::filesystem::directory_iterator("build/content/songs"))
    songs.push_back(song.path().filename());
  return songs;
}

TEST_F(Beginner, GetsThroughEverySongOnEasy) {
  for (const std::string& song : AllSongs()) {
    const LogCapture log;
    EXPECT_EQ(Sing(song + " easy"), GameResultType::WIN) << song;
    EXPECT_FALSE(log.Has("has no pose")) << song << " directs a scenery that cannot do that";
    RecordProperty(song, misses);
  }
}

// The story begins on normal, and nobody changes that before having lost.
TEST_F(Beginner, GetsThroughTheFirstSongsAsTheyAreOffered) {
  for (std::string song :
       {"salt-and-sparks", "rope-and-reel", "foghorn-serenade", "half-past-dusk", "overwound"})
    EXPECT_EQ(Sing(song + " normal"), GameResultType::WIN) << song;
}

TEST_F(Beginner, GetsThroughEverySongAfterSomeEvenings) {
  practice = 0.75f;
  for (const std::string& song : AllSongs()) EXPECT_EQ(Sing(song + " normal"), GameResultType::WIN) << song;
}

// Somebody who has played for a year reads twice as fast. Hard has no wall at its end for them, but a summit.
TEST_F(Beginner, GetsThroughHardAfterAYear) {
  practice = 0.49f;
  EXPECT_EQ(Sing("lights-out hard"), GameResultType::WIN);
  int most = 0;
  for (const std::string& song : finales) {
    EXPECT_EQ(Sing(song + " hard"), GameResultType::WIN) << song;
    if (song == finales.back()) EXPECT_GT(misses, most);
    most = std::max(most, misses);
  }
}

static const std::vector<std::string> withHell = {"lights-out",   "every-lamp-in-town", "tilt",
                                                  "chain-letter", "count-to-thunder",   "at-both-ends"};

TEST_F(Beginner, GetsThroughHellWithTheQuickestHands) {
  practice = 0.3f;
  for (const std::string& song : withHell) EXPECT_EQ(Sing(song + " hell"), GameResultType::WIN) << song;
}

// However fast the hands are.
TEST_F(Beginner, CannotLeaveOutAThirdOfTheNotesOnHell) {
  practice = 0.05f;
  leavesOut = 0.35f;
  for (const std::string& song : withHell) EXPECT_EQ(Sing(song + " hell"), GameResultType::LOSE) << song;
}

// Or this would be no beginner.
TEST_F(Beginner, LosesTheLastDuelOnHard) { EXPECT_EQ(Sing("every-lamp-in-town hard"), GameResultType::LOSE); }
