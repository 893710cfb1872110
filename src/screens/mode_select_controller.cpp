#include "screens/mode_select_controller.h"

#include <optional>

#include "ads/analytics_hub.h"
#include "catalogue/level_controller.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/player_data.h"
#include "engine/assets/prepare.h"
#include "online/client/player_info_controller.h"
#include "screens/notices.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(ModeSelectController, OpenSubScreen, OnClickStoryMode, OnClickStoryModeNoteUp, OnClickFreePlay,
         OnClickFreePlayLandscape, OnClickFreePlayShottingGame, OnClickFreePlayTwoVimmer,
         OnClickFreePlayTilesHop, OnClickTilesHopFreePlay, OnClickCharacterTestMode,
         OnClickCharacterTestV2Mode, OnClickPracticeFreePlay, OnChallengeMenuClicked, OnClickFoodMode,
         OnClickStartStoryMode, OnClickTryWeekWithGem, OnClickTryWeekWithAds, OnClickRegularEvent,
         OnOnlineButtonClicked, OnClickEvent, OnClickHome, OnCloudSongButtonClicked, OnClickShop,
         OnClickLeaderBoard, OnClickPlayerPPRankingButton)

using SubScreen = ModeSelectSubScreen;

static const auto forgets =
    LevelController::ForgetModeScreen.Answer([] { ModeSelectController::preSubscene.clear(); });

void ModeSelectController::Created() {
  SceneController::Created();
  ins = this;
}

void ModeSelectController::Started() {
  SceneController::Started();
  SceneLoading::Instance().EndLoading();
  if (SceneLoadingIcon::Exists()) SceneLoadingIcon::Instance().EndLoading();
  if (currentSubScreen.empty()) LevelController::ins->SetGameMode(GameMode::StoryMode);
  if (!preSubscene.empty()) OpenSubScreen(std::exchange(preSubscene, ""));
  PlayerInfoController::Instance().CheckAndUpdatePlayerInfoCloud(GameConfig.PP_RANKING_TABLE_KEY);
  if (NoticeForceUpdateController::ShouldShowForceUpdate()) Screens::Open("update");
  Run(Prepare({"screens/weeks", "screens/songs"}));  // so that they open at once
}

// ---- sub-screens ----

// What a sub-screen opens, and the mode that it is for; none: the present one stays.
struct Way {
  std::string screen;
  std::optional<GameMode> mode;
  std::string about{};
};

static bool JoinEvent(const std::string& id, EventType type) {  // false: there is no such event any more
  const EventPtr event = EventService::FindEvent(id);
  return event && event->eventType == type && LevelController::ins->eventService.SetCurrentEvent(id);
}

static Way WayTo(SubScreen screen) {
  const std::string& event = LevelController::ins->eventId;
  switch (screen) {
    case SubScreen::StoryMode: return {"weeks", GameMode::StoryMode};
    case SubScreen::StoryModeNoteUp: return {"weeks", GameMode::StoryModeNoteUp};
    case SubScreen::FreePlay: return {"songs", GameMode::FreePlay};
    case SubScreen::FreePlayLandscape: return {"songs", GameMode::FreePlayLandscape};
    case SubScreen::FreePlayShotting: return {"songs", GameMode::FreePlayShottingGame};
    case SubScreen::TwoVimmer: return {"songs", GameMode::TwoVimmer};
    case SubScreen::CharacterTest: return {"songs", GameMode::CharacterTestV2};
    case SubScreen::PracticeFreePlay: return {"practice", GameMode::PracticeFreePlay};
    case SubScreen::TilesHopFreePlay: return {"songs", GameMode::TilesHopFreePlay};
    case SubScreen::Challenge: return {"", GameMode::Challenge};
    case SubScreen::EventRegular: return {};
    case SubScreen::character: return {"looks", {}, std::exchange(LevelController::ins->screenName, "")};
    case SubScreen::EventFarming:
      return {JoinEvent(event, EventType::FARMING) ? "farming-event" : "", {}, event};
    case SubScreen::EventPPRanking:
      return {JoinEvent(event, EventType::PP_RANKING) ? "ranking-event" : "", {}, event};
  }
  return {};
}

