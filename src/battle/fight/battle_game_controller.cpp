/*
 * Runs one battle on top of the common lane game. Created takes the Battle from the play, Started
 * builds the books and the scoreboard, and the song begins once both sides are ready. Hits and
 * misses of both singers then move one health bar, and for a live foe the figures travel through
 * matchMaking(). The end runs from EndSong over FinishBattle to ShowEnd, each of which acts once:
 * isEnding_, awaitsOutcome_ and isSettled_ see to that. Interruptions are kept in battleState for
 * the match and in pausedAt for the player's own absence.
 */
#include "battle/fight/battle_game_controller.h"

#include "battle/rules/played_songs_store.h"
#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/values/setting_controller.h"
#include "engine/driver/engine.h"
#include "hud/game_ui.h"
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/note_field.h"
#include "lanes/note_object.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/hits.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "play/sequences.h"
#include "play/song_screen.h"
#include "play/song_singers.h"
#include "play/song_view.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/common_popup.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(BattleGameController, GotoBattleScene, QuitLiveGame, QuitBattleWithPenalty)

// ==== before the song ====

void BattleGameController::Created() {
  LaneGameController::Created();
  // An errand that is no Battle is replaced by an empty one, so the other methods can follow
  // battle without a check. Started turns back when the song or the foe's play is missing.
  battle = std::dynamic_pointer_cast<Battle>(play.errand);
  if (!battle) battle = std::make_shared<Battle>();
  play.isSwapCharacter = battle->IsSwapCharacter;
  foeGamePlay = FoeGamePlay::Of(battle->Foe);
  view.hasNamesBelowBar = true;
}

void BattleGameController::Started() {
  if (!play.song || !foeGamePlay) {
    LogError("a battle needs a song and a foe");
    return GotoBattleScene();
  }
  // Made once song and foe are known. QuitLiveGame and Destroyed take null books as a sign that no
  // battle came about.
  books = std::make_unique<BattleBooks>(*battle, play.song->id);
  scoreboard = std::make_unique<BattleScoreboard>(scoring.match, *foeGamePlay);
  BattleGameConfiguration::Instance().Player->RefreshFavoriteCharacter();
  playerEmojiController->SetActive(!battle->IsTrainerMatch());  // a trainer only sings
  // Messages can arrive from here on, before the map is loaded. The handlers therefore check
  // CanBeInterrupted() or just note what they heard.
  if (IsLive()) SubscribeLiveGame();
  LaneGameController::Started();
  AlphaLoading::Instance().EndLoading(0.5f);
}

Routine BattleGameController::LoadMapData(SongPtr song) {
  co_await LaneGameController::LoadMapData(song);
  if (!flow.isMapLoaded) co_return;  // the load has told why
  CountNotes();
  healthBar->SetMaxHealth(float(GameConfig.Online.MAX_HEALTH));
  if (auto& figure = healthBar->txtHealth) figure->Owner().SetActive(false);  // both shares stand below
  gameUI->Owner().Get<StandsBesideSingers>()->StandBesideSingers();
  auto timer = [this](float seconds, auto action) {
    auto made = std::make_shared<OneShotTimeoutTimer>(seconds);
    made->AddListener([this, action] { (this->*action)(); });
    timerController->AddTimer(made);
    return made;
  };
  // Both timers are only made here. EndSong starts this one when a live match has been told of the
  // end; OnFoePauseGame starts the other, which treats too long a pause as leaving.
  endSongTimer = timer(GameConfig.Online.END_SONG_TIMEOUT_SECONDS, &BattleGameController::FinishBattle);
  foePauseTimer =
      timer(GameConfig.Online.FOE_PAUSE_GAME_TIMEOUT_SECONDS, &BattleGameController::OnFoeQuitGame);
  // Comes after CountNotes and SetMaxHealth, since it shows a share of that maximum.
  RefreshHealthBar();
  if (IsAway()) {  // nobody begins a battle behind the player's back
    PauseGame();
    co_await Until([this] { return !IsAway(); });
    // The foe may have left during the wait; then the game stays paused.
    if (battleState == BattleState::Normal) ResumeGame();
  }
  matchMaking().SendReadyToStartGame(battle->GameId, BattleGameConfiguration::PlayerId());
  // A foe who left during the load was only noted in hasFoeQuit_, because the map was not there
  // yet. That is made up for here.
  hasFoeQuit_ ? OnFoeQuitGame() : CheckStartGame();
}

