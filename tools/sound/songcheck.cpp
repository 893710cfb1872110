// Counts what makes a song singable and playable, prints it for each song and difficulty, and fails when
// something lies outside the limits. What does stands at the end once more. It reads the scores alone, so an
// answer takes no time.
//   songcheck [--heard DIR] SCORE...
// DIR holds what songc --heard has written: then it also tells whether one hears what one taps.
#include <fmt/format.h>

#include <iostream>
#include <string>

#include "song_figures.h"

using namespace sound;

namespace {

constexpr double latestPress = 7, latestEnd = 4;  // seconds: to the first press, and from the last one
constexpr double fingerRest = 0.15;               // seconds from one arrow of a lane to the next
// Parts of a whole. Where the tempo has risen, hands need other arrows, and a quick chorus is soon over.
constexpr double sameWords = 0.9, sameArrows = 0.7, previewed = 0.45, pushed = 0.05, running = 0.3,
                 newDrums = 0.5, busierHand = 0.65;
constexpr double lift = 1;     // semitones
constexpr double faint = 0.1;  // part of the taps
constexpr int sameDrums = 4;   // bars
constexpr int refrains = 5;    // times that one hears how the chorus begins

std::string wrong;  // a line for each song

// "  WRONG: ..." for each that does not hold.
std::string Faults(const std::string& of, std::initializer_list<std::pair<bool, const char*>> rules) {
  std::string faults;
  for (auto& [holds, fault] : rules)
    if (!holds) faults += (faults.empty() ? "" : ", ") + std::string(fault);
  if (faults.empty()) return "";
  wrong += of + ": " + faults + "\n";
  return "  WRONG: " + faults;
}

bool PrintTune(const Score& score) {
  TuneFigures tune = MeasureTune(score);
  const bool isLongEnough = score.Seconds() >= shortestSong, isShortEnough = score.Seconds() <= longestSong;
  std::string faults =
      Faults(score.title, {{isLongEnough && isShortEnough, "does not last 60 to 100 seconds"},
                           {tune.steps > tune.leaps, "more leaps than steps"},
                           {tune.endsBefore < latestEnd, "nothing to hit on the last chord"}});
  fmt::print("{:<20}{:>6}{:>7.0f}{:>7.0f}{:>8.0f}{:>9.0f}{:>8}-{}{:>8.1f}{:>8.1f}{}\n", score.title,
             tune.notes, tune.steps * 100, tune.leaps * 100, tune.chordTones * 100, tune.playersBars * 100,
             tune.lowest, tune.highest, tune.longestWait, tune.endsBefore, faults);
  return faults.empty();
}

bool PrintHook(const Score& score) {
  TuneFigures tune = MeasureTune(score);
  std::string faults =
      Faults(score.title, {{tune.hooks >= refrains, "its refrain hardly returns"},
                           {tune.returning == 0 || tune.sameWords >= sameWords, "a hook loses its words"},
                           {tune.previewed >= previewed, "the preview is hardly chorus"},
                           {tune.lift >= lift, "the chorus does not lift"},
                           {tune.pushed >= pushed, "the tune never pushes across a beat"},
                           {tune.running <= running, "runs in place of a tune"},
                           {tune.sameDrums <= sameDrums, "drums stand still"},
                           {tune.rise > 0 && tune.newDrums >= newDrums, "the last chorus is the first one"}});
  fmt::print("{:<20}{:>6}{:>8}{:>8.0f}{:>9.0f}{:>7.1f}{:>7.0f}{:>7.0f}{:>7}{:>7}{:>7.0f}{}\n", score.title,
             tune.hooks, tune.returning, tune.sameWords * 100, tune.previewed * 100, tune.lift,
             tune.pushed * 100, tune.running * 100, tune.sameDrums, tune.rise, tune.newDrums * 100, faults);
  return faults.empty();
}

bool PrintChart(const Score& score, Level level) {
  ChartFigures chart = MeasureChart(score, level);
  std::string faults =
      Faults(score.title + Suffix(level),
             {{chart.firstPress < latestPress, "begins late"},
              {chart.perSecond.back() >= chart.perSecond.front(), "gets emptier"},
              {chart.sameLane > fingerRest - 0.001, "a finger is too fast"},
              {chart.busierHand <= busierHand, "one hand does most of the work"},
              {level == Level::Hell || chart.returning == 0 || chart.sameArrows >= sameArrows,
               "what returns has other arrows"}});
  fmt::print("{:<20}{:<7}{:>5}{:>7.1f}  ", score.title, Suffix(level), chart.notes, chart.firstPress);
  for (double part : chart.perSecond) fmt::print("{:>5.1f}", part);
  fmt::print("{:>7.1f}{:>6.0f}{:>7.0f}{:>7.0f}{:>8.0f}{:>7}/{}{:>7}/{}{:>6}/{}{}\n", chart.mean,
             chart.offBeat * 100, chart.follows * 100, chart.busierHand * 100, chart.sameLane * 1000,
             chart.doubles, chart.pairs, chart.holds, chart.besideHolds,
             std::lround(chart.sameArrows * chart.returning), chart.returning, faults);
  return faults.empty();
}

bool PrintTaps(const Score& score, const std::string& folder) {
  const std::map<std::string, Strokes> heard = ReadStrokes(folder + "/" + score.id + ".heard");
  bool good = true;
  for (Level level : {Level::Easy, Level::Normal, Level::Hard, Level::Hell}) {
    if (level == Level::Hell && !score.HasHell()) continue;
    const TapFigures figures = MeasureTaps(score, level, heard);
    if (figures.taps == 0) continue;
    const std::string faults =
        Faults(score.title + Suffix(level),
               {{figures.faint <= faint * figures.taps, "one taps what one hardly hears"}});
    fmt::print("{:<20}{:<7}{:>5}{:>7}{}\n", score.title, Suffix(level), figures.taps, figures.faint, faults);
    good &= faults.empty();
  }
  return good;
}

}  // namespace

