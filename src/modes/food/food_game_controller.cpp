/*
 * Runs a meal of songs: initGame puts a song under each plate, and after the opening film a click
 * either opens a plate or eats from it. OpenDisk hands the song to the loader, the overridden
 * steps fit its map and singers to the kitchen, and ShowWinResult or OnDownloadSongFail leads
 * through ClearTable back to the plates. currentDisk_ ties this together: it is set in OpenDisk,
 * emptied at the end of ClearTable, and helps decide whether clicks count.
 */
#include "modes/food/food_game_controller.h"

#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/random_utils.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/values/game_config.h"
#include "core/values/player_data.h"
#include "economy/active_boosts.h"
#include "engine/motion/tween.h"
#include "lanes/board.h"
#include "play/death.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "play/sequences.h"
#include "play/song_load.h"
#include "play/song_result.h"
#include "play/song_screen.h"
#include "play/song_view.h"
#include "stage/in_game_animation_control.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "stage/scenery.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(FoodGameController)

// ==== the run ====

bool FoodGameController::IsChoosing() const {
  // EatFood leaves currentDisk_ empty and only lowers isSequenceFinished, so without that last
  // test another plate could be opened during the meal.
  return isPreparing() && !currentDisk_ && flow.isSequenceFinished;
}

void FoodGameController::Created() {
  LaneGameController::Created();
  SongView::SetLayerRecursively(*background, SongView::mapLayer, {});
  load.Skip("chosen song");  // it is the plates that choose
  if (foodList) listFoodDefault = foodList->list;
}

// No song loads yet: the run waits for a plate to be opened.
void FoodGameController::initGame(SongPtr song, const std::string&, int) {
  LevelController::ins->scores.StartOver();
  // EatFood counts this up and the result screen reads it, so a new run has to set it back.
  DataTransaction::Instance().totalDisk = 0;
  play.SetSong(song);
  result.Begin();
  for (auto& disk : disks) {
    disk->onClick = [this](Disk& clicked) { OnDiskClicked(clicked); };
    DealSongToDisk(*disk);
  }
  if (healthBar->opIcon) healthBar->opIcon->Owner().SetActive(false);  // nobody has come yet
  healthBar->SetMaxHealth(float(GameConfig.MAX_HEALTH_FOOD_SONG));
  healthBar->SetPlayerHealth(ActiveBoosts::GetHealthRate() * float(GameConfig.MAX_HEALTH));
  FitCameraToScreen();
  if (SceneLoading::Exists()) SceneLoading::Instance().EndLoading();
  if (SceneLoadingIcon::Exists()) SceneLoadingIcon::Instance().EndLoading();
  entry_ = Run(PlayStartAnimations());
}

void FoodGameController::FitCameraToScreen() { view.FitCameraToScreen(1, GameConfig.MAX_DEVICE_ASPECT); }

Routine FoodGameController::PlayVideo(Ref<Object> video) {
  if (!video) co_return;
  video->GetOrAdd<InGameAnimationControl>().isPlayed = false;
  co_await sequences.PlayAnimationObject(video);
}

Routine FoodGameController::PlayStartAnimations() {
  flow.isSequenceFinished = false;
  if (gameUI) gameUI->StartAnimation();
  co_await NextFrame();
  if (!play.isSungAgain) co_await PlayVideo(videoPlayerEnter);
  OpenKitchen();
}

void FoodGameController::SkipAnimation() {
  if (!entry_) return LaneGameController::SkipAnimation();
  entry_->Stop();
  videoPlayerEnter->SetActive(false);
  OpenKitchen();
}

// Both ways through the opening end here. SkipAnimation stops the routine first, so that it
// doesn't come here a second time.
void FoodGameController::OpenKitchen() {
  StartAnimationEnd();
  if (gameUI) gameUI->EndAnimation();
  ShowField(false);
  AudioManager2::Instance().PlayBGMusicTemp(kitchenMusic, false);
}

void FoodGameController::ResumeGame() {
  if (currentDisk_) return LaneGameController::ResumeGame();
  // Between songs there is no music to resume. The state has to return to PREPARING, or IsChoosing
  // would turn every click away.
  flow.canTouchedNote = true;
  flow.gameState = GameState::PREPARING;
}

void FoodGameController::DebugNextGame(int index) {
  const auto closed = std::ranges::find_if(disks, [](auto& disk) { return disk->canOpen(); });
  const SongPtr song = LevelController::ins->songs.GetSongByIndex(index);
  if (closed == disks.end() || !song || song->id == Song::TutorialId) return;
  (*closed)->song = song;
  OnDiskClicked(**closed);
}

// ==== a plate ====

// Each song is harder than the one before, until another round begins.
void FoodGameController::DealSongToDisk(Disk& disk) {
  disk.song = songBag_.Draw(LevelController::ins->songs.Of(play.List()));
  if (!disk.song) DebugLog::LogError("No songs available for FOOD game mode. All song lists are empty!");
  // This belongs to the song opened next, whichever plate that is, as each deal overwrites it. The
  // count is read before it grows: a fifth deal finds 4, and 4 % 3 gives 1.
  play.difficulty = Difficulty(dealCount_++ % 3);
}