// Nothing comes back when the looks are not at hand or the id is unknown; LoadSinger then falls
// back to the usual singer.
static std::optional<CharacterResource> SingerCalled(const std::string& id) {
  const auto looks = LookKind::Of(Look::player).Looks();
  const auto* found = looks ? looks->Find(id) : nullptr;
  return found ? std::optional(*found) : std::nullopt;
}

// The player's own singer and the foe's, on whichever side each of them sings. Whoever has chosen nobody has
// the usual one.
Routine BattleGameController::LoadSinger(CharacterRole role, Ref<MapData> others) {
  if (battle->IsTrainerMatch()) return singers.Load(role, others);
  const LookKind& all = LookKind::Of(Look::player);
  // Unswapped, the player has the role Boyfriend: true != false. Swapped, the same role gives true
  // != true, so it belongs to the foe and the other role to the player.
  const bool isPlayers = (role == CharacterRole::Boyfriend) != play.isSwapCharacter;
  const auto chosen = isPlayers                            ? all.Chosen()
                      : battle->Foe->IsSelectedCharacter() ? SingerCalled(battle->Foe->favoriteCharacter)
                                                           : std::nullopt;
  return singers.LoadGuest(role, chosen ? chosen : SingerCalled(all.usual));
}

// A hold heals nobody: the bar shows how the battle stands.
void BattleGameController::LoadDifficultyConfig(Difficulty difficulty) {
  LaneGameController::LoadDifficultyConfig(difficulty);
  // Set after the base class has loaded its values, so that they cannot replace the 0.
  health.hpBonusByLongNoteRatio = 0;
}

// The foe's lanes are a small stage of their own: below the foe in a wide window, above on an upright screen.
void BattleGameController::FitCameraToScreen() {
  LaneGameController::FitCameraToScreen();
  const Ref<Board> foes = lanes.BoardOf(true);
  if (!foes || !foes->Has(true) || foes->Has(false)) return;
  const Vec2 corner = mainCamera->ScreenToWorld({0, 0}).Flat();
  const Vec2 place = view.isWide ? corner + Vec2(1.25f, 1.4f) : Vec2(-1.8f, 1.78f);
  // Swapped sides mirror the place: upright, x goes from -1.8 to 1.8 and y stays 1.78. In a wide
  // window with its corner at (-8, -4.5) the board stands at (-6.75, -3.1), or at x 6.75 when
  // swapped.
  foes->Owner().position = {play.isSwapCharacter ? -place.x : place.x, place.y};
  // After the move, so that the new places are the ones recorded.
  foes->RecordPlaces();
  gameUI->Owner().Get<StandsBesideSingers>()->MakeRoomForFoe();
}

// As fast for both, whatever each of them is used to.
void BattleGameController::resetSpeed() {
  // With a default of 10, an offset of 2 from the level and a multiple of 1.5 the speed is 18.
  speed.ChangeSpeed((GameConfig.DEFAULT_BOX_SPEED + musicController->levelData->offsetSpeed) *
                    speed.speedMultiple);
}

// Both sides of the chart. Where one has nothing to sing, both get the same.
void BattleGameController::CountNotes() {
  const NoteFilter& gaps = boards[0]->filter;
  // Two swaps cancel each other: a swapped play of a song whose data is swapped, too, counts as
  // unswapped.
  const bool isSwapped = play.isSwapCharacter != play.song->isDataSwap;
  // The box speed and the gaps of the first board go into the count, so both have to be set before
  // this runs.
  const SongDetail detail = musicController->GetSongDetail(
      isSwapped, mapData->noteMappingData,
      {speed.boxSpeed, gaps.minTimeBetweenTwoNote, gaps.minTimeBetweenTwoSpecialNote});
  scoring.match.TotalNotes = detail.TotalPlayerNotes;
  scoring.match.TotalUncombinedNotes = detail.TotalPlayerUncombinedNotes;
  foeGamePlay->TotalNotes = detail.TotalFoeNotes;
  foeGamePlay->TotalUncombinedNotes = detail.TotalFoeUncombinedNotes;
  notes.isMirrored = detail.GenerateSameNote;
  Log(fmt::format("SONG DETAIL: {}, {}, {}, {}, box speed: {}", detail.TotalPlayerNotes,
                  detail.TotalPlayerUncombinedNotes, detail.TotalFoeNotes, detail.TotalFoeUncombinedNotes,
                  speed.boxSpeed));
}

// ==== the start, for which both wait ====

