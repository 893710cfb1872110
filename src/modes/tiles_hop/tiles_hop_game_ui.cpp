#include "modes/tiles_hop/tiles_hop_game_ui.h"

#include "engine/motion/tween.h"

namespace quorvel::TilesHop {

REGISTER(TilesHopGameUI)

void TilesHopGameUI::UpdateStarUI(int count) {
  const Ref<Object> stars[] = {star1, star2, star3};
  for (int i = 0; i < 3; ++i) stars[i]->SetActive(i < count);
  if (count < 1 || count > 3) return;
  const Ref<Object> newest = stars[count - 1];
  Tweens::Stop(newest);
  newest->scale = {};
  Sequence(newest).Then(ScaleTo(newest, 3, 0.15f)).Then(ScaleTo(newest, 1, 0.15f));
}

}  // namespace quorvel::TilesHop
