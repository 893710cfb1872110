#include "hud/jov_game_result.h"

#include <fmt/format.h>

#include "catalogue/level_controller.h"
#include "core/audio_manager2.h"
#include "core/game_static.h"
#include "core/player_data.h"
#include "core/text_translator.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "hud/game_result_scene_controller.h"
#include "play/data_transaction.h"
#include "ui/number_running.h"
#include "ui/toast_manager.h"

namespace quorvel {

REGISTER(JOVGameResult, OnClickBtnNext, OnClickBtnReplay, OnClickBtnHome, OnClickButtonUnlockByCoinAndNext)

static constexpr float secondsPerStep = 0.535f;

static std::string Translated(const std::string& text) {
  return TextTranslator::GetCurrentLanguageTextByContentDefault(text);
}
static void Write(const Ref<Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}
static void Show(const Ref<Object>& object, bool shown) {
  if (object) object->SetActive(shown);
}

void JOVGameResult::Enabled() {
  if (!revealed) Run(RevealResult());
}

void JOVGameResult::Started() {
  SetupButtons();
  if (!accuracyNumberRunning) return ShowOutcome();
  accuracyNumberRunning->setPrefix(Translated("COMPLETE") + "\n");
  accuracyNumberRunning->startRun(0, DataTransaction::Instance().ClearPercent(),
                                  accuracyNumberRunning->timeRun, [this] { OnAccuracyCountFinished(); });
}

// ---- what is told ----

Routine JOVGameResult::RevealResult() {
  for (auto& number : numbers) number->Owner().Parent()->SetActive(false);
  co_await NextFixedStep();
  ShowScore();
  const auto texts = Numbers();
  for (std::size_t i = 0; i < numbers.size() && i < texts.size(); ++i) {
    co_await Seconds(secondsPerStep);
    Write(numbers[i], texts[i]);
    Object& line = *numbers[i]->Owner().Parent();
    line.SetActive(true);
    PunchScale(line, {0.08f, 0.08f}, 0.25f);
    AudioManager2::Instance().PlaySFX("numberTick");
  }
  revealed = true;
}

std::vector<std::string> JOVGameResult::Numbers() const {
  const auto& data = DataTransaction::Instance();
  return {std::to_string(data.perfectCount),
          std::to_string(data.goodCount),
          std::to_string(data.coolCount),
          std::to_string(data.badCount),
          std::to_string(data.missCount),
          std::to_string(data.bestCombo),
          fmt::format("{:.2f}%  {}", data.gameAccuracy, data.ratingAccuracy)};
}

void JOVGameResult::ShowScore() {
  const auto& data = DataTransaction::Instance();
  const auto& level = *LevelController::ins;
  SongPtr song = level.GetCurrentSong();
  const int score = level.scores.currentScore;
  const int best = level.scores.GetHighScore(score, song ? song->id : "");

  Write(gameResultText, data.IsWin() ? Format("<color=#FBEF73>{0}</color>", Translated("VICTORY"))
                                     : Format("<color=#FF1300>{0}</color>", Translated("LOSE")));
  if (song) Write(txtSongName, song->singer + " - " + song->songName);
  const std::string digits = std::to_string(score);
  const std::string zeros(10 - std::min<std::size_t>(digits.size(), 10), '0');
  Write(txtScore, Format("<color=#0A09AB>{0}</color>{1}", zeros, digits));
  Show(gNewHighScore, score > 0 && score >= best && !data.hasCustomSong);
  Show(coinRewardInfo, data.coinBonus > 0);
  Write(txtCoinBonus, "+" + std::to_string(data.coinBonus));
}

// ---- how it is taken ----

void JOVGameResult::OnAccuracyCountFinished() {
  ShowOutcome();
  AudioManager2::Instance().PlaySFX("confirmMenu");
  Object& counter = accuracyNumberRunning->Owner();
  PunchScale(counter, {1.1f, 1.1f}, 0.5f).Ended(this, [this] {
    accuracyNumberRunning->Owner().SetActive(false);
  });
}

static void ShowDrawn(const Ref<Image>& image, std::string_view name) {
  if (!image) return;
  image->picture = Assets::Load<Picture>("ui/ratings/" + std::string(name));
  Object& object = image->Owner();
  object.SetActive(true);
  const Vec2 size = object.scale;
  object.scale = {0, 0};
  ScaleTo(object, size, 0.35f).With(Ease::outBack);
}

void JOVGameResult::ShowOutcome() {
  const auto& data = DataTransaction::Instance();
  const bool won = data.IsWin();
  const float accuracy = won && data.matchRecorder ? data.matchRecorder->Accuracy : 0;
  auto& music = accuracy >= 90 ? bgmPerfect : accuracy >= 50 ? bgmNormal : bgmShit;
  if (music) AudioManager2::Instance().PlayBGMusicTemp(music, false);
  if (singer) singer->Play(won ? "Yay" : "Ehh");  // and goes on with "win" or "sad"
  if (data.ratingLevel != RatingLevel::None) ShowDrawn(rating, NameOf(data.ratingLevel));
  if (won && data.TotalNote() > 0) ShowDrawn(ratingFC, data.ratingFC);
}

// ---- ways on ----

static bool IsFreePlay(GameMode mode) {
  switch (mode) {
    case GameMode::FreePlay:
    case GameMode::TilesHopFreePlay:
    case GameMode::FreePlayShottingGame:
    case GameMode::FreePlayNoteUp:
    case GameMode::FreePlayLandscape:
    case GameMode::FreePlayNoteUpLandscape: return true;
    default: return false;
  }
}

static bool IsOpen(const Song& song) {
  return PlayerData::IsSongUnlockedForSong(LevelController::ins->gameMode,
                                           {song.id, song.weekId, song.unlockType});
}

// In the story, whoever wins goes on. Everywhere else the player may always sing again or leave.
void JOVGameResult::SetupButtons() {
  const auto& level = *LevelController::ins;
  const bool won = DataTransaction::Instance().IsWin();
  const bool isFree = IsFreePlay(level.gameMode), isPractice = level.IsPracticeMode();
  const bool goesOn = isPractice || (won && !(isFree && level.isCustomSong));
  SongPtr next = level.GetNextSong();
  const bool isLocked = (isFree || isPractice) && next && !IsOpen(*next);
  const bool hasPrice =
      isLocked && GameConfig.IS_COIN_SYSTEM_ENABLED >= 1 &&
      (next->unlockType == SongUnlockType::ALL || next->unlockType == SongUnlockType::BY_COIN);

  Show(btnHome, isFree || isPractice || !won);
  Show(btnReplay, isFree || isPractice || !won);
  Show(btnNext, goesOn && !isLocked);
  Show(btnUnlockByCoinAndNext, goesOn && hasPrice);
  if (hasPrice) Write(txtNumCoinNeedNextSong, std::to_string(next->GetCoinToUnlock()));
}

void JOVGameResult::OnClickBtnHome() {
  if (LevelController::ins->isCustomSong) LevelController::ins->ResetCustomSong();
  GameResultSceneController::ins->OnBtnHomeClick();
}
void JOVGameResult::OnClickBtnNext() { GameResultSceneController::ins->OnBtnNextClick(); }
void JOVGameResult::OnClickBtnReplay() { GameResultSceneController::ins->ReplayLevel(); }

void JOVGameResult::OnClickButtonUnlockByCoinAndNext() {
  auto& level = *LevelController::ins;
  SongPtr next = level.GetNextSong();
  if (!next) return OnClickBtnNext();
  if (!IsOpen(*next)) {  // a second tap pays nothing
    const int price = next->GetCoinToUnlock();
    if (PlayerData::GetCoin() < price)
      return ToastManager::Instance().showToast(Translated("Not enough coin!"));
    PlayerData::SpendCoin(price);
    PlayerData::SetSongUnlocked(level.gameMode, next->id, 1);
    GameStatic::setLastSongsUnlock(next->id);
    GameStatic::countTotalNumberSongUnlock();
    ToastManager::Instance().showToast(Translated("Unlocked successfully"));
  }
  OnClickBtnNext();
}

}  // namespace quorvel
