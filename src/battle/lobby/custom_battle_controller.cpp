/*
 * Leads a player from the choice in the panel to a battle with somebody. A search fetches the
 * song, sends a request and waits for two messages: one names the foe, the next starts the game.
 * If time runs out, the server is asked for a fake foe instead. An invitation prepares the friend
 * as the foe beforehand and waits for the start without a time limit. Each way ends in
 * StartGameRoutine, which opens the song or makes the panel idle again. What has been agreed on is
 * kept in the shared configuration, which the pickers read as well.
 */
#include "battle/lobby/custom_battle_controller.h"

#include "ads/analytics_hub.h"
#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "engine/objects/json.h"
#include "engine/objects/random.h"
#include "engine/widgets/button.h"
#include "ui/popups/toast_manager.h"
#include "ui/widgets/reveal.h"

namespace quorvel {

REGISTER(CustomBattleController, Close, OnFindBattle, OnFindBattle_WithFriend, OnCancelInvitationMatch,
         OnCancelInvitingBot)

static BattleGameConfiguration& Agreed() { return BattleGameConfiguration::Instance(); }

// Those that battles leave out are not in the list.
static SongPtr AnySongOf(int firstWeek, int lastWeek) {
  const auto& level = *LevelController::ins;
  SongPtrs songs;
  for (auto& song : level.listSong())
    if (firstWeek <= song->week && song->week <= lastWeek) songs.push_back(song);
  // The index relies on Int leaving out its upper bound: 3 songs give 0 to 2. If no song lies
  // between these weeks, one is drawn from the catalogue, so that the caller has something to
  // show.
  return songs.empty() ? level.songs.SetRandomSong() : songs[std::size_t(Dice().Int(0, int(songs.size())))];
}

// ==== what the panel shows ====

void CustomBattleController::Show(BattleSearch of) {
  // Cleared before Open, which decides by it whether the panel searches or invites.
  inviteeUser = nullptr;
  Open(of, Agreed().MatchSettings.week);
  if (of == BattleSearch::ofAnything) OnFindBattle();  // there is nothing to choose
}

void CustomBattleController::Show(UserPtr user) {
  inviteeUser = std::move(user);
  Open(BattleSearch::ofInvitation, 1);
  foeUI->UpdateUI(*inviteeUser);
  inviting->InChildren<Label>()->SetText(Translated(inviteeUser->Type()));
}

void CustomBattleController::Open(BattleSearch of, int week) {
  // Set before BecomeIdle at the end, which works out from it which rows may be changed.
  search = of;
  // Each opening frees the week again, so KeepInWeek has to come after Show.
  mayChangeWeek = true;
  Owner().Get<Reveal>()->Show();
  inviting->SetActive(bool(inviteeUser));
  btnFindBattle->SetActive(!inviteeUser);
  btnInviteBattle->SetActive(bool(inviteeUser));
  playerUI->UpdateUI(*Agreed().Player);
  // Brings its songs along, and chooses the one from the match settings if it belongs to this
  // week.
  customBattleWeekController->ChangeWeek(week);
  customBattleDifficultyController->ChangeDifficulty(Agreed().MatchSettings.difficulty);
  BecomeIdle();
}

void CustomBattleController::KeepInWeek(int week, bool allowManual) {
  // Remembered, because CanChangeSetting gives the arrows back whenever the panel becomes idle.
  mayChangeWeek = allowManual;
  customBattleWeekController->ChangeWeek(week);
  customBattleWeekController->AllowManualChange(allowManual);
}

void CustomBattleController::Enabled() {
  waitingForAcceptation->Hide();
  // Loaded once; if nothing came, the next opening tries again.
  if (faces.empty()) Run(LoadFaces());
}

// Nobody shall come for a player who has left.
void CustomBattleController::Destroyed() {
  // StartGameRoutine clears both flags, so leaving the scene for a battle calls nothing off.
  if (isSearching) matchMaking().StopLiveFinding();
  if (isInviting) matchMaking().CancelInvitation(Agreed().Player->playerId, inviteeUser->Id());
}

void CustomBattleController::Close() {
  // The button is hidden while the panel is busy, and then Close does nothing, whoever calls it.
  if (closeButton->IsActive()) Owner().Get<Reveal>()->Hide();
}

void CustomBattleController::SayHowFar(const char* text) {
  btnFindBattle->InChildren<Label>(true)->SetText(Translated(text));
}

void CustomBattleController::BecomeIdle() {
  isSearching = false;
  onBusy(false);
  SayHowFar("Find a foe");
  closeButton->SetActive(true);
  // A friend who is invited stays in view; a stranger's badge goes.
  foeUI->Owner().SetActive(bool(inviteeUser));
  btnFindBattle->Get<Button>()->SetUsable(true);
  btnInviteBattle->Get<Button>()->SetUsable(true);
  CanChangeSetting(true);
}

// Leaves isSearching alone: FindBattleRoutine sets it itself, while an invitation goes without, so
// that Frame does not roll faces over the friend's.
void CustomBattleController::BecomeBusy() {
  onBusy(true);
  SayHowFar("Asking who is there …");
  waitingForAcceptation->Hide();
  closeButton->SetActive(false);
  btnFindBattle->Get<Button>()->SetUsable(false);
  btnInviteBattle->Get<Button>()->SetUsable(false);
  foeUI->Owner().SetActive(true);
  CanChangeSetting(false);
}

// Whatever chance decides shows once it has.
void CustomBattleController::CanChangeSetting(bool allow) {
  // For ofWeek, the week and the difficulty can be changed, while song and side show question
  // marks. For ofRandomWeek just the difficulty is left to the player, for ofAnything nothing.
  const bool picksSong = search == BattleSearch::ofSong || search == BattleSearch::ofInvitation;
  const bool picksWeek = picksSong || search == BattleSearch::ofWeek;
  const bool picksDifficulty = search != BattleSearch::ofAnything;
  auto show = [allow](BattlePicker& picker, bool picks) {
    picker.AllowManualChange(allow && picks);
    picks ? picker.ShowSelection() : picker.HideSelection();
  };
  show(*customBattleWeekController, picksWeek);
  // Comes after show, which has just allowed the arrows again.
  if (!mayChangeWeek) customBattleWeekController->AllowManualChange(false);
  show(*customBattleSongController, picksSong);
  show(*customBattleCharacterController, picksSong);
  show(*customBattleDifficultyController, picksDifficulty);
}

void CustomBattleController::Frame() {
  constexpr float aFace = 0.1f;
  // The time is added up during a search alone, as the first condition ends the test otherwise. A
  // new face comes about ten times a second.
  if (!isSearching || (sinceLastFace += Time().step) < aFace) return;
  sinceLastFace = 0;
  ShowSomebody();
}

Routine CustomBattleController::LoadFaces() { faces = co_await PlayerUI::LoadFaces(); }

// Who might it be, and what will they sing?
void CustomBattleController::ShowSomebody() {
  BaseUser anybody;
  anybody.avatarId = anybody.totalTrophy = Dice().Int(0, 1000);
  anybody.level = Dice().Int(1, 20);
  anybody.name = "...";
  foeUI->UpdateUI(anybody);
  AudioManager2::Instance().PlaySFX("pixelText");
  // With a song of the player's own choice, or with nothing chosen at all, just the face changes.
  if (search != BattleSearch::ofWeek && search != BattleSearch::ofRandomWeek) return;
  const int week = customBattleWeekController->GetCurrentWeek();
  // Read before ChangeSong, which sets the side anew. Taken afterwards, it would start from that
  // new side each time, and the sides would not take turns.
  const CharacterSide other = customBattleCharacterController->GetFoeCharacter();
  customBattleSongController->ChangeSong(AnySongOf(week, week));
  customBattleCharacterController->ChangeCharacter(other);
  customBattleSongController->ShowSelection();
  customBattleCharacterController->ShowSelection();
}

// ==== looking for somebody ====

void CustomBattleController::OnFindBattle() {
  // A second tap during a search is ignored; BecomeIdle opens the way again.
  if (!isSearching) Run(FindBattleRoutine());
}

Routine CustomBattleController::FindBattleRoutine() {
  isSearching = true;
  BecomeBusy();
  if (search == BattleSearch::ofRandomWeek) co_await RollWeek();
  if (search == BattleSearch::ofAnything) {
    // There is no song to download yet: the foe's answer names it, or PickAnything draws one.
    SendMatchFindingRequest(std::make_shared<FreeMatchRequest>(Agreed().Player->CreateFreeMatchRequest()));
    co_return;
  }
  const SongPtr song = customBattleSongController->GetSelectedSong();
  // Built before the download, because the rows go on rolling meanwhile. The request keeps the
  // week and the difficulty of this moment.
  const MatchRequestPtr request = BuildMatchRequest(*song);
  song->DownloadAsset(
      *this, customBattleDifficultyController->GetSelectedDifficulty(),
      [this, request] { SendMatchFindingRequest(request); }, [this] { OnLoadSongFailed(); });
}

Routine CustomBattleController::RollWeek() {
  constexpr int rolls = 6;
  constexpr float aRoll = 0.2f;
  customBattleWeekController->ShowSelection();
  // Six rolls of 0.2 seconds, 1.2 in all. The week of the last one stands and goes into the
  // request.
  for (int i = 0; i < rolls; ++i) {
    customBattleWeekController->RandomWeek();
    AudioManager2::Instance().PlaySFX("confirmMenu");
    co_await Seconds(aRoll);
  }
}

MatchRequestPtr CustomBattleController::BuildMatchRequest(const Song& song) {
  const int week = customBattleWeekController->GetCurrentWeek();
  const Difficulty difficulty = customBattleDifficultyController->GetSelectedDifficulty();
  auto& agreed = Agreed();
  // Such a request names a week and no song. The settings are kept here, too, so that the panel
  // opens with them next time.
  if (search != BattleSearch::ofSong) {
    agreed.MatchSettings = BattleMatchSettings::CreateForWeek(week, difficulty);
    return std::make_shared<MatchFindingRequest>(agreed.Player->CreateMatchFindingRequest(difficulty, week));
  }
  const CharacterSide side = customBattleCharacterController->GetSelectedCharacter();
  // Songs travel as their place within a week, which OnFoundFoe turns back into a song; -1 stands
  // for one that has no place there.
  const int index = LevelController::ins->songs.GetIndexOfSongId(week, song.id).value_or(-1);
  agreed.MatchSettings = BattleMatchSettings::CreateForSong(song.id, week, difficulty, side);
  return std::make_shared<CustomMatchFindingRequest>(
      agreed.Player->CreateCustomMatchFindingRequest(difficulty, week, index, side));
}

static void Count(const IMatchRequest& request, bool isCustom, const std::string& song) {
  const std::string panel = "CustomBattleController";
  // Counted by its name alone, as nobody has chosen a week or a song for it.
  if (dynamic_cast<const FreeMatchRequest*>(&request))
    return Analytics::SendDesignEvent(panel + ":FreeMatch");
  Analytics::SendDesignEvent(
      Key(panel, ":CustomMatch:", isCustom ? "True" : "False", ":", request.Week(), ":", song),
      float(request.Difficulty()));
}

void CustomBattleController::SendMatchFindingRequest(MatchRequestPtr request) {
  // Comes before the subscription, as OnFoundFoe judges by the foe and the kind of match that are
  // kept here. Events and timer are ready before Find, so that even a quick answer meets them.
  Agreed().ResetMatch();
  Agreed().IsRankedMatch = true;
  SubscribeMatchEvents();
  StopTimer(searchTimer);
  searchTimer =
      timerController->Wait(GameConfig.Online.FIND_FOE_TIMEOUT_SECONDS, [this] { OnFindingFoeTimeOut(); });
  matchMaking().Find(request);
  Count(*request, search == BattleSearch::ofSong, customBattleSongController->GetSelectedSong()->id);
}

void CustomBattleController::OnLoadSongFailed() {
  // This request has not been sent and has no timer yet, so becoming idle is enough.
  BecomeIdle();
  ToastTranslated("Load asset fail, please try again!");
}

// ==== what the server tells ====

void CustomBattleController::SubscribeMatchEvents() {
  // Whatever an earlier search has subscribed goes first, so that one message is not handled
  // twice.
  UnsubscribeMatchEvents();
  IMatchMaking& match = matchMaking();
  match.OnFoundFoe.Add(this, [this](auto& game, auto& response) { OnFoundFoe(game, response); });
  match.OnStartingGame.Add(this, [this] { OnStartingGame(); });
  match.OnMatchInvitationDeclined.Add(this, [this](auto& declined) { OnDeclinedMatchInvitaion(declined); });
}

void CustomBattleController::UnsubscribeMatchEvents() {
  IMatchMaking& match = matchMaking();
  match.OnFoundFoe.Remove(this);
  match.OnStartingGame.Remove(this);
  match.OnMatchInvitationDeclined.Remove(this);
}

// From now on there is as much time again for the game to start. Nobody gets more by being found again, or
// comes in the place of a friend who was invited.
void CustomBattleController::OnFoundFoe(const std::string& gameId, const OnFoundFoeResponse& response) {
  Log("OnFoundFoe: " + ToJson(response));
  if (Agreed().IsInvitationMatch) return;
  // The foe sends a week and a place in it, which are looked up in our own catalogue. Without such
  // a song the message is dropped, and the timer runs on towards a bot.
  const SongPtr song = LevelController::ins->songs.GetSongByIndex(response.week, response.songIndex);
  if (!song) return LogError("the foe's catalogue has a song that is not in ours");
  auto foe = std::make_shared<FoundFoe>(response.ToFoundFoe(song->id));
  if (search == BattleSearch::ofAnything)
    foe->difficulty = Difficulty(std::clamp(response.difficultyIndex, 0, int(Difficulty::hell)));
  // Asked before the foe is stored below: a missing foe is the sign that this is the first one
  // found, and just that one restarts the timer.
  if (searchTimer && !Agreed().Foe) searchTimer->Reset();
  Agreed().Foe = foe;
  Agreed().GameId = gameId;
}

void CustomBattleController::OnStartingGame() {
  // Gives null if there is no foe, or one of another kind, and then nothing starts.
  const auto foe = std::dynamic_pointer_cast<FoundFoe>(Agreed().Foe);
  const SongPtr song = foe ? LevelController::ins->songs.GetSong(foe->songId) : nullptr;
  if (!song) return LogError("a battle would start, but nobody has been found");
  DebugLog::Log("OnStartingGame: Starting game with LiveFoe");
  // Neither a second start message nor the timeout may come in between once the battle is on its
  // way.
  UnsubscribeMatchEvents();
  StopTimer(searchTimer);
  AnalyticsHub::MatchEvents.OnLiveMatch(song->id, inviteeUser ? inviteeUser->Type() : foe->Type());
  Run(StartGameRoutine(song, foe->character, foe->difficulty));
}

// ==== a friend ====

void CustomBattleController::OnFindBattle_WithFriend() {
  const auto& player = *Agreed().Player;
  const SongPtr song = customBattleSongController->GetSelectedSong();
  InvitationMatchRequest request;
  request.avatarId = player.avatarId;
  request.level = player.level;
  request.character = int(customBattleCharacterController->GetSelectedCharacter());
  request.difficulty = customBattleDifficultyController->GetSelectedDifficulty();
  // Taken from the song itself, so that week and place fit together whatever the row of weeks
  // shows.
  request.week = song->week;
  request.songIndex = LevelController::ins->songs.GetIndexOfSongId(song->week, song->id).value_or(-1);
  // Made here, not by the server: a refusal is later matched to this invitation by it.
  request.gameId = NewUniqueId();
  request.totalTrophy = player.TotalTrophy();
  request.invitorId = player.playerId;
  request.invitorName = player.name;
  request.inviteeId = inviteeUser->Id();
  request.favoriteCharacter = player.favoriteCharacter;

  BecomeBusy();
  // The request is copied into the callback, as this method has long returned when the download
  // ends.
  song->DownloadAsset(
      *this, request.difficulty, [this, request] { SendMatchInvitation(request); },
      [this] { OnLoadSongFailed(); });
}

// The answer may come at once: all that it needs is there first. Nobody else comes in the friend's place,
// however long that takes.
void CustomBattleController::SendMatchInvitation(const InvitationMatchRequest& request) {
  const CharacterSide side{request.character};
  auto foe = std::make_shared<FoundFoe>();
  // Copies just what users have in common. The object stays a FoundFoe, which OnStartingGame needs
  // for its cast.
  static_cast<BaseUser&>(*foe) = *inviteeUser;
  foe->id = request.inviteeId;
  foe->totalTrophy = inviteeUser->TotalTrophy();
  // The friend gets the side that the player has left free.
  foe->character = OtherSide(side);
  foe->difficulty = request.difficulty;
  foe->songId = customBattleSongController->GetSelectedSong()->id;

  auto& agreed = Agreed();
  agreed.Foe = foe;
  agreed.GameId = request.gameId;
  agreed.IsInvitationMatch = true;
  agreed.IsRankedMatch = inviteeUser->Type() == foe->Type();  // met in a battle before, and no friend yet
  agreed.MatchSettings =
      BattleMatchSettings::CreateForSong(foe->songId, request.week, request.difficulty, side);
  // An invitation sets no timer of its own, and one from an earlier search must not bring a bot
  // into it.
  StopTimer(searchTimer);
  SubscribeMatchEvents();
  isInviting = true;
  waitingForAcceptation->Show(Translated("Waiting for your friend"), [this] { OnCancelInvitationMatch(); });
  waitingForAcceptation->DisableToRetry();
  matchMaking().InviteOtherPlayer(request);
}

void CustomBattleController::OnDeclinedMatchInvitaion(const InvitationMatchRequest& declined) {
  // A refusal without an id counts as meant for the present invitation. One with another id
  // belongs to an earlier one and is ignored, as is any that comes when nobody is being invited.
  const bool isOlder = !declined.gameId.empty() && declined.gameId != Agreed().GameId;
  if (isOlder || !isInviting) return;
  // Goes before the message, because it hides the same box that the message needs.
  EndInvitation();
  waitingForAcceptation->Show(Translated("Your friend can't sing right now."),
                              [this] { waitingForAcceptation->Hide(); });
  waitingForAcceptation->AllowToRetry();
}

void CustomBattleController::OnCancelInvitationMatch() { EndInvitation(); }

void CustomBattleController::EndInvitation() {
  // Stops listening before the server is told, so that no late answer starts a game that has been
  // called off. The friend stays in inviteeUser, and BecomeIdle makes the button usable for
  // another try.
  UnsubscribeMatchEvents();
  matchMaking().CancelInvitation(Agreed().Player->playerId, inviteeUser->Id());
  isInviting = false;
  waitingForAcceptation->Hide();
  Agreed().ResetMatch();
  BecomeIdle();
}

void CustomBattleController::Meet(FoundFoe foe, const std::string& gameId) {
  // The song has to be in our catalogue, as its week is read at once. All that is needed from foe
  // is taken before it is moved away below.
  const int week = LevelController::ins->songs.GetSong(foe.songId)->week;
  auto& agreed = Agreed();
  // Stored before Open, which reads song, side and difficulty from it.
  agreed.MatchSettings =
      BattleMatchSettings::CreateForSong(foe.songId, week, foe.difficulty, OtherSide(foe.character));
  agreed.Foe = std::make_shared<FoundFoe>(std::move(foe));
  agreed.GameId = gameId;
  agreed.IsRankedMatch = false;
  agreed.IsInvitationMatch = true;
  inviteeUser = nullptr;
  Open(BattleSearch::ofSong, week);
  BecomeBusy();
  // Both sides have agreed by now, so the start is called directly instead of waiting for the
  // server's message.
  OnStartingGame();
}

// ==== a bot instead ====

void CustomBattleController::StopTimer(Timer& timer) {
  timerController->RemoveTimer(timer);
  // Cleared in the caller's own variable, since OnFoundFoe asks by it whether a timer is running.
  timer = nullptr;
}

void CustomBattleController::OnFindingFoeTimeOut() {
  DebugLog::Log("OnFindingFoeTimeOut: Timeout reached for random match, falling back to BOT");
  // A foe who is found too late must not take the bot's place. isSearching stays true, so that the
  // faces go on rolling while the bot is asked for.
  UnsubscribeMatchEvents();
  StopTimer(searchTimer);
  matchMaking().StopLiveFinding();
  // Set before the routine runs, because that one stops it once the answer is there.
  botTimer = timerController->Wait(GameConfig.Online.FIND_BOT_TIMEOUT_SECONDS, [this] { OnBotIsLate(); });
  botSearch = Run(OnFindBattle_fake());
}

// Nobody has to wait for a server that says nothing.
void CustomBattleController::OnBotIsLate() {
  // The search goes on behind this box, which just offers a way out; an answer that still comes
  // hides it and starts the battle.
  waitingForAcceptation->Show(Translated("Still looking for somebody"), [this] { OnCancelInvitingBot(); });
  waitingForAcceptation->DisableToRetry();
}

void CustomBattleController::OnCancelInvitingBot() {
  // Stopped first, so that a late answer cannot start a battle after the player has given up.
  if (botSearch) botSearch->Stop();
  StopTimer(botTimer);
  waitingForAcceptation->Hide();
  BecomeIdle();
}

Routine CustomBattleController::OnFindBattle_fake() {
  if (search == BattleSearch::ofAnything) PickAnything();
  // When a song has been rolling, this is the one that showed last. It may differ from the one
  // downloaded at the start, and StartGameRoutine fetches what it needs.
  const SongPtr song = customBattleSongController->GetSelectedSong();
  auto& agreed = Agreed();
  FakeFoeRequest request;
  request.playerId = agreed.Player->playerId;
  request.totalTrophy = agreed.Player->TotalTrophy();
  request.songId = song->id;
  request.songWeek = song->week;
  request.difficulty = customBattleDifficultyController->GetSelectedDifficulty();
  request.character = int(customBattleCharacterController->GetSelectedCharacter());
  const auto answer = co_await Ask(ApplicationServerHost::Server().GetFakeFoe, request);
  // No answer and one that cannot be read end the same way, without a foe.
  const auto foe = answer ? FakeFoe::Read(*answer) : nullptr;
  StopTimer(botTimer);
  waitingForAcceptation->Hide();
  if (!foe) {
    // Comes before the offer to retry, because OnFindBattle refuses as long as isSearching is set.
    BecomeIdle();
    somethingWentWrong->Show([this] { OnFindBattle(); });
    co_return;
  }
  agreed.Foe = foe;
  agreed.GameId.clear();  // nobody else waits for this one
  AnalyticsHub::MatchEvents.OnFakeFoeMatch(song->id);
  co_await StartGameRoutine(song, foe->character, foe->difficulty);
}

void CustomBattleController::PickAnything() {
  const auto& level = *LevelController::ins;
  const SongPtr song =
      level.songs.GetRandomSong(1, level.weeks.GetMaxWeekLocal());  // the first one is a lesson
  // From the week downwards, as each of these calls sets the rows that depend on it. The bounds
  // above count on Int leaving out the upper one: 0 or 1 for the side, 0 up to hell for the
  // difficulty.
  customBattleWeekController->ChangeWeek(song->week);
  customBattleSongController->ChangeSong(song);
  customBattleCharacterController->ChangeCharacter(CharacterSide(Dice().Int(0, 2)));
  customBattleDifficultyController->ChangeDifficulty(Difficulty(Dice().Int(0, int(Difficulty::hell) + 1)));
}

// ==== the battle begins ====

Routine CustomBattleController::StartGameRoutine(SongPtr song, CharacterSide foeSide, Difficulty difficulty) {
  constexpr float introduction = 1;  // long enough to see whom one meets, and on which song
  auto& agreed = Agreed();
  if (inviteeUser) matchMaking().RemoveInvitation(agreed.Player->playerId, inviteeUser->Id());
  // Ends the rolling of faces, so that the rows set below keep what they show.
  isSearching = isInviting = false;
  SayHowFar("On the way to the match");
  waitingForAcceptation->Hide();
  foeUI->UpdateUI(*agreed.Foe);
  customBattleWeekController->ChangeWeek(song->week);
  customBattleSongController->ChangeSong(song);
  // After the song, which would otherwise put its own side here.
  customBattleCharacterController->ChangeCharacter(OtherSide(foeSide));
  customBattleDifficultyController->ChangeDifficulty(difficulty);
  // Rows that were left to chance had a question mark until now.
  for (BattlePicker* picker : std::initializer_list<BattlePicker*>{
           customBattleWeekController.Get(), customBattleSongController.Get(),
           customBattleCharacterController.Get(), customBattleDifficultyController.Get()})
    picker->ShowSelection();
  // The player is swapped when the foe sings as Boyfriend. Set before MakePlay, which is told just
  // the song and the difficulty.
  agreed.IsSwapCharacter = foeSide == CharacterSide::Boyfriend;
  OnGoingToMatchEvent();
  AudioManager2::Instance().PlaySFX("confirmMenu");
  co_await Seconds(introduction);

  SongStart start{.play = agreed.MakePlay(song, difficulty)};
  start.play.from = SceneController::Here();
  const Ref<SceneController> scene = Owner().InParents<SceneController>();
  // Paused at first, so that the music can go on if the song cannot be fetched; it is stopped once
  // the song is there.
  AudioManager2::Instance().PauseBGM();
  const bool isThere = co_await scene->FetchSong(start);
  if (isThere) {
    AudioManager2::Instance().StopBGM();
    scene->SingSong(start);
    co_return;
  }
  // The others are told that the player will not come. A bot's match has an empty id, and nobody
  // to tell.
  if (!agreed.GameId.empty()) matchMaking().QuitGame(agreed.GameId, agreed.Player->playerId);
  // The foe is forgotten before the panel becomes idle, and the next search starts afresh.
  agreed.ResetMatch();
  AudioManager2::Instance().PlayBGM();
  BecomeIdle();
}

}  // namespace quorvel