void BattleGameController::StartIntro() {
  if (!battle->IsTrainerMatch()) sequences.ClearStartAnimations();
  LaneGameController::StartIntro();
}

void BattleGameController::StartAnimationEnd() {
  // Against a bot or a trainer nobody has to be waited for. In a live battle the end of the
  // animation just reports this side as ready, and CheckStartGame decides.
  if (!IsLive()) return LaneGameController::StartAnimationEnd();
  isPlayerReady = true;
  waitingForOpponentText->SetActive(!isFoeReady);
  CheckStartGame();
}

// Called whenever one of the conditions may have changed: after the load, after the animation,
// when the foe is ready and when the player returns. Whichever comes last starts the song, and
// isGameStarted keeps later calls from doing it again.
void BattleGameController::CheckStartGame() {
  const bool areReady = isPlayerReady && isFoeReady && !IsAway();
  if (!areReady || flow.isGameStarted || battleState != BattleState::Normal) return;
  DebugLog::Log("BattleGameController.CheckStartGame: Both players are ready, starting game");
  waitingForOpponentText->SetActive(false);
  // Calls the base class directly: the override here would come back to CheckStartGame.
  LaneGameController::StartAnimationEnd();
}

// ==== notes ====

// Its place in the chart, where both devices have the same.
int BattleGameController::IdOf(const BoxBaseData& note) const {
  // The boxes have to be sorted by start time for the binary search. It finds the first note of
  // that moment, and the loop goes on to the right lane among those that start together. mirrorBox
  // is taken off first, so a mirrored note finds its original. With starts at 1.0, 1.5, 1.5 and
  // 2.0, the second note at 1.5 has the id 2.
  const Notes& all = musicController->levelData->boxes;
  auto found = std::ranges::lower_bound(all, note.start_time, {}, &BoxBaseData::start_time);
  const int lane = note.note_id - note.mirrorBox;
  while (found != all.end() && (*found)->start_time == note.start_time && (*found)->note_id != lane) ++found;
  return int(found - all.begin());
}

void BattleGameController::OnBoxTriggerPrefectLine(BoxBase& note) {
  // A note can reach the line more than once; without this the foe's answer to it would count
  // again.
  if (note.isTriggerPerfect) return;
  LaneGameController::OnBoxTriggerPrefectLine(note);
  if (const std::string emoji = foeGamePlay->PickEmoji(note.isOpponent, GetHealthRate()); !emoji.empty())
    onFoeEmoji(emoji);
  // LetFoeSing follows boxBaseData without a check.
  if (note.isOpponent && note.boxBaseData) LetFoeSing(note);
}

void BattleGameController::LetFoeSing(BoxBase& note) {
  const FoeNote sung{IdOf(*note.boxBaseData), note.Pieces()};
  // First the foe's play decides how the note goes, then Count books it and returns the extra
  // reward. A miss lets the note pass and the singers on that side stumble; anything else shows
  // points and reward as one sum.
  const FoeAnswer answer = foeGamePlay->DecideFoeNote(sung);
  const int reward = foeGamePlay->Count(sung, answer);
  if (answer.IsMiss()) {
    note.LetPass();
    for (auto& singer : mapData->GetOpPlayer(note.noteTag)) singer->MissNote(note.lane);
  } else {
    tapScoreCenterController->ShowFoeBoxEffect(note.lane, answer.judgement,
                                               foeGamePlay->PerfectContinueCount(), answer.points + reward);
  }
  RefreshHealthBar();
}

void BattleGameController::updateScore(const Hit& hit) {
  if (hit.held < 1) return;  // let go at once
  // The same sum is shown to the player: 3 held and a reward of 5 appear as 8.
  const int reward = scoreboard->RecordPlayerHit(IdOf(*hit.note), hit.held, hit.pieces, hit.judgement);
  tapScoreCenterController->ShowPlayerBoxEffect(hit.lane, hit.judgement, scoring.match.PerfectContinueCount(),
                                                hit.held + reward);
  OnPlayerScored();
}

void BattleGameController::ProcessMiss(const Hit& hit) {
  const int cost = GameConfig.Online.MISS_POINT_BY_NOTE;
  scoring.CountMiss(hit);
  // A wrong press belongs to no note, so hit.note is not used here and the singers are found by
  // the tag of the last note that was hit. The other branch needs the note for its id.
  if (hit.kind == Hit::wrongPress) {
    scoreboard->RecordWrongPress();
    if (SettingController::isVibration) Vibrate(0.02f);
    for (auto& singer : mapData->GetMyPlayer(hits.lastHitNoteTag)) singer->MissNote(hit.lane);
  } else {
    scoreboard->RecordPlayerMiss(IdOf(*hit.note), cost);
  }
  tapScoreCenterController->ShowScoreEffect(-cost, hit.lane);
  OnPlayerScored();
}