static std::optional<SubScreen> ScreenNamed(const std::string& name) {
  for (int screen = 0; !NameOf(SubScreen(screen)).empty(); ++screen)
    if (NameOf(SubScreen(screen)) == name) return SubScreen(screen);
  return std::nullopt;
}

void ModeSelectController::OpenSubScreen(const std::string& name) {
  SceneController::OpenSubScreen(name);
  const std::string search = "search_";
  if (auto screen = ScreenNamed(currentSubScreen)) {
    const Way way = WayTo(*screen);
    if (way.mode && !Play{.mode = *way.mode}.HasScene()) {  // another version of the game knows it
      OnCloseSubScreen();
      return currentSubScreen.clear();
    }
    if (way.mode) LevelController::ins->SetGameMode(*way.mode);
    if (!way.screen.empty()) Screens::Open(way.screen, way.about);
  } else if (currentSubScreen.starts_with(search)) {
    Screens::Open("songs", currentSubScreen.substr(search.size()));
    OnCloseSubScreen();  // nobody wants to come back to an old search
  }
}

void ModeSelectController::OnScreensChanged() {
  SceneController::OnScreensChanged();
  menu->SetActive(!Screens::IsCovered());
}

// ---- ways to play ----

void ModeSelectController::TrackClick(const std::string& name) {
  AnalyticsHub::NavigationMenuEvents.OnMenuClicked(name);
}

void ModeSelectController::Choose(GameMode mode, SubScreen screen, const std::string& eventName) {
  if (isLoadingScene || !Play{.mode = mode}.HasScene()) return;
  LevelController::ins->SetGameMode(mode);
  OpenSubScreen(std::string(NameOf(screen)));
  TrackClick(eventName);
}

void ModeSelectController::OnClickStoryMode() {
  OpenSubScreen("StoryMode");
  TrackClick("StoryMode");
}
void ModeSelectController::OnClickStoryModeNoteUp() {
  OpenSubScreen("StoryModeNoteUp");
  TrackClick("NoteUp");
}

// clang-format off
void ModeSelectController::OnClickFreePlay()             { Choose(GameMode::FreePlay,             SubScreen::FreePlay,          "FreePlay"); }
void ModeSelectController::OnClickFreePlayLandscape()    { Choose(GameMode::FreePlayLandscape,    SubScreen::FreePlayLandscape, "FreePlayLandscape"); }
void ModeSelectController::OnClickFreePlayShottingGame() { Choose(GameMode::FreePlayShottingGame, SubScreen::FreePlayShotting,  "Shotting"); }
void ModeSelectController::OnClickFreePlayTwoVimmer()    { Choose(GameMode::TwoVimmer,            SubScreen::TwoVimmer,         "TwoVimmer"); }
void ModeSelectController::OnClickFreePlayTilesHop()     { Choose(GameMode::TilesHopFreePlay,     SubScreen::FreePlay,          "Zodir edo"); }
void ModeSelectController::OnClickTilesHopFreePlay()     { Choose(GameMode::TilesHopFreePlay,     SubScreen::TilesHopFreePlay,  "TilesHopFreePlay"); }
void ModeSelectController::OnClickCharacterTestMode()    { Choose(GameMode::CharacterTest,        SubScreen::CharacterTest,     "Character test"); }
void ModeSelectController::OnClickCharacterTestV2Mode()  { Choose(GameMode::CharacterTestV2,      SubScreen::CharacterTest,     "Character test V2"); }
void ModeSelectController::OnClickPracticeFreePlay()     { Choose(GameMode::PracticeFreePlay,     SubScreen::PracticeFreePlay,  "PracticeFreePlay"); }
void ModeSelectController::OnChallengeMenuClicked()      { Choose(GameMode::Challenge,            SubScreen::Challenge,         "Challenge"); }
// clang-format on

