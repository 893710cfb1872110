#include "screens/mode_select_controller.h"

#include <algorithm>

#include "ads/analytics_hub.h"
#include "battle/lobby/battle_controller.h"
#include "catalogue/asset_delivery_download.h"
#include "catalogue/catalogue_file.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/data/data_check.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/player_data.h"
#include "engine/assets/memory.h"
#include "engine/assets/prepare.h"
#include "engine/objects/near_word.h"
#include "engine/objects/template.h"
#include "online/client/player_info_controller.h"
#include "online/features/event_distrubute_reward_controller.h"
#include "screens/notices.h"
#include "screens/ways_to_play.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"
#include "ui/scenes/menu_queue.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(ModeSelectController, OpenSubScreen, Choose, OnClickStoryMode, OnClickStoryModeNoteUp,
         OnClickFreePlay, OnClickFreePlayLandscape, OnClickFreePlayShottingGame, OnClickFreePlayTwoVimmer,
         OnClickFreePlayTilesHop, OnClickTilesHopFreePlay, OnClickCharacterTestMode,
         OnClickCharacterTestV2Mode, OnClickPracticeFreePlay, OnChallengeMenuClicked, OnClickFoodMode,
         OnClickStartStoryMode, OnClickTryWeekWithGem, OnClickTryWeekWithAds, OnClickRegularEvent,
         OnOnlineButtonClicked, OnClickEvent, OnClickHome, OnCloudSongButtonClicked, OnClickShop,
         OnClickLeaderBoard, OnClickPlayerPPRankingButton)

static const auto forgets =
    LevelController::ForgetModeScreen.Answer([] { ModeSelectController::preSubscene.clear(); });

void ModeSelectController::Created() {
  SceneController::Created();
  ins = this;
}

// They open at once, each time: whatever else is let go of meanwhile, the menu holds on to them.
static constexpr const char* heldScreens[] = {"screens/weeks", "screens/songs", "screens/ways",
                                              "screens/shop"};
static Routine PrepareScreens() {
  for (const char* screen : heldScreens) {
    co_await Prepare({screen});
    Templates::Load(screen);
  }
  ReturnMemory();
}

void ModeSelectController::Destroyed() {
  for (const char* screen : heldScreens) Templates::LetGo(screen);
}

void ModeSelectController::Started() {
  SceneController::Started();
  auto& level = *LevelController::ins;
  SceneLoading::Instance().EndLoading();
  if (SceneLoadingIcon::Exists()) SceneLoadingIcon::Instance().EndLoading();
  if (!Screens::IsAnyOpen() && currentSubScreen.empty()) level.SetGameMode(GameMode::StoryMode);
  if (!preSubscene.empty()) OpenSubScreen(std::exchange(preSubscene, ""));
  if (preTarget) Follow(*std::exchange(preTarget, {}));
  PlayerInfoController::Instance().CheckAndUpdatePlayerInfoCloud(GameConfig.PP_RANKING_TABLE_KEY);
  EventDistrubuteRewardController::CheckAndDistributeAllClosedEventRewards();
  RewardReceivedPopup::TellKept();
  if (NoticeForceUpdateController::ShouldShowForceUpdate()) MenuQueue::Instance().OpenScreen("update");
  Run(PrepareScreens());
}

// ---- sub-screens ----

static bool HasSongList(GameMode mode) {
  return std::ranges::any_of(WaysToPlay(), [=](auto& way) {
    return way.mode == mode && way.screen == std::string_view("songs") && !*way.scene;
  });
}

void ModeSelectController::OpenSubScreen(const std::string& name) {
  SceneController::OpenSubScreen(name);
  const std::string search = "search_";
  if (const WayToPlay* way = FindWay(currentSubScreen)) {
    OpenWay(*way);
  } else if (currentSubScreen == "character") {
    Screens::Open("looks", std::exchange(LevelController::ins->screenName, ""));
  } else if (currentSubScreen == "EventFarming") {
    Screens::Open("farming-event", LevelController::ins->eventId());
  } else if (currentSubScreen == "EventPPRanking") {
    Screens::Open("ranking-event", LevelController::ins->eventId());
  } else if (currentSubScreen.starts_with(search)) {
    const auto& level = *LevelController::ins;
    const bool isList = HasSongList(level.gameMode());  // others are sung by themselves
    Screens::Open("songs", currentSubScreen.substr(search.size()),
                  isList ? level.List() : level.ListOf(GameMode::FreePlay));
    OnCloseSubScreen();  // nobody wants to come back to an old search
  }
}

void ModeSelectController::OpenWay(const WayToPlay& way) {
  if (!way.IsOffered()) {  // another version of the game knows it
    OnCloseSubScreen();
    return currentSubScreen.clear();
  }
  auto& level = *LevelController::ins;
  if (!*way.scene) return void(Screens::Open(way.screen, "", level.ListOf(way.mode)));
  OnCloseSubScreen();  // it would lead there at once whenever the menu comes
  AudioManager2::Instance().PauseBGM();
  const Play play{.song = level.SongAt(0), .mode = way.mode, .from = Here()};
  if (play.Scene() == way.scene) level.StartGame(play);
  LoadScene(way.scene);
}

void ModeSelectController::OnScreensChanged() {
  SceneController::OnScreensChanged();
  menu->SetActive(!Screens::IsCovered());
}

// ---- where a banner leads ----

// Many banners are written elsewhere, perhaps for another version of the game.
static bool HasSubScreen(const std::string& name) {
  return name == "character" || name.starts_with("search_") || Screens::Has(name) || FindWay(name);
}

