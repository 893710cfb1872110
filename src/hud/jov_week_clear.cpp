#include "hud/jov_week_clear.h"

#include "catalogue/level_controller.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "engine/draw/label.h"
#include "engine/objects/clock.h"
#include "hud/game_result_scene_controller.h"
#include "play/data_transaction.h"
#include "ui/money/coin_reward_info.h"

namespace quorvel {

REGISTER(JOVWeekClear, OnBtnHomeClick, OnBtnContinueClick)

void JOVWeekClear::Enabled() {
  shownSince = Time().now;
  if (!revealed) Run(Reveal());
}

static void Say(const Ref<Label>& label, const std::string& text) {
  AudioManager2::Instance().PlaySFX("confirmMenu");
  label->SetText(text);
}

static const PlayOutcome& Sung() { return *DataTransaction::Instance().outcome; }

static std::string DescribeDifficulty() {
  const Play& play = Sung().play;
  return TextUtils::ToUpper(Translated(play.song->singer)) + " - " +
         Translated(TextUtils::ToUpper(NameOf(play.difficulty)));
}

static std::string DescribeWeek(int week) {
  std::string names, singer;
  for (auto& song : LevelController::ins->songs.GetWeekSong(week)) {
    if (names.empty()) singer = TextUtils::ToUpper(Translated(song->singer));
    names += (names.empty() ? "" : " - ") + song->songName;
  }
  return "<color=#FBEF73>" + singer + "</color>\n" + names;
}

Routine JOVWeekClear::Reveal() {
  const WonWeek won = Sung().wonWeek.value_or(WonWeek());
  telling.Begin();
  txtResult->SetText("");
  co_await telling.Pause(1.5f);
  Say(txtResult, DescribeDifficulty());
  co_await telling.Pause(0.5f);
  Say(txtResult, DescribeDifficulty() + Translated("\nScore:{0} - <color=#FBEF73>High score: {1}</color>",
                                                   TextUtils::FormatThousands(won.score),
                                                   TextUtils::FormatThousands(won.highScore)));
  co_await telling.Pause(0.5f);
  if (coinRewardInfo && won.coins > 0) {
    coinRewardInfo->Owner().SetActive(true);
    coinRewardInfo->SetInfo(won.coins);
  }
  if (won.opened) {
    Say(txtResult2, DescribeWeek(*won.opened));
    gUnlockWeek->SetActive(true);
  }
  co_await ShowWeekMap(won.opened);
  revealed = true;
}

Routine JOVWeekClear::ShowWeekMap(std::optional<int> newWeek) {
  if (!weekProgressionUI) co_return;
  const Play& play = Sung().play;
  const int week = play.song->week;
  weekProgressionUI->Show(newWeek);
  co_await telling.Pause(1);
  weekProgressionUI->ScrollToWeek(week, 0.5f);
  if (play.isTryWeek) co_return;
  co_await telling.Pause(1);
  newWeek ? weekProgressionUI->PlayAnimUnlockNextWeek() : weekProgressionUI->PlayAnimClearWeek(week);
}

// ---- ways on ----

// The second half of a double tap that led here only hurries the telling.
bool JOVWeekClear::IsTapMeant() const { return Time().now - shownSince > 0.5; }

void JOVWeekClear::OnBtnHomeClick() {
  if (IsTapMeant()) GameResultSceneController::ins->OnBtnHomeClick();
}
void JOVWeekClear::OnBtnContinueClick() {
  if (IsTapMeant()) GameResultSceneController::ins->OnBtnClearWeekClick();
}

}  // namespace quorvel
