// What each operation of a song does unless a way to play replaces it: it hands on to the part whose work
// that is. This file stands above all parts, and none of them knows it.
#include "catalogue/level_controller.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/player_data.h"
#include "economy/active_boosts.h"
#include "engine/draw/screen.h"
#include "engine/driver/engine.h"
#include "engine/sound/mixer.h"
#include "play/chart_events.h"
#include "play/combo_text_effect.h"
#include "play/death.h"
#include "play/game_controller.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/hits.h"
#include "play/leaving.h"
#include "play/lucky_items.h"
#include "play/note_dealer.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "play/seeking.h"
#include "play/sequences.h"
#include "play/song_end.h"
#include "play/song_load.h"
#include "play/song_looks.h"
#include "play/song_points.h"
#include "play/song_result.h"
#include "play/song_screen.h"
#include "play/song_singers.h"
#include "play/song_tracking.h"
#include "play/song_view.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

REGISTER(GameController, PauseGame, ResumeGame, SkipAnimation, SkipSong, EndSong, NextLevel, ReplayLevel,
         replay, PreviousLevel, GoToHome, OnBtnNextClick, OnBtnClearWeekClick)

static const auto reloads = LevelController::ReloadPlayScene.Answer([] {
  if (GameController::THIS) GameController::THIS->ReloadScene();
});

struct SongParts::All {
  GameController& game;
  SongLoad load{game};
  Sequences sequences{game};
  PlayFlow flow{game};
  Seeking seeking{game};
  Death death{game};
  SongEnd end{game};
  SongResult result{game};
  SongPoints points{game};
  Leaving leaving{game};
  NoteDealer dealer{game};
  ScrollSpeed speed{game};
  Hits hits{game};
  Scoring scoring{game};
  Health health{game};
  SongSingers singers{game};
  SongLooks looks{game};
  SongView view{game};
  StageCamera camera{game};
  ChartEvents events{game};
};

// The game is about to be made around them, and they only keep where it is.
[[clang::no_sanitize("vptr")]] SongParts::SongParts()
    : all_(new All{static_cast<GameController&>(*this)}),
      load(all_->load),
      sequences(all_->sequences),
      flow(all_->flow),
      seeking(all_->seeking),
      death(all_->death),
      end(all_->end),
      result(all_->result),
      points(all_->points),
      leaving(all_->leaving),
      dealer(all_->dealer),
      speed(all_->speed),
      hits(all_->hits),
      scoring(all_->scoring),
      health(all_->health),
      singers(all_->singers),
      looks(all_->looks),
      view(all_->view),
      camera(all_->camera),
      events(all_->events) {}
SongParts::~SongParts() = default;

// ==== the life of the scene ====

void GameController::Created() {
  SceneController::Created();
  THIS = this;
  if (LevelController::ins) play = LevelController::ins->presentPlay;
  SongPlay::Running = this;
  Engine::isFollowed = true;
}

void GameController::Started() {
  if (!play.song) return LogError("There is no song to play");
  load.LetGoOfOtherSongs();
  camera.Start();
  initGame(play.song, "", 0);
  AudioManager2::Instance().StopBGM();
  TrackSongStart(play);
  Mixer::The().outputChanged.Add(this, [this] { flow.ChangeOutput(); });
  Screen::The().resized.Add(this, [this] {
    if (view.mainCameraSize == 0) return;  // the first time is still to come
    FitCameraToScreen();
    if (flow.isMapLoaded && gameUI) gameUI->UpdateScoreInfo();  // its line breaks on a narrow screen
  });
}

void GameController::Frame() { flow.Frame(); }
void GameController::LateFrame() {
  if (flow.HoldsSong()) camera.LateFrame();
}

void GameController::Destroyed() {
  Engine::isFollowed = false;
  camera.End();
  ActiveBoosts::Reset();  // they were for this song, whichever way it was left
  if (musicController) musicController->Dispose();
  hits.StopAutoPlay();
}

// ==== flow ====
bool GameController::isPlaying() const { return flow.gameState == GameState::PLAYING; }
bool GameController::isPreparing() const { return flow.gameState == GameState::PREPARING; }
void GameController::startGame(int mode) { flow.startGame(mode); }
void GameController::BeginPlay() { flow.BeginPlay(); }
void GameController::PauseGame() { flow.PauseGame(); }
void GameController::ResumeGame() { flow.ResumeGame(); }