// Any id may stand there, so only those that nearly are another one count.
static std::string FaultOfId(const std::string& id) {
  const auto catalogue = LoadCatalogue("SongData");
  if (!catalogue) return "";
  std::vector<std::string_view> known;
  for (auto& song : catalogue->listSong) known.insert(known.end(), {song.modId, song.weekId});
  for (auto& event : catalogue->eventDataMasters) known.push_back(event.eventId);
  if (std::ranges::find(known, id) != known.end()) return "";
  const std::string near = engine::DidYouMean(id, known);
  return near.empty() || Assets::Has("characters/" + id + ".json") ? ""
                                                                   : "screenId: there is no " + id + near;
}

static const DataRule<RawCloudAdsBanner> targets([](const RawCloudAdsBanner& banner) -> std::string {
  if (banner.screenName.empty()) return "";
  if (HasSubScreen(banner.screenName)) return FaultOfId(banner.screenId);
  std::vector<std::string> known = {"character"};
  for (auto& way : WaysToPlay()) known.emplace_back(way.name);
  return "screenName: " + DataRules::NoSuch(banner.screenName, known);
});

bool ModeSelectController::Follow(const Target& target) {
  if (const EventPtr event = EventService::FindEventById(target.screenId)) return OpenEvent(event);
  const WayToPlay* way = FindWay(target.screenType);
  const bool isLocked = way && way->IsOffered() && way->IsLocked();
  if (isLocked) return bool(Screens::Open("ways"));  // which tells what opens it
  if (!HasSubScreen(target.screenType)) return false;

  auto& level = *LevelController::ins;
  level.screenId = target.screenId;
  level.screenName = target.screenType;
  const auto isMeant = [&](const SongPtr& song) {
    return song->modId == target.screenId || song->weekId == target.screenId;
  };
  const SongPtrs songs = SongData::SongsOf(level.songData);
  if (auto song = std::ranges::find_if(songs, isMeant); song != songs.end()) level.ChooseWeek((*song)->week);
  OpenSubScreen(target.screenType);
  return true;
}

// What it has brought can be seen until it closes.
bool ModeSelectController::OpenEvent(const EventPtr& event) {
  if (!event->IsRunning() && !event->IsInRewardPeriod()) return false;
  if (event->eventType == EventType::FARMING) return bool(Screens::Open("farming-event", event->eventId));
  if (event->eventType == EventType::PP_RANKING) return bool(Screens::Open("ranking-event", event->eventId));
  const auto scene = World::The().ActiveScene().Get<SceneController>();
  if (!scene || event->eventType != EventType::REGULAR) return false;
  LevelController::ins->eventService.currentRegularEvent = event;
  scene->LoadScene(SCENE_EVENT_REGULAR);
  return true;
}

// ---- ways to play ----

void ModeSelectController::TrackClick(const std::string& name) {
  AnalyticsHub::NavigationMenuEvents.OnMenuClicked(name);
}

void ModeSelectController::Choose(GameMode mode) {
  if (const WayToPlay* way = FindWay(mode)) ChooseWay(*way);
}

void ModeSelectController::ChooseWay(const WayToPlay& way) {
  if (isLoadingScene || !way.IsOffered()) return;
  OpenSubScreen(std::string(way.name));
  TrackClick(std::string(way.counted));
  if (*way.road) AnalyticsHub::ProgressEvents.OnMenuOpened(way.road);
}

void ModeSelectController::OnClickFreePlayTilesHop() {  // has always led to the usual songs
  OpenSubScreen("FreePlay");
  TrackClick("Zodir edo");
}

void ModeSelectController::OnOnlineButtonClicked() {
  BattleController::weekOfStory = LevelController::ins->currentWeek();
  Choose(GameMode::Online);
}

// ---- the chosen week ----

void ModeSelectController::OnClickStartStoryMode() {
  const auto& level = *LevelController::ins;
  if (level.weeks.IsWeekUnlocked(level.gameMode(), level.currentWeek())) PlayWeek({});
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
  const SongPtrs songs = level.songs.GetWeekSong(level.currentWeek());
  if (songs.empty()) return;
  if (wayIn) {  // nobody pays for a week that cannot be won
    for (auto& song : songs) {
      const Play play = level.MakePlay(song, level.gameMode(), level.gameDifficultMode);
      if (!AssetDeliveryDownload::Instance().CanBeHad(play)) return DownloadSongFailPopup(play);
    }
    wayIn->open = [week = level.currentWeek(), mode = level.gameMode()] { return UnlockWeek(week, mode); };
  }
  TappedSong{{.play = level.MakePlay(songs.front(), level.gameMode(), level.gameDifficultMode)}, wayIn}.Sing(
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

void ModeSelectController::OnClickEvent(const std::string& sceneName) {
  ChangeScene(sceneName);
  TrackClick("OnClickEvent_" + sceneName);
}

void ModeSelectController::OnClickHome() { ChangeScene(SCENE_HOME); }
void ModeSelectController::OnClickShop() { Screens::Open("shop"); }

void ModeSelectController::OnClickLeaderBoard() {
  Screens::Open("leaderboard");
  TrackClick("Leaderboard_StoryMode");
  AnalyticsHub::ProgressEvents.OnMenuOpened("Leaderboard");
}

void ModeSelectController::OnClickPlayerPPRankingButton() {
  Screens::Open("pp-ranking", GameConfig.PP_RANKING_TABLE_KEY);
}

}  // namespace quorvel
