// Notes that move by themselves: for each lane the pictures of a flip book, which an ImageAnimate beside the
// part plays. A part without one shows the first. It stands beside the BoxBase of a note's template.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/picture.h"
#include "engine/objects/component.h"

namespace quorvel {

struct SpriteListData : Record {
  std::vector<PicturePtr> sprites;

  FIELDS(SpriteListData, Record, sprites)
};

class NoteSpriteList : public Component {
 public:
  std::vector<SpriteListData> iconSpriteList, iconSpriteListOpponent;
  std::vector<SpriteListData> lineSpriteList, lineSpriteListOpponent;
  std::vector<SpriteListData> lineEndSpriteList, lineEndSpriteListOpponent;

  FIELDS(NoteSpriteList, Component, iconSpriteList, iconSpriteListOpponent, lineSpriteList,
         lineSpriteListOpponent, lineEndSpriteList, lineEndSpriteListOpponent)
};

}  // namespace quorvel