// What is eaten while another song loads would keep that one from ever starting.
void FoodGameController::OnDiskClicked(Disk& disk) {
  if (!IsChoosing()) return;
  disk.hasFood() ? void(Run(EatFood(disk))) : OpenDisk(disk);
}

void FoodGameController::OpenDisk(Disk& disk) {
  // The song is null when the bag had nothing to deal; such a plate stays shut.
  if (!disk.canOpen() || !disk.song) return;
  currentDisk_ = disk;
  disk.OpenAnim();
  healthLeft_ = healthBar->currentHealth;
  play.SetSong(disk.song);
  LevelController::ins->ContinueGame(play);
  load.LetGoOfOtherSongs();
  if (!disk.song->isIncludeInBuild) SceneLoading::Instance().StartLoading();
  load.initGame(disk.song);
}

// Another song takes its place.
void FoodGameController::OnDownloadSongFail() {
  if (SceneLoading::Exists()) SceneLoading::Instance().EndLoading();
  ToastTranslated("Download failed");
  // ClearTable reaches through currentDisk_, so it must not run without an open plate.
  if (!currentDisk_) return;
  currentDisk_->Close();
  ClearTable();
}

void FoodGameController::ShowWinResult() {
  if (!currentDisk_) return;
  // Reckoned before ClearTable, whose deal moves play.difficulty on to the next song.
  currentDisk_->health = CalculateFoodHealth();
  currentDisk_->ShowFood();
  ClearTable();
}

void FoodGameController::ClearTable() {
  ReturnNotes();
  // LoadOPPlayer has hung the guest under guests, so he can take his leave although the map goes
  // at once. The tween holds on to the object itself, because guest_ is emptied before it ends.
  if (guest_) {
    guest_->PlayAnimationByName(guest_->animComboName);
    Object& leaves = guest_->Owner();
    MoveBy(leaves, {0, -4}, 0.4f).With(Ease::inBack).After(0.7f).Ended(leaves, [&leaves] {
      leaves.Destroy();
    });
  }
  guest_ = nullptr;
  if (mapData) mapData->Owner().Destroy();
  flow.gameState = GameState::PREPARING;
  flow.isGameStarted = false;
  flow.isSequenceFinished = true;
  musicController->SetTimePlayMusic(0);
  musicController->Dispose();
  // After a win the plate has its next song while the food still lies on it; canOpen stays false
  // until Close has covered it again.
  DealSongToDisk(*currentDisk_);
  currentDisk_ = nullptr;
  ShowField(false);
}

Routine FoodGameController::EatFood(Ref<Disk> disk) {
  const int eaten = ++DataTransaction::Instance().totalDisk;
  PlayerData::SetHighScore(GameMode::Food, "disk", eaten);
  flow.isSequenceFinished = false;
  const float belowTheFlame = 1.6f;  // there is the mouth
  co_await disk->GiveFood((defaultPlayer->GetTopPosition() - Vec3(0, belowTheFlame)).Flat());
  healthBar->SetPlayerHealth(healthBar->currentHealth + float(disk->health));
  defaultPlayer->Owner().SetActive(false);
  videoPlayerEat->position = defaultPlayer->Owner().position;
  co_await PlayVideo(videoPlayerEat);
  defaultPlayer->Owner().SetActive(true);
  flow.isSequenceFinished = true;
}

// ==== its song ====

int FoodGameController::Round() const {
  // Deals beyond the first one for each plate stand for songs that are over, including those that
  // failed to load, as ClearTable deals after both. With four plates, seven deals make 7 - 4 = 3
  // songs and so round 1. Until the plates are dealt the difference is negative, hence the lower
  // bound.
  const int sung = dealCount_ - int(disks.size());
  return std::max(0, sung) / 3;
}

int FoodGameController::CalculateFoodHealth() const { return HealthOfFood(play.difficulty, speed.Rate()); }

float FoodGameController::CostOfMistake() const { return quorvel::CostOfMistake(Round(), play.difficulty); }

// One in the colour of whoever sings. Those without a colour bring a surprise.
Food FoodGameController::GetFood(const MapData& map) const {
  // Food that came with the map goes first. An empty list ends here too, so the lines below can
  // pick from it without asking again.
  if (map.food.foodImage || listFoodDefault.empty()) return map.food;
  const Ref<Character> singer = map.opPlayer;
  if (!singer || singer->healthBarColor.a == 0) return PickByWeight(listFoodDefault);
  return listFoodDefault[std::size_t(*FindClosestColorIndex(listFoodDefault, singer->healthBarColor))];
}

