// Where a result leads: on, once more, home, and to those who did better.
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
  const PlayOutcome& sung = Sung();
  const Play& play = sung.play;
  const bool won = sung.IsWin();
  const Mode& way = Of(play.mode);
  const bool mayRepeat = way.isFree || way.isPractice || way.isShared || !won;
  const bool mayGoOn = way.isPractice || (won && !way.isShared && !(way.isFree && play.standsAlone));
  const bool hasPractice = play.mode == GameMode::FreePlay || play.mode == GameMode::StoryMode;

  Show(btnHome, mayRepeat && !way.isShared);
  Show(gCloudResult, way.isShared);
  if (way.isShared && play.from.screen == "event")
    gCloudResult->InChildren<Label>()->SetText(Translated("Event"));
  Show(btnReplayPractice, !won && hasPractice && GameConfig.PRACTICE_MODE_ENABLE >= 1);
  ShowWayToCurrentSong(mayRepeat, way.isFree ? play.song : nullptr);
  ShowWayToNextSong(mayGoOn, way.isFree || way.isPractice ? sung.next : nullptr);
  if (mayGoOn && LevelController::ins->IsEventForPoints())  // the player chooses again
    btnNext->InChildren<Label>()->SetText(Translated("More songs"));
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

void JOVGameResult::OnClickBtnHome() { GameResultSceneController::ins->OnBtnHomeClick(); }

void JOVGameResult::OnClickBtnNext() {
  AskForNewVersion(Sung().next, [] { GameResultSceneController::ins->OnBtnNextClick(); });
}

void JOVGameResult::OnClickBtnReplay() {
  AskForNewVersion(Sung().play.song, [] { GameResultSceneController::ins->ReplayLevel(); });
}

void JOVGameResult::OnClickBtnReplayPractice() { GameResultSceneController::ins->ReplayInPractice(); }

// ---- closed songs. Once the player is on the way to one, nothing more is paid ----

void JOVGameResult::OnClickButtonUnlockByCoinAndNext() {
  SongPtr next = Sung().next;
  AskForNewVersion(next, [this, next] { UnlockNextSongByCoin(next); });
}

void JOVGameResult::UnlockNextSongByCoin(const SongPtr& next) {
  if (GameResultSceneController::ins->HasLeft()) return;
  const SongUnlock lock(next);
  if (!Buy(lock.Price(), "song", [&] { return lock.Open(); })) return;
  Toast("Unlocked successfully");
  GameResultSceneController::ins->OnBtnNextClick();
}

void JOVGameResult::OnClickBtnUnlockAndNext() {
  SongPtr next = Sung().next;
  AskForNewVersion(next, [next] {
    GameResultSceneController::ins->WatchAdFor(next, &GameResultSceneController::OnBtnNextClick);
  });
}

void JOVGameResult::OnClickBtnUnlockAndReplay() {
  SongPtr song = Sung().play.song;
  AskForNewVersion(song, [song] {
    GameResultSceneController::ins->WatchAdFor(song, &GameResultSceneController::ReplayLevel);
  });
}

// ---- how others did: shown where a board can answer ----

void JOVGameResult::SetupLeaderboards() {
  const Play& play = Sung().play;
  const bool isEvent = play.mode == GameMode::EventMode;
  Show(buttonLeaderboard, Screens::Has("song-leaderboard") && Scores::IsSongLeaderboardEnable() &&
                              Of(play.mode).hasRanking && play.song->id != Song::TutorialId);
  Show(buttonLeaderboardPP, Screens::Has("pp-ranking") && PlayerPPSystem::IsPPRankingEnabled() && !isEvent);
  Show(buttonLeaderboardEvent, GameConfig.EVENT_SYSTEM_ENABLE >= 1 && GameConfig.IS_CALL_API_REQUEST >= 1 &&
                                   LevelController::ins->IsEventForPoints());
}

// The whole run counts there. Only who may hope for a place is posted.
void JOVGameResult::PostStoryScore() const {
  const PlayOutcome& sung = Sung();
  if (sung.play.mode != GameMode::StoryMode || sung.play.song->week <= 0 || !MainStorage::HasPlayerName())
    return;
  constexpr int hopeful = 6;
  auto board = GameModeLeaderboardRegistry::GetByGameMode(sung.play.mode);
  if (sung.topPercent < hopeful || !board->GetEntries().empty()) board->PostScore(float(sung.highScore));
}

void JOVGameResult::OpenSongLeaderboard() { Screens::Open("song-leaderboard", Sung().play.song->id); }
void JOVGameResult::OpenPPRanking() { Screens::Open("pp-ranking", GameConfig.PP_RANKING_TABLE_KEY); }
void JOVGameResult::OpenEventLeaderboard() {
  Screens::Open("event-leaderboard", LevelController::ins->eventId);
}

}  // namespace quorvel
