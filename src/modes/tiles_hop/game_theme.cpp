#include "modes/tiles_hop/game_theme.h"

#include "engine/motion/tween.h"
#include "engine/objects/random.h"
#include "modes/tiles_hop/tuning.h"

namespace quorvel::TilesHop {

REGISTER(GameTheme)

void GameTheme::RandomTheme() {
  const int count = int(std::size(TilesHopTuning::themeColors));
  SetTheme((current_ + Dice().Int(1, count)) % count);
}

using Things = std::vector<Ref<Tinted>>;

static Things Below(const std::vector<Ref<Object>>& groups) {
  Things things;
  for (auto& group : groups)
    for (auto& each : group->AllInChildren<Tinted>(true)) things.push_back(each);
  return things;
}

void GameTheme::SetTheme(int index) {
  current_ = index;
  const Color color = currentGameColor = TilesHopTuning::themeColors[index];
  const float f = platformColorFactor;
  const auto turn = [this](const Things& things, const Color& to, auto alphaOf) {
    for (auto& each : things) {
      Tweens::Stop(each);
      ColorTo(each, to.WithAlpha(alphaOf(*each)), tweenTime);
    }
  };
  const auto own = [](const Tinted& thing) { return thing.color.a; };
  turn(Below(bgList), color, own);
  turn(Below(roadList), color, [&](auto&) { return roadAlpha < 0 ? color.a : roadAlpha; });
  turn(platforms, {color.r * f, color.g * f, color.b * f}, own);
}

}  // namespace quorvel::TilesHop
