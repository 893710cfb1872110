/*
 * Adds up what the player does in stats owned elsewhere, and turns both sides' accuracies into the
 * player's share of the bar. Hits and misses go through AddPlayerResult and leave a recording
 * entry each, while a wrong press only changes the totals. The share is worked out anew at each
 * call, so GetOutcome and IsDecided judge by the same rounded number.
 */
#include "battle/rules/battle_scoreboard.h"

#include <algorithm>
#include <cmath>

#include "core/debug_log.h"

namespace quorvel {

// ==== what the player does ====

// What is missing of a long note counts as missed.
void BattleScoreboard::AddPlayerResult(int points, int pieces) {
  PlayerStats.Hit += points;
  PlayerStats.Miss += std::max(0, pieces - points);
  PlayerStats.TotalPlayedNotes += pieces;
  milestoneHits += points > 0;
  constexpr int block = 10;
  // A long note counts once here, whatever its pieces. Notes 10, 20 and so on close a block: 7
  // notes with points among those ten give 0.7, and the count starts again at 0.
  if (++PlayerStats.TotalPlayedNotesNotCombined % block != 0) return;
  NoteMilestone milestone;
  milestone.noteNumber = PlayerStats.TotalPlayedNotesNotCombined;
  milestone.accuracy = float(std::exchange(milestoneHits, 0)) / block;
  NoteMilestones.push_back(milestone);
}

static RecordingNote Recording(int id, int point, int reward) {
  RecordingNote note;
  note.id = id;
  note.point = point;
  note.rewardScore = reward;
  return note;
}

int BattleScoreboard::RecordPlayerHit(int noteId, int points, int pieces, Judgement judgement) {
  AddPlayerResult(points, pieces);
  const int reward = PlayerStats.UpdateRewardScore(judgement);
  RecordingNotes.push_back(Recording(noteId, points, reward));
  return reward;
}

void BattleScoreboard::RecordPlayerMiss(int noteId, int missCount) {
  AddPlayerResult(0, missCount);
  // The negative point marks a miss: a bot that replays this entry takes anything below 1 as one.
  RecordingNotes.push_back(Recording(noteId, -missCount, 0));
}

void BattleScoreboard::RecordWrongPress() {
  // Takes back a hit, though never below none, and counts no note as played.
  PlayerStats.Hit = std::max(0, PlayerStats.Hit - 1);
  ++PlayerStats.Miss;
}

// ==== how it stands ====

// What both have alike is left out, so that the bar shows the difference.
static float ShareOf(float player, float foe) {
  // With 80 against 60, 54 is left out: 26 / (26 + 6) is about 0.81. The limit of 70 keeps more of
  // a gap between high accuracies: 100 against 90 gives 30 / 50 = 0.6.
  const float alike = std::min(std::min(player, foe) * 0.9f, 70.f);
  const float ahead = player - alike, all = ahead + foe - alike;
  return all <= 0.001f ? 0.5f : ahead / all;
}

float BattleScoreboard::GetHealthRate() const {
  if (PlayerStats.TotalNotes == 0 || FoeStats.TotalNotes == 0) return 0.5f;
  const float share = std::clamp(ShareOf(PlayerStats.Accuracy(), FoeStats.Accuracy()), 0.f, 1.f);
  // Rounding makes a near tie a draw, as 0.504 becomes exactly 0.5, and lets 0.996 count as the
  // whole bar.
  return std::nearbyint(share * 100) / 100;  // halves go to the even neighbour
}

bool BattleScoreboard::IsDecided() const {
  const float rate = GetHealthRate();
  return rate <= 0 || rate >= 1;
}

static void Tell(const char* who, const GamePlayStats& side) {
  DebugLog::Log(who, " - Hit: ", side.Hit, ", Total: ", side.TotalNotes, ", Accuracy: ", side.Accuracy(),
                "%, Perfect Rate: ", side.PerfectAccuracy(), "%");
  DebugLog::Log(who, " - Perfect: ", side.Perfect, ", Good: ", side.Good, ", Cool: ", side.Cool,
                ", Miss: ", side.Miss);
}

BattleOutcome BattleScoreboard::GetOutcome() const {
  const float rate = GetHealthRate();
  DebugLog::Log("===== Battle Results =====");
  Tell("Player", PlayerStats);
  Tell("Foe", FoeStats);
  DebugLog::Log("Final Health Rate: ", rate);
  DebugLog::Log("=========================");
  if (rate == 0.5f) return BattleOutcome::DRAW;
  return rate > 0.5f ? BattleOutcome::WIN : BattleOutcome::LOSE;
}

}  // namespace quorvel
