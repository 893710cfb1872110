/*
 * Keeps the accounts of two people who sing one chart. EvenOut thins the busier side, then the
 * split counts each side's notes and works out the multipliers, and the stats of both players add
 * up hits and misses from there. EvenOut has to come before the split, or the counts would be
 * those of the chart before thinning. The forecast of a faultless song and the real hits are paid
 * by the same PointsOf, which is what makes the multipliers fit.
 */
#include "modes/two_vimmer_match.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "core/format.h"
#include "core/unique_id.h"
#include "core/values/game_config.h"

namespace quorvel {

// The streak already includes this hit: the fourth perfect in a row earns 3 + 4 = 7, if the limit
// allows a bonus of 4. Other judgements ignore it.
static int PointsOf(Judgement judgement, int streak) {
  switch (judgement) {
    case Judgement::PERFECT: return 3 + std::min(streak, GameConfig.MAX_COMBO_SCORE_BONUS);
    case Judgement::GOOD: return 2;
    default: return 1;
  }
}

// Whoever sings so many notes without a fault.
static int MostPoints(int notes) {
  int points = 0;
  for (int streak = 1; streak <= notes; ++streak) points += PointsOf(Judgement::PERFECT, streak);
  return points;
}

// What is sung at once is read at once.
using Chords = std::vector<Notes>;

// How much time is missing to read all of them at leisure, in seconds.
static float HurryOf(const Chords& chords) {
  constexpr float leisure = 0.3f;  // from one to the next
  // Starting one leisure before zero, a first chord at 0 adds no hurry.
  float hurry = 0, last = -leisure;
  for (auto& chord : chords) {
    if (chord[0]->isSkip) continue;
    const float now = chord[0]->start_time;
    // Chords at 0, 0.1 and 0.5 miss 0.2 seconds. With the middle one skipped, the gap is measured
    // across it, 0.5, and nothing is missing.
    hurry += std::max(0.f, leisure - (now - std::exchange(last, now)));
  }
  return hurry;
}

void EvenOut(const Notes& notes) {
  std::array<Chords, 2> sides;
  for (auto& note : notes) {
    if (!note->IsInPlay()) continue;
    Chords& side = sides[note->mustHitSection];
    // Only the latest chord is compared, so notes have to come in order of time.
    if (side.empty() || side.back()[0]->start_time != note->start_time) side.emplace_back();
    side.back().push_back(note);
  }
  // Afterwards the side with less hurry is first, whichever it was.
  std::ranges::sort(sides, {}, HurryOf);
  const auto& [calm, hurried] = sides;
  // With nobody on the other side there is nothing to match, and the chart stays whole.
  if (calm.empty()) return;
  std::vector<std::pair<float, std::size_t>> crowd;  // how soon each follows the one before it
  for (std::size_t i = 1; i < hurried.size(); ++i)
    crowd.emplace_back(hurried[i][0]->start_time - hurried[i - 1][0]->start_time, i);
  std::ranges::sort(crowd);
  const auto isLeftOut = [&](std::size_t i) { return i < hurried.size() && hurried[i][0]->isSkip; };
  // Tightest gaps go first, and the hurry is measured anew each time, so no more is left out than
  // needed. The first chord is not in the list and stays.
  for (auto& [gap, i] : crowd) {
    if (HurryOf(hurried) <= HurryOf(calm)) return;
    if (isLeftOut(i - 1) || isLeftOut(i + 1)) continue;  // no holes
    for (auto& note : hurried[i]) note->isSkip = true;
  }
}

TwoVimmerChartSplit::TwoVimmerChartSplit(const Notes& notes, bool areSidesSwapped, float boxSpeed) {
  for (auto& note : notes) {
    if (!note->IsInPlay()) continue;
    const float size = GameConfig.DEFAULT_BOX_SIZE;
    // With a box size of 1 and a speed of 10, a length of 0.25 covers 2.5 and counts as 3 units. A
    // hold has at least one.
    const int units = note->length > 0 ? int(std::ceil(std::max(note->length * boxSpeed, size) / size)) : 1;
    // A note that a seek has dealt already says so itself.
    const bool isFirsts = note->mustHitSection != (areSidesSwapped != note->isSwapped);
    (isFirsts ? firstUnits : secondUnits) += units;
    ++(isFirsts ? firstNotes : secondNotes);
    totalUnits += units;
    ++totalNotes;
  }
  // The multipliers stay 1, as the division below would be by zero.
  if (totalNotes == 0) return;
  // A hold is paid once, however long it is.
  const int first = MostPoints(firstNotes), second = MostPoints(secondNotes);
  // Each gets the other's share: if 100 and 300 points can be reached, the multipliers are 1.5 and
  // 0.5, and both end at 150.
  firstMultiplier = 2. * second / (first + second);
  secondMultiplier = 2. * first / (first + second);
}

// A player without notes has no units; dividing by at least 1 keeps unitValue finite.
TwoVimmerPlayerStats::TwoVimmerPlayerStats(int player, int units, int notes, PicturePtr singer,
                                           double multiplier)
    : id(NewUniqueId()),
      name("Player " + std::to_string(player)),
      tag("P" + std::to_string(player)),
      icon(std::move(singer)),
      totalUnits(units),
      totalNotes(notes),
      unitValue(float(GameConfig.TWO_VIMMER_MAX_HEALTH) / float(std::max(units, 1))),
      scoreMultiplier(multiplier) {}

void TwoVimmerPlayerStats::AddNoteResult(int units, Judgement judgement) {
  hits += units;
  // Raised before the points are worked out, to start at 1 as in MostPoints. Even a bad hit keeps
  // the streak going.
  ++streak;
  int* const counts[] = {&perfects, &goods, &cools, &bads};
  // The judgement is the index, so the list has to follow the order of the enum.
  ++*counts[int(judgement)];
  points += PointsOf(judgement, streak);
  score = int(std::nearbyint(scoreMultiplier * points));  // halves go to the even neighbour
}

// Points already earned stay; what is lost is the streak and the bonus it had built up.
void TwoVimmerPlayerStats::RegisterMiss() {
  ++misses;
  --hits;
  streak = 0;
}

std::string TwoVimmerPlayerStats::ToString() const {
  return Format("miss: {0}, hit: {1}, perfect: {2}, total notes: {3}, note score: {4}", misses, hits,
                perfects, totalUnits, unitValue);
}

float TwoVimmerMatch::Share() const {
  const int all = first.score + second.score;
  // Scores of 30 and 10 give 0.75. Before anyone has scored, the bar rests in the middle.
  return all >= 1 ? float(first.score) / float(all) : 0.5f;
}

// Compares the rounded scores, the same numbers that the players see, and stores the answer for
// the result scene.
TwoVimmerOutcome TwoVimmerMatch::DecideWinner() {
  outcome = first.score == second.score  ? TwoVimmerOutcome::Draw
            : first.score < second.score ? TwoVimmerOutcome::SecondPlayerWin
                                         : TwoVimmerOutcome::FirstPlayerWin;
  return outcome;
}

}  // namespace quorvel
