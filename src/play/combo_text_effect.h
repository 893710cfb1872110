// The number of notes that were hit in a whole turn without a miss. It shows while the other side sings.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/sprite.h"

namespace quorvel {

class ComboTextEffect : public Component {
 public:
  void ShowComboText(int count);
  void Preview(int count);  // for whoever chooses one

  Ref<Object> container;
  std::vector<Ref<Sprite>> numSprites;       // places for digits, from the left
  std::vector<PicturePtr> numSpritesSource;  // 0 to 9

  FIELDS(ComboTextEffect, Component, container, numSprites, numSpritesSource)

 private:
  void Created() override;
};

}  // namespace quorvel
