#include "online/client/live_line.h"

#include <map>

#include "catalogue/level_controller.h"
#include "core/step_routine_runner.h"
#include "engine/objects/random.h"
#include "online/client/application_server.h"
#include "online/client/cloud_function.h"
#include "online/client/live_state.h"

namespace quorvel {

namespace {

constexpr double patience = 15;  // seconds of silence, after which somebody has gone

class LiveLine : public std::enable_shared_from_this<LiveLine> {
 public:
  LiveLine(IMatchMaking& match, IFriendship& friendship) : match_(match), friendship_(friendship) {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    state_.run = std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
  }
  void AnswerQuestions();
  void Frame();

 private:
  // ---- what the player wants ----
  void Find(const MatchRequestPtr& request);
  void Invite(const InvitationMatchRequest& request);
  void RemoveInvitation(const std::string& invitor);
  void Meet(const std::string& gameId, const std::string& foeId);
  void Leave();
  void LeaveScene();
  void SendEmoji(const std::string& name);
  bool IsIn(const std::string& gameId) const { return !gameId.empty() && gameId == state_.battle.gameId; }

  // ---- exchanges ----
  struct Exchange {
    LiveState said;
    int plan;
    std::shared_ptr<WebTransfer> answer;
  };
  double TimeBetween() const;
  void Send();
  void End(const Exchange& exchange);

  // ---- what is new in their answers ----
  void HearOfOthers(const LiveState& said, const LiveAnswer& answer);
  void HearOfPlan(const LiveState& said, const LiveAnswer& answer);
  void HearOfSong(const LiveBattle& said, LiveBattle foe);
  void LoseFoe();

  IMatchMaking& match_;
  IFriendship& friendship_;
  LiveState state_;
  int plan_ = 0;             // another one with each change of mind: answers to earlier ones are void
  bool hasStarted_ = false;  // the other one has come to the battle
  bool isInLobby_ = false, isInBattle_ = false;
  double farewellUntil_ = 0;          // somebody has yet to hear that the player has gone
  std::vector<Then> whenEndIsHeard_;  // of the player's song

  std::vector<Exchange> underWay_;
  double lastSent_ = -patience, lastHeard_ = 0;
  std::int64_t latestHeard_ = 0;

  LiveBattle latestFoe_;

