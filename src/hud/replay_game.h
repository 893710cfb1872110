// Offers a player who has lost to go on with the song. One of these waits for an answer, another one gives it
// by itself after some seconds: an ad.
#pragma once
#include "ui/money/gem_button_ui.h"
#include "ui/widgets/reveal.h"
#include "ui/widgets/time_count_down.h"

namespace quorvel {

class ReplayGame : public Component {
 public:
  bool FreeRevival();  // false: too late
  void ShowAdsRewardToRevival();
  void Skip();
  bool Hide();  // false: it was not to be seen

  // It costs nothing: newcomers get one such offer at each start of the game, and whoever has hardly begun.
  static bool IsGift();

 private:
  void Enabled() override;
  void AskForGems(bool on);

  Ref<TimeCountDown> txtCountDown;  // only where it answers by itself
  Ref<Object> btnRevival, btnFreeRevival;
  Ref<GemButtonUI> gemButtonUI;

  FIELDS(ReplayGame, Component, txtCountDown, btnRevival, btnFreeRevival, gemButtonUI)
};

}  // namespace quorvel
