/*
 * Turns a change of week into a refresh of the whole page. SelectWeek writes the choice into
 * LevelController, and RefreshWeek reads it back and shows either a banner or a week with its
 * title, score, songs, stage and way in. No copy of the chosen week is kept here, so the methods
 * ask LevelController anew. While the lock is shown, Frame keeps looking at what the player could
 * open the week with. DownloadWeek runs beside this as a routine and shares a counter with Fetch,
 * from which it tells success from failure.
 */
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
#include "ui/popups/download_manager.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

REGISTER(WeekSelect, NextWeek, PrevWeek, StartWeek, UnlockWithGem, UnlockWithAd, DownloadWeekData,
         OnOnlineButtonClicked, Reload)

// ---- which week ----

void WeekSelect::Enabled() {
  auto& level = *LevelController::ins;
  const std::vector<WeekInfo> weeks = level.weeks.GetPages();
  // The map is loaded before RefreshWeek, which calls UpdateState on it.
  map->LoadWeekProgression();
  if (weeks.empty()) return;
  const auto chosen = std::ranges::find(weeks, level.currentWeek(), &WeekInfo::week);
  // The kept choice may be below 1 or no longer among the pages, as after a Reload with other
  // weeks. The last week reached in this mode then takes its place.
  if (level.currentWeek() < 1 || chosen == weeks.end())
    level.ChooseWeek(level.weeks.GetLastWeekReached(level.gameMode()));
  // Called directly, because SelectWeek returns early when the week is already the chosen one.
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
  // Adding count keeps the remainder from going negative. With 5 weeks, a step of -1 from the
  // first gives (0 - 1 + 5) % 5 = 4, the last one, and +1 from the last gives (4 + 1 + 5) % 5 = 0.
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
  // A negative index means an ordinary week; any other is a place in listWeekBanner.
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
  // With gLockWeek inactive, Frame leaves the prices alone too, so neither button comes back on a
  // banner's page.
  for (auto& way : {gStartGame, gLockWeek, btnDownloadWeek}) way->SetActive(false);
  stage->Show("", false);
}

void WeekSelect::RefreshTracks() { ShowWeekSongs(listTrack, LevelController::ins->currentWeek()); }

void WeekSelect::ShowWayIn(bool isOpen) {
  gStartGame->SetActive(isOpen);
  gLockWeek->SetActive(!isOpen);
  gemButtonUI->SetInfo("", GameConfig.NUM_GEM_UNLOCK_WEEK, "week", {});
  // ShowPrices switches this button on but never off, so it has to start hidden. Once an ad has
  // been ready, the button stays until ShowWayIn runs again.
  btnWatchAd->SetActive(false);
  ShowPrices();
}

// Whoever can neither pay nor watch an ad is only told what opens the week. Gems and ads may come meanwhile.
void WeekSelect::ShowPrices() {
  // Unlike the ad button this one goes both ways: it hides again when the gems no longer suffice.
  gemButtonUI->Owner().SetActive(Wallet::HasEnough({Currency::gem, GameConfig.NUM_GEM_UNLOCK_WEEK}));
  if (AdsManager::Instance().IsRewardedInterstitialAdReady()) btnWatchAd->SetActive(true);
}

void WeekSelect::Frame() {
  if (gLockWeek->IsActive()) ShowPrices();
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
                           // The page may be gone by the time the offer is accepted, so the
                           // callback holds a Ref and tests it instead of using a bare this.
                           if (self) self->Run(self->DownloadWeek());
                         });
}

// One after the other, until one does not come.
static Routine Fetch(SongPtrs songs, Difficulty difficulty, std::shared_ptr<std::size_t> come) {
  // i refers to the shared counter itself. After an early return it is the place of the song that
  // did not come, after a full run it equals songs.size().
  for (std::size_t& i = *come; i < songs.size(); ++i) {
    const auto tell = [i, count = songs.size()](float part) {
      // With 4 songs, the second one (i = 1) half loaded gives 100 * 1.5 / 4 = 37.5, cut to 37.
      const int percent = int(100 * (float(i) + part) / float(count));
      SceneLoading::Instance().ShowCustomLoadingText(TextUtils::FormatPercent(percent));
    };
    tell(0);
    const bool isThere = co_await AssetDeliveryDownload::Instance().DownloadMap(
        {.song = songs[i], .difficulty = difficulty}, tell);
    if (!isThere) co_return;
  }
}

// What has come stays, also if the player does not want to wait for the rest.
Routine WeekSelect::DownloadWeek() {
  const auto& level = *LevelController::ins;
  const Difficulty difficulty = level.gameDifficultMode;
  const SongPtrs songs = level.songs.GetWeekSong(level.currentWeek());
  // Shared, so that the counter lives as long as either routine still holds it.
  const auto come = std::make_shared<std::size_t>(0);
  SceneLoading& loading = SceneLoading::Instance();
  loading.StartLoading();
  const bool isPatient = co_await loading.WaitFor({Run(Fetch(songs, difficulty, come))});
  // Nothing is reported when the waiting was broken off: the counter then tells how far Fetch got,
  // not that a song failed.
  if (!isPatient) co_return;
  loading.EndLoading();
  // If 1 remains in the counter for 3 songs, the first has come and songs[1] is the one to name.
  if (*come < songs.size()) {
    const SongPtr& missing = songs[*come];
    DebugLog::LogError("Download song ", missing->id, " failure");
    co_return SceneController::DownloadSongFailPopup({.song = missing, .difficulty = difficulty});
  }
  if (!songs.empty()) DownloadManager::HasCome(NameOf(songs.front()->weekId));
  ToastTranslated("Downloaded successfully");
  // Asks for the week again, since the button belongs to the one chosen now, which need not be the
  // one just loaded.
  UpdateDownloadButton(LevelController::ins->weeks.GetWeekIdByWeek(LevelController::ins->currentWeek()));
}

}  // namespace quorvel
