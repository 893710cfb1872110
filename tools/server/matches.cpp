#include "matches.h"

#include <algorithm>

#include "core/unique_id.h"

namespace backend {

static double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void Matches::Tell(const std::string& player, const std::string& event, const std::string& game, Json value) {
  Json news;
  news.Set("event", Json(event));
  news.Set("game", Json(game));
  news.Set("value", std::move(value));
  players_[player].news.push_back(std::move(news));
}

void Matches::TellInvitations(const std::string& invitee) {
  std::string all;
  for (auto& each : invitations_)
    if (each["inviteeId"].Text() == invitee) all += (all.empty() ? "" : ",") + each.Json();
  Tell(invitee, "OnMatchInvitations", "", engine::ReadJsonTree("[" + all + "]").root);
}

void Matches::End(const std::string& game, const std::string& whoLeft) {
  const auto found = games_.find(game);
  if (found == games_.end()) return;
  Tell(found->second.Other(whoLeft), "OnFoeQuitGame", game);
  games_.erase(found);
}

static std::string Of(const Matches&, const engine::JsonValue& one, const char* name) {
  return one[name].Text();
}

void Matches::Find(const std::string& player, const Json& request) {
  std::erase_if(waiting_, [&](auto& each) { return each.first == player; });
  const std::string child = request["child"].Text();
  const auto same = [&](const Json& one, const char* name) {
    return Of(*this, one, name) == Of(*this, request, name);
  };
  const auto fits = std::ranges::find_if(waiting_, [&](auto& each) {
    const Json& one = each.second;
    if (!same(one, "child") || !same(one, "clientVersion")) return false;
    if (Now() - players_[each.first].seen > 3) return false;
    if (child == "freeMatchmaking") return true;
    if (!same(one, "week") || !same(one, "difficulty")) return false;
    return child != "customMatchMaking" || (same(one, "songIndex") && !same(one, "character"));
  });
  if (fits == waiting_.end()) return waiting_.emplace_back(player, request), void();
  const std::string game = quorvel::NewUniqueId(), song = std::to_string(std::rand() % 3);
  Json sides[2] = {request, fits->second};  // the foe as each of them sees her
  const std::string other = fits->first;
  waiting_.erase(fits);
  for (int i = 0; i < 2; ++i) {
    if (child != "customMatchMaking") {
      sides[i].Set("songIndex", Json(song));
      sides[i].Set("character", Json(std::to_string(i)));
    }
    if (child == "freeMatchmaking")
      sides[i].Set("week", Json("1")), sides[i].Set("difficultyIndex", Json("1"));
  }
  games_[game] = {.players = {player, other}};
  Tell(player, "OnFoundFoe", game, sides[1]);
  Tell(other, "OnFoundFoe", game, sides[0]);
  for (auto& each : {player, other}) Tell(each, "OnStartingGame");
}

void Matches::Hear(const std::string& player, const Json& said) {
  const std::string what = said["what"].Text(), game = said["game"].Text();
  const Json& value = said["value"];
  const auto found = games_.find(game);
  const std::string other = found == games_.end() ? "" : found->second.Other(player);
  const auto relay = [&](const char* event) {
    if (!other.empty()) Tell(other, event, game, value);
  };
  if (what == "Find") return Find(player, value);
  if (what == "StopLiveFinding")
    return void(std::erase_if(waiting_, [&](auto& each) { return each.first == player; }));
  if (what == "ListenInGame") {
    players_[player].listensIn = game;
    if (found == games_.end()) Tell(player, "OnFoeQuitGame", game);
    return;
  }
  if (what == "SendReadyToStartGame") return relay("OnFoeReadyToStartGame");
  if (what == "UpdateScore") return relay("OnFoeScoreUpdated");
  if (what == "SendEmoji") return relay("OnFoeEmoji");
  if (what == "PauseGame") return relay("OnFoePauseGame");
  if (what == "ResumeGame") return relay("OnFoeResumeGame");
  if (what == "QuitGame") return End(game, player);
  if (what == "FinishGame") {
    if (found == games_.end()) return;
    Game& each = found->second;
    each.isDone[each.players[1] == player] = true;
    if (!each.isDone[0] || !each.isDone[1]) return;
    for (auto& one : each.players) Tell(one, "OnGameFinished", game);
    games_.erase(found);
    return;
  }
  if (what == "ListenToInvitation") return TellInvitations(player);
  if (what == "InviteOtherPlayer") {
    std::erase_if(invitations_, [&](auto& each) { return each["invitorId"].Text() == player; });
    invitations_.push_back(value);
    return TellInvitations(value["inviteeId"].Text());
  }
  const std::string invitor = said["invitor"].Text(), invitee = said["invitee"].Text();
  const auto invitation = std::ranges::find_if(invitations_, [&](auto& each) {
    return each["invitorId"].Text() == invitor && each["inviteeId"].Text() == invitee;
  });
  if (what == "AcceptInvitation") {
    if (invitation == invitations_.end()) return Tell(player, "OnFoeQuitGame");
    games_[(*invitation)["gameId"].Text()] = {.players = {invitor, invitee}};
    invitations_.erase(invitation);
    Tell(invitor, "OnStartingGame");
    Tell(invitee, "OnStartingGame");
    return TellInvitations(invitee);
  }
  if (what == "RemoveInvitation" || what == "CancelInvitation") {
    if (invitation == invitations_.end()) return;
    const Json declined = *invitation;
    invitations_.erase(invitation);
    if (player == invitee) Tell(invitor, "OnMatchInvitationDeclined", "", declined);
    TellInvitations(invitee);
  }
}

// Whoever has heard nothing of an answer asks again with the same number.
std::string Matches::Exchange(const Json& asked) {
  const std::string id = asked["player"].Text();
  const auto number = std::uint64_t(asked["number"].Number());
  players_[id].seen = Now();
  if (number == players_[id].heard && !players_[id].lastAnswer.empty()) return players_[id].lastAnswer;
  for (auto& said : asked["said"].Items()) Hear(id, said);
  constexpr double patience = 8;
  for (auto [game, each] : std::map(games_))
    if (each.players[0] == id || each.players[1] == id)
      if (auto& other = each.Other(id); Now() - players_[other].seen > patience) End(game, other);
  std::string news;
  auto& player = players_[id];
  std::erase_if(player.news, [&](auto& each) {
    const std::string game = each["game"].Text();
    const bool isDue = game.empty() || game == player.listensIn || each["event"].Text() == "OnFoundFoe";
    if (isDue) news += (news.empty() ? "" : ",") + each.Json();
    return isDue;
  });
  player.heard = number;
  return player.lastAnswer = R"({"news": [)" + news + "]}";
}

}  // namespace backend
