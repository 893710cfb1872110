#include "matches.h"

#include <algorithm>

namespace backend {

using namespace quorvel;

// ==== who is there ====

static constexpr double patience = 15;  // seconds of silence, after which somebody has gone

bool Matches::IsSilent(const Player& player) const { return clock_.Running() - player.heardAt > patience; }

bool Matches::IsThere(const std::string& player) const {
  const auto found = players_.find(player);
  return found != players_.end() && !IsSilent(found->second);
}

// Others are forgotten late: a battle that was sung to its end may still go on for the other one.
Matches::Player& Matches::At(const std::string& id) {
  constexpr double longestSong = 600;
  constexpr std::size_t most = 10'000;
  if (const auto known = players_.find(id); known != players_.end()) return known->second;
  std::erase_if(players_, [&](auto& each) { return clock_.Running() - each.second.heardAt > longestSong; });
  if (players_.size() >= most) throw std::runtime_error("too many players at once");
  return players_[id];
}

// What was overtaken on its way is of no use any more, nor is a game that was started anew since.
void Matches::Take(const LiveState& said) {
  if (said.playerId.empty()) throw std::runtime_error("who is that?");
  Player& player = At(said.playerId);
  const auto age = [](const LiveState& state) { return std::pair(state.run, state.count); };
  if (age(said) <= age(player.said) && !IsSilent(player)) return;
  const LiveBattle& before = player.said.battle;
  if (before.isFinished && !before.Is(said.battle)) player.ended = before;
  if (said.invitation.gameId != player.said.invitation.gameId) player.invitedAt = clock_.Running();
  if (!said.battle.Is(before)) player.metAt = clock_.Running();
  player.said = said;
  player.heardAt = clock_.Running();
}

LiveAnswer Matches::Exchange(const LiveState& said) {
  Take(said);
  Player& player = At(said.playerId);
  LiveAnswer answer;
  TellOfSearch(player, answer);
  TellOfFoe(player, answer);
  TellOfInvitations(player, answer);
  TellOfFriends(player.said, answer);
  return answer;
}

// ==== looking for somebody ====

static bool FitTogether(const LiveState& one, const LiveState& other) {
  const auto &search = one.search, &wish = other.search;
  if (one.playerId == other.playerId || one.queue != other.queue) return false;
  if (search.clientVersion != wish.clientVersion) return false;
  if (one.queue == FreeMatchRequest().Child()) return true;
  if (search.week != wish.week || search.difficulty != wish.difficulty) return false;
  return one.queue == MatchFindingRequest().Child() || search.songIndex == wish.songIndex;
}

// As a foe sees them, in the song that one of the two has chosen. If both want the same side of it, it
// belongs to whoever has waited: better another side than nobody to sing with.
static OnFoundFoeResponse Introduction(const LiveState& player, const CustomMatchFindingRequest& song,
                                       int character) {
  const CustomMatchFindingRequest& who = player.search;
  OnFoundFoeResponse foe;
  foe.userId = player.playerId;
  foe.avatarId = who.avatarId;
  foe.name = who.name;
  foe.level = who.level;
  foe.totalTrophy = who.totalTrophy;
  foe.favoriteCharacter = who.favoriteCharacter;
  foe.week = song.week;
  foe.songIndex = song.songIndex;
  foe.difficulty = song.difficulty;
  foe.difficultyIndex = int(song.difficulty);
  foe.character = CharacterSide(character);
  return foe;
}

void Matches::Introduce(Player& player, Player& waiting) {
  const CustomMatchFindingRequest& song = waiting.said.search;
  const int side = song.character == 0 ? 0 : 1;
  player.foundGameId = waiting.foundGameId = NewUniqueId();
  player.found = Introduction(waiting.said, song, side);
  waiting.found = Introduction(player.said, song, 1 - side);
}

// The other one may have gone meanwhile, or sing against a bot.
bool Matches::IsStillFound(const Player& player) const {
  const auto found = players_.find(player.found.userId);
  if (player.foundGameId.empty() || found == players_.end() || IsSilent(found->second)) return false;
  const Player& other = found->second;
  return other.said.battle.gameId == player.foundGameId ||
         (!other.said.queue.empty() && other.foundGameId == player.foundGameId);
}

void Matches::TellOfSearch(Player& player, LiveAnswer& answer) {
  constexpr double aMoment = 4;  // whoever looks for somebody is heard every second
  if (player.said.queue.empty()) return player.foundGameId.clear();
  if (!IsStillFound(player)) {
    player.foundGameId.clear();
    for (auto& [id, other] : players_) {
      const bool isFree = clock_.Running() - other.heardAt < aMoment && !IsStillFound(other);
      if (!isFree || !FitTogether(player.said, other.said)) continue;
      Introduce(player, other);
      break;
    }
  }
  answer.foundGameId = player.foundGameId;
  answer.found = player.found;
}

// ==== a battle ====

// Only its two players are heard in it. Whoever was never heard, as after a new start of the servers, has
// some time to come.
void Matches::TellOfFoe(const Player& player, LiveAnswer& answer) const {
  const LiveBattle& battle = player.said.battle;
  if (battle.gameId.empty()) return;
  bool hasGone = clock_.Running() - player.metAt > patience;
  if (const auto found = players_.find(battle.foeId); found != players_.end()) {
    const Player& foe = found->second;
    for (const LiveBattle& each : {foe.said.battle, foe.ended})
      if (each.Is(battle) && each.foeId == player.said.playerId) answer.foe = each;
    hasGone = IsSilent(foe) || !answer.foe.Is(battle);
  }
  answer.hasFoeLeft = hasGone && !answer.foe.isFinished && !player.said.IsLooking();
}

// ==== invitations ====

static MatchInvitationNotification As(const InvitationMatchRequest& asked) {
  MatchInvitationNotification invitation;
  invitation.identifier = asked.identifier;
  invitation.avatarId = asked.avatarId;
  invitation.invitorName = asked.invitorName;
  invitation.invitorId = asked.invitorId;
  invitation.week = asked.week;
  invitation.songIndex = asked.songIndex;
  invitation.gameId = asked.gameId;
  invitation.difficulty = int(asked.difficulty);
  invitation.character = asked.character;
  invitation.level = asked.level;
  invitation.totalTrophy = asked.totalTrophy;
  invitation.clientVersion = asked.clientVersion;
  invitation.favoriteCharacter = asked.favoriteCharacter;
  return invitation;
}

static bool Declines(const LiveState& player, const std::string& gameId) {
  return std::ranges::find(player.declined, gameId) != player.declined.end();
}

void Matches::TellOfInvitations(const Player& player, LiveAnswer& answer) const {
  const LiveState& said = player.said;
  for (auto& [id, other] : players_) {
    const InvitationMatchRequest& asked = other.said.invitation;
    if (said.Invites(id)) answer.isDeclined = Declines(other.said, said.invitation.gameId);
    const bool isOpen = other.said.Invites(said.playerId) && asked.invitorId == id && !IsSilent(other);
    if (!isOpen || Declines(said, asked.gameId) || asked.gameId == said.battle.gameId) continue;
    if (said.Invites(id)) {
      const bool isFirst = std::tie(other.invitedAt, id) < std::tie(player.invitedAt, said.playerId);
      if (isFirst) answer.crossed = As(asked);
    } else if (answer.invitations.size() < LiveAnswer::mostInvitations) {
      answer.invitations.push_back(As(asked));
    }
  }
}

void Matches::TellOfFriends(const LiveState& said, LiveAnswer& answer) const {
  for (auto& id : said.friends)
    if (IsThere(id) && answer.friendsThere.size() < LiveState::mostFriends) answer.friendsThere.push_back(id);
}

}  // namespace backend