// ==== animations before and after play ====
void GameController::StartIntro() { sequences.StartIntro(); }
Routine GameController::PlayStartAnimations() { return sequences.PlayStartAnimations(); }
void GameController::StartAnimationEnd() { sequences.StartAnimationEnd(); }
void GameController::SkipAnimation() { sequences.SkipAnimation(); }

// ==== load ====

// Whatever the part has come to know of a song is forgotten.
template <class Part>
static void Renew(Part& part, GameController& game) {
  std::destroy_at(&part);
  std::construct_at(&part, game);
}

void GameController::BeginAnew() {
  flow.StopPlay(GameState::PREPARING);
  if (musicController) musicController->SetCanStartGame(false);
  ReturnNotes();
  camera.Return();
  scoring.Reset();
  if (LuckyItemManager::ins) LuckyItemManager::ins->Reset();
  Renew(flow, *this);
  Renew(speed, *this);
  Renew(hits, *this);
  Renew(health, *this);
  Renew(death, *this);
  Renew(points, *this);
  Renew(camera, *this);
  camera.Start();
}

void GameController::OnDownloadSongFail() { load.OnDownloadSongFail(); }
void GameController::initGame(SongPtr song, const std::string&, int) { load.initGame(song); }
void GameController::LoadDifficultyConfig(Difficulty difficulty) { load.LoadDifficultyConfig(difficulty); }
Routine GameController::LoadMapData(SongPtr song) { return load.LoadMapData(song); }
Routine GameController::LoadMap(SongPtr song) { return load.LoadMap(song); }

// Everybody once, in the order in which they hear of a beat.
void GameController::AddTick(MapData& map) {
  auto add = [&](const Ref<Character>& singer) {
    if (singer) musicController->Add(singer->Owner());
  };
  add(map.myPlayer);
  add(map.opPlayer);
  for (auto& singer : map.myPlayers) add(singer);
  for (auto& singer : map.opPlayers) add(singer);
  musicController->Add(map.Owner());
  musicController->AddRange(map.listTick);
  add(map.girlFriendPlayer);
  for (auto& singer : map.girlFriendPlayers) add(singer);
}

Routine GameController::LoadMyPlayer(Ref<MapData> others) {
  return singers.Load(CharacterRole::Boyfriend, others);
}
Routine GameController::LoadGirlfriendCharacter(Ref<MapData> others) {
  return singers.Load(CharacterRole::Girlfriend, others);
}
Routine GameController::LoadOPPlayer(Ref<MapData> others) {
  return singers.Load(CharacterRole::Opponent, others);
}

void GameController::SwapCharactersForSong(SongPtr) {
  if (play.isSwapCharacter) mapData->SwapCharacter();
}

// ==== seeking ====
void GameController::SkipTime(float seconds) { seeking.SkipTime(seconds); }
void GameController::DebugGameOver() { seeking.DebugGameOver(); }
void GameController::DebugNextGame(int index) { seeking.DebugNextGame(index); }

// ==== death ====
void GameController::PreGameOver() { death.PreGameOver(); }
void GameController::OnLoseAnimationsFinished() { death.OnLoseAnimationsFinished(); }
void GameController::ShowGameOver() { death.ShowGameOver(); }
void GameController::Revival(bool half) { death.Revival(half); }
void GameController::gameOver() { death.gameOver(); }

// ==== the end of a song, and what follows ====

void GameController::EndSong() { end.EndSong(); }
void GameController::SkipSong() { end.SkipSong(); }
void GameController::KeepWin() { result.Keep(GameResultType::WIN); }
void GameController::OnEndAnimationsFinished() { end.OnEndAnimationsFinished(); }
void GameController::ShowWinResult() { GoToResultScreen(GameResultType::WIN); }
void GameController::GoToResultScreen(GameResultType outcome) { end.GoToResultScreen(outcome); }
void GameController::PrepareResultData(GameResultType outcome) { result.Prepare(outcome); }
void GameController::GrantCoinBonus(GameResultType outcome) { result.GrantCoinBonus(outcome); }
int GameController::CalculateCoinBonus(GameResultType outcome) { return result.CalculateCoinBonus(outcome); }
int GameController::GetDefaultSongCoins(Difficulty difficulty) const {
  return SongResult::GetDefaultSongCoins(difficulty);
}
void GameController::RecordFinishedGame() {
  result.FillGameResult(GameResultType::WIN);
  PushFinishedGameActivity();
}
void GameController::PushFinishedGameActivity() { result.PushFinished(); }
void GameController::PushGameActivity() {
  result.FillGameResult(GameResultType::LOSE);
  result.PushFailed();
}

