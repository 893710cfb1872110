#include "reader.h"

using namespace quorvel;

// Somebody on their first evening, and on later ones.
class Beginner : public PlayedSong {
 protected:
  void Move(LaneGameController& game, Hands& hands) override { reader.Play(game, hands); }

  GameResultType Sing(const std::string& song) {
    result.reset();
    reader.Begin();
    LaneGameController& game = Load(song);
    Fingers fingers(game);
    Play(game, &fingers);
    misses = game.scoring.card.missCount;
    return result.value_or(GameResultType::LOSE);
  }

  Reader reader;
  int misses = 0;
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
  reader.practice = 0.75f;
  for (const std::string& song : AllSongs()) EXPECT_EQ(Sing(song + " normal"), GameResultType::WIN) << song;
}

// Somebody who has played for a year reads twice as fast. Hard has no wall at its end for them, but a summit.
TEST_F(Beginner, GetsThroughHardAfterAYear) {
  reader.practice = 0.49f;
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
  reader.practice = 0.3f;
  for (const std::string& song : withHell) EXPECT_EQ(Sing(song + " hell"), GameResultType::WIN) << song;
}

// However fast the hands are.
TEST_F(Beginner, CannotLeaveOutAThirdOfTheNotesOnHell) {
  reader.practice = 0.05f;
  reader.leavesOut = 0.35f;
  for (const std::string& song : withHell) EXPECT_EQ(Sing(song + " hell"), GameResultType::LOSE) << song;
}

// Or this would be no beginner.
TEST_F(Beginner, LosesTheLastDuelOnHard) { EXPECT_EQ(Sing("every-lamp-in-town hard"), GameResultType::LOSE); }
