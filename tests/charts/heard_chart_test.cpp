// Notes for recordings without a chart.
#include "charts/heard_chart.h"

#include <algorithm>
#include <map>
#include <numeric>

#include "song.h"

using namespace quorvel;

namespace {

using Times = std::vector<double>;

std::map<std::string, Times> TimesInScores() {
  std::map<std::string, Times> times;
  std::ifstream in("build/content/songtimes.txt");
  std::string id;
  for (double time = 0; in >> id >> time;) times[id].push_back(time);
  return times;
}

ClipPtr Track(const std::string& id, const std::string& part) {
  const auto file = ReadFile("build/content/songs/" + id + "/Level/" + id + part);
  return DecodeSound(file.value_or(""));
}

// Band and singers together, as a file of the player's has them.
ClipPtr Recording(const std::string& id) {
  const ClipPtr band = Track(id, "_Inst.ogg"), singers = Track(id, "_Voices.ogg");
  std::vector<std::int16_t> all(std::size_t(band->Frames() * band->Channels())), voices(all.size());
  band->Read(0, all);
  singers->Read(0, voices);
  for (std::size_t i = 0; i < all.size(); ++i)
    all[i] = std::int16_t(std::clamp(all[i] + voices[i], -32768, 32767));
  return std::make_shared<Clip>(std::move(all), band->Channels());
}

bool IsNear(const Times& times, double wanted, double most) {
  const auto next = std::ranges::lower_bound(times, wanted - most);
  return next != times.end() && *next <= wanted + most;
}

class HeardCharts : public SongTest {
 protected:
  Notes Play(const ChartSong& written, Difficulty difficulty) {
    chart = &Make<LevelData>();
    chart->InitCloudSong({.difficulty = difficulty}, ChartJsonWriter(written).Text(), "", "heard", nullptr);
    return chart->boxesOriginal;
  }
  LevelData* chart = nullptr;
};

}  // namespace

// Our own songs are the measure: their scores say when something begins.
TEST_F(HeardCharts, FollowWhatIsHeard) {
  const auto scores = TimesInScores();
  if (scores.empty()) GTEST_SKIP() << "build the content first (cmake --build build/content)";
  std::array<int, 4> notes{}, right{};
  for (const char* id : {"small-hours", "on-one-leg"}) {
    const ClipPtr recording = Recording(id);
    const Rhythm rhythm = FindRhythm(*recording);
    for (int difficulty = 0; difficulty < 4; ++difficulty)
      for (auto& note :
           Play(HeardChart(rhythm, recording->Length(), Difficulty(difficulty)), Difficulty(difficulty))) {
        ++notes[std::size_t(difficulty)];
        right[std::size_t(difficulty)] += IsNear(scores.at(id), note->start_time, 0.03);
      }
  }
  for (std::size_t i = 0; i < notes.size(); ++i) {
    EXPECT_GE(right[i], notes[i] * 0.9) << "difficulty " << i;
    if (i > 0) EXPECT_GT(notes[i], notes[i - 1] * 1.2);
  }
}

// A stroke every quarter of a second for a minute, at 120 beats a minute that begin late.
TEST_F(HeardCharts, LetBothSingInTurnAndKeepTheBeat) {
  Rhythm rhythm;
  for (int i = 0; i < 240; ++i)
    rhythm.onsets.push_back({0.1 + i * 0.25, i % 2 ? 1.f : 3.f, float(i % 4), 0.2f});
  for (int i = 0; i < 120; ++i) rhythm.beats.push_back(0.1 + i * 0.5);
  const Notes notes = Play(HeardChart(rhythm, 60, Difficulty::normal), Difficulty::normal);
  ASSERT_GT(notes.size(), 100u);
  EXPECT_GT(notes.front()->start_time, 2);  // it has to come
  EXPECT_FALSE(notes.front()->mustHitSection);
  int turns = 0, players = 0;
  for (std::size_t i = 1; i < notes.size(); ++i) {
    turns += notes[i]->mustHitSection != notes[i - 1]->mustHitSection;
    players += notes[i]->mustHitSection;
  }
  EXPECT_GE(turns, 8);
  EXPECT_NEAR(players, double(notes.size()) / 2, double(notes.size()) / 8);
  for (float time = 10; time < 55; time += 5) {
    const auto tempo = chart->TempoAt(time);
    ASSERT_TRUE(tempo);
    const double beat =
        tempo->since + (std::floor((time - tempo->since) * tempo->bpm / 60)) * 60 / tempo->bpm;
    EXPECT_TRUE(IsNear(rhythm.beats, beat, 0.03)) << time;
  }
}

// A drum and a cymbal in turn, often or rarely.
TEST_F(HeardCharts, UseAllLanesWhateverIsPlayed) {
  for (const double apart : {0.25, 2.}) {
    Rhythm rhythm;
    for (int i = 0; i * apart < 60; ++i) rhythm.onsets.push_back({i * apart, 1, i % 2 ? 7.f : 0.5f, 0.2f});
    std::array<int, 4> notes{};
    for (auto& section : HeardChart(rhythm, 60, Difficulty::hell).sections)
      for (auto& note : section.sectionNotes.entries) ++notes[std::size_t(note.noteId)];
    const int all = std::accumulate(notes.begin(), notes.end(), 0);
    for (const int lane : notes) EXPECT_NEAR(lane, all / 4., all / 10.) << apart;
  }
}

// A slow tune without a beat, in a room that is never quite still.
TEST_F(HeardCharts, HaveNoNotesWhereNothingIsHeard) {
  Rhythm rhythm;
  Times tune;
  for (int i = 0; i < 600; ++i) {
    const bool isTone = i % 9 == 0;
    if (isTone) tune.push_back(i * 0.1);
    rhythm.onsets.push_back({i * 0.1, isTone ? 5.f : 0.45f, float(i % 5), 0.1f});
  }
  const Notes notes = Play(HeardChart(rhythm, 60, Difficulty::hell), Difficulty::hell);
  EXPECT_GT(notes.size(), 50u);
  for (auto& note : notes) EXPECT_TRUE(IsNear(tune, note->start_time, 0.01)) << note->start_time;
}

TEST_F(HeardCharts, AreEmptyForSilence) {
  for (auto& section : HeardChart({}, 30, Difficulty::hard).sections)
    EXPECT_TRUE(section.sectionNotes.entries.empty());
}