// ==== ways out ====
SongPtr GameController::GetNextSong() { return LevelController::ins->NextSong(); }
void GameController::NextLevel() { leaving.NextLevel(); }
void GameController::ReplayLevel() { leaving.ReplayLevel(); }
void GameController::replay() {
  LevelController::ins->ReplaySong(play);
  play = LevelController::ins->presentPlay;
  load.Replay();
}
void GameController::PreviousLevel() { leaving.PreviousLevel(); }
void GameController::StartLoadNextLevel() { leaving.StartLoadNextLevel(); }
void GameController::ReloadScene() { leaving.ReloadScene(); }
void GameController::GoToHome() { leaving.GoToHome(); }
Routine GameController::LoadMenuSceneAfterAds() { return leaving.LoadMenuSceneAfterAds(); }

void GameController::OnBtnNextClick() {
  const bool hasMore = result.outcome && result.outcome->wonWeek && gameUI;
  hasMore ? gameUI->ShowWeekClearScreen() : NextLevel();
}

// ==== the screen ====
void GameController::FitCameraToScreen() { view.FitCameraToScreen(); }
void GameController::OnSizeChange(float before, float now) { view.OnSizeChange(before, now); }
void GameController::SetupMapLayer() { view.SetupMapLayer(); }

// ==== notes ====
void GameController::PreCachedPrefab() { scoring.PrepareJudgement(nullptr); }
float GameController::GetNoteTimeOffset() const { return flow.clock.NoteDelay(); }
void GameController::resetSpeed() { speed.ChangeSpeed(speed.GetStartSpeed()); }

// ==== the way of a hit ====
void GameController::TruePressButton(bool isOpponent) { hits.TruePressButton(isOpponent); }
void GameController::PlayBoxTouchedEffectText(const Hit& hit) { scoring.PlayBoxTouchedEffectText(hit); }
Ref<Object> GameController::GetTextScoreBonusEffect(const Hit&) {
  return scoring.GetTextScoreBonusEffect(nullptr);
}
int GameController::CalculateScore(const Hit& hit) const { return scoring.CalculateScore(hit); }
void GameController::updateScore(const Hit& hit) { scoring.updateScore(hit); }
void GameController::HandleTouchSuccessNote(const Hit& hit) { hits.HandleTouchSuccessNote(hit); }
void GameController::SingNote(const Hit& hit) { hits.SingNote(hit); }
void GameController::MissPressButton(const Hit& hit) { hits.MissPressButton(hit); }
void GameController::MissNote(const Hit& hit) { hits.MissNote(hit); }
void GameController::ProcessMiss(const Hit& hit) { hits.ProcessMiss(hit); }
bool GameController::IsUnDying() const { return GetCurrentTimePlay() < flow.undyingEndTime; }

// ==== health, as its bar needs it ====
void GameController::OnUpdateHealthBar() { health.OnUpdateHealthBar(); }
float GameController::LimitDamage(float planned) const { return health.LimitDamage(planned); }

// ==== the looks that the player has chosen ====
Routine GameController::LoadCountDownSkin(Ref<MapData> map) { return looks.LoadCountDownSkin(map); }
Routine GameController::LoadHealthBarSkin(Ref<MapData> map) { return looks.LoadHealthBarSkin(map); }
Routine GameController::LoadComboTextSkin(Ref<MapData> map) { return looks.LoadComboTextSkin(map); }
Routine GameController::LoadComboTurnTextSkin() { return looks.LoadComboTurnTextSkin(); }
void GameController::ReplaceHealthBar(Object& look) { health.ReplaceHealthBar(look); }
void GameController::ApplyCustomTimeBar() { looks.ApplyCustomTimeBar(); }

// ==== the camera ====
void GameController::FocusCharacter(Ref<Character> singer) { camera.FocusCharacter(singer); }
void GameController::FocusObject(Ref<Object> object) { camera.FocusObject(object); }
Routine GameController::CameraZoomRoutine() { return camera.CameraZoomRoutine(); }

// ==== for the chart's events ====
void GameController::HandleEvent(const JOV::NoteEventItem& item) { events.HandleEvent(item); }
float GameController::GetAccuracy() const { return scoring.card.GetAccuracy(); }
float GameController::GetCurrentTimePlay() const {
  return musicController ? musicController->GetCurrentTimePlay() : 0;
}
int GameController::CurrentStep() const { return musicController ? musicController->currentStep : 0; }
int GameController::CurrentBeat() const { return musicController ? musicController->currentBeat : 0; }

}  // namespace quorvel
