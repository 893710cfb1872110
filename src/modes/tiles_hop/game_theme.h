// The light in which the road lies, another one for every song.
#pragma once
#include <vector>

#include "core/quorvel.h"
#include "engine/draw/painter.h"

namespace quorvel::TilesHop {

class GameTheme : public Component {
 public:
  void RandomTheme();
  void SetTheme(int index);

  std::vector<Ref<Tinted>> platforms;  // whoever makes them says so
  Color currentGameColor;

 private:
  std::vector<Ref<Object>> bgList, roadList;  // with all that is below them
  float roadAlpha = 0.4f;
  float platformColorFactor = 1.3f;
  float tweenTime = 2;
  static inline int current_ = 0;  // whoever plays on sees another one

  FIELDS(GameTheme, Component, bgList, roadList, roadAlpha, platformColorFactor, tweenTime)
};

}  // namespace quorvel::TilesHop
