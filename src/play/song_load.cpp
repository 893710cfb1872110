#include "play/song_load.h"

#include <algorithm>

#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "charts/data_event_handler.h"
#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/assets/memory.h"
#include "engine/sound/mixer.h"
#include "online/client/player_info_controller.h"
#include "play/all_mod_loader.h"
#include "play/game_controller.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/lent_stage.h"
#include "play/note_dealer.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "play/sequences.h"
#include "play/song_result.h"
#include "play/song_screen.h"
#include "play/song_singers.h"
#include "play/test_map.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

// ==== the stages ====

SongLoad::SongLoad(GameController& game) : game_(game) {
  auto now = [](auto work) {  // a stage that waits for nothing
    return [work]() -> Routine {
      work();
      return {};
    };
  };
  stages_ = {
      {"stage", [this] { return game_.LoadMap(song_); }},
      {"stage check", now([this] { CheckMap(); })},
      {"countdown skin", [this] { return game_.LoadCountDownSkin(game_.mapData); }},
      {"intro", now([this] { BeginIntro(); })},
      {"scenery", [this] { return BringScenery(); }},
      {"chosen song", [this] { return BorrowMusic(); }},
      {"player", [this] { return game_.LoadMyPlayer(nullptr); }},
      {"companion", [this] { return game_.LoadGirlfriendCharacter(nullptr); }},
      {"opponent", [this] { return game_.LoadOPPlayer(nullptr); }},
      {"music", now([this] { StartMusic(); })},
      {"note skin", [this] { return game_.LoadNoteSkin(); }},
      {"touch effect skin", [this] { return game_.LoadTouchEffectSkin(); }},
      {"beat", now([this] { game_.AddTick(*game_.mapData); })},
      {"health bar skin", [this] { return game_.LoadHealthBarSkin(game_.mapData); }},
      {"judgement skin", [this] { return game_.LoadComboTextSkin(game_.mapData); }},
      {"turn combo skin", [this] { return game_.LoadComboTurnTextSkin(); }},
      {"time bar skin", now([this] { game_.ApplyCustomTimeBar(); })},
      {"health", now([this] { ListenToHealth(); })},
      {"chart events", now([this] { ListenToChart(); })},
      {"videos", [this] { return PreloadMapVideos(); }},
      {"field", now([this] { PrepareField(); })},
  };
}

std::vector<SongLoad::Stage>::iterator SongLoad::Find(const std::string& name) {
  auto found = std::ranges::find(stages_, name, &Stage::name);
  if (found == stages_.end()) throw std::invalid_argument("the load of a song has no stage " + name);
  return found;
}

void SongLoad::Follow(const std::string& stage, const std::string& name, Work work) {
  stages_.insert(Find(stage) + 1, {name, std::move(work)});
}

void SongLoad::LetGoOfOtherSongs() {
  std::vector<std::string> kept{LookKind::Of(Look::stage).InUse(), LookKind::Of(Look::song).InUse()};
  for (auto& song : {game_.play.song, game_.play.stageOf, game_.play.musicOf})
    if (song) kept.push_back(song->id);
  AssetDeliveryDownload::Instance().UnloadAllCurrentAssets(kept);
}

void SongLoad::initGame(SongPtr song) {
  Play& play = game_.play;
  if (play.song != song) play.SetSong(song);
  game_.result.Begin();
  game_.songID = song->id;
  if (load_) load_->Stop();
  load_ = game_.Run(game_.LoadMapData(song));
  PlayerInfoController::CountTimePlaySong(song->id);
  if (song->id == Song::TutorialId && play.mode == GameMode::StoryMode && game_.gameUI)
    game_.gameUI->StartLessons();
}

void SongLoad::Replay() {
  hasLoaded_ = false;
  game_.initGame(game_.play.song, "", 0);
}

