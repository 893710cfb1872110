#include "modes/two_vimmer_match.h"

#include <algorithm>
#include <cmath>

#include "core/format.h"
#include "core/unique_id.h"
#include "core/values/game_config.h"

namespace quorvel {

static float ToTwoDecimals(float value) { return std::round(value * 100) / 100; }

TwoVimmerChartSplit::TwoVimmerChartSplit(const Notes& notes, bool areSidesSwapped, float boxSpeed) {
  for (auto& note : notes) {
    const float size = GameConfig.DEFAULT_BOX_SIZE;
    const int units = note->length > 0 ? int(std::ceil(std::max(note->length * boxSpeed, size) / size)) : 1;
    // A note that a seek has dealt already says so itself.
    const bool isFirsts = note->mustHitSection != (areSidesSwapped != note->isSwapped);
    (isFirsts ? firstUnits : secondUnits) += units;
    ++(isFirsts ? firstNotes : secondNotes);
    totalUnits += units;
    ++totalNotes;
  }
  if (totalUnits == 0) return;
  firstMultiplier = ToTwoDecimals(float(secondUnits) * 2 / float(totalUnits));
  secondMultiplier = ToTwoDecimals(2 - firstMultiplier);
}

TwoVimmerPlayerStats::TwoVimmerPlayerStats(int player, int units, int notes, PicturePtr singer,
                                           float multiplier)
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
  int points = 0;
  switch (judgement) {
    case Judgement::PERFECT:
      ++perfects;
      points = 3 + std::min(streak, GameConfig.MAX_COMBO_SCORE_BONUS);
      break;
    case Judgement::GOOD:
      ++goods;
      points = 2;
      break;
    case Judgement::COOL:
      ++cools;
      points = 1;
      break;
    case Judgement::BAD:
      ++bads;
      points = 1;
      break;
  }
  score += int(std::nearbyint(scoreMultiplier * float(points)));  // halves go to the even neighbour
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
