// Where a result leads: on, once more, home, and to those who did better.
#include "ads/analytics.h"
#include "catalogue/level_controller.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "economy/song_unlock.h"
#include "engine/draw/label.h"
#include "hud/game_result_scene_controller.h"
#include "hud/jov_game_result.h"
#include "online/client/game_mode_leaderboard.h"
#include "online/client/player_pp_system.h"
#include "play/data_transaction.h"
#include "ui/money/buy.h"
#include "ui/popups/notice_new_version_controller.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/screens.h"

namespace quorvel {

static void Show(const Ref<Object>& object, bool shown) {
  if (object) object->SetActive(shown);
}
static void Toast(const std::string& text) { ToastManager::Instance().showToast(Translated(text)); }

// ---- which ways there are ----

// In the story, whoever wins goes on. Everywhere else the player may always sing again or leave. Where songs
// are chosen one by one, a closed one has its price on the way.
void JOVGameResult::SetupButtons() {
  const auto& level = *LevelController::ins;
  const bool won = DataTransaction::Instance().IsWin();
  const bool isFree = Of(level.gameMode).isFree, isPractice = level.IsPracticeMode();
  const bool isCloud = Of(level.gameMode).isShared;
  const bool mayRepeat = isFree || isPractice || isCloud || !won;
  const bool mayGoOn = isPractice || (won && !isCloud && !(isFree && level.isCustomSong));
  const bool hasPractice = level.gameMode == GameMode::FreePlay || level.gameMode == GameMode::StoryMode;

  Show(btnHome, mayRepeat);
  Show(btnReplayPractice, !won && hasPractice && GameConfig.PRACTICE_MODE_ENABLE >= 1);
  ShowWayToCurrentSong(mayRepeat, isFree ? level.GetCurrentSong() : nullptr);
  ShowWayToNextSong(mayGoOn, isFree || isPractice ? level.GetNextSong() : nullptr);
}

// None: it costs nothing.
void JOVGameResult::ShowWayToCurrentSong(bool isThere, const SongPtr& song) {
  const bool isClosed = song && !SongUnlock(song).IsOpen();
  Show(btnReplay, isThere && !isClosed);
  Show(btnUnlockAndReplay, isThere && isClosed);
  if (isClosed) txtNumAdsRemainCurrentSong->SetText("x" + std::to_string(SongUnlock(song).AdsLeft()));
}

void JOVGameResult::ShowWayToNextSong(bool isThere, const SongPtr& song) {
  const bool isClosed = song && !SongUnlock(song).IsOpen();
  Show(btnNext, isThere && !isClosed);
  Show(btnUnlockAndNext, isThere && isClosed && SongUnlock(song).TakesAds());
  Show(btnUnlockByCoinAndNext, isThere && isClosed && SongUnlock(song).TakesCoins());
  if (!isClosed) return;
  txtNumAdsRemainNextSong->SetText("x" + std::to_string(SongUnlock(song).AdsLeft()));
  txtNumCoinNeedNextSong->SetText(std::to_string(song->GetCoinToUnlock()));
}

// ---- home, on, once more ----

static void AskForNewVersion(const SongPtr& song, std::function<void()> goOn) {
  auto notice = NoticeNewVersionController::ins;
  if (!notice) return goOn();
  notice->CheckAndShowNewGameVersionPopup(song, GameConfig.NEW_VERSION_GAME_URL, std::move(goOn));
}

void JOVGameResult::OnClickBtnHome() {
  if (LevelController::ins->isCustomSong) LevelController::ins->ResetCustomSong();
  GameResultSceneController::ins->OnBtnHomeClick();
}

void JOVGameResult::OnClickBtnNext() {
  AskForNewVersion(LevelController::ins->GetNextSong(),
                   [] { GameResultSceneController::ins->OnBtnNextClick(); });
}

void JOVGameResult::OnClickBtnReplay() {
  AskForNewVersion(LevelController::ins->GetCurrentSong(),
                   [] { GameResultSceneController::ins->ReplayLevel(); });
}

void JOVGameResult::OnClickBtnReplayPractice() { GameResultSceneController::ins->ReplayInPractice(); }

// ---- closed songs. Once the player is on the way to one, nothing more is paid ----

void JOVGameResult::OnClickButtonUnlockByCoinAndNext() {
  SongPtr next = LevelController::ins->GetNextSong();
  AskForNewVersion(next, [this, next] { UnlockNextSongByCoin(next); });
}

void JOVGameResult::UnlockNextSongByCoin(const SongPtr& next) {
  if (GameResultSceneController::ins->HasLeft()) return;
  const SongUnlock lock(next);
  if (!Buy(lock.Price(), "song", [&] { return lock.Open(); })) return;
  Toast("Unlocked successfully");
  GameResultSceneController::ins->OnBtnNextClick();
}

// Each ad lets the player sing once, and the last one opens the song for good.
static void WatchAdFor(const SongPtr& song, void (GameResultSceneController::*goOn)()) {
  if (GameResultSceneController::ins->HasLeft()) return;
  ShowRewardedAd([song, goOn] {
    if (SongUnlock(song).CountAd()) Toast("Unlocked successfully");
    Analytics::SendDesignEvent("FreePlay:WatchAds:" + song->id);
    if (auto scene = GameResultSceneController::ins) ((*scene).*goOn)();
  });
}

void JOVGameResult::OnClickBtnUnlockAndNext() {
  SongPtr next = LevelController::ins->GetNextSong();
  AskForNewVersion(next, [next] { WatchAdFor(next, &GameResultSceneController::OnBtnNextClick); });
}

void JOVGameResult::OnClickBtnUnlockAndReplay() {
  SongPtr song = LevelController::ins->GetCurrentSong();
  AskForNewVersion(song, [song] { WatchAdFor(song, &GameResultSceneController::ReplayLevel); });
}

// ---- how others did: shown where a board can answer ----

void JOVGameResult::SetupLeaderboards() {
  const auto& level = *LevelController::ins;
  SongPtr song = level.GetCurrentSong();
  const bool hasBoard = Of(level.gameMode).hasRanking;
  Show(buttonLeaderboard, Screens::Has("song-leaderboard") && Scores::IsSongLeaderboardEnable() && hasBoard &&
                              song && song->id != Song::TutorialId);
  Show(buttonLeaderboardPP,
       Screens::Has("pp-ranking") && PlayerPPSystem::IsPPRankingEnabled() && !level.IsEventMode());
  Show(buttonLeaderboardEvent,
       Screens::Has("event-leaderboard") && GameConfig.EVENT_SYSTEM_ENABLE >= 1 && level.IsEventMode());
}

// The whole run counts there. Only who may hope for a place is posted.
void JOVGameResult::PostStoryScore() const {
  const auto& level = *LevelController::ins;
  SongPtr song = level.GetCurrentSong();
  if (level.gameMode != GameMode::StoryMode || !song || song->week <= 0 || !MainStorage::HasPlayerName())
    return;
  constexpr int hopeful = 6;
  auto board = GameModeLeaderboardRegistry::GetByGameMode(level.gameMode);
  if (DataTransaction::Instance().topPercent < hopeful || !board->GetEntries().empty())
    board->PostScore(float(level.scores.GetHighScore(level.scores.currentScore, song->id)));
}

void JOVGameResult::OpenSongLeaderboard() {
  Screens::Open("song-leaderboard", LevelController::ins->GetCurrentSong()->id);
}
void JOVGameResult::OpenPPRanking() { Screens::Open("pp-ranking", GameConfig.PP_RANKING_TABLE_KEY); }
void JOVGameResult::OpenEventLeaderboard() {
  Screens::Open("event-leaderboard", LevelController::ins->eventId);
}

}  // namespace quorvel
