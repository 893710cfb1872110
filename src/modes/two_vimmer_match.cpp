#include "modes/two_vimmer_match.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/format.h"
#include "core/unique_id.h"
#include "core/values/game_config.h"

namespace quorvel {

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

void EvenOut(const Notes& notes) {
  std::array<Notes, 2> sides;
  for (auto& note : notes)
    if (note->IsInPlay()) sides[note->mustHitSection].push_back(note);
  std::ranges::sort(sides, {}, &Notes::size);
  const auto& [fewer, more] = sides;
  if (fewer.empty()) return;
  std::vector<std::pair<float, std::size_t>> crowd;  // how soon each follows the one before it
  for (std::size_t i = 1; i < more.size(); ++i)
    crowd.emplace_back(more[i]->start_time - more[i - 1]->start_time, i);
  std::ranges::sort(crowd);
  std::size_t left = more.size();
  for (auto& [gap, i] : crowd) {
    if (left <= fewer.size()) return;
    if (more[i - 1]->isSkip || (i + 1 < more.size() && more[i + 1]->isSkip)) continue;  // no holes
    more[i]->isSkip = true;
    --left;
  }
}

TwoVimmerChartSplit::TwoVimmerChartSplit(const Notes& notes, bool areSidesSwapped, float boxSpeed) {
  for (auto& note : notes) {
    if (!note->IsInPlay()) continue;
    const float size = GameConfig.DEFAULT_BOX_SIZE;
    const int units = note->length > 0 ? int(std::ceil(std::max(note->length * boxSpeed, size) / size)) : 1;
    // A note that a seek has dealt already says so itself.
    const bool isFirsts = note->mustHitSection != (areSidesSwapped != note->isSwapped);
    (isFirsts ? firstUnits : secondUnits) += units;
    ++(isFirsts ? firstNotes : secondNotes);
    totalUnits += units;
    ++totalNotes;
  }
  if (totalNotes == 0) return;
  // A hold is paid once, however long it is.
  const int first = MostPoints(firstNotes), second = MostPoints(secondNotes);
  firstMultiplier = 2. * second / (first + second);
  secondMultiplier = 2. * first / (first + second);
}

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
  ++streak;
  int* const counts[] = {&perfects, &goods, &cools, &bads};
  ++*counts[int(judgement)];
  points += PointsOf(judgement, streak);
  score = int(std::nearbyint(scoreMultiplier * points));  // halves go to the even neighbour
}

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
  return all >= 1 ? float(first.score) / float(all) : 0.5f;
}

TwoVimmerOutcome TwoVimmerMatch::DecideWinner() {
  outcome = first.score == second.score  ? TwoVimmerOutcome::Draw
            : first.score < second.score ? TwoVimmerOutcome::SecondPlayerWin
                                         : TwoVimmerOutcome::FirstPlayerWin;
  return outcome;
}

}  // namespace quorvel
