#include "ui/scenes/scene_controller.h"

#include <algorithm>
#include <map>
#include <optional>

#include "ads/ads_manager.h"
#include "ads/analytics_hub.h"
#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "engine/assets/assets.h"
#include "engine/assets/memory.h"
#include "engine/assets/prepare.h"
#include "engine/draw/screen.h"
#include "engine/driver/engine.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(SceneController, LoadScene, ChangeScene, ReloadScene, OpenSubScreen, OnCloseSubScreen)

void SceneController::Created() {
  Screens::changed.Add(this, [this] {
    if (&World::The().ActiveScene() == &Owner()) OnScreensChanged();
  });
  auto level = LevelController::ins;
  if (!level || !level->CanUpdateListSongInScene(Scenes::ActiveName())) return;
  level->songs.UpdateListSong();
  level->needUpdateListSong = false;
}

void SceneController::Started() {
  AssetDeliveryDownload::Instance().UnloadAllCurrentAssets({});  // a song that is over goes with its scene
  Assets::ReleaseUnused();
  ReturnMemory();
  SceneLoading::Instance();  // loads its picture now, so that the first tap is answered at once
  if (!OpenOrigin()) OpenSubScreen("");
}

// ---- to another scene ----
static std::map<std::string, Origin> entries;  // of each scene: where its player came from

void SceneController::LoadScene(const std::string& sceneName) {
  if (isLoadingScene) return;
  isLoadingScene = true;
  const bool isMenu = LevelController::ins && !LevelController::ins->IsInSong();
  if (isMenu) entries[sceneName] = Here();
  Run(Change(sceneName));
}

Routine SceneController::Change(std::string sceneName) {
  if (!Assets::Has("scenes/" + sceneName + ".json")) {  // the player stays here
    LogError("there is no scene " + sceneName);
    isLoadingScene = false;
    co_return;
  }
  const RoutineHandle pictures = Run(Prepare({"scenes/" + sceneName}));
  AudioManager2::Instance().PlaySFX("confirmMenu");
  co_await ShowLoading();
  co_await Until([&pictures] { return !pictures; });
  sceneLoadOperation = Scenes::Load(sceneName, Scenes::Activation::held);
  SetScreenOrientation(sceneName);  // under the overlay, so that nobody sees this scene turn
  AllowActiveScene();
}

// A paused song may lie below the screen that leads on.
Routine SceneController::ShowLoading() {
  for (auto& trigger : std::vector(listTrigger)) trigger->Trigger();
  if (delayTimeBeforeLoading > 0) co_await RealSeconds(delayTimeBeforeLoading);  // 0 would last a frame
  SceneLoading::Instance().StartLoading();
  co_await RealSeconds(GameConfig.ANIM_TIME);
}

void SceneController::AllowActiveScene() {
  AdsManager::Instance().ShowAdsAndLoading(true, [next = sceneLoadOperation] {
    if (next) next->Activate();
  });
}

static Routine ChangeWhenReady(std::string sceneName) {
  co_await Prepare({"scenes/" + sceneName});
  SceneController::SetScreenOrientation(sceneName);
  Scenes::Load(sceneName);
}
void SceneController::ChangeScene(const std::string& sceneName) { Run(ChangeWhenReady(sceneName)); }

void SceneController::ReloadScene() { Scenes::Load(Scenes::ActiveName()); }

// Only wide songs ask for a wide screen. Upright ones fill whatever there is, as menus do.
void SceneController::SetScreenOrientation(const std::string& sceneName) {
  const auto mode = std::ranges::find(Modes(), sceneName, &Mode::scene);
  const bool asksForWide = mode != Modes().end() && mode->isWide;
  if (asksForWide) return Screen::The().SetOrientation(Orientation::landscape);
  Screen::The().FollowWindow();
}

// A way to play whose own result does not exist yet ends as all others do.
std::string SceneController::GetResultSceneName(GameMode mode) {
  const std::string own = Of(mode).result;
  return Assets::Has("scenes/" + own + ".json") ? own : SCENE_GAME_RESULT;
}

// ---- where a song is chosen ----

static std::string SubScreenKey() { return Scenes::ActiveName() + "subScene"; }  // that opens with the scene

namespace {
struct WayBack {
  Origin to;
  SongPtr song;  // from which it leads; none: from elsewhere
};
}  // namespace
static std::optional<WayBack> wayBack;  // while somebody is on it
static SongPtr justSung;

Origin SceneController::Here() {
  const auto& level = *LevelController::ins;
  if (level.IsInSong()) return level.presentPlay.from;
  std::vector<SeenScreen> open = Screens::GetOpen();
  const SeenScreen seen = open.back();
  open.pop_back();
  return {Scenes::ActiveName(), seen.screen, seen.about, seen.list, open};
}

static std::string MenuOf(const Origin& from) {
  if (!from.scene.empty()) return from.scene;
  const auto& level = *LevelController::ins;
  if (Of(level.gameMode()).isShared) return SceneController::SCENE_BATTLE;
  return level.IsRegularEvent() ? SceneController::SCENE_EVENT_REGULAR : SceneController::SCENE_MODE_SELECT;
}

std::string SceneController::GetHomeSceneName() { return MenuOf(LevelController::ins->presentPlay.from); }

SongPtr SceneController::JustSung() { return justSung; }

static void Lead(Ref<SceneController> scene, const WayBack& way) {
  wayBack = way;
  AdsManager::Instance().ShowAdsAndLoading(true, [scene, menu = MenuOf(way.to)] {
    if (scene) scene->ChangeScene(menu);
  });
}

