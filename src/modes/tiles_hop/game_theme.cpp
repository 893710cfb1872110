/*
 * Recolours background, road and platforms to one entry of a colour table. RandomTheme only picks
 * the index; SetTheme does the work on what it finds at that moment, so platforms must be filled
 * before it is called.
 */
#include "modes/tiles_hop/game_theme.h"

#include "engine/draw/label.h"
#include "engine/motion/particles.h"
#include "engine/motion/tween.h"
#include "engine/objects/random.h"
#include "engine/widgets/image.h"
#include "modes/tiles_hop/tuning.h"

namespace quorvel::TilesHop {

REGISTER(GameTheme)

void GameTheme::RandomTheme() {
  const int count = int(std::size(TilesHopTuning::themeColors));
  SetTheme((current_ + Dice().Int(1, count)) % count);
}

template <class T>
static std::vector<Ref<T>> Below(const std::vector<Ref<Object>>& groups) {
  std::vector<Ref<T>> things;
  for (auto& group : groups)
    for (auto& each : group->AllInChildren<T>(true)) things.push_back(each);
  return things;
}

void GameTheme::SetTheme(int index) {
  current_ = index;
  const Color color = currentGameColor = TilesHopTuning::themeColors[index];
  const float f = platformColorFactor;
  const auto turn = [this](const auto& things, const Color& to, auto alphaOf) {
    for (auto& each : things) {
      // A colour change still running from an earlier theme would otherwise pull against the new
      // one.
      Tweens::Stop(each);
      ColorTo(each, to.WithAlpha(alphaOf(*each)), tweenTime);
    }
  };
  // Keeps each thing as transparent as it is, so only its hue changes.
  const auto own = [](const auto& thing) { return thing.color.a; };
  turn(Below<Tinted>(bgList), color, own);
  turn(Below<Image>(bgList), color, own);
  turn(Below<Label>(bgList), color, own);
  for (auto& sparks : Below<Particles>(bgList))
    sparks->color = Between(color, Color(), Dice().Float(0, 1)).WithAlpha(sparks->color.a);
  // A negative roadAlpha means that the road takes the alpha of the theme colour.
  turn(Below<Tinted>(roadList), color, [&](auto&) { return roadAlpha < 0 ? color.a : roadAlpha; });
  turn(platforms, {color.r * f, color.g * f, color.b * f}, own);
}

}  // namespace quorvel::TilesHop
