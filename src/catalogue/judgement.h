// How well a note was met, and how well a whole song was sung.
#pragma once
#include <string>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

ENUM(Judgement, PERFECT, GOOD, COOL, BAD)
ENUM(RatingLevel, None, Bad, Good, Great, Excellent, Perfect, PerfectGold)

// By how far the judgement windows are widened when notes scroll that many times as fast as usual. So they
// last as long at every speed, until they would grow into the neighbouring notes.
float JudgementScale(float speedRate);

// Of a note that was so far from its line.
Judgement Judge(float distance, float scale);

std::string TimingText(float secondsLate);  // "12 ms early"

RatingLevel GetRatingLevel(int clearPercent, const std::string& ratingFC, bool isWin, bool isBotPlay,
                           bool isPractice);

}  // namespace quorvel
