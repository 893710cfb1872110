#include "selection/weeks/week_select.h"

#include <algorithm>

#include "ads/ads_manager.h"
#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/game_config.h"
#include "core/values/player_data.h"
#include "economy/wallet.h"
#include "engine/draw/label.h"
#include "selection/weeks/week_music.h"
#include "selection/weeks/week_songs.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/download_manager.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

REGISTER(WeekSelect, NextWeek, PrevWeek, StartWeek, UnlockWithGem, UnlockWithAd, DownloadWeekData,
         OnOnlineButtonClicked, Reload)

// ---- which week ----

void WeekSelect::Enabled() {
  auto& level = *LevelController::ins;
  const std::vector<WeekInfo> weeks = level.weeks.GetPages();
  map->LoadWeekProgression();
  if (weeks.empty()) return;
  const auto chosen = std::ranges::find(weeks, level.currentWeek(), &WeekInfo::week);
  if (level.currentWeek() < 1 || chosen == weeks.end())
    level.ChooseWeek(level.weeks.GetLastWeekReached(level.gameMode()));
  RefreshWeek();
  selectMode->onValueChanged = [this] { RefreshTracks(); };  // medals differ
}

void WeekSelect::SelectWeek(int week) {
  auto& level = *LevelController::ins;
  if (week == level.currentWeek()) return;
  level.ChooseWeek(week);
  RefreshWeek();
}

// Goes round.
void WeekSelect::Step(int by) {
  const std::vector<WeekInfo> weeks = LevelController::ins->weeks.GetPages();
  const auto here = std::ranges::find(weeks, LevelController::ins->currentWeek(), &WeekInfo::week);
  if (here == weeks.end()) return;
  const auto count = std::ssize(weeks);
  SelectWeek(weeks[std::size_t((here - weeks.begin() + by + count) % count)].week);
}

bool WeekSelect::CanPlayWeek(int week) {
  const auto& level = *LevelController::ins;
  return level.weeks.IsWeekUnlocked(level.gameMode(), week);
}

// ---- what is shown of it ----

void WeekSelect::RefreshWeek() {
  const auto& level = *LevelController::ins;
  const int banner = level.weeks.GetWeekBannerIndex();
  const bool isBanner = banner >= 0;
  for (auto& part : ofWeeks) part->SetActive(!isBanner);
  bannerAds->Owner().SetActive(isBanner);
  if (isBanner)
    ShowBanner(listWeekBanner[std::size_t(banner)]);
  else
    ShowWeek(*level.songs.GetWeekSong(level.currentWeek()).front());
  map->UpdateState(level.currentWeek(), 0.3f);
  modList->OnSelectWeekItem(level.currentWeek());
  Owner().Get<WeekMusic>()->Follow();
}

void WeekSelect::ShowWeek(const Song& first) {
  const auto& level = *LevelController::ins;
  currentWeek->SetText(TextUtils::ToUpper(Translated(first.singer)));
  highScore->RefreshInfo(level.gameMode(), level.eventId() + "week-" + first.weekId);
  RefreshTracks();
  ShowWayIn(CanPlayWeek(level.currentWeek()));
  UpdateDownloadButton(first.weekId);
  stage->Show(first.weekId, CanPlayWeek(level.currentWeek()));
}

// Before a stage that lies dark, where nobody sings.
void WeekSelect::ShowBanner(const BannerData& banner) {
  currentWeek->SetText(TextUtils::ToUpper(banner.week));
  bannerAds->SetData(banner);
  for (auto& way : {gStartGame, gLockWeek, btnDownloadWeek}) way->SetActive(false);
  stage->Show("", false);
}

void WeekSelect::RefreshTracks() { ShowWeekSongs(listTrack, LevelController::ins->currentWeek()); }

// Whoever can neither pay nor watch an ad is only told what opens the week.
void WeekSelect::ShowWayIn(bool isOpen) {
  const int gems = GameConfig.NUM_GEM_UNLOCK_WEEK;
  gStartGame->SetActive(isOpen);
  gLockWeek->SetActive(!isOpen);
  gemButtonUI->SetInfo("", gems, "week", {});
  gemButtonUI->Owner().SetActive(Wallet::HasEnough({Currency::gem, gems}));
  btnWatchAd->SetActive(AdsManager::Instance().IsRewardedInterstitialAdReady());
}

// ---- all of its songs at once, for times without a network ----

void WeekSelect::UpdateDownloadButton(Id weekId) {
  btnDownloadWeek->SetActive(GameConfig.DOWNLOAD_WEEK_ENABLE >= 1 &&
                             !LevelController::ins->weeks.IsWeekDownloaded(weekId));
}

static std::string NameOf(Id weekId) { return "week " + weekId; }

void WeekSelect::DownloadWeekData() {
  const auto& weeks = LevelController::ins->weeks;
  DownloadManager::Offer(NameOf(weeks.GetWeekIdByWeek(LevelController::ins->currentWeek())),
                         [self = Ref<WeekSelect>(this)] {
                           if (self) self->Run(self->DownloadWeek());
                         });
}

Routine WeekSelect::DownloadWeek() {
  constexpr float fadeTime = 0.3f;
  const auto& level = *LevelController::ins;
  const Difficulty difficulty = level.gameDifficultMode;
  const SongPtrs songs = level.songs.GetWeekSong(level.currentWeek());
  AlphaLoading::Instance().StartLoading(fadeTime);
  SongPtr missing;
  for (auto& song : songs) {
    const bool isThere =
        co_await AssetDeliveryDownload::Instance().DownloadMap({.song = song, .difficulty = difficulty});
    if (isThere) continue;
    missing = song;
    break;
  }
  AlphaLoading::Instance().EndLoading(fadeTime);
  if (missing) {
    DebugLog::LogError("Download song ", missing->id, " failure");
    co_return SceneController::DownloadSongFailPopup({.song = missing, .difficulty = difficulty});
  }
  if (!songs.empty()) DownloadManager::HasCome(NameOf(songs.front()->weekId));
  ToastTranslated("Downloaded successfully");
  UpdateDownloadButton(LevelController::ins->weeks.GetWeekIdByWeek(LevelController::ins->currentWeek()));
}

}  // namespace quorvel
