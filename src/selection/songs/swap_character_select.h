// The switch for which side of a song the player sings. Of most songs the opponent's side opens with an ad.
#pragma once
#include "catalogue/song.h"
#include "engine/widgets/image.h"

namespace quorvel {

class SwapCharacterSelect : public Component {
 public:
  void Init(SongPtr of);
  void SelectChar1() { Select(false); }
  void SelectChar2();
  void SwapCharacter() { isSwapCharacter ? SelectChar1() : SelectChar2(); }

  bool isSwapCharacter = false;  // the player sings the opponent's side

 private:
  void Select(bool isSwapped);

  SongPtr song;
  Ref<Image> char1Image, char2Image;  // who sings on the player's side, and who on the other
  Ref<Object> gSelect1, gSelect2, gLockChar2;

  FIELDS(SwapCharacterSelect, Component, char1Image, char2Image, gSelect1, gSelect2, gLockChar2)
};

}  // namespace quorvel
