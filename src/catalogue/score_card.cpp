/*
 * Tallies one song's hits, misses, combo and lanes, and turns them into percentages and grades.
 * Count and CountMiss feed the counters; the results are worked out from these at each call, so
 * nothing has to be refreshed. Misses lower the percentages through TotalNote, which counts them
 * beside the hits.
 */
#include "catalogue/score_card.h"

#include <algorithm>

#include "core/texts/text_translator.h"

namespace quorvel {

// Of a hit, beside its length and the difficulty.
static constexpr int SCORE_TOUCHED_PERFECT = 3, SCORE_TOUCHED_GOOD = 2, SCORE_TOUCHED_COOL = 1;

void ScoreCard::Count(Judgement judgement) {
  // The combo grows before the comparison, so bestCombo already includes this note.
  bestCombo = std::max(bestCombo, ++combo);
  switch (judgement) {
    case Judgement::PERFECT: ++perfectCount; break;
    case Judgement::GOOD: ++goodCount; break;
    case Judgement::COOL: ++coolCount; break;
    case Judgement::BAD: ++badCount; break;
  }
}

void ScoreCard::CountMiss() {
  ++missCount;
  combo = 0;
}

void ScoreCard::AddPressedLane(int lane) {
  if (std::ranges::find(pressedLanes, lane) == pressedLanes.end()) pressedLanes.push_back(lane);
}

int ScoreCard::GetScoreTouchedBonus(Judgement judgement) const {
  switch (judgement) {
    // With a combo of 10 this gives 10 + 3 - 1 = 12, with a combo of 1 the plain 3.
    case Judgement::PERFECT: return combo + SCORE_TOUCHED_PERFECT - 1;
    case Judgement::GOOD: return SCORE_TOUCHED_GOOD;
    case Judgement::COOL: return SCORE_TOUCHED_COOL;
    case Judgement::BAD: return 0;
  }
  return 0;
}

int ScoreCard::ClearPercent() const {
  const int hits = perfectCount + goodCount + coolCount;
  // The test keeps an empty card from dividing by zero. The cast drops the fraction: 2 hits of 3
  // notes give 66.
  return TotalNote() < 1 ? 0 : int(100. * hits / TotalNote());
}

// A part of 0.66667 becomes 6666 and then 66.66.
static float InPercent(float part) { return float(int(part * 10000)) / 100; }

float ScoreCard::GetAccuracy() const {
  const int judged = TotalNote();
  if (judged == 0) return 100;
  // One perfect, one good and one miss earn 1.75 of 3, which comes out as 58.33.
  float earned = 0.75f * float(goodCount) + float(perfectCount) + 0.5f * float(coolCount);
  earned += 0.25f * float(badCount);
  return InPercent(earned / float(judged));
}

float ScoreCard::GetPerfectPercent(int notes) const {
  return notes == 0 ? 0 : InPercent(float(perfectCount) / float(notes));
}

int ScoreCard::GetTopPercent(int notes) const {
  // An accuracy of 70 with 40 percent perfect gives 200 - 140 - 20 = 40. A flawless card would
  // reach -50 and is held at 1.
  return std::clamp(int(200 - 2 * GetAccuracy() - GetPerfectPercent(notes) * 0.5f), 1, 99);
}

std::string ScoreCard::GetAccuracyRating() const {
  static constexpr std::pair<float, const char*> ratings[] = {{99, "S+"}, {95, "S"}, {90, "A"}, {80, "B"},
                                                              {70, "C"},  {60, "D"}, {50, "E"}, {40, "F"}};
  // The bounds must stay in falling order, as the first one reached decides: 94.99 is an "A".
  for (auto [from, rating] : ratings)
    if (GetAccuracy() >= from) return rating;
  return "X";
}

std::string ScoreCard::GetRatingFC() const {
  // Worst marks are tested first, so each later line can rely on the earlier faults being absent.
  if (missCount >= 10) return "Clear";
  if (missCount > 0) return "SDCB";
  if (coolCount + badCount > 0) return "FC";
  if (goodCount > 0) return "GFC";
  return perfectCount > 0 ? "SFC" : "?";
}

std::string ScoreCard::RatingText() const {
  constexpr std::pair<std::string_view, const char*> words[] = {{"SFC", "All perfect"},
                                                                {"GFC", "Perfect and good"},
                                                                {"FC", "Full combo"},
                                                                {"SDCB", "Few misses"},
                                                                {"Clear", "10+ misses"}};
  const std::string rating = GetRatingFC();
  for (auto& [letters, text] : words)
    if (letters == rating) return Translated(text);
  // "?" has no entry in the table and comes back untranslated.
  return rating;
}

}  // namespace quorvel