int main(int count, char** arguments) try {
  const bool listens = count > 2 && arguments[1] == std::string("--heard");
  std::vector<Score> scores;
  for (int i = listens ? 3 : 1; i < count; ++i) scores.push_back(ReadScore(arguments[i]));

  fmt::print("{:<20}{:>6}{:>7}{:>7}{:>8}{:>9}{:>11}{:>8}{:>8}\n", "tune", "notes", "step%", "leap%", "chord%",
             "player%", "range", "wait s", "end s");
  bool good = true;
  for (const Score& score : scores) good &= PrintTune(score);

  fmt::print("\n{:<20}{:>6}{:>8}{:>8}{:>9}{:>7}{:>7}{:>7}{:>7}{:>7}{:>7}\n", "hook", "times", "returns",
             "words%", "preview%", "lift", "push%", "run%", "drums", "rise", "new%");
  for (const Score& score : scores) good &= PrintHook(score);

  fmt::print("\n{:<27}{:>5}{:>7}  {:<20}{:>7}{:>6}{:>7}{:>7}{:>8}{:>9}{:>9}{:>8}\n", "chart", "notes",
             "first", "notes/s by quarter", "mean", "off%", "tune%", "hand%", "lane ms", "doubles", "holds",
             "again");
  for (Level level : {Level::Easy, Level::Normal, Level::Hard, Level::Hell})
    for (const Score& score : scores)
      if (level != Level::Hell || score.HasHell()) good &= PrintChart(score, level);
  if (listens) fmt::print("\n{:<27}{:>5}{:>7}\n", "taps beside the tune", "all", "faint");
  for (const Score& score : scores)
    if (listens) good &= PrintTaps(score, arguments[2]);
  std::cerr << wrong;
  return good ? 0 : 1;
} catch (const std::exception& error) {
  std::cerr << "songcheck: " << error.what() << "\n";
  return 1;
}
