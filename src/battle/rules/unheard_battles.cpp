/*
 * Keeps the end of a battle before asking the server about it, and drops it once the answer has
 * come. Tell and TellAgain both go through Ask, which marks the room while its request runs. A
 * failure clears only that mark, so the next TellAgain tries the kept battle again.
 */
#include "battle/rules/unheard_battles.h"

namespace quorvel {

static constexpr const char* key = "UnheardBattles";

struct KeptBattles : Record {
  std::vector<UnheardBattle> battles;
  FIELDS(KeptBattles, Record, battles)
};

static void Change(const std::string& room, const UnheardBattle* now) {
  constexpr std::size_t most = 50;
  auto kept = KeptRecord<KeptBattles>(key);
  // A room has one entry at most: telling it again replaces the old one and puts it last. Beyond
  // fifty, the oldest at the front goes.
  std::erase_if(kept.battles, [&](auto& battle) { return battle.song.roomId == room; });
  if (now) kept.battles.push_back(*now);
  if (kept.battles.size() > most) kept.battles.erase(kept.battles.begin());
  // Any only looks for text, so an empty list has to be kept as no text at all.
  Keep(key, kept.battles.empty() ? "" : ToJson(kept));
}

bool UnheardBattles::Any() { return !Kept<std::string>(key).empty(); }

// What was sung note by note is told only at once.
void UnheardBattles::Tell(bool isWon, const SongTrophy& song, const ThenTake<BattleResultResponse>& take,
                          const Then& onFailed) {
  UnheardBattle battle;
  battle.isWon = isWon;
  battle.song = song;
  battle.song.recordingNotes.clear();
  battle.song.noteMilestones.clear();
  Change(song.roomId, &battle);
  battle.song = song;
  Ask(battle, take, onFailed);
}

void UnheardBattles::TellAgain() {
  for (const UnheardBattle& battle : KeptRecord<KeptBattles>(key).battles)
    if (!asked_.contains(battle.song.roomId))
      Ask(
          battle, [](const BattleResultResponse& answer) { heardLate(answer.changedTrophy); }, [] {});
}

// A stand-in for a server knows of no trophies.
static void Take(const BattleResultResponse& answer) {
  // Taking over these zeros would wipe the player's trophies and level.
  if (answer.totalTrophy == 0 && answer.changedTrophy == 0 && answer.level == 0) return;
  Jov::Online::Player& player = *BattleGameConfiguration::Instance().Player;
  player.playerTrophy.totalTrophy = answer.totalTrophy;
  player.level = answer.level;
}

void UnheardBattles::Ask(const UnheardBattle& battle, const ThenTake<BattleResultResponse>& take,
                         const Then& onFailed) {
  const auto& server = ApplicationServerHost::Server();
  const std::string room = battle.song.roomId;
  asked_.insert(room);
  const auto hear = [=](const BattleResultResponse& answer) {
    asked_.erase(room);
    // Dropped before take and heard run, so that Any no longer counts this battle when they ask.
    Change(room, nullptr);
    Take(answer);
    take(answer);
    heard();
  };
  (battle.isWon ? server.WinSong : server.LoseSong)(battle.song, hear, [=] {
    asked_.erase(room);
    onFailed();
  });
}

}  // namespace quorvel
