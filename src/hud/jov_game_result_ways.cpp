// Where a result leads: on, once more, home, and to those who did better.
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "economy/song_unlock.h"
#include "engine/draw/label.h"
#include "hud/game_result_scene_controller.h"
#include "hud/jov_game_result.h"
#include "hud/ways_on.h"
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
// ---- which ways there are ----

void JOVGameResult::SetupButtons() {
  const Play& play = Sung().play;
  const WaysOn ways(Sung());
  const bool isShared = Of(play.mode).isShared;
  Show(btnHome, ways.home && !isShared);
  Show(gCloudResult, isShared);
  if (isShared && play.from.screen == "event")
    gCloudResult->InChildren<Label>()->SetText(Translated("Event"));
  Show(btnReplayPractice, ways.practice);
  ShowWayToCurrentSong(ways.again, !ways.next.isThere && !isShared);
  ShowWayToNextSong(ways.next);
  if (!ways.next.isThere || ways.next.IsClosed()) return;
  if (LevelController::ins->IsForPoints(play))  // the player chooses again
    btnNext->InChildren<Label>()->SetText(Translated("More songs"));
  else if (nextSongName && ways.next.play.song)
    NameNextSong(ways.next.play.song->songName);
}

void JOVGameResult::NameNextSong(const std::string& name) {
  nextSongName->SetText(name);
  btnNext->InChildren<Label>()->Owner().position.y += 22;  // makes room for it
}

void JOVGameResult::ShowWayToCurrentSong(const WayOn& way, bool isOnlyOne) {
  const bool isClosed = way.IsClosed();
  const Ref<Object>& replay = isOnlyOne && onlyReplay ? onlyReplay : btnReplay;
  Show(replay, way.isThere && !isClosed);
  Show(btnUnlockAndReplay, way.isThere && isClosed);
  if (isClosed) txtNumAdsRemainCurrentSong->SetText("x" + std::to_string(SongUnlock(way.play).AdsLeft()));
}

void JOVGameResult::ShowWayToNextSong(const WayOn& way) {
  const bool isClosed = way.IsClosed();
  Show(btnNext, way.isThere && !isClosed);
  Show(btnUnlockAndNext, way.isThere && isClosed && SongUnlock(way.play).TakesAds());
  Show(btnUnlockByCoinAndNext, way.isThere && isClosed && SongUnlock(way.play).TakesCoins());
  if (!isClosed) return;
  txtNumAdsRemainNextSong->SetText("x" + std::to_string(SongUnlock(way.play).AdsLeft()));
  txtNumCoinNeedNextSong->SetText(std::to_string(way.play.song->GetCoinToUnlock()));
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
  AskForNewVersion(Sung().next, [this] { UnlockNextSongByCoin(); });
}

void JOVGameResult::UnlockNextSongByCoin() {
  if (GameResultSceneController::ins->HasLeft()) return;
  const SongUnlock lock(WaysOn(Sung()).next.play);
  if (!Buy(lock.Price(), "song", [&] { return lock.Open(); })) return;
  ToastTranslated("Unlocked successfully");
  GameResultSceneController::ins->OnBtnNextClick();
}

void JOVGameResult::OnClickBtnUnlockAndNext() {
  const Play next = WaysOn(Sung()).next.play;
  AskForNewVersion(next.song, [next] {
    GameResultSceneController::ins->WatchAdFor(next, &GameResultSceneController::OnBtnNextClick);
  });
}

void JOVGameResult::OnClickBtnUnlockAndReplay() {
  const Play again = Sung().play;
  AskForNewVersion(again.song, [again] {
    GameResultSceneController::ins->WatchAdFor(again, &GameResultSceneController::ReplayLevel);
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
                                   LevelController::ins->IsForPoints(play));
}

// The whole run counts there. That of the story is posted whenever its board opens, too: here, only who may
// hope for a place.
void JOVGameResult::PostRun() const {
  const PlayOutcome& sung = Sung();
  const GameMode mode = sung.play.mode;
  if (sung.play.song->week <= 0 || !MainStorage::HasPlayerName()) return;
  constexpr int hopeful = 6;
  const bool isStory = mode == GameMode::StoryMode;
  const int best = isStory ? sung.highScore : PlayerData::GetHighScore(mode, "mode-story");
  const auto board = GameModeLeaderboardRegistry::GetByGameMode(mode);
  const bool mayHope = !isStory || sung.topPercent < hopeful || !board->GetEntries().empty();
  if (mayHope) board->PostScore(float(best));
}

void JOVGameResult::OpenSongLeaderboard() { Screens::Open("song-leaderboard", Sung().play.song->id); }
void JOVGameResult::OpenPPRanking() { Screens::Open("pp-ranking", GameConfig.PP_RANKING_TABLE_KEY); }
void JOVGameResult::OpenEventLeaderboard() { Screens::Open("event-leaderboard", Sung().play.event); }

}  // namespace quorvel
