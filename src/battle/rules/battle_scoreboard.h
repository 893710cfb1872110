// Both sides of a battle, and the one number that decides it: the player's share of the bar. It keeps how the
// player sang, note by note, so that others can fight against that one day.
#pragma once
#include "battle/rules/foe_game_play.h"
#include "online/client/battle_game_configuration.h"

namespace quorvel {

class BattleScoreboard {
 public:
  BattleScoreboard(GamePlayStats& player, const GamePlayStats& foe) : PlayerStats(player), FoeStats(foe) {}

  // ---- what the player does ----
  int RecordPlayerHit(int noteId, int points, int pieces, Judgement judgement);  // gives what it earned
  void RecordPlayerMiss(int noteId, int missCount);
  void RecordWrongPress();

  // ---- how it stands ----
  float GetHealthRate() const;  // 0 to 1, with two decimals
  BattleOutcome GetOutcome() const;
  bool IsDecided() const;  // one side has the whole bar

  std::vector<NoteMilestone> NoteMilestones;  // one for every ten notes
  std::vector<RecordingNote> RecordingNotes;

 private:
  void AddPlayerResult(int points, int pieces);

  GamePlayStats& PlayerStats;
  const GamePlayStats& FoeStats;
  int milestoneHits = 0;
};

}  // namespace quorvel
