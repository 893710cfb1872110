#include "hud/jov_week_clear.h"

#include "catalogue/level_controller.h"
#include "core/audio_manager2.h"
#include "core/player_data.h"
#include "core/text_translator.h"
#include "core/text_utils.h"
#include "engine/draw/label.h"

namespace quorvel {

REGISTER(JOVWeekClear)

static std::string Translated(const std::string& text) {
  return TextTranslator::GetCurrentLanguageTextByContentDefault(text);
}

void JOVWeekClear::Complete() {
  auto& level = *LevelController::ins;
  const std::string week = level.eventId + "week-" + level.weeks.GetWeekIdByWeek(level.currentWeek);
  weekScore = level.scores.weekScore;
  highScore = std::max(weekScore, PlayerData::GetHighScore(level.gameMode, week));
  coinBonus = level.weeks.GetCoinBonusWhenClearWeek();
  level.ClearWeek();
  if (level.IsTryWeek) return;
  level.weeks.SetWeekCompleteStatus(level.gameMode, level.currentWeek, true);
  OpenNextWeeks();
}

void JOVWeekClear::OpenNextWeeks() {
  auto& level = *LevelController::ins;
  for (int next : level.weeks.GetNextWeeksCanUnlock(level.currentWeek)) {
    const bool isNew = !level.weeks.IsWeekUnlocked(level.gameMode, next);
    if (isNew && newWeek == -1 && !level.songs.GetWeekSong(next).empty()) newWeek = next;
    level.weeks.UnlockWeek(next, level.gameMode);
  }
}

void JOVWeekClear::Enabled() {
  if (!revealed) Run(Reveal());
}

static std::string DescribeWeek(int week) {
  std::string names, singer;
  for (auto& song : LevelController::ins->songs.GetWeekSong(week)) {
    if (names.empty()) singer = TextUtils::ToUpper(song->singer);
    names += (names.empty() ? "" : " - ") + song->songName;
  }
  return "<color=#FBEF73>" + singer + "</color>\n" + names;
}

Routine JOVWeekClear::Reveal() {
  auto say = [] { AudioManager2::Instance().PlaySFX("confirmMenu"); };
  txtResult->SetText("");
  co_await Seconds(1.5f);

  auto& level = *LevelController::ins;
  SongPtr song = level.GetCurrentSong();
  const std::string difficulty = TextUtils::ToUpper(NameOf(level.gameDifficultMode));
  const std::string info = TextUtils::ToUpper(song->singer) + " - " + Translated(difficulty);
  say();
  txtResult->SetText(info);
  co_await Seconds(0.5f);
  say();
  txtResult->SetText(info + Format(Translated("\nScore:{0} - <color=#FBEF73>High score: {1}</color>"),
                                   TextUtils::FormatThousands(weekScore),
                                   TextUtils::FormatThousands(highScore)));
  co_await Seconds(0.5f);
  txtCoinBonus->SetText("+" + std::to_string(coinBonus));
  coinRewardInfo->SetActive(coinBonus > 0);

  if (newWeek != -1) {
    say();
    txtResult2->SetText(DescribeWeek(newWeek));
    gUnlockWeek->SetActive(true);
    co_await Seconds(0.5f);
  }
  revealed = true;
}

}  // namespace quorvel
