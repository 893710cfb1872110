/*
 * Tells the end of a battle piece by piece, with sounds, in one routine that waits between the
 * steps. The title comes first, then trophies and coins if there are any to tell, then the figures
 * of both singers, and at last the button that leads home. The totals are final before the page
 * opens, so the counters start from what the player had before and run up or down to the total.
 * The routines take the result by value and so keep their own copy while they wait.
 */
#include "battle/lobby/battle_result.h"

#include "core/debug_log.h"
#include "core/format.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "play/game_controller.h"
#include "play/health_bar.h"
#include "ui/widgets/wide.h"

namespace quorvel {

REGISTER(BattleResult, GoToHome)

static void PlaySFX(const char* name) { AudioManager2::Instance().PlaySFX(name); }

void BattleResult::Show(const std::string&) {
  const auto& battle = BattleGameConfiguration::Instance();
  // A draw takes the other branch and is cheered like a win.
  if (battle.LastEnd.outcome == BattleOutcome::LOSE) {
    PlaySFX("jov_loss_sfx");
    AudioManager2::Instance().PlayBGMusic("gameOver");
  } else {
    PlaySFX("cheeringppl");
  }
  Run(Tell(battle.LastEnd));
}

// However many there are, it takes a moment.
static Routine CountUp(int to, std::function<void(int)> show) {
  constexpr float aTick = 0.05f;
  // About ten steps for big numbers, single ones below 20. For 57 the step is 5: it shows 1, 6 and
  // so on to 56, and the call after the loop adds the exact 57. For 0 the loop is skipped and 0 is
  // shown once. The counter has 64 bits, so that the last addition cannot overflow near the
  // greatest int.
  const int step = std::max(1, to / 10);
  for (std::int64_t counted = 1; counted <= to; counted += step) {
    show(int(counted));
    PlaySFX("pixelText");
    co_await Seconds(aTick);
  }
  show(to);
  PlaySFX("clickText");
}

// So many of those that are won or lost.
static int CupsAfter(const BattleEnd& end, int counted) {
  // Works back from the final total. After winning 20 with 120 in the end, counted 0 gives 100 and
  // counted 20 gives 120; after losing 20 with 80 left, it goes from 100 down to 80.
  const int rest = end.trophies - counted;
  const int total = BattleGameConfiguration::Instance().Player->TotalTrophy();
  return end.outcome == BattleOutcome::LOSE ? total + rest : total - rest;
}

static bool HasCoins(const BattleEnd& end) { return end.coin >= 1 && end.coinBonus > 0; }

Routine BattleResult::Tell(BattleEnd end) {
  // The titles have to be listed in the order of BattleOutcome.
  titles[std::size_t(end.outcome)]->SetActive(true);
  confetti->SetActive(end.outcome == BattleOutcome::WIN);
  PlaySFX("clickText");
  co_await Seconds(animTime);
  uncounted->SetActive(!end.isCounted);
  if (end.isCounted) co_await CountCups(end);
  if (HasCoins(end)) co_await CountCoins(end);
  ShowGameInformation(end);
  // Counts a second time, now in the player's badge, which ShowGameInformation has just filled.
  // The lambda may refer to end, because this routine waits here until the counting is over.
  co_await CountUp(end.trophies, [&](int counted) {
    playerUi->UpdateUI(*BattleGameConfiguration::Instance().Player, CupsAfter(end, counted));
  });
  co_await Seconds(animTime);
  homeButton->SetActive(true);
}

Routine BattleResult::CountCups(BattleEnd end) {
  const char* change = end.outcome == BattleOutcome::LOSE ? "-{0}" : "+{0}";
  txtCup->Owner().SetActive(end.trophies > 0);
  gCup->SetActive(true);
  if (!HasCoins(end)) gCup->position.x = 0;  // nothing comes beside them
  co_await CountUp(end.trophies, [&](int counted) {
    txtCup->SetText(Format(change, counted));
    totalCup->SetText(TextUtils::FormatThousands(CupsAfter(end, counted)));
  });
  co_await Seconds(animTime);
}

Routine BattleResult::CountCoins(BattleEnd end) {
  gCoin->SetActive(true);
  co_await CountUp(end.coinBonus, [&](int counted) {
    txtCoinBonus->SetText(Format("+{0}", counted));
    // end.coin already holds the bonus: with 500 coins, 50 of them new, it runs from 451 to 500.
    txtCoin->SetText(TextUtils::FormatThousands(end.coin - end.coinBonus + counted));
  });
  co_await Seconds(animTime);
}

// With its looks, its faces and its sides. In a wide window the song's own one has another place, and size.
void BattleResult::ShowBar() {
  const Ref<HealthBar> sung = GameController::THIS ? GameController::THIS->healthBar : nullptr;
  if (!sung) return;
  Object& again = Object::Copy(sung->Owner(), bar.Get());
  // Removed before the place is set below, since it would move the copy in a wide window as it
  // moves the original.
  if (auto elsewhere = again.Get<WidePlace>()) again.RemoveNow(*elsewhere);
  again.Get<RectTransform>()->Stretch();
  again.Get<RectTransform>()->pivot = {0.5f, 0.5f};
  again.position = {};
  again.scale = {1, 1};
  again.SetActive(true);
  again.Get<HealthBar>()->Copy(*sung);
}

void BattleResult::ShowGameInformation(const BattleEnd& end) {
  const auto& battle = BattleGameConfiguration::Instance();
  ShowBar();
  // Turns the present positions round, so a second call on the same page would turn them back.
  if (battle.IsSwapCharacter)
    for (Object* part :
         {&playerUi->Owner(), &foeUi->Owner(), &playerGameInformation->Owner(), &foeGameInformation->Owner()})
      part->position.x *= -1;  // each below their side of the bar
  auto tell = [](Label& label, PlayerUI& badge, const BaseUser& who, float health, float accuracy) {
    label.SetText(Translated("{0}\nHealth: {1:F2}\nAccuracy: {2:F2}%", TextUtils::NameToShow(who.name),
                             100 * health, accuracy));
    badge.UpdateUI(who);
  };
  // The two share one bar: health 0.7 reads as 70.00 for the player and 30.00 for the foe.
  // Accuracy comes as a percentage and is not multiplied.
  tell(*playerGameInformation, *playerUi, *battle.Player, end.health, end.accuracy);
  if (battle.Foe) tell(*foeGameInformation, *foeUi, *battle.Foe, 1 - end.health, end.foeAccuracy);
  if (end.outcome != BattleOutcome::DRAW) {
    const bool isWon = end.outcome == BattleOutcome::WIN;
    (isWon ? playerUi : foeUi)->UpdateNameColor(winnerColor);
    Label& better = isWon ? *playerGameInformation : *foeGameInformation;
    better.color = winnerColor;
    better.Owner().scale = {1.12f, 1.12f};
  }
  for (auto& badge : {playerUi, foeUi}) badge->Owner().SetActive(!battle.IsTrainerMatch());
  // Halfway between both heights: figures at -100 and a badge at 40 give -30. A badge that is
  // hidden still has its position.
  if (battle.IsTrainerMatch())  // the figures have the room of the badges, too
    for (auto& figures : {playerGameInformation, foeGameInformation})
      figures->Owner().position.y = (figures->Owner().position.y + playerUi->Owner().position.y) / 2;
  gameInformation->SetActive(true);
}

void BattleResult::GoToHome() {
  if (GameController::THIS) GameController::THIS->GoToHome();
}

}  // namespace quorvel
