#include <gmock/gmock.h>

#include "preview.h"
#include "small_score.h"

namespace sound {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

std::vector<int> KeysOf(const Score& score, const std::string& track) {
  std::vector<int> keys;
  for (const Track& each : score.tracks)
    for (const Note& note : each.notes)
      if (each.name == track) keys.push_back(note.key);
  return keys;
}

TEST(Score, BassFollowsTheChordsAndLeadsIntoTheNextOne) {
  SmallScore small(smallHead + R"(
[verse 2]
chords Dm Bb
bass   1...3...5.../... 1...8...1...\...
order verse)");
  EXPECT_THAT(KeysOf(small.Read(), "bass"), ElementsAre(38, 41, 45, 33, 34, 46, 34, 36));
}

TEST(Score, ASectionLikeAnotherChangesOnlyWhatItWrites) {
  SmallScore small(smallHead + R"(
[rest 2]
[verse 1]
chords  C
bass    1...*4
skipper | c4.16
[last 1 like verse]
skipper | e4.8
skipper g4.8
order rest verse last rest)");
  Score score = small.Read();
  EXPECT_THAT(KeysOf(score, "skipper"), ElementsAre(60, 64, 67));
  EXPECT_EQ(KeysOf(score, "bass").size(), 8u);
}

// Its instruments keep the shape of their hands, and what leads into it meets it where it stands.
TEST(Score, ASectionStandsHigherThanWritten) {
  const Score score = SmallScore(smallHead + R"(
[verse 1]
chords  G
bass    1.5.x.../.......
skipper | c4.4 ~
[last 1 like verse]
up 2
order verse last)")
                          .Read();
  EXPECT_THAT(KeysOf(score, "skipper"), ElementsAre(60, 62));
  EXPECT_THAT(KeysOf(score, "bass"), ElementsAre(43, 50, 43, 35, 38, 44, 45, 52, 45, 37, 40, 44));
}

TEST(Score, APreviewBeginsWithTheChorus) {
  const Score score = SmallScore(smallHead + R"(
[intro 1]
[verse 4]
[chorus 8]
order intro verse chorus verse chorus)")
                          .Read();
  Stereo song(Samples(score.Seconds()));
  for (std::size_t i = 0; i < song.Size(); ++i) song.Add(i, i >= Samples(10), 0);
  const Stereo preview = CutPreview(song, score);
  EXPECT_EQ(preview.Size(), Samples(20));
  EXPECT_EQ(preview.left[Samples(0.1)], 1) << "5 bars of 2 seconds are over";
}

TEST(Score, TempoAndSwingDecideWhenANoteSounds) {
  Timeline timeline(120, 2 / 3.0);
  timeline.ChangeTempo(16, 60);
  EXPECT_DOUBLE_EQ(timeline.Seconds(4), 0.5);
  EXPECT_DOUBLE_EQ(timeline.Seconds(6), 0.5 + 0.5 * 2 / 3);  // the second eighth comes late
  EXPECT_DOUBLE_EQ(timeline.Seconds(20), 2 + 1);
  EXPECT_EQ(timeline.BpmAt(15.9), 120);
  EXPECT_EQ(timeline.BpmAt(16), 60);
}

struct Fault {
  const char* lines;  // after the head
  int line;
  const char* reason;
};

class FaultyScore : public testing::TestWithParam<Fault> {};

TEST_P(FaultyScore, IsToldWithFileLineAndReason) {
  SmallScore small(smallHead + GetParam().lines);
  try {
    small.Read();
    FAIL() << "nobody noticed";
  } catch (const std::exception& error) {
    EXPECT_THAT(error.what(), StartsWith(small.file.string() + ":" + std::to_string(GetParam().line) + ": "));
    EXPECT_THAT(error.what(), HasSubstr(GetParam().reason));
  }
}

INSTANTIATE_TEST_SUITE_P(
    Cases, FaultyScore,
    testing::Values(
        Fault{"colour red", 9, "no line 'colour'"}, Fault{"track box font spoon", 9, "no instrument 'spoon'"},
        Fault{"singer nobody player", 9, "nobody is called 'nobody'"},
        Fault{"stage quay", 9, "assets/stages/quay.json is missing"},
        Fault{"companion nobody", 9, "there is no companion 'nobody'"},
        Fault{"[a 4]\nat 2 opponent nobody\norder a", 10, "there is no opponent 'nobody'"},
        Fault{"[a 4]\nat 2 chat vlota Ahoy\norder a", 10, "vlota.json is missing; did you mean volta?"},
        Fault{"[a 2]\nchords H\norder a", 10, "'H' names no note"},
        Fault{"[a 2]\nflute x...\norder a", 10, "no track 'flute'"},
        Fault{"[a 2]\nchords C\nbass x....\norder a", 11, "5 steps does not fill the section's 32"},
        Fault{"[a 4]\npip | c4.8 | ~\norder a", 10, "a bar line stands inside bar 1, step 9"},
        Fault{"[a 4]\npip | -.32 | c4.8\norder a", 10, "already ends before bar 3, step 9"},
        Fault{"[a 4]\npip | c4.8 ~\norder a", 10, "first two seconds"},
        Fault{"[a 4]\npip | -.56 c4.8\norder a", 10, "last 1.5 seconds"},
        Fault{"[a 4]\nat 5 shake .5\norder a", 10, "'5' is no whole number from 1 to 4"},
        Fault{"[a 4]\nat 2 effect fog .5\norder a", 10, "no effect 'fog'"},
        Fault{"[a 6]\nat 2 chat pip Ahoy\npip | -.32 | c4.16 | ~\norder a", 10, "covers the lanes"},
        Fault{"[a 4]\nat 2 bpm 120.5\norder a", 10, "'120.5' is no whole number"},
        Fault{"[a 4]\norder a b", 10, "no section 'b'"}, Fault{"open no", 9, "'open' stands alone"},
        Fault{"[a 4]\nbass | c9.4 ~\norder a", 10, "no instrument plays"},
        Fault{"speed 110", 9, "'110' is no number from 0.2 to 5"},
        Fault{"track pad synth pad vol 21", 9, "'21' is no number"},
        Fault{"track pad synth pda", 9, "no instrument 'pda'; did you mean pad?"},
        Fault{"track bass synth pad", 9, "a track 'bass' already"},
        Fault{"added 31.01.2027", 9, "'31.01.2027' is no day"},
        Fault{"bpm 90\nbpm 99", 10, "already (line 9)"},
        Fault{"hell bas\n[a 4]\norder a", 9, "no track 'bas'; did you mean bass?"},
        Fault{"[a 4]\nat 2 zoom 120\norder a", 10, "'120' is no number from 0.2 to 5"},
        Fault{"[a 4]\nat 2 zoom 1.2 4 OutQaud\norder a", 10, "did you mean outQuad?"},
        Fault{"[a 4]\nat 2 bump .1 .05 4\norder a", 10, "no use for '4'"},
        Fault{"[a 4]\nat 2 pose companion jump\norder a", 10, "'jump' is none of the clips"},
        Fault{"[a 4]\nat 2 scenery fgo\norder a", 10, "'fgo' is none of the poses"},
        Fault{"[a 4]\npip | ~\nskipper | -.32\nskipper | c4.4 d4.4,\norder a", 12, "'d4.4,' is no note"}));

}  // namespace
}  // namespace sound
