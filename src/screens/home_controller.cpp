#include "screens/home_controller.h"

#include "ads/analytics.h"
#include "ads/app_open_ads_manager.h"
#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "catalogue/song_data_loader_controller.h"
#include "content/look_downloads.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/step_routine_runner.h"
#include "core/texts/text_translator.h"
#include "core/time/game_time_manager.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/assets/memory.h"
#include "engine/assets/prepare.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/window_input.h"
#include "online/client/geo_country.h"
#include "screens/context_screen_manager.h"
#include "screens/game_intro_controller.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/widgets/focus.h"

namespace quorvel {

REGISTER(HomeController, EnterGame)

void HomeController::Created() {
  SceneController::Created();
  if (LevelController::IsAnySung()) nextSong = SongAfterFirstWin();
  SetScreenOrientation(SCENE_HOME);
  SettingController::SettingDefaultLanguage();
  SceneLoading::Instance().StartLoading();  // at once, or the title shows for a frame before it
  SceneLoading::Instance().LetTapsThrough();
  SceneLoading::Instance().ShowCustomLoadingText(Translated("Loading Config"));
}

void HomeController::Started() {
  SceneController::Started();
  SettingController::ApplySetting();
  nextLamp->Light(nextSong ? 0 : StoryWon());
  if (Preferences::The().AreInUse()) return LeaveToOtherGame();
  AskForTime();
  AppOpenAdsManager::Instance().AppOpen_LoadAds([self = Ref<HomeController>(this)] {
    if (self) self->Run(self->StartUp());
  });
  AppOpenAdsManager::Instance().AppOpen_ShowAdIfAvailable(true);
  ForgetOldLeaderboard();
}

// Who comes to play by arrows may begin by one, too, unless they lead to other buttons here.
void HomeController::Frame() {
  const bool isFirstSong = nextSceneName != SCENE_MODE_SELECT;
  const bool isReady = sceneLoadOperation && !isLoadingScene && !hasEnteredGame && !Screens::IsAnyOpen();
  const bool doArrowsStart = isReady && (isFirstSong || !ring->Chosen());
  SayHowToStart(doArrowsStart && !WindowInput::isTouched);
  for (int arrow : {Key::left, Key::down, Key::up, Key::right})
    if (doArrowsStart && Input::The().KeyDown(arrow)) return EnterGame();
}

void HomeController::SayHowToStart(bool byArrow) {
  if (std::exchange(startsByArrow, byArrow) != byArrow)
    startText->InChildren<Label>()->SetText(Translated(byArrow ? "Press an arrow" : "Tap to start"));
}

// Until a server has told it, the device's clock counts.
void HomeController::AskForTime() {
  auto& clock = GameTimeManager::Instance();
  if (!clock.IsInitialized()) clock.Initialize(DateTime::UtcNow());
  clock.RequestTimeSync();
}

// It alone saves what the player reaches.
void HomeController::LeaveToOtherGame() {
  isLoadingScene = true;
  SceneLoading::Instance().EndLoading();
  Screens::Open("warning", Translated("The game is already running."))->onClose.Add(*this, [] {
    Engine::The().Quit();
  });
}

// Scores of the story were once counted in another way.
void HomeController::ForgetOldLeaderboard() {
  if (PlayerData::IsRePostStoryModeScoreToServer()) return;
  PlayerData::SetRePostStoryModeScoreToServer(1);
  Preferences::The().Delete("LeaderboardStoryMode");
}

// ---- getting ready ----

Routine HomeController::StartUp() {
  nextSceneName = ChooseNextScene();
  AskForCountry();
  co_await EndOfFrame();
  if (auto consent = ContextScreenManager::ins) consent->Init();

  if (auto loader = SongDataLoaderController::ins; loader && !loader->isDownloadedSongData)
    co_await LoadSongData();
  co_await LoadLooks();
  CloseQuestion();

  if (nextSong && !isLoadingScene) co_return OfferNextSong();
  co_await Prepare({"scenes/" + nextSceneName});
  ReturnMemory();
  if (isLoadingScene) co_return;  // the player did not wait
  sceneLoadOperation = Scenes::Load(nextSceneName, Scenes::Activation::held);
  SceneLoading::Instance().EndLoading();
  if (!PlayerData::IsSameAppVersionAsLastRun())
    Analytics::SendDesignEvent("Application:Version:" + GameConfig.GAME_VERSION_STR);
  co_await PlayIntro();
}

// Whoever starts the game for the first time sings at once.
std::string HomeController::ChooseNextScene() {
  if (!PlayerData::IsAppJustStarted) return SCENE_MODE_SELECT;
  PlayerData::IsAppJustStarted = false;
  PlayerData::IncreaseNumberTimePlayGame();
  if (auto intro = GameIntroController::ins) intro->PreloadGameIntro();

  const bool isFirstLaunch = PlayerData::GetNumberTimePlayGame() == 1;
  if (!isFirstLaunch || GameConfig.IS_GO_TO_SCENE_GAME_IN_FIRST_TIME != 1) return SCENE_MODE_SELECT;
  ChooseTutorial();
  return LevelController::ins->presentPlay.Scene();
}

// Its lessons belong to the story, and winning it opens the story's next week.
void HomeController::ChooseTutorial() {
  auto& level = *LevelController::ins;
  const SongPtr song = level.songs.GetSongOfAnyMode(GameConfig.TUTORIAL_SONG_ID);
  if (!song) return;
  level.StartGame(GameMode::StoryMode, song->id, false);
  PlayerData::IsTutorialPlay = true;
  // So that it begins with the player's tap.
  Run(AssetDeliveryDownload::Instance().CheckAndDownloadMap(level.presentPlay));
}

// On the first evening nobody has to look for a second song: the first victory leads here.
SongPtr HomeController::SongAfterFirstWin() {
  const auto& level = *LevelController::ins;
  const bool isFirstEvening = PlayerData::GetNumberTimePlayGame() == 1;
  const bool hasWon = level.weeks.IsWeekCompleted(GameMode::StoryMode, level.currentWeek());
  return isFirstEvening && hasWon ? level.weeks.FirstSongBehind(level.currentWeek()) : nullptr;
}

// From 0 to 1.
float HomeController::StoryWon() {
  const Weeks& weeks = LevelController::ins->weeks;
  int all = 0, won = 0;
  for (auto& week : weeks.weeksInfo) {
    if (week.IsBanner() || !week.isOfStory) continue;
    ++all;
    won += weeks.IsWeekCompleted(GameMode::StoryMode, week.week);
  }
  return float(won) / float(std::max(all, 1));
}

void HomeController::OfferNextSong() {
  startText->SetActive(false);
  nextLamp->Show(LevelController::ins->weeks.GetWeekName(nextSong->week), StoryWon());
  SceneLoading::Instance().EndLoading();
}

void HomeController::SingNextSong() {
  const auto& level = *LevelController::ins;
  Run(LoadGameSceneWithSong(
      {.play = level.MakePlay(nextSong, GameMode::StoryMode, level.gameDifficultMode)}));
}

void HomeController::AskForCountry() {
  if (!PlayerData::GetCountryCode().empty()) return;
  Run(GeoCountry::GetCurrentGeoCountry([](bool ok, std::string countryCode) {
    if (ok) PlayerData::SetCountryCode(countryCode);
  }));
}

Routine HomeController::LoadSongData() {
  OfferToSkip(Translated("Loading Song Data"));
  co_await Until([this] {
    auto loader = SongDataLoaderController::ins;
    return isSkipped || !loader || loader->isDownloadedSongData;
  });
}

// Nobody waits for the templates: whoever begins a song sooner takes over from here.
static Routine RenewLooks() {
  if (GameConfig.IS_CALL_API_REQUEST >= 1) co_await LookDownloads::CheckAndDownloadResources();
  StepRoutineRunner::Instance().Run(LookDownloads::PreloadAll());
}

// What is skipped comes while the player is elsewhere.
Routine HomeController::LoadLooks() {
  looks = StepRoutineRunner::Instance().Run(RenewLooks());
  if (GameConfig.IS_CALL_API_REQUEST >= 1 && !isSkipped) {
    OfferToSkip(Translated("Downloading data"));
    co_await Until([this] {
      Tell(LookDownloads::beingFetched);
      return isSkipped || !looks;
    });
  }
  Tell(Translated("Preload custom skins ..."));
}

// Whoever has gone on already waits for something else.
void HomeController::Tell(const std::string& text) const {
  if (!isSkipped && !isLoadingScene) SceneLoading::Instance().ShowCustomLoadingText(text);
}

void HomeController::OfferToSkip(const std::string& text) {
  SceneLoading::Instance().ShowCustomLoadingTextWithSkipButton(
      text, [this] { AskToSkip(); }, false);
}

static std::string SkipQuestion() {
  return Translated("Skip download data will be missing latest song or character data, are you sure?");
}

void HomeController::AskToSkip() {
  auto skip = [this] {
    CommonPopup::ins().Hide();
    SceneLoading::Instance().EndLoading();
    isSkipped = true;
  };
  CommonPopup::ins().Show("", SkipQuestion(), {{Translated("Yes"), skip}, {Translated("No"), {}}}, true);
}

// There is nothing left to skip.
void HomeController::CloseQuestion() {
  if (CommonPopup::Exists() && CommonPopup::ins().Shows(SkipQuestion())) CommonPopup::ins().Hide();
}

Routine HomeController::PlayIntro() {
  auto intro = GameIntroController::ins;
  if (!intro || !intro->HasGameIntroAvailable()) co_return;
  co_await Until([this] { return hasEnteredGame || GameIntroController::ins->IsPreloaded(); });
  GameIntroController::ins->PlayGameIntro();
}

// ---- on to the game ----

void HomeController::EnterGame() {
  hasEnteredGame = true;
  if (isLoadingScene) return;
  if (nextSong) return SingNextSong();
  if (sceneLoadOperation) {
    if (nextSceneName != SCENE_MODE_SELECT) SceneLoading::Instance().StartLoading();  // a song takes a moment
    SetScreenOrientation(nextSceneName);
    AllowActiveScene();
    return AudioManager2::Instance().PlaySFX("clickText");
  }
  LoadScene(nextSceneName);
}

void HomeController::OnLoadFreePlayScene(const ModeSelectController::Target& model) {
  ModeSelectController::preTarget = model;
  nextSong = nullptr;
  if (nextSceneName != SCENE_MODE_SELECT) {  // the very first song can wait
    nextSceneName = SCENE_MODE_SELECT;
    sceneLoadOperation = nullptr;
    PlayerData::IsTutorialPlay = false;
  }
  EnterGame();
}

}  // namespace quorvel
