/*
 * Decides what becomes of each of the foe's notes and counts it: DecideFoeNote gives the answer,
 * Count books it. A bot looks into its recording first, and otherwise rolls a judgement that leans
 * towards a target accuracy. For a live foe, Take sets the totals and queues answers for coming
 * notes to show, so that Count only moves the number of played notes on.
 */
#include "battle/rules/foe_game_play.h"

#include <algorithm>
#include <cmath>

#include "core/debug_log.h"
#include "engine/objects/random.h"

namespace quorvel {

std::unique_ptr<FoeGamePlay> FoeGamePlay::Of(const UserPtr& foe) {
  if (auto bot = std::dynamic_pointer_cast<FakeFoe>(foe)) return std::make_unique<FakeFoeGamePlay>(*bot);
  if (std::dynamic_pointer_cast<FoundFoe>(foe)) return std::make_unique<LiveFoeGamePlay>();
  return nullptr;
}

// ==== what counts ====

void FoeGamePlay::CountPlayed(const FoeNote& note) {
  TotalPlayedNotes += note.pieces;
  ++TotalPlayedNotesNotCombined;
}

int FoeGamePlay::Count(const FoeNote& note, const FoeAnswer& answer) {
  CountPlayed(note);
  if (!answer.IsMiss()) {
    // A replayed hit leaves Hit alone, but still earns its reward and, if perfect, lengthens the
    // streak.
    if (!answer.isReplayed) Hit += answer.points;
    return UpdateRewardScore(answer.judgement);
  }
  Miss += note.pieces;
  Streak() = 0;
  return 0;
}

int FoeGamePlay::UpdateRewardScore(Judgement judgement) {
  if (judgement == Judgement::PERFECT) ++Streak();
  return GamePlayStats::UpdateRewardScore(judgement);
}

// 0 to 1; 1 before the first note.
static float Share(const GamePlayStats& stats) {
  const int played = stats.Perfect + stats.Good + stats.Cool + stats.Miss;
  // 6 perfect, 2 good, 1 cool and 1 miss give 6 + 1.5 + 0.5 = 8 of 10, so 0.8.
  const float met = float(stats.Perfect) + 0.75f * float(stats.Good) + 0.5f * float(stats.Cool);
  return played == 0 ? 1 : met / float(played);
}

// In percent, cut off behind the second decimal.
float FoeGamePlay::Accuracy() const { return std::floor(Share(*this) * 10000) / 100; }

// ==== bots ====

const RecordingNote* FakeFoeGamePlay::Recorded(const FoeNote& note) const {
  const auto found = std::ranges::find(foe.recordingNotes, note.id, &RecordingNote::id);
  return found == foe.recordingNotes.end() ? nullptr : &*found;
}

float FakeFoeGamePlay::GetTargetAccuracy() const {
  const NoteMilestone* next = nullptr;
  // Finds the nearest milestone still ahead, in whatever order they lie. After 12 notes, with
  // milestones at 10, 20 and 30, the one at 20 counts; past the last, the bot's general accuracy
  // does.
  for (auto& milestone : foe.noteMilestones)
    if (milestone.noteNumber > TotalPlayedNotesNotCombined &&
        (!next || milestone.noteNumber < next->noteNumber))
      next = &milestone;
  return next ? next->accuracy : foe.touchAccuracy;
}

Judgement FakeFoeGamePlay::ChooseSmartJudgement(float target) const {
  const float behind = target - Share(*this), near = 0.05f;
  const int r = Dice().Int(0, 1000);
  const auto choose = [r](int perfect, int good, int cool) {  // of a thousand, each with those before it
    if (r < perfect) return Judgement::PERFECT;
    if (r < good) return Judgement::GOOD;
    return r < cool ? Judgement::COOL : Judgement::BAD;
  };
  // Aiming at 0.8 with 0.7 so far is too far behind: 60% perfect, 25% good, 10% cool, 5% bad.
  if (behind > near) return choose(600, 850, 950);
  if (behind < -near) return choose(250, 500, 700);
  // Close to the target, each step of difficulty moves 7.5% from perfect to bad. A value of 2
  // gives the limits 150, 350 and 550, so 45% bad.
  const int harder = int(foe.difficulty) * 75;
  return choose(300 - harder, 500 - harder, 700 - harder);
}

FoeAnswer FakeFoeGamePlay::DecideFoeNote(const FoeNote& note) {
  if (auto* recorded = Recorded(note)) return {Judgement(recorded->BoxState()), recorded->point, true};
  const Judgement judgement = ChooseSmartJudgement(GetTargetAccuracy());
  return {judgement, judgement == Judgement::BAD ? -note.pieces : note.pieces};
}

// What goes wrong by chance weighs more than what somebody has really missed.
int FakeFoeGamePlay::Count(const FoeNote& note, const FoeAnswer& answer) {
  const int reward = FoeGamePlay::Count(note, answer);
  // A rolled miss of a note with one piece thus costs two misses, a recorded one only one.
  if (answer.IsMiss() && !answer.isReplayed) ++Miss;
  DebugLog::Log("FakeFoe ", NameOf(answer.judgement), " ", answer.points, ", Accuracy: ", Accuracy(), "%");
  return reward;
}

std::string FakeFoeGamePlay::PickEmoji(bool isFoesNote, float healthRate) {
  noteRun = isFoesNote ? 0 : noteRun + 1;
  return emojiPicker.Pick({noteRun, healthRate});
}

// ==== somebody elsewhere ====

// However much has changed, it shows as one miss and one hit at most.
void LiveFoeGamePlay::Take(const UpdatingFoeScoreResponse& score) {
  // Both comparisons need the totals of the former message, so they come before these are
  // overwritten.
  if (score.totalMiss > Miss) pendingActions.push_back({Judgement::BAD, 0});
  if (const int earned = std::max(0, score.totalRewardScore) - RewardScore; earned > 0) {
    // The note is only a means to turn the earned score into a judgement.
    RecordingNote hit;
    hit.rewardScore = earned;
    pendingActions.push_back({Judgement(hit.BoxState()), 1});
  }
  Hit = std::max(0, score.totalHit);
  Miss = std::max(0, score.totalMiss);
  Perfect = std::max(0, score.totalPerfect);
  RewardScore = std::max(0, score.totalRewardScore);
  // Accuracy arrives in hundredths of a percent: 9550 becomes 95.5.
  pushedAccuracy = std::clamp(float(score.accuracy) / 100, 0.f, 100.f);
}

// Their device counts what comes of it.
int LiveFoeGamePlay::Count(const FoeNote& note, const FoeAnswer&) {
  CountPlayed(note);
  return 0;
}

FoeAnswer LiveFoeGamePlay::DecideFoeNote(const FoeNote& note) {
  if (pendingActions.empty()) return {Judgement::PERFECT, note.pieces};
  const FoeAnswer action = pendingActions.front();
  pendingActions.pop_front();
  // A queued hit carries 1 point only as a mark; here it gets the pieces of the note that shows
  // it.
  return {action.judgement, action.IsMiss() ? 0 : note.pieces};
}

}  // namespace quorvel
