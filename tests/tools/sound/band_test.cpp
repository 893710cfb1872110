/*
 * Renders short scores written in the test bodies and measures the sound that comes out. A score
 * goes through Perform, which returns the instrumental and the voices as two tracks; single notes
 * go straight to Sing. The limits are levels, jumps between samples or hertz, so a small change of
 * timbre passes while a wrong balance, length or pitch does not. The last test is about files:
 * what WriteWhole leaves behind when its writer throws.
 */
#include "band.h"

#include <gtest/gtest.h>

#include <fstream>

#include "mixing.h"
#include "singer.h"
#include "small_score.h"
#include "sound_file.h"
#include "voice.h"

namespace sound {
namespace {

TEST(Band, BothTracksAreEquallyLongAndAsLoudAsEverySong) {
  SmallScore small(smallHead + R"(
track kick drum kick vol -20
[rest 2]
chords C
bass 1-5-
kick x...
[verse 2 like rest]
pip | c5.8 e5.8 | g5.16
order rest verse rest)");
  Recording song = Perform(small.Read(), "no font is needed");
  // Rest, verse and rest are six bars of two seconds. The voices sing only in the middle two bars,
  // yet their track must last all twelve seconds too.
  ASSERT_EQ(song.instrumental.Size(), Samples(12));
  ASSERT_EQ(song.voices.Size(), Samples(12));
  // The loudness aimed at is that of both tracks together, so the voices are mixed in before
  // anything is measured.
  Mix(song.instrumental, song.voices, 1);
  EXPECT_NEAR(Loudness(song.instrumental), -16, 0.3);
  EXPECT_LT(TruePeak(song.instrumental), -2.5);
}

TEST(Band, WidthIsLostOnOneLoudspeakerAndNothingElse) {
  Stereo wide(Samples(0.2));
  for (std::size_t i = 0; i < wide.Size(); ++i)
    wide.Add(i, std::sin(0.1 * double(i)), std::sin(0.1 * double(i)));
  Stereo narrow = wide;
  Spread(wide, 0.8, 0.01);
  double sides = 0, change = 0;
  for (std::size_t i = 0; i < wide.Size(); ++i) {
    sides = std::max<double>(sides, std::abs(wide.left[i] - wide.right[i]));
    // One loudspeaker plays the sum of both channels. They start out equal, so the sum must still
    // be twice the old left channel, however far the sides have moved apart.
    change = std::max<double>(change, std::abs(wide.left[i] + wide.right[i] - 2 * narrow.left[i]));
  }
  EXPECT_GT(sides, 1);
  EXPECT_LT(change, 1e-5);
}

// A loop is seamless when going round once more makes no new sound: what rings on is heard at the beginning.
TEST(Band, ALoopGoesOnWhereItBegan) {
  SmallScore small(R"(loop
track bell synth bell vol -20 octave 5
[all 1]
chords C
bell ............1...
order all)");
  Stereo loop = Perform(small.Read(), "no font is needed").instrumental;
  double largest = 0;
  for (std::size_t i = 1; i < loop.Size(); ++i)
    largest = std::max<double>(largest, std::abs(loop.left[i] - loop.left[i - 1]));
  // The bell is struck at step 12 of 16, so sound this early is its tail carried round. Two
  // samples are added up because a single one may lie on a zero crossing.
  EXPECT_GT(std::abs(loop.left[100]) + std::abs(loop.left[150]), 1e-4) << "the bell stops at the end";
  EXPECT_LT(std::abs(loop.left.front() - loop.left.back()), largest);
}

double LoudnessBetween(const Stereo& sound, double from, double to) {
  Stereo part(Samples(to - from));
  for (std::size_t i = 0; i < part.Size(); ++i)
    part.Add(i, sound.left[Samples(from) + i], sound.right[Samples(from) + i]);
  return Loudness(part);
}

// Half of the notes carry the tune; under all of them the bells make room, and the bass goes on.
TEST(Band, AccentsStandOutAndTheBandStepsBackForAVoice) {
  const std::string plays = R"(
bpm 60
track bells synth bell octave 5
[rest 1]
chords C
)";
  auto perform = [&](const std::string& instrument) {
    return Perform(SmallScore(smallHead + plays + instrument + R"( 1...1...1...1...
[verse 1 like rest]
pip | c5.4:la c5.4!:la c5.4:la c5.4!:la
order rest verse rest)")
                       .Read(),
                   "no font is needed");
  };
  const Recording bells = perform("bells"), bass = perform("bass");
  // At 60 bpm a bar lasts four seconds, so the verse begins at 4 and each sung note takes one
  // second: first a plain one, then an accented one.
  EXPECT_NEAR(LoudnessBetween(bells.voices, 5, 6) - LoudnessBetween(bells.voices, 4, 5), 3, 0.5);
  auto stepsBack = [](const Recording& song) {
    // Both windows lie on the same beats of the same pattern, one bar apart; only in the second
    // does somebody sing.
    return LoudnessBetween(song.instrumental, 1, 3) - LoudnessBetween(song.instrumental, 5, 7);
  };
  EXPECT_GT(stepsBack(bells), 2.5);
  EXPECT_LT(stepsBack(bass), 0.5);
}

TEST(Singer, LetsLongNotesGrowAndShortOnesAlone) {
  auto growth = [](double seconds) {
    Stereo voice(Samples(2));
    Sing("pip", voice, {{0, Samples(seconds), 69, "la"}});
    // Both windows are half a note long and the later one leaves out the last tenth. For 1.8
    // seconds they are 0.72 to 1.62 and 0 to 0.9.
    return LoudnessBetween(voice, 0.4 * seconds, 0.9 * seconds) - LoudnessBetween(voice, 0, 0.5 * seconds);
  };
  EXPECT_GT(growth(1.8), 1);
  EXPECT_LT(growth(0.5), 0.5);
}

TEST(Singer, LeavesShortNotesStraight) {
  auto sing = [](double seconds, bool isStraight) {
    Stereo voice(Samples(seconds));
    Sing("pip", voice, {{0, Samples(seconds), 69, "la", isStraight}});
    return voice.left;
  };
  EXPECT_EQ(sing(0.3, false), sing(0.3, true));
  EXPECT_NE(sing(0.6, false), sing(0.6, true));
}

TEST(Singer, HitsTheWrittenPitchInTime) {
  for (const std::string& name : Singers()) {
    Stereo voice(Samples(1));
    Sing(name, voice, {{Samples(0.2), Samples(0.9), 57, "lu"}});
    EXPECT_LT(std::abs(voice.left[Samples(0.19)]), 1e-3) << name;

    // The period after which the voice repeats itself best.
    std::size_t at = Samples(0.35), window = Samples(0.05), best = 0;
    double highest = 0;
    // The range must hold one period but neither half nor twice of it, or the octave could win. At
    // 44100 samples a second, 220 Hz repeats after about 200 samples, and 100 and 401 are both
    // outside.
    for (std::size_t lag = 150; lag < 330; ++lag) {
      double sum = 0;
      for (std::size_t i = at; i < at + window; ++i) sum += voice.left[i] * voice.left[i + lag];
      if (sum > highest) {
        highest = sum;
        best = lag;
      }
    }
    EXPECT_NEAR(sampleRate / double(best), Frequency(57), 3) << name;
  }
}

TEST(SoundFile, ARenderingThatFailsLeavesTheOldFileAlone) {
  auto file = std::filesystem::temp_directory_path() / ("whole-" + std::to_string(getpid()));
  WriteText(file, "old");
  EXPECT_THROW(WriteWhole(file,
                          [](const std::filesystem::path& path) {
                            // This stream is a temporary and closes with the statement, so the
                            // half file is written before the exception comes.
                            std::ofstream(path) << "half";
                            throw std::runtime_error("out of breath");
                          }),
               std::runtime_error);
  std::string text;
  std::ifstream(file) >> text;
  EXPECT_EQ(text, "old");
  EXPECT_FALSE(std::filesystem::exists(file.string() + ".unfinished"));
  std::filesystem::remove(file);
}

}  // namespace
}  // namespace sound