void ModeSelectController::OnClickFoodMode() {
  if (isLoadingScene || !Play{.mode = GameMode::Food}.HasScene()) return;
  auto& level = *LevelController::ins;
  level.gameMode = GameMode::Food;  // its songs are those of the list before
  AudioManager2::Instance().PauseBGM();
  SceneLoading::Instance().StartLoading();
  isLoadingScene = true;
  ChangeScene(level.GetSceneGameName());
  TrackClick("Food Mode");
}

// ---- the chosen week ----

void ModeSelectController::OnClickStartStoryMode() {
  const auto& level = *LevelController::ins;
  if (level.weeks.IsWeekUnlocked(level.gameMode, level.currentWeek)) PlayWeek({});
}

void ModeSelectController::OnClickTryWeekWithGem() {
  const Money gems{Currency::gem, GameConfig.NUM_GEM_UNLOCK_WEEK};
  PlayWeek(WayIn{.price = gems, .reason = "week"});
  TrackClick("Unlock week");
}

void ModeSelectController::OnClickTryWeekWithAds() {
  PlayWeek(WayIn{});
  TrackClick("Unlock week");
}

void ModeSelectController::PlayWeek(std::optional<WayIn> wayIn) {
  auto& level = *LevelController::ins;
  const SongPtrs songs = level.songs.GetWeekSong(level.currentWeek);
  if (songs.empty()) return;
  if (wayIn)
    wayIn->open = [week = level.currentWeek, mode = level.gameMode] { return UnlockWeek(week, mode); };
  level.ResetCustomSong();
  TappedSong{{.play = level.MakePlay(songs.front(), level.gameMode, level.gameDifficultMode)}, wayIn}.Sing(
      *this);
}

bool ModeSelectController::UnlockWeek(int week, GameMode mode) {
  auto& weeks = LevelController::ins->weeks;
  if (weeks.IsWeekUnlocked(mode, week)) return false;
  const char* kind = mode == GameMode::StoryModeNoteUp ? "NoteUpUnlockWeek:" : "UnlockWeek:";
  Analytics::SendDesignEvent("WeekSelect:" + (kind + std::to_string(week)));
  weeks.UnlockWeek(week, mode);
  return true;
}

// ---- other screens ----

void ModeSelectController::OnClickRegularEvent() {
  if (isLoadingScene) return;
  isLoadingScene = true;
  ChangeScene(SCENE_EVENT_REGULAR);
}

void ModeSelectController::OnOnlineButtonClicked() {
  if (isLoadingScene || GameConfig.IS_ENABLE_ONLINE_MODE == 0) return;
  LevelController::ins->SetGameMode(GameMode::Online);
  Run(LoadSceneAfterDelay(SCENE_BATTLE));
  TrackClick(SCENE_BATTLE);
}

Routine ModeSelectController::LoadSceneAfterDelay(std::string sceneName) {
  if (isLoadingScene) co_return;
  AudioManager2::Instance().PlaySFX("confirmMenu");
  SceneLoading::Instance().StartLoading();
  isLoadingScene = true;
  co_await Seconds(1);
  ChangeScene(sceneName);
}

void ModeSelectController::OnClickEvent(const std::string& sceneName) {
  ChangeScene(sceneName);
  TrackClick("OnClickEvent_" + sceneName);
}

void ModeSelectController::OnClickHome() { ChangeScene(SCENE_HOME); }
void ModeSelectController::OnCloudSongButtonClicked() { Scenes::Load("CloudSong"); }
void ModeSelectController::OnClickShop() { Screens::Open("shop"); }

void ModeSelectController::OnClickLeaderBoard() { Screens::Open("leaderboard"); }

void ModeSelectController::OnClickPlayerPPRankingButton() {
  Screens::Open("pp-ranking", GameConfig.PP_RANKING_TABLE_KEY);
}

}  // namespace quorvel