  // ---- what the game has been told ----
  LiveBattle foe_;
  std::vector<MatchInvitationNotification> invitations_;
  std::vector<FriendInvitationNotification> friendInvitations_;
  std::map<std::string, bool> friendsThere_;
};

// ==== what the player wants ====

// Whoever leaves the song to chance suggests one. What the player says who came first is sung.
CustomMatchFindingRequest Suggest(const MatchFindingRequest& request, const Song& song) {
  CustomMatchFindingRequest search;
  static_cast<MatchFindingRequest&>(search) = request;
  search.week = song.week;
  search.songIndex = LevelController::ins->songs.GetIndexOfSongId(song.week, song.id).value_or(0);
  search.character = Dice().Int(0, 2);
  return search;
}

CustomMatchFindingRequest SearchFor(const IMatchRequest& request) {
  if (auto* ofSong = dynamic_cast<const CustomMatchFindingRequest*>(&request)) return *ofSong;
  const auto& level = *LevelController::ins;
  if (auto* ofWeek = dynamic_cast<const MatchFindingRequest*>(&request))
    return Suggest(*ofWeek, *level.songs.GetSong(ofWeek->week));
  const auto anything = Difficulty(Dice().Int(0, int(Difficulty::hell) + 1));
  const SongPtr song = level.songs.GetRandomSong(1, level.weeks.GetMaxWeekLocal());
  return Suggest(BattleGameConfiguration::Instance().Player->CreateMatchFindingRequest(anything, song->week),
                 *song);
}

void LiveLine::Find(const MatchRequestPtr& request) {
  Leave();
  match_.CurrentRequest = request;
  state_.queue = request->Child();
  state_.search = SearchFor(*request);
}

void LiveLine::Invite(const InvitationMatchRequest& request) {
  Meet(request.gameId, request.inviteeId);
  state_.invitation = request;
}

// The player's own has been accepted, or that of somebody else is not wanted.
void LiveLine::RemoveInvitation(const std::string& invitor) {
  if (invitor == BattleGameConfiguration::PlayerId()) return void(state_.invitation = {});
  const auto decline = [this](const std::string& gameId) {
    state_.declined.push_back(gameId);
    if (state_.declined.size() > LiveState::mostDeclined) state_.declined.erase(state_.declined.begin());
  };
  for (auto& invitation : invitations_)
    if (invitation.invitorId == invitor) decline(invitation.gameId);
  if (state_.battle.foeId != invitor || state_.IsLooking()) return;
  decline(state_.battle.gameId);
  Leave();
}

void LiveLine::Meet(const std::string& gameId, const std::string& foeId) {
  if (IsIn(gameId)) return;
  Leave();
  state_.battle.gameId = gameId;
  state_.battle.foeId = foeId;
  lastHeard_ = Time().SinceStart();
}

void LiveLine::Leave() {
  if (state_.IsLooking() || !state_.battle.gameId.empty()) farewellUntil_ = Time().SinceStart() + patience;
  ++plan_;
  match_.CurrentRequest = nullptr;
  state_.queue.clear();
  state_.invitation = {};
  state_.battle = foe_ = latestFoe_ = {};
  hasStarted_ = false;
  for (auto& tell : std::exchange(whenEndIsHeard_, {})) tell();
}

// From the lobby, a battle that is agreed on goes along.
void LiveLine::LeaveScene() {
  if (isInBattle_ || state_.IsLooking()) Leave();
  isInLobby_ = isInBattle_ = false;
  state_.friends.clear();
  friendsThere_.clear();
  invitations_.clear();
  friendInvitations_.clear();
}

void LiveLine::SendEmoji(const std::string& name) {
  auto& emojis = state_.battle.emojis;
  SaidEmoji emoji;
  emoji.number = emojis.empty() ? 1 : emojis.back().number + 1;
  emoji.name = name;
  if (emojis.size() == LiveBattle::mostEmojis) emojis.erase(emojis.begin());
  emojis.push_back(emoji);
}

void LiveLine::AnswerQuestions() {
  const auto line = shared_from_this();  // which lasts as long as its server
  LiveBattle& battle = state_.battle;
  match_.Find.answer = [line](auto& request) { line->Find(request); };
  match_.StopLiveFinding.answer = [line] { line->Leave(); };
  match_.InviteOtherPlayer.answer = [line](auto& request) { line->Invite(request); };
  match_.CancelInvitation.answer = [line](auto&, auto&) { line->Leave(); };
  match_.AcceptInvitation.answer = [line, &battle](auto& game, auto& invitor, auto&, auto& character) {
    line->Meet(game, invitor);
    battle.score.characterId = character;
  };
  match_.RemoveInvitation.answer = [line](auto& invitor, auto&) { line->RemoveInvitation(invitor); };
  match_.ListenToInvitation.answer = [line](auto&) { line->isInLobby_ = true; };
  match_.Reset.answer = [line] { line->LeaveScene(); };

  match_.ListenInGame.answer = [line, &battle](auto& game, auto& foe) {
    line->Meet(game, foe);
    line->isInBattle_ = line->hasStarted_ = true;
    line->HearOfSong(battle, line->latestFoe_);  // who sings is known before their singer is loaded
  };
  match_.SendReadyToStartGame.answer = [line, &battle](auto& game, auto&) {
    if (line->IsIn(game)) battle.isReady = true;
  };
  match_.PauseGame.answer = [line, &battle](auto& game, auto&) {
    if (line->IsIn(game)) battle.isPaused = true;
  };
  match_.ResumeGame.answer = [line, &battle](auto& game, auto&) {
    if (line->IsIn(game)) battle.isPaused = false;
  };
  match_.UpdateScore.answer = [line, &battle](auto& game, auto&, auto& score) {
    if (line->IsIn(game)) battle.score = score;
  };
  match_.SendEmoji.answer = [line](auto& emoji, auto& game, auto&) {
    if (line->IsIn(game)) line->SendEmoji(emoji);
  };
  match_.QuitGame.answer = [line](auto& game, auto&) {
    if (line->IsIn(game)) line->Leave();
  };
  match_.FinishGame.answer = [line, &battle](auto& game, auto&, auto&, auto& onSuccess, auto& onFailed) {
    if (!line->IsIn(game)) return onFailed();
    battle.isFinished = true;
    line->whenEndIsHeard_.push_back([onSuccess] { onSuccess({}); });
  };

  friendship_.ListenToInvitation.answer = [](auto&) {};  // they come with those to battles
  friendship_.ListenToFriendConnection.answer = [line](auto& id) {
    line->friendsThere_.erase(id);  // whoever asks again has forgotten
    auto& friends = line->state_.friends;
    if (friends.size() < LiveState::mostFriends && std::ranges::find(friends, id) == friends.end())
      friends.push_back(id);
  };
}

// ==== exchanges ====

double LiveLine::TimeBetween() const {
  constexpr double never = 1e9;
  if (!state_.battle.gameId.empty() && state_.invitation.gameId.empty()) return 0.25;
  return isInLobby_ || Time().SinceStart() < farewellUntil_ ? 1 : never;
}

// None waits for the one before: slow answers hold up nothing.
void LiveLine::Send() {
  constexpr double longest = 6;
  constexpr std::size_t largest = 256 << 10;
  const CloudFunction matches{GameConfig.CLOUD_FUNCTIONS_URL, "matches", GameConfig.CLIENT_DATA_TOKEN};
  if (!matches.isOn) return;
  state_.playerId = BattleGameConfiguration::PlayerId();
  ++state_.count;
  Headers headers = matches.Access();
  headers.emplace_back("Content-Type", "application/json");
  WebRequest request{.method = "POST",
                     .url = matches.Url("/exchange"),
                     .headers = std::move(headers),
                     .body = ToJson(state_),
                     .maxBytes = largest,
                     .timeout = longest};
  underWay_.push_back({state_, plan_, WebClient::The().Send(std::move(request))});
}

void LiveLine::Frame() {
  const double now = Time().SinceStart();
  if (now - lastSent_ >= TimeBetween()) {
    lastSent_ = now;
    Send();
  }
  for (std::size_t i = 0; i < underWay_.size();) {
    if (underWay_[i].answer->outcome == Outcome::running) {
      ++i;
      continue;
    }
    const Exchange ended = underWay_[i];
    underWay_.erase(underWay_.begin() + std::ptrdiff_t(i));
    End(ended);
  }
  // Nobody waits for a start of which no server tells. A song that has begun goes on without them.
  const bool isWaiting = !state_.battle.gameId.empty() && !state_.IsLooking() && !foe_.isReady;
  if (isWaiting && now - lastHeard_ > patience) LoseFoe();
}

// Of one that brought no answer, the next one tells again. Only the end of a song has a time to be heard in.
void LiveLine::End(const Exchange& exchange) {
  const auto& [said, plan, transfer] = exchange;
  std::optional<LiveAnswer> answer;
  if (transfer->outcome == Outcome::ok) try {
      answer = FromJson<LiveAnswer>(transfer->body);
    } catch (const std::exception& error) {
      LogError(std::string("an exchange with the server: ") + error.what());
    }
  if (answer && said.count > latestHeard_) {
    latestHeard_ = said.count;
    lastHeard_ = Time().SinceStart();
    HearOfOthers(said, *answer);
    if (plan == plan_) HearOfPlan(said, *answer);
  }
  if (plan == plan_ && said.battle.isFinished)
    for (auto& tell : std::exchange(whenEndIsHeard_, {})) tell();
}

// ==== what is new in their answers ====

template <class T>
bool Replace(std::vector<T>& old, const std::vector<T>& now) {
  const auto isSame = [](const T& one, const T& other) { return ToJson(one) == ToJson(other); };
  if (std::ranges::equal(old, now, isSame)) return false;
  old = now;
  return true;
}

void LiveLine::HearOfOthers(const LiveState& said, const LiveAnswer& answer) {
  if (!isInLobby_) return;
  if (Replace(invitations_, answer.invitations)) match_.OnMatchInvitations(invitations_);
  if (Replace(friendInvitations_, answer.friendInvitations))
    friendship_.OnFriendInvitations(friendInvitations_);
  for (auto& id : said.friends) {
    const bool isThere = std::ranges::find(answer.friendsThere, id) != answer.friendsThere.end();
    const auto [known, isNew] = friendsThere_.try_emplace(id, isThere);
    if (isNew || std::exchange(known->second, isThere) != isThere)
      friendship_.OnFriendConnectionChanged(id, isThere);
  }
}

void LiveLine::HearOfPlan(const LiveState& said, const LiveAnswer& answer) {
  farewellUntil_ = 0;
  if (answer.isDeclined) return match_.OnMatchInvitationDeclined(said.invitation);
  if (!answer.crossed.gameId.empty()) return match_.OnInvitationCrossed(answer.crossed);
  if (!state_.queue.empty() && !answer.foundGameId.empty() && !IsIn(answer.foundGameId)) {
    state_.battle.gameId = answer.foundGameId;
    state_.battle.foeId = answer.found.userId;
    return match_.OnFoundFoe(answer.foundGameId, answer.found);
  }
  if (state_.battle.gameId.empty() || !said.battle.Is(state_.battle)) return;
  if (answer.hasFoeLeft) return LoseFoe();
  if (!answer.foe.Is(state_.battle)) return;
  latestFoe_ = answer.foe;
  if (!std::exchange(hasStarted_, true)) {
    state_.queue.clear();
    state_.invitation = {};
    match_.OnStartingGame();
  }
  if (isInBattle_) HearOfSong(said.battle, answer.foe);
}

// That both are ready, or have finished, counts once each of them can know it. So they begin together, and
// decide by the same figures.
void LiveLine::HearOfSong(const LiveBattle& said, LiveBattle foe) {
  foe.isReady &= said.isReady;
  foe.isFinished &= said.isFinished;
  const LiveBattle before = std::exchange(foe_, foe);
  if (ToJson(foe.score) != ToJson(before.score)) match_.OnFoeScoreUpdated(foe.score);
  const int lastEmoji = before.emojis.empty() ? 0 : before.emojis.back().number;
  for (auto& emoji : foe.emojis)
    if (emoji.number > lastEmoji) match_.OnFoeEmoji(emoji.name);
  if (foe.isPaused != before.isPaused) foe.isPaused ? match_.OnFoePauseGame() : match_.OnFoeResumeGame();
  if (foe.isReady && !before.isReady) match_.OnFoeReadyToStartGame();
  if (foe.isFinished && !before.isFinished) match_.OnGameFinished();
}

void LiveLine::LoseFoe() {
  Leave();
  match_.OnFoeQuitGame();
}

Routine Talk(std::weak_ptr<LiveLine> line) {
  while (const auto now = line.lock()) {
    now->Frame();
    co_await NextFrame();
  }
}

}  // namespace

void AnswerLive(IApplicationServer& server) {
  const auto line = std::make_shared<LiveLine>(server.MatchMaking, server.Friendship);
  line->AnswerQuestions();
  StepRoutineRunner::Instance().Run(Talk(line));
}

}  // namespace quorvel