void BattleGameController::OnPlayerScored() {
  // Sent before the bar is refreshed: the refresh may end the song, and the foe should have the
  // last figures by the time FinishGame is called.
  if (IsLive()) SendPlayerScore();
  RefreshHealthBar();
}

void BattleGameController::RefreshHealthBar() {
  // The rate is a share of the bar: 0.6 of a maximum of 100 stands at 60.
  healthBar->SetPlayerHealth(healthBar->MAX_HEALTH * GetHealthRate());
  gameUI->UpdateScoreInfo();
  // EndSong can lead back here through FinishBattle. The second call to it returns at once,
  // because isEnding_ is already set.
  if (GameConfig.Online.END_GAME_WHEN_OUT_OF_HEALTH > 0 && scoreboard->IsDecided()) EndSong();
}

// ==== somebody elsewhere ====

void BattleGameController::SubscribeLiveGame() {
  IMatchMaking& match = matchMaking();
  match.OnFoeScoreUpdated.Add(this, [this](auto& score) { OnUpdateScoreFromCloud(score); });
  match.OnFoeEmoji.Add(this, [this](auto& emoji) { onFoeEmoji(emoji); });
  match.OnFoeQuitGame.Add(this, [this] { OnFoeQuitGame(); });
  match.OnFoePauseGame.Add(this, [this] { OnFoePauseGame(); });
  match.OnFoeResumeGame.Add(this, [this] { OnFoeResumeGame(); });
  match.OnGameFinished.Add(this, [this] { FinishBattle(); });
  match.OnFoeReadyToStartGame.Add(this, [this] {
    isFoeReady = true;
    waitingForOpponentText->SetActive(false);
    CheckStartGame();
  });
  // Listening begins after all handlers are in place, so no message can slip by in between.
  match.ListenInGame(battle->GameId, battle->Foe->Id());
  SendPlayerScore();  // says who sings
}

void BattleGameController::SendPlayerScore() {
  const MatchStats& stats = scoring.match;
  UpdatingPlayerScoreRequest score;
  score.totalHit = stats.Hit;
  score.totalMiss = stats.Miss;
  // Cut off, not rounded: 0.876 is sent as 87.
  score.accuracy = int(stats.Accuracy() * 100);
  score.totalPerfect = stats.Perfect;
  score.totalRewardScore = stats.RewardScore;
  score.characterId = BattleGameConfiguration::Instance().Player->favoriteCharacter;
  matchMaking().UpdateScore(battle->GameId, BattleGameConfiguration::PlayerId(), score);
}

void BattleGameController::OnUpdateScoreFromCloud(const UpdatingFoeScoreResponse& score) {
  // The cast is not checked at run time. It relies on FoeGamePlay::Of having made a
  // LiveFoeGamePlay, and on this handler being subscribed for live battles alone.
  static_cast<LiveFoeGamePlay&>(*foeGamePlay).Take(score);
  if (!score.characterId.empty()) battle->Foe->favoriteCharacter = score.characterId;
  // The figures are taken at any time, only the bar has to wait: for the map before the song, and
  // for FinishBattle after it, which refreshes once more.
  if (flow.isMapLoaded && !isEnding_) RefreshHealthBar();
}

bool BattleGameController::CanBeInterrupted() const { return flow.isMapLoaded && !isEnding_; }

void BattleGameController::UpdateBattleState(BattleState state) {
  // All three signs follow from the one state, so no two of them show together.
  battleState = state;
  matchDisconnection->SetActive(state == BattleState::Disconnected);
  matchFoeDisconnection->SetActive(state == BattleState::FoeDisconnected);
  matchFoePaused->SetActive(state == BattleState::FoePauseGame);
}

void BattleGameController::OnFoePauseGame() {
  // A pause counts in the normal state alone, so it cannot cover up a foe who has left or a match
  // that is already lost.
  if (!CanBeInterrupted() || battleState != BattleState::Normal) return;
  PauseGame();
  foePauseTimer->Start();
  UpdateBattleState(BattleState::FoePauseGame);
}

