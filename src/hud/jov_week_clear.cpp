#include "hud/jov_week_clear.h"

#include "catalogue/level_controller.h"
#include "core/audio_manager2.h"
#include "core/text_translator.h"
#include "core/text_utils.h"
#include "engine/draw/label.h"
#include "play/data_transaction.h"

namespace quorvel {

REGISTER(JOVWeekClear)

static std::string Translated(const std::string& text) {
  return TextTranslator::GetCurrentLanguageTextByContentDefault(text);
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

  const WonWeek won = DataTransaction::Instance().wonWeek.value_or(WonWeek());
  auto& level = *LevelController::ins;
  SongPtr song = level.GetCurrentSong();
  const std::string difficulty = TextUtils::ToUpper(NameOf(level.gameDifficultMode));
  const std::string info = TextUtils::ToUpper(song->singer) + " - " + Translated(difficulty);
  say();
  txtResult->SetText(info);
  co_await Seconds(0.5f);
  say();
  txtResult->SetText(info + Format(Translated("\nScore:{0} - <color=#FBEF73>High score: {1}</color>"),
                                   TextUtils::FormatThousands(won.score),
                                   TextUtils::FormatThousands(won.highScore)));
  co_await Seconds(0.5f);
  txtCoinBonus->SetText("+" + std::to_string(won.coins));
  coinRewardInfo->SetActive(won.coins > 0);

  if (won.opened != -1) {
    say();
    txtResult2->SetText(DescribeWeek(won.opened));
    gUnlockWeek->SetActive(true);
    co_await Seconds(0.5f);
  }
  revealed = true;
}

}  // namespace quorvel
