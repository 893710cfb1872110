#include "online/client/live_line.h"

#include "core/step_routine_runner.h"
#include "online/client/battle_game_configuration.h"
#include "online/client/cloud_function.h"
#include "online/client/match_making.h"

namespace quorvel {

namespace {

struct Exchange {
  std::string json;
};
std::string ToJson(const Exchange& exchange, Layout) { return exchange.json; }

struct Line {
  std::weak_ptr<const bool> isThere;
  IMatchMaking* match;
  std::vector<std::string> said;
  std::uint64_t number = std::uint64_t(std::chrono::system_clock::now().time_since_epoch().count() / 1000000);
  bool isOpen = false;  // from the first thing that was said
};
using LinePtr = std::shared_ptr<Line>;

template <class T>
Dictionary Plain(const T& record) {
  return DictionaryObjectMapper::ToDictionary(T::Class(), &record);
}
template <class T>
T Read(const Dictionary& values) {
  return DictionaryObjectMapper::FillFromDictionary(values, T());
}

void Hear(IMatchMaking& match, const Dictionary& news) {
  const std::string event = news["event"].Text();
  const Dictionary& value = news["value"];
  Log("LIVE hears " + news.Json());
  if (event == "OnFoundFoe") return match.OnFoundFoe(news["game"].Text(), Read<OnFoundFoeResponse>(value));
  if (event == "OnStartingGame") return match.OnStartingGame();
  if (event == "OnFoeReadyToStartGame") return match.OnFoeReadyToStartGame();
  if (event == "OnFoeScoreUpdated") return match.OnFoeScoreUpdated(Read<UpdatingFoeScoreResponse>(value));
  if (event == "OnFoeEmoji") return match.OnFoeEmoji(value["name"].Text());
  if (event == "OnFoePauseGame") return match.OnFoePauseGame();
  if (event == "OnFoeResumeGame") return match.OnFoeResumeGame();
  if (event == "OnFoeQuitGame") return match.OnFoeQuitGame();
  if (event == "OnGameFinished") return match.OnGameFinished();
  if (event == "OnMatchInvitationDeclined")
    return match.OnMatchInvitationDeclined(Read<InvitationMatchRequest>(value));
  if (event == "OnMatchInvitations") {
    std::vector<MatchInvitationNotification> all;
    for (auto& each : value.Items()) all.push_back(Read<MatchInvitationNotification>(each));
    match.OnMatchInvitations(all);
  }
}

Routine Talk(LinePtr line) {
  while (!line->isThere.expired()) {
    co_await RealSeconds(0.25f);
    if (!line->isOpen) continue;
    const std::size_t count = line->said.size();
    std::string said;
    for (auto& each : line->said) said += (said.empty() ? "" : ",") + each;
    const std::string who = BattleGameConfiguration::PlayerId();
    const Exchange exchange{R"({"player": ")" + who + R"(", "number": )" + std::to_string(line->number) +
                            R"(, "said": [)" + said + "]}"};
    const CloudFunction matches{GameConfig.CLOUD_FUNCTIONS_URL, "matches", GameConfig.CLIENT_DATA_TOKEN};
    auto answer = std::make_shared<std::optional<std::string>>();
    auto isOver = std::make_shared<bool>(false);
    ThenTake<std::string> take = [=](const std::string& text) {
      *answer = text;
      *isOver = true;
    };
    matches.Post("/exchange", exchange, take, [=] { *isOver = true; });
    co_await Until([flag = isOver.get()] { return *flag; });
    if (!*answer) continue;  // it is said again
    line->said.erase(line->said.begin(), line->said.begin() + std::ptrdiff_t(count));
    ++line->number;
    const auto tree = engine::ReadJsonTree(**answer);
    for (auto& news : tree.root["news"].Items())
      if (!line->isThere.expired()) Hear(*line->match, news);
  }
}

}  // namespace

void AnswerMatches(IMatchMaking& match) {
  auto line = std::make_shared<Line>(match.isThere, &match);
  auto say = [line](const char* what, const std::string& game = "", Dictionary value = {},
                    const std::string& invitor = "", const std::string& invitee = "") {
    Dictionary said;
    said.Set("what", Dictionary(what));
    said.Set("game", Dictionary(game));
    said.Set("invitor", Dictionary(invitor));
    said.Set("invitee", Dictionary(invitee));
    said.Set("value", std::move(value));
    line->said.push_back(said.Json());
    line->isOpen = true;
    Log("LIVE says " + line->said.back());
  };
  match.Find.answer = [=, &match](const MatchRequestPtr& request) {
    match.CurrentRequest = request;
    Dictionary all;
    if (auto* custom = dynamic_cast<const CustomMatchFindingRequest*>(request.get()))
      all = Plain(*custom);
    else if (auto* plain = dynamic_cast<const MatchFindingRequest*>(request.get()))
      all = Plain(*plain);
    else if (auto* free = dynamic_cast<const FreeMatchRequest*>(request.get()))
      all = Plain(*free);
    all.Set("child", Dictionary(request->Child()));
    say("Find", "", all);
  };
  match.StopLiveFinding.answer = [=] { say("StopLiveFinding"); };
  match.ListenInGame.answer = [=](auto& game, auto&) { say("ListenInGame", game); };
  match.SendReadyToStartGame.answer = [=](auto& game, auto&) { say("SendReadyToStartGame", game); };
  match.UpdateScore.answer = [=](auto& game, auto&, auto& score) { say("UpdateScore", game, Plain(score)); };
  match.SendEmoji.answer = [=](auto& emoji, auto& game, auto&) {
    Dictionary value;
    value.Set("name", Dictionary(emoji));
    say("SendEmoji", game, value);
  };
  match.PauseGame.answer = [=](auto& game, auto&) { say("PauseGame", game); };
  match.ResumeGame.answer = [=](auto& game, auto&) { say("ResumeGame", game); };
  match.QuitGame.answer = [=](auto& game, auto&) { say("QuitGame", game); };
  match.FinishGame.answer = [=](auto& game, auto&, auto&) { say("FinishGame", game); };
  match.ListenToInvitation.answer = [=](auto&) { say("ListenToInvitation"); };
  match.InviteOtherPlayer.answer = [=](auto& request) {
    say("InviteOtherPlayer", request.gameId, Plain(request));
  };
  match.CancelInvitation.answer = [=](auto& invitor, auto& invitee) {
    say("CancelInvitation", "", {}, invitor, invitee);
  };
  match.AcceptInvitation.answer = [=](auto& game, auto& invitor, auto& invitee, auto&) {
    say("AcceptInvitation", game, {}, invitor, invitee);
  };
  match.RemoveInvitation.answer = [=](auto& invitor, auto& invitee) {
    say("RemoveInvitation", "", {}, invitor, invitee);
  };
  StepRoutineRunner::Instance().Run(Talk(line));
}

}  // namespace quorvel