void BattleGameController::OnFoeResumeGame() {
  if (!CanBeInterrupted() || battleState != BattleState::FoePauseGame) return;
  foePauseTimer->Stop();
  UpdateBattleState(BattleState::Normal);
  if (!pausedAt) ResumeGame();  // else both have to be back
}

// Also one who has paused for too long. While the song loads, that waits.
void BattleGameController::OnFoeQuitGame() {
  // Noted before the checks, because LoadMapData asks for it when the foe leaves during the load.
  hasFoeQuit_ = true;
  if (!CanBeInterrupted() || battleState == BattleState::Disconnected) return;
  PauseGame();
  books->Forgive();
  waitingForOpponentText->SetActive(false);
  UpdateBattleState(BattleState::FoeDisconnected);
}

// ==== interruptions ====

// A bot waits for whoever looks away. Somebody else sings on.
bool BattleGameController::IsAway() const {
  return IsLive() ? Engine::The().IsHidden() : !Engine::The().IsWatched();
}

void BattleGameController::AppPaused(bool paused) {
  // Live battles answer to AppHidden alone. The others pause here, and go on when no other state
  // holds the match.
  if (IsLive() || !CanBeInterrupted()) return;
  if (paused)
    PauseGame();
  else if (battleState == BattleState::Normal)
    ResumeGame();
}

void BattleGameController::AppHidden(bool hidden) {
  if (battle->IsTrainerMatch()) return;
  hidden ? GoAway() : ComeBack();
  // A start that was held back by IsAway() may be possible now.
  CheckStartGame();
}

void BattleGameController::GoAway() {
  // A foe's pause does not count as over: the player can go away during it, and then pausedAt
  // keeps OnFoeResumeGame from going on without them.
  const bool isOver = battleState == BattleState::Disconnected || battleState == BattleState::FoeDisconnected;
  if (!CanBeInterrupted() || !flow.isGameStarted || isOver) return;
  pausedAt = Time().SinceStart();
  if (IsLive()) matchMaking().PauseGame(battle->GameId, BattleGameConfiguration::PlayerId());
  PauseGame();
  books->GoAway();
}

void BattleGameController::ComeBack() {
  if (!pausedAt) return;
  // Reading the time also empties pausedAt, so a second call does nothing and the foe's return can
  // resume the game again. Gone at 12.0 and back at 45.5 makes 33.5 seconds.
  const double away = Time().SinceStart() - *std::exchange(pausedAt, {});
  // The books judge whether the absence was too long. If so the match ends as disconnected, and
  // the foe is not told of a return.
  if (!books->ComeBack(away)) {
    PauseGame();
    return UpdateBattleState(BattleState::Disconnected);
  }
  if (IsLive()) matchMaking().ResumeGame(battle->GameId, BattleGameConfiguration::PlayerId());
  if (battleState == BattleState::Normal) ResumeGame();
}

// ==== the end ====

void BattleGameController::EndSong() {
  if (std::exchange(isEnding_, true)) return;
  flow.StopPlay(GameState::PRE_GAME_OVER);
  EndHolds();
  PlayedSongsStore::AddPlayedSong(songID);
  // Has to be set before FinishBattle, which does nothing without it.
  awaitsOutcome_ = true;
  if (!IsLive()) return FinishBattle();
  // The foe has a little time from when the last notes can be known there: both decide by the same figures.
  const auto wait = [self = Ref<BattleGameController>(this)] {
    // The answer may come when the scene is gone, or after OnGameFinished has already ended the
    // battle; the timer must not start then. The same function serves as answer and as failure, so
    // the battle ends even when the call fails.
    if (self && self->awaitsOutcome_) self->endSongTimer->Start();
  };
  matchMaking().FinishGame(
      battle->GameId, battle->Foe->Id(), BattleGameConfiguration::PlayerId(), [=](auto&) { wait(); }, wait);
}

SongTrophy BattleGameController::BuildSongTrophy() const {
  const MatchStats& stats = scoring.match;
  SongTrophy song;
  song.songId = songID;
  song.playerId = BattleGameConfiguration::PlayerId();
  // 3 misses in 120 notes give 0.975. More misses than notes, say 12 in 10, give 0 and not -0.2,
  // and a song without notes counts as 1 instead of dividing by zero.
  song.accuracy = stats.TotalNotes == 0 ? 1 : std::max(0.f, 1 - float(stats.Miss) / float(stats.TotalNotes));
  song.health = GetHealthRate();
  song.difficulty = battle->GetFoeDifficulty();
  song.character = play.isSwapCharacter;
  song.noteMilestones = scoreboard->NoteMilestones;
  song.recordingNotes = scoreboard->RecordingNotes;
  return song;
}

