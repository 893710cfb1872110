#include "hud/jov_game_result.h"

#include <fmt/format.h>

#include "catalogue/level_controller.h"
#include "core/format.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/values/game_config.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "online/client/player_pp_system.h"
#include "play/data_transaction.h"
#include "ui/money/coin_reward_info.h"
#include "ui/widgets/number_running.h"

namespace quorvel {

REGISTER(JOVGameResult, OnClickBtnHome, OnClickBtnNext, OnClickBtnReplay, OnClickBtnReplayPractice,
         OnClickBtnUnlockAndNext, OnClickButtonUnlockByCoinAndNext, OnClickBtnUnlockAndReplay,
         OpenSongLeaderboard, OpenPPRanking, OpenEventLeaderboard)

static void Write(const Ref<Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}
static void Show(const Ref<Object>& object, bool shown) {
  if (object) object->SetActive(shown);
}
// Who practises or lets the song play itself competes with nobody.
static bool IsRanked() {
  const auto& level = *LevelController::ins;
  return !level.IsPracticeMode() && !level.isBotPlay;
}

void JOVGameResult::Enabled() {
  if (revealed) return;
  if (coinRewardInfo) coinRewardInfo->HoldBack(DataTransaction::Instance().coinBonus);
  Run(RevealResult());
}

void JOVGameResult::Started() {
  SetupButtons();
  SetupLeaderboards();
  PostStoryScore();
  CountAccuracy(0);
}

void JOVGameResult::Frame() {
  if (telling.HearsTap() && !isOutcomeShown) CountAccuracy(DataTransaction::Instance().ClearPercent());
}

// ---- what is told ----

static constexpr float beat = 0.535f;  // of the music for results, which all is told to

Routine JOVGameResult::RevealResult() {
  telling.Begin();
  for (auto& number : numbers) number->Owner().Parent()->SetActive(false);
  Write(txtResult, "");
  co_await NextFixedStep();
  ShowScore();
  const auto texts = Numbers();
  for (std::size_t i = 0; i < numbers.size() && i < texts.size(); ++i) {
    co_await telling.Pause(beat);
    Write(numbers[i], texts[i]);
    Object& line = *numbers[i]->Owner().Parent();
    line.SetActive(true);
    PunchScale(line, {0.08f, 0.08f}, 0.25f);
    AudioManager2::Instance().PlaySFX("numberTick");
  }
  co_await telling.Pause(beat);
  Write(txtResult, Remarks());
  if (GameConfig.ENABLE_RECOMMEND_SONG_IN_RESULT > 0 && LevelController::ins->CanShowListSongRecommend())
    Show(container, true);
  revealed = true;
}

std::vector<std::string> JOVGameResult::Numbers() const {
  const auto& data = DataTransaction::Instance();
  return {std::to_string(data.perfectCount), std::to_string(data.missCount),
          std::to_string(data.goodCount),    std::to_string(data.TotalNote()),
          std::to_string(data.coolCount),    fmt::format("{:.2f}%", data.gameAccuracy),
          std::to_string(data.badCount),     data.ratingFC};
}

// Side by side, though their texts begin new lines.
std::string JOVGameResult::Remarks() const {
  const auto& data = DataTransaction::Instance();
  const auto& level = *LevelController::ins;
  std::string remarks;
  if (level.IsPracticeMode()) remarks += "\n" + Translated("PRACTICE MODE");
  if (level.isBotPlay) remarks += "\n" + Translated("BOT PLAY");
  if (PlayerPPSystem::IsPPRankingEnabled())
    remarks += Format("\n<color=#4bff99>PP: {0}</color>", data.playerPP);
  if (data.topPercent <= 90 && IsRanked())
    remarks += Format(Translated("\n<color=#4BCEFF>Top {0}% player</color>"), data.topPercent);
  if (!remarks.empty()) remarks.erase(0, 1);
  for (auto at = remarks.find('\n'); at != remarks.npos; at = remarks.find('\n'))
    remarks.replace(at, 1, "   ");
  return remarks;
}

void JOVGameResult::ShowScore() {
  const auto& data = DataTransaction::Instance();
  const auto& level = *LevelController::ins;
  SongPtr song = level.GetCurrentSong();
  // A run of songs counts as one. What is not ranked has only the score of its song.
  const int score = IsRanked() || !data.matchRecorder ? level.scores.currentScore : data.matchRecorder->Score;
  const int best = level.scores.GetHighScore(score, song ? song->id : "");

  Write(gameResultText, data.IsWin() ? Format("<color=#FBEF73>{0}</color>", Translated("VICTORY"))
                                     : Format("<color=#FF1300>{0}</color>", Translated("LOSE")));
  if (song) Write(txtSongName, song->singer + " - " + song->songName);
  const std::string digits = std::to_string(score);
  const std::string zeros(10 - std::min<std::size_t>(digits.size(), 10), '0');
  Write(txtScore, Format("<color=#0A09AB>{0}</color>{1}", zeros, digits));
  Show(gNewHighScore, score > 0 && score >= best && IsRanked() && !data.hasCustomSong);
  if (!coinRewardInfo || data.coinBonus < 1) return;
  coinRewardInfo->Owner().SetActive(true);
  coinRewardInfo->SetItemRewardInfo(data.listGachaItemRewards);
  coinRewardInfo->SetInfo(data.coinBonus);
}

// ---- how it is taken ----

void JOVGameResult::CountAccuracy(int from) {
  if (!accuracyNumberRunning) return ShowOutcomeGroups();
  accuracyNumberRunning->setPrefix(Translated("COMPLETE") + "\n");
  accuracyNumberRunning->startRun(from, DataTransaction::Instance().ClearPercent(),
                                  accuracyNumberRunning->timeRun, [this] { OnAccuracyCountFinished(); });
}

void JOVGameResult::OnAccuracyCountFinished() {
  ShowOutcomeGroups();
  AudioManager2::Instance().PlaySFX("confirmMenu");
  // It makes room for the grade, if there is one.
  const bool isGraded = DataTransaction::Instance().ratingLevel != RatingLevel::None;
  PunchScale(accuracyNumberRunning, {1.1f, 1.1f}, 0.5f).Ended(this, [this, isGraded] {
    accuracyNumberRunning->Owner().SetActive(!isGraded);
  });
}

// A stamp on the result, when the number below it has gone.
static void Stamp(const Ref<Image>& image, std::string_view name, float when) {
  if (!image) return;
  image->picture = Assets::Load<Picture>("ui/ratings/" + std::string(name));
  Object& object = image->Owner();
  object.SetActive(true);
  const Vec2 size = object.scale;
  object.scale = size * 2.5f;
  image->color.a = 0;
  constexpr float fall = 0.2f;
  ScaleTo(object, size, fall).With(Ease::inQuad).After(when - fall);
  FadeTo(image, 1, fall / 2).After(when - fall);
}

void JOVGameResult::ShowOutcomeGroups() {
  isOutcomeShown = true;
  const auto& data = DataTransaction::Instance();
  const bool won = data.IsWin();
  const float accuracy = won && data.matchRecorder ? data.matchRecorder->Accuracy : 0;
  auto& music = accuracy >= 90 ? bgmPerfect : accuracy >= 50 ? bgmNormal : bgmShit;
  if (music) AudioManager2::Instance().PlayBGMusicTemp(music, false);
  Show(won ? groupWin : groupLose, true);
  if (won) Show(GroupOf(data.ratingLevel), true);
  if (singer) singer->Play(won ? "Yay" : "Ehh");  // and goes on with "win" or "sad"
  if (companion) companion->Play(won ? "Yay" : "comfort");
  if (data.ratingLevel == RatingLevel::None) return;
  Stamp(rating, NameOf(data.ratingLevel), beat);
  if (won && data.TotalNote() > 0) Stamp(ratingFC, data.ratingFC, 1.5f * beat);
}

Ref<Object> JOVGameResult::GroupOf(RatingLevel level) const {
  switch (level) {
    case RatingLevel::Good: return groupGood;
    case RatingLevel::Great: return groupGreat;
    case RatingLevel::Excellent: return groupExcellent;
    case RatingLevel::Perfect:
    case RatingLevel::PerfectGold: return groupPerfect;
    default: return groupShit;
  }
}

}  // namespace quorvel