Routine SongLoad::LoadMapData(SongPtr song) {
  song_ = songToPlay_ = song;
  failed_ = nullptr;
  isUseCustomMap = false;
  game_.isCustomSong = game_.play.IsPart() || game_.play.customAudioClip;
  game_.BeginAnew();
  LoadConfig();
  game_.sequences.Stop();
  game_.sequences.ClearStartAnimations();
  TakeStagesAway();
  for (std::size_t next = 0; next < stages_.size(); ++next) {
    if (!stages_[next].work) continue;
    try {
      co_await stages_[next].work();
    } catch (const std::exception& error) {  // or the player would wait for ever
      Fail(stages_[next].name + ": " + error.what());
    }
    if (failed_) co_return failed_();
  }
  game_.flow.isMapLoaded = true;
  Assets::ReleaseUnused();  // the stages and singers of songs before
  ReturnMemory();           // of pictures that the graphics card has now
}

void SongLoad::Fail(const std::string& reason) {
  End(reason, [this] { game_.OnDownloadSongFail(); });
}

void SongLoad::End(const std::string& reason, std::function<void()> then) {
  LogError("LoadMapData: " + reason + ". Cannot continue loading.");
  failed_ = std::move(then);
}

// Whoever has no notes to miss would win.
void SongLoad::TellUnplayable(const char* why) {
  auto goBack = [game = Ref<GameController>(game_)] {
    CommonPopup::ins().Hide();
    if (game) game->GoToHome();
  };
  CommonPopup::ins().Show("", Translated(why), {{Translated("OK"), goBack}}, false);
}

void SongLoad::OnDownloadSongFail() {
  LogError("Map is not found from downloaded asset " + game_.songID);
  if (SceneLoading::Exists()) SceneLoading::Instance().EndLoading();
  SceneController::DownloadSongFailPopup(PlayOf(song_));
}

// ==== the stage ====

// Another song for the present play: its stage or its music.
Play SongLoad::PlayOf(const SongPtr& song) const {
  Play play = game_.play;
  play.song = song;
  return play;
}

static bool IsStage(const Ref<Object>& found) { return found && found->Get<MapData>(); }

Routine SongLoad::LoadMap(SongPtr song) {
  if (!game_.background) co_return;
  const Ref<Object> found = co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap(PlayOf(song));
  if (!IsStage(found)) co_return;  // CheckMap tells the player
  Place(Object::Copy(*found, game_.background.Get()));
  game_.OnMapLoaded(*game_.mapData);
  BeginOwnIntro();
  if (TestMap::Stage)
    TryOut(*TestMap::Stage);
  else
    co_await BorrowStage();
  const Play& play = game_.play;
  if (play.customAudioClip)
    BringSong(*game_.mapData, play.customAudioClip, play.customVoices, play.customCharts);
}

// A stage in the making, which may still lack music and charts.
void SongLoad::TryOut(const Object& stage) {
  Ref<MapData> own = game_.mapData;
  own->Owner().SetActive(false);
  Place(Object::Copy(stage, game_.background.Get()));
  if (auto mapping = game_.mapData->noteMappingData; !game_.mapData->musicInst) {
    TakeSong(*game_.mapData, *own);
    if (mapping) game_.mapData->noteMappingData = mapping;
  }
  TestMap::ShowVideo(*game_.mapData);
}

void SongLoad::Place(Object& stage) {
  stagesPlaced_.push_back(stage);
  game_.mapData = stage.Get<MapData>();
  stage.SetActive(true);
}

// Of the song that was played in this scene before.
void SongLoad::TakeStagesAway() {
  for (auto& stage : stagesPlaced_)
    if (stage) stage->DestroyNow();
  stagesPlaced_.clear();
  auto handler = JOV::EventHandler::ins;
  if (!handler) return;
  if (handler->noteEvents.size() > sceneEvents_) handler->noteEvents.resize(sceneEvents_);
  sceneEvents_ = handler->noteEvents.size();
}

// What the player has chosen serves one play, however often that begins anew.
static void Borrow(Look look, SongPtr& from) {
  const LookKind& chosen = LookKind::Of(look);
  if (!chosen.IsCustomInUse()) return;
  from = LevelController::ins->songs.GetSongOfAnyMode(chosen.InUse());
  chosen.Reset();
}