void BattleGameController::FinishBattle() {
  // The end of the song, the timer and the message of the server can all lead here. The first one
  // settles the battle, the others find the flag taken back.
  if (!std::exchange(awaitsOutcome_, false)) return;
  endSongTimer->Stop();
  RefreshHealthBar();  // the foe's last notes may have come after the song
  BattleEnd end;
  end.outcome = scoreboard->GetOutcome();
  end.health = GetHealthRate();
  end.accuracy = scoring.match.Accuracy();
  end.foeAccuracy = foeGamePlay->Accuracy();
  books->Settle(end, BuildSongTrophy(), [self = Ref<BattleGameController>(this)](const BattleEnd& booked) {
    if (self) self->ShowEnd(booked);
  });
  // When Settle has answered at once, ShowEnd has already run and there is nothing to wait for.
  if (!isSettled_) Run(WaitForServer(end));
}

// It may take a minute until a server is given up. What it answers then is booked without us.
Routine BattleGameController::WaitForServer(BattleEnd end) {
  constexpr float aMoment = 0.7f, patience = 8;
  // A quick answer comes without any loading sign. After 0.7 seconds the sign appears, and 8 more
  // seconds are granted.
  co_await RealSeconds(aMoment);
  if (isSettled_) co_return;
  AlphaLoading::Instance().StartLoading(0.3f);
  const double latest = Time().SinceStart() + patience;
  co_await Until([this, latest] { return isSettled_ || Time().SinceStart() > latest; });
  AlphaLoading::Instance().EndLoading(0.3f);
  // Without an answer the end is shown as not counted. If the answer did come in time, ShowEnd has
  // run with the booked end and ignores this one.
  end.isCounted = false;
  ShowEnd(end);
}

void BattleGameController::ShowEnd(const BattleEnd& end) {
  if (std::exchange(isSettled_, true)) return;
  Log(fmt::format("{}: {} with {:.2f} of the bar, {} trophies", songID, NameOf(end.outcome), end.health,
                  end.trophies));
  // Stored before the result screen opens, so that the screen can find it there.
  BattleGameConfiguration::Instance().LastEnd = end;
  ReturnNotes();
  gameUI->Owner().Get<GameUI>()->ShowResultScreen();
  Screens::Has("battle-result") ? void(Screens::Open("battle-result")) : GotoBattleScene();
}

void BattleGameController::DebugGameOver() {
  // At least 100 misses at a cost of 1 each: a song of 40 notes gets 100, one of 250 gets 250. The
  // id -1 stands for no note of the chart.
  for (int i = std::max(100, scoring.match.TotalNotes); i > 0; --i) scoreboard->RecordPlayerMiss(-1, 1);
  // The scoreboard was filled directly, without OnPlayerScored, so nothing else would notice the
  // end.
  EndSong();
}

void BattleGameController::QuitLiveGame() {
  if (books && !isEnding_) books->Leave();
}

void BattleGameController::QuitBattleWithPenalty() {
  if (isEnding_) return;
  // Must come before GotoBattleScene, which sets isEnding_; after that QuitLiveGame would no
  // longer book the leaving.
  QuitLiveGame();
  GotoBattleScene();
}

// Whoever goes by another way than ours has left the foe, too. When the program ends, nobody is asked any
// more: the next visit to the lobby settles it.
void BattleGameController::Destroyed() {
  // Leaving counts while a started song has not come to its end. Ways that have set isEnding_,
  // such as GotoBattleScene, are not booked a second time.
  const bool isLeft = books && !isEnding_ && flow.isGameStarted;
  if (!World::The().Kept().IsActiveInScene()) {
    if (isLeft) books->GoAway();
  } else if (books) {
    if (isLeft) books->Leave();
    if (IsLive() && !flow.isGameStarted)  // costs nothing, but the foe must not sing alone
      matchMaking().QuitGame(battle->GameId, BattleGameConfiguration::PlayerId());
    ApplicationServerHost::Server().Statement.OutOfMatch();
  }
  LaneGameController::Destroyed();
}

void BattleGameController::GotoBattleScene() {
  // Tells Destroyed that this way out is already dealt with. With awaitsOutcome_ taken back, a
  // late timer or message cannot settle the battle any more.
  isEnding_ = true;
  awaitsOutcome_ = false;
  flow.StopPlay(GameState::PRE_GAME_OVER);
  GoToHome();
}

}  // namespace quorvel
