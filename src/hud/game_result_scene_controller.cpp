/*
 * Takes the finished play and its outcome from DataTransaction, puts up the result panel and turns
 * the player's choice into a single way out of the scene. Going home, going on and singing again
 * pass through Leave(), so the first choice counts and later presses do nothing. Going on hands
 * the next song to Leaving; singing again loads a scene in the background, held until Activate()
 * lets it in. Where either cannot be done, the way leads home instead.
 */
#include "hud/game_result_scene_controller.h"

#include "ads/analytics.h"
#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "economy/song_unlock.h"
#include "engine/assets/memory.h"
#include "engine/assets/prepare.h"
#include "engine/objects/template.h"
#include "hud/boost_offer.h"
#include "hud/game_over_controller.h"
#include "play/data_transaction.h"
#include "play/leaving.h"
#include "ui/money/coin_reward_info.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/rate_popup.h"

namespace quorvel {

REGISTER(GameResultSceneController, OnBtnNextClick, OnBtnClearWeekClick, OnBtnHomeClick, ShowGameOverScreen,
         ReplayLevel, ReplayInPractice)

void GameResultSceneController::Created() {
  SceneController::Created();
  ins = this;
  auto& data = DataTransaction::Instance();
  if (data.IsDefault()) data.InitDataForTestCase();  // somebody only wants to look at the screen
  // Has to follow the test data, since outcome is dereferenced here.
  play = data.outcome->play;
}

// So that it follows without a stop.
static Routine PrepareNextSong(Play next) {
  auto& delivery = AssetDeliveryDownload::Instance();
  // Without a next song, or with one that IsLoaded() denies, the download check is skipped; memory
  // is given back in either case.
  if (next.song && delivery.IsLoaded(next)) co_await delivery.CheckAndDownloadMap(next);
  ReturnMemory();
}

void GameResultSceneController::Started() {
  SceneController::Started();
  SceneLoading::Instance().EndLoading();
  OnResultSceneStarted();
  Run(PrepareNextSong(play.Then(DataTransaction::Instance().outcome->next)));
}

void GameResultSceneController::OnResultSceneStarted() {
  const PlayOutcomePtr& outcome = DataTransaction::Instance().outcome;
  if (outcome->wonWeek)
    for (auto& panel : WeekClearScreen().AllInChildren<CoinRewardInfo>(true))
      panel->HoldBack(outcome->wonWeek->coins);
  gGameResult->SetActive(true);
  const bool isLesson = play.song->id == Song::TutorialId;
  if (outcome->IsWin() && play.Counts() && !isLesson) RatePopup::ShowAfterWin(outcome->topPercent);
}

Object& GameResultSceneController::WeekClearScreen() const {
  // With the event on, a song of week 3 gets the winter screen if the scene has one. A song of
  // week 0 gets the ordinary screen, event or not.
  const bool isWinter = GameConfig.EVENT_XMAS > 0 && play.song->week > 0;
  return isWinter && gWeekClearXmas ? *gWeekClearXmas : *gWeekClear;
}

void GameResultSceneController::ShowWeekClearScreen() {
  WeekClearScreen().SetActive(true);
  gGameResult->SetActive(false);
}

void GameResultSceneController::ShowGameOverScreen(Ref<Animator> own) {
  if (!gGameOver)
    gGameOver = Templates::Instantiate("hud/game-over", gGameResult->Parent()).Get<GameOverController>();
  // Without an animator the panel keeps the one it has. Its owner is switched on last, when the
  // animator is already in place.
  if (own) {
    gGameOver->animator = own;
    own->Owner().SetActive(true);
  }
  gGameOver->Owner().SetActive(true);
}

// ---- ways on ----

bool GameResultSceneController::Leave() { return !HasLeft() && !std::exchange(hasLeft, true); }

void GameResultSceneController::OnBtnHomeClick() {
  // Leave() asks and marks in one step: std::exchange sets hasLeft and returns its old value, so
  // the first call gets true and a second one false.
  if (Leave()) Run(GoHome());
}

Routine GameResultSceneController::GoHome() {
  AudioManager2::Instance().StopBGM();
  SceneLoadingIcon::Instance().StartLoading();
  co_await Seconds(SceneLoadingIcon::Instance().AnimTime());
  GoBack(WayHome());
}

// Whoever has just opened a week wants to see it.
Origin GameResultSceneController::WayHome() const {
  Origin from = play.from;
  const auto& won = DataTransaction::Instance().outcome->wonWeek;
  // Only the list is swapped for that of the opened week, and only if the player came from a list
  // with songs of this play's list.
  if (won && won->opened && from.list.HasSongsOf(play.List()))
    from.list = LevelController::ins->songs.At(from.list, *won->opened);
  return from;
}

void GameResultSceneController::OnBtnNextClick() {
  // Showing the week does not count as leaving. Leave() is first asked in OnBtnClearWeekClick(),
  // so the way on from there is still open.
  DataTransaction::Instance().outcome->wonWeek ? ShowWeekClearScreen() : OnBtnClearWeekClick();
}

void GameResultSceneController::OnBtnClearWeekClick() {
  if (Leave()) NextLevel();
}

void GameResultSceneController::NextLevel() {
  auto& level = *LevelController::ins;
  AudioManager2::Instance().PlaySFX("confirmMenu");
  const SongPtr promised = DataTransaction::Instance().outcome->next;
  const SongPtr next = level.IsForPoints(play) ? nullptr : level.NextSong(promised);
  // Leave() has been passed by now, so GoHome() is run directly; OnBtnHomeClick() would be
  // refused.
  if (!next) return void(Run(GoHome()));
  Leaving::GoOnWith(*this, play.Then(next));
}

void GameResultSceneController::WatchAdFor(const Play& closed, void (GameResultSceneController::*goOn)()) {
  if (HasLeft()) return;
  // The play is captured by value, and ins is looked up when the ad is over: if it is empty by
  // then, the ad still counts and is reported, but goOn is not called.
  ShowRewardedAd([closed, goOn] {
    if (SongUnlock(closed).CountAd()) ToastTranslated("Unlocked successfully");
    Analytics::SendDesignEvent("FreePlay:WatchAds:" + closed.song->id);
    if (ins) ((*ins).*goOn)();
  });
}

// ---- once more ----

void GameResultSceneController::StartLoadNextLevel() {
  if (!sceneLoadOperation && !loading) loading = Run(LoadGame(play.Scene()));
}

Routine GameResultSceneController::LoadGame(std::string scene) {
  co_await Prepare({"scenes/" + scene});
  // Held, so that the scene waits for AllowActiveScene() however early it is ready.
  sceneLoadOperation = Scenes::Load(scene, Scenes::Activation::held);
}

void GameResultSceneController::ReplayInPractice() {
  // Once a choice is made, the running load and Activate() still read play, so its mode must stay
  // as it is.
  if (!HasLeft()) play.mode = GameMode::PracticeFreePlay;
  ReplayLevel();
}

void GameResultSceneController::ReplayLevel() {
  if (!Leave()) return;
  if (!LevelController::ins->ReplaySong(play)) return void(Run(GoHome()));
  // Starts before the offer, so that loading goes on while a player who lost is looking at it. A
  // win skips the offer.
  StartLoadNextLevel();
  if (DataTransaction::Instance().IsWin()) return AllowActiveScene();
  BoostOffer::Show([self = Ref<GameResultSceneController>(this)] {
    if (self) self->AllowActiveScene();
  });
}

void GameResultSceneController::AllowActiveScene() { Run(Activate()); }

Routine GameResultSceneController::Activate() {
  SceneLoading::Instance().StartLoading();
  co_await Seconds(GameConfig.ANIM_TIME);
  // The animation time is the least wait; a slower load extends it. Only after that does an empty
  // sceneLoadOperation mean failure.
  co_await Until([this] { return !loading; });
  if (!sceneLoadOperation) co_return void(Run(GoHome()));  // it cannot be read, and the log says why
  AudioManager2::Instance().StopBGM();
  SetScreenOrientation(play.Scene());
  // The base class does the switch. The override here would start Activate() over again.
  SceneController::AllowActiveScene();
}

}  // namespace quorvel