// The place and the singers of another song, for this one's music and chart.
Routine SongLoad::BorrowStage() {
  Ref<MapData> own = game_.mapData;
  if (game_.play.customAudioClip) co_return LookKind::Of(Look::stage).Reset();  // it has served already
  if (!own || !own->isAllowChangeCharacter || !LookKind::Of(Look::stage).IsOn()) co_return;
  Borrow(Look::stage, game_.play.stageOf);
  const SongPtr chosen = game_.play.stageOf;
  if (!chosen || chosen->id == song_->id) co_return;
  const Ref<Object> found = co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap(PlayOf(chosen));
  if (!IsStage(found)) {
    ToastTranslated("Download failed");
    co_return;
  }
  own->Owner().SetActive(false);
  Place(Object::Copy(*found, game_.background.Get()));
  TakeSong(*game_.mapData, *own);
  TakeWords(*game_.mapData, *own);
  isUseCustomMap = true;
}

void SongLoad::CheckMap() {
  if (!game_.mapData) return Fail("mapData is null after LoadMap");
  game_.singers.Hide();
  game_.scoring.TakeJudgementPlace();
  if (SceneLoading::Exists()) SceneLoading::Instance().EndLoading();
  if (SceneLoadingIcon::Exists()) SceneLoadingIcon::Instance().EndLoading();
}

// A downloaded song may bring one, which plays while its stage is being furnished.
void SongLoad::BeginOwnIntro() {
  const std::string& id = song_->StartAnimationTemplateId;
  if (song_->isIncludeInBuild || id.empty()) return;
  const Ref<Object> brought = AssetDeliveryDownload::Instance().GetMapAssetFromBunlde(game_.play, id);
  if (!brought) return;
  Object& intro = Object::Copy(*brought, game_.background.Get());
  intro.SetActive(false);  // until its turn comes
  game_.sequences.startAnimations = {intro};
  game_.StartIntro();
}

void SongLoad::BeginIntro() {
  game_.StartIntro();
  if (game_.sequences.startAnimations.empty()) game_.StartAnimationEnd();
}

// Of a stage that changes it on the way: the song waits for the first one, which may bring singers.
Routine SongLoad::BringScenery() {
  const Ref<AllModLoader> changing = game_.mapData->Owner().InChildren<AllModLoader>();
  if (!changing) co_return;
  co_await Until([changing] {
    return !changing || !changing->Owner().IsActiveInScene() || changing->IsCurrentLoaded();
  });
  if (changing) changing->SetCurrentMap();
}

// ==== music and chart ====

// Or another song for this stage.
Routine SongLoad::BorrowMusic() {
  if (game_.play.customAudioClip) co_return;
  if (!LookKind::Of(Look::song).IsOn() || !PlayState::CanCustomMusicSong(game_.play.mode)) co_return;
  Borrow(Look::song, game_.play.musicOf);
  const SongPtr chosen = game_.play.musicOf;
  if (!chosen) co_return;
  const Ref<Object> stage = co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap(PlayOf(chosen));
  if (!IsStage(stage)) co_return;
  TakeSong(*game_.mapData, *stage->Get<MapData>());
  songToPlay_ = chosen;
  game_.isCustomSong = true;
}

void SongLoad::StartMusic() {
  if (!game_.musicController) return Fail("musicController is null");
  auto& music = *game_.musicController;
  game_.flow.clock.mapOffsetMs = game_.mapData->DataOffsetTime();  // of the chart, whichever song lends it
  if (!music.Init(PlayOf(songToPlay_), game_))
    return End("its chart gives no notes", [this] { TellUnplayable("This song cannot be played."); });
  if (game_.play.IsPart() && game_.dealer.CountPlayers() == 0)
    return End("this part gives no notes",
               [this] { TellUnplayable("There is nothing to sing in this part of the song."); });
  music.LoadMusic();
  music.levelData->CalculateOffsetSortingOrderForEachNote(game_.speed.GetStartSpeed());
  game_.SwapCharactersForSong(song_);
}