void FoodGameController::OnMapLoaded(MapData& map) {
  if (!currentDisk_) return;
  currentDisk_->food = GetFood(map);
  map.listStartAnimation.clear();
  map.listEndAnimation.clear();
  map.listLoseAnimation = {videoPlayerEndGame};
  if (videoPlayerEndGame) videoPlayerEndGame->GetOrAdd<InGameAnimationControl>().isPlayed = false;
  map.enemyDamage = 0;
  map.hpReduceWhenPressWrong = 1;
  map.isAllowChangeCharacter = false;  // nor another stage: nobody would see it
  // Under a hidden map the opponent couldn't be seen, which is why LoadOPPlayer moves him to
  // guests.
  map.Owner().SetActive(false);
}

void FoodGameController::StartIntro() { sequences.ClearStartAnimations(); }

void FoodGameController::OnGameReady() {
  if (healthBar->opIcon) healthBar->opIcon->Owner().SetActive(true);
  healthBar->SetMaxHealth(*health.maxHealth);
  // Puts back what OpenDisk noted before loading, so that damage lasts from song to song.
  healthBar->SetPlayerHealth(healthLeft_);
  ShowField(true);
}

// What still falls has no place beside a film.
void FoodGameController::ShowField(bool shown) {
  LaneGameController::ShowField(shown);
  for (auto& board : boards) board->notes->SetActive(shown);
}

void FoodGameController::AddTick(MapData& map) {
  LaneGameController::AddTick(map);
  if (kitchen) musicController->Add(kitchen->Owner());
}

void FoodGameController::LoadDifficultyConfig(Difficulty difficulty) {
  LaneGameController::LoadDifficultyConfig(difficulty);
  // Set after the base method has run, so that its values don't replace these.
  health.bfDamageReceivedRatio = health.hpBonusByLongNoteRatio = 0;
  health.maxHealth = float(GameConfig.MAX_HEALTH_FOOD_SONG);
  health.damageReceivedWhenMissNote = health.damageReceivedWhenPressWrongNote = CostOfMistake();
}

// It may cost less than one, which a hit doesn't know.
void FoodGameController::ProcessMiss(const Hit& hit) {
  // The base method gets a copy without damage and handles the rest of the miss. The cost is then
  // taken once, as a fraction: in the first round a normal song takes 4^0 / 3^1, about 0.33.
  Hit counted = hit;
  counted.damage = 0;
  LaneGameController::ProcessMiss(counted);
  health.DecreaseHP(CostOfMistake(), 0);
}

void FoodGameController::PlayBoxTouchedEffectText(const Hit& hit) {
  scoring.CardOf(hit.isOpponent).Count(hit.judgement);
}

// The two stand beside each other, with the plate before them.
float FoodGameController::PlaceBehindDisk(float side) const {
  // Needs an open plate. One at x = 2 counts as 0.8, which puts the player at 0.8 + 1.4 = 2.2 and
  // the guest at 0.8 - 1.4 = -0.6, so both stay near the middle.
  const float mostAside = 0.8f, apart = 1.4f;
  return std::clamp(currentDisk_->Owner().position.x, -mostAside, mostAside) + side * apart;
}

Routine FoodGameController::LoadMyPlayer(Ref<MapData>) {
  // ClearTable destroys the map after its song, so the lasting singer is entered into each new
  // one.
  mapData->myPlayer = defaultPlayer;
  mapData->myPlayers = {defaultPlayer};
  MoveXTo(defaultPlayer, PlaceBehindDisk(1), 0.35f).With(Ease::inOutQuad);
  co_return;
}

// The neighbour comes up behind the counter.
Routine FoodGameController::LoadOPPlayer(Ref<MapData>) {
  guest_ = mapData->opPlayer;
  if (!guest_) co_return;
  mapData->opPlayers = {guest_};
  Object& place = guest_->Owner();
  place.SetParent(guests.Get());
  SongView::SetLayerRecursively(place, SongView::mapLayer, {});
  // Set after SetParent, since position counts from the parent. He starts at -4 and rises to the
  // player's height.
  place.position = {PlaceBehindDisk(-1), -4};
  place.SetActive(true);
  MoveYTo(place, defaultPlayer->Owner().position.y, 0.5f).With(Ease::outBack);
}

// ==== the end ====

void FoodGameController::ShowGameOver() {
  flow.gameState = GameState::GAME_OVER;
  death.CheckAndShowRevivalPopup();
}

void FoodGameController::Revival(bool half) {
  LaneGameController::Revival(half);
  healthBar->SetPlayerHealth(float(GameConfig.MAX_HEALTH) * (half ? 0.5f : 1));
  // Makes the losing film ready again for another defeat.
  if (videoPlayerEndGame) videoPlayerEndGame->GetOrAdd<InGameAnimationControl>().isPlayed = false;
}

// Whoever sits before a table of empty plates has won.
void FoodGameController::GoToResultScreen(GameResultType) {
  onResult(int(GameResultType::WIN));
  PrepareResultData(GameResultType::WIN);
  LoadScene(Of(play.mode).result);
}

void FoodGameController::PrepareResultData(GameResultType outcome) { result.FillGameResult(outcome); }

}  // namespace quorvel