void SceneController::GoBack(const Origin& from) {
  const auto& level = *LevelController::ins;
  Lead(this, {from, level.IsInSong() ? level.presentPlay.song : nullptr});
}

void SceneController::GoTo(const Origin& place) { Lead(this, {place, nullptr}); }

void SceneController::Leave(const std::string& menu) {
  if (isLoadingScene) return;
  isLoadingScene = true;
  const Origin& from = entries[Scenes::ActiveName()];
  if (from.scene == menu) wayBack = {from, nullptr};
  Run(Change(menu));
}

// As it was left, screen by screen, each with the songs from which one chose there.
bool SceneController::OpenOrigin() {
  const std::optional<WayBack> way = std::exchange(wayBack, {});
  if (!way || way->to.scene != Scenes::ActiveName()) return false;
  const Origin& from = way->to;
  currentSubScreen = Kept<std::string>(SubScreenKey());
  std::vector<SeenScreen> open = from.below;
  open.push_back({from.screen, from.about, from.list});
  for (auto& [screen, about, list] : open) {
    if (&screen == &open.back().screen) justSung = way->song;  // it was chosen there
    screen.empty() ? LevelController::ins->Choose(list) : void(Screens::Open(screen, about, list));
  }
  justSung = nullptr;
  return true;
}

// ---- into a song ----

Routine SceneController::LoadGameSceneWithSong(SongStart start) {
  const bool isThere = co_await FetchSong(start);
  if (isThere) SingSong(start);
}

Answer<bool> SceneController::FetchSong(SongStart start) {
  if (isLoadingScene) co_return false;
  isLoadingScene = true;
  auto& delivery = AssetDeliveryDownload::Instance();
  const RoutineHandle map = Run(delivery.CheckAndDownloadMap(start.play, start.onProgress));
  const RoutineHandle scene = Run(Prepare({"scenes/" + start.play.Scene()}));
  co_await ShowLoading();
  const bool isPatient = co_await SceneLoading::Instance().WaitFor({map, scene});
  if (!isPatient) {
    StayHere();
    LeaveSong();
    co_return false;
  }
  const bool isWhole = co_await CanBeSung(start.play);
  if (!isWhole) {
    delivery.Refuse(start.play);
    StayHere();
    DownloadSongFailPopup(start.play);
    co_return false;
  }
  DebugLog::Log("Time CheckAndDownloadMapData : ",
                float(Time().real) - LevelController::ins->timeStartLoadGame);
  co_return true;
}

// The one that was sung before is over. A menu is still there, as it was left.
void SceneController::LeaveSong() {
  const auto& level = *LevelController::ins;
  if (level.IsInSong()) GoBack(level.presentPlay.from);
}

void SceneController::StayHere() {
  isLoadingScene = false;
  SceneLoading::Instance().EndLoading();
}

// The tap has decided. What the menus chose while the song came is for the next one.
void SceneController::SingSong(const SongStart& start) {
  auto& level = *LevelController::ins;
  start.isContinueGame ? level.ContinueGame(start.play) : level.StartGame(start.play);
  AudioManager2::Instance().PlaySFX("confirmMenu");
  ChangeScene(start.play.Scene());
}

static std::string WhatToDo(NoFile why) {
  switch (why) {
    case NoFile::disk:
      return Translated("There is no room for it. Is the disk full? Make some room and try again.");
    case NoFile::content: return Translated("This song cannot be played.");
    default: break;
  }
  const std::string text = Translated(
      "Download song fail, please turn on internet connection or use VPN to "
      "download again!\n\nContact us via discord to request song and feature!");
  return GameConfig.DISCORD_URL.empty() ? text.substr(0, text.find("\n\n")) : text;
}

void SceneController::DownloadSongFailPopup(const Play& play) {
  const Song& song = *play.song;
  const NoFile why = AssetDeliveryDownload::Instance().WhyNot(play);
  const std::string country = PlayerData::GetCountryCode();
  const std::string header = "<color=#f54900>gId: Quorvel\nsId: " + song.id +
                             (country.empty() ? "" : "\ncId: " + country) + "</color>\n\n";
  auto goBack = [] {
    CommonPopup::ins().Hide();
    if (auto scene = World::The().ActiveScene().Get<SceneController>()) scene->LeaveSong();
  };
  CommonPopup::Answers answers{{Translated("OK"), goBack}};
  if (!GameConfig.DISCORD_URL.empty())
    answers.push_back({Translated("Contact Us"), [] { OpenLink(GameConfig.DISCORD_URL); }});
  if (why == NoFile::connection && !GameConfig.GUIDE_USE_VPN_URL.empty())
    answers.push_back({Translated("Use VPN"), [] { OpenLink(GameConfig.GUIDE_USE_VPN_URL); }});
  auto& popup = CommonPopup::ins();
  popup.ShowWithIcon("", header + WhatToDo(why), popup.iconGame, answers, false);
  AnalyticsHub::CustomGameEvents.SendDesignEvent("DownloadSongFail:" + song.id, 1);
}

// ---- sub-screens ----
void SceneController::OpenSubScreen(const std::string& name) {
  if (!name.empty()) Keep(SubScreenKey(), name);
  currentSubScreen = Kept<std::string>(SubScreenKey());
  if (Screens::Has(currentSubScreen)) Screens::Open(currentSubScreen);
}

void SceneController::OnScreensChanged() {
  if (!currentSubScreen.empty() && !Screens::IsAnyOpen()) OnCloseSubScreen();
}

void SceneController::OnCloseSubScreen() { Keep(SubScreenKey(), std::string()); }

}  // namespace quorvel