void SongLoad::ListenToChart() {
  if (auto events = game_.mapData->Owner().InChildren<DataEventHandler>(true)) DataEventHandler::ins = events;
  if (JOV::EventHandler::ins && DataEventHandler::ins)
    JOV::EventHandler::ins->AppendNoteEventListener(DataEventHandler::ins->listNoteEvents);
}

Routine SongLoad::PreloadMapVideos() {
  const auto videos = game_.mapData->Owner().AllInChildren<VideoPlayer>(true);
  for (auto& video : videos)
    while (video && !video->Prepare()) co_await NextFrame();
}

// ==== the field ====

void SongLoad::ListenToHealth() {
  if (!game_.healthBar) return Fail("healthBar is null");
  game_.healthBar->onDie.Remove(game_);
  game_.healthBar->onDie.Add(game_, [&game = game_] { game.PreGameOver(); });
  game_.mapData->singersChanged.Add(game_.healthBar, [bar = game_.healthBar] { bar->UpdateBar(); });
  for (auto& face : {game_.healthBar->myIcon, game_.healthBar->opIcon})
    if (face && game_.musicController) game_.musicController->Add(face->Owner());  // it nods
}

// The end that a stage has of its own fills the screen, however large the player has the stage.
void SongLoad::FreeGameOver() {
  if (!game_.mapData->animCustomGameOver || !game_.background) return;
  Object& end = game_.mapData->animCustomGameOver->Owner();
  end.SetParent(game_.background->Parent());
  const float zoom = SettingController::GetMapZoomSetting(game_.songID);
  if (zoom > 0) end.scale = end.scale * (1 / zoom);
  stagesPlaced_.push_back(end);
}

// Half of it is there at first, and each further song in this scene goes on with what is left.
void SongLoad::BringHealth() {
  HealthBar& bar = *game_.healthBar;
  const float left = bar.currentHealth;
  bar.Reset(*game_.mapData, game_.health.maxHealth);
  if (std::exchange(hasLoaded_, true)) bar.SetPlayerHealth(left);
}

void SongLoad::PrepareField() {
  PlayerData::IncreaseNumberTimePlaySong();
  game_.FitCameraToScreen();
  game_.SetupMapLayer();
  game_.resetSpeed();
  game_.PreCachedPrefab();
  game_.LoadDifficultyConfig(game_.play.difficulty);
  BringHealth();
  if (game_.gameUI) game_.gameUI->UpdateScoreInfo();
  FreeGameOver();
  game_.OnGameReady();
}

// ==== settings ====

void SongLoad::LoadConfig() {
  game_.speed.baseBoxSpeed = GameConfig.DEFAULT_BOX_SPEED;
  game_.speed.speedMultiple = song_->GetSpeedMultiple(game_.play.difficulty);
  LoadNoteTimeDelayConfig();
}

// It is read once: whoever plugs in other headphones during a song keeps the notes as they are.
void SongLoad::LoadNoteTimeDelayConfig() {
  const bool isWireless = GameConfig.ADJUST_LATENCY_ENABLE >= 1 && Mixer::The().Output().wireless;
  game_.flow.clock.noteTimeDelayMs = SettingController::GetTimeNoteDelay(isWireless ? "bluetooth" : "");
}

void SongLoad::LoadDifficultyConfig(Difficulty difficulty) {
  MapData& map = *game_.mapData;
  const DifficultyTuning tuning = map.mapDataConfig.Of(difficulty);
  game_.health.hpBonusByLongNoteRatio = GameConfig.HP_BONUS_BY_LONG_NOTE_RATIO;
  game_.health.bfDamageReceivedRatio = tuning.bfDamageReceivedRatio;
  game_.health.maxHealth = tuning.maxHealth > 0 ? std::optional(tuning.maxHealth) : std::nullopt;
  game_.health.ResetHpReduceWhenMissNote(difficulty);
  game_.health.ResetHPReduceWhenPressWrongNote(difficulty);
  map.mapDataConfigV2.GetCurrentConfig(difficulty).ApplyTo(map.enemyDamage, map.minHPRemainWhenEnemyDamage);
}

}  // namespace quorvel
