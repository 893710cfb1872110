// The word that pops up on every hit, with the combo below it: PERFECT 128. It goes back to its pool by
// itself.
#pragma once
#include "catalogue/judgement.h"
#include "core/object_pool.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"

namespace quorvel {

class TextScoreBonusEffect : public PoolItemComponent {
 public:
  void PlayEffectByState(Judgement judgement, const std::string& comboText, const std::string& timing,
                         int sortingOrder);

  void Preview();  // for whoever chooses one
  void SetSpriteRendererOrder(int order);

  std::string id = "default-id";  // of the look; each has a pool of its own
  Ref<Group> container;           // of all; a look without one shows the word, and the combo as a text
  Ref<Object> ratingContainer, comboContainer;
  Ref<Sprite> gTextPerfect, gTextGood, gTextCool, gTextBad;
  Ref<Label> mainText;                       // how early or late the hit was
  std::vector<Ref<Sprite>> numSprites;       // places for digits, from the left
  std::vector<PicturePtr> numSpritesSource;  // 0 to 9
  Color colorEffectPerfect, colorEffectGood, colorEffectCool, colorEffectBad;  // of a combo that is a text
  std::vector<Color> comboColors;  // of its digits, each for 50 hits more; none: as they are

  FIELDS(TextScoreBonusEffect, PoolItemComponent, id, container, ratingContainer, comboContainer,
         gTextPerfect, gTextGood, gTextCool, gTextBad, mainText, numSprites, numSpritesSource,
         colorEffectPerfect, colorEffectGood, colorEffectCool, colorEffectBad, comboColors)

 private:
  void Started() override;
  struct Word {
    Ref<Sprite> picture;
    Color color;
  };
  Word WordFor(Judgement judgement) const;
  void ShowWord(const Ref<Sprite>& word, int order);
  void ShowCombo(std::string number, int order);
  void Rise(float comboPop);
  void WarmUp(int combo);
  void PlayShort(const Word& word, const std::string& comboText);
  void Return();
};

// Shows a number with pictures of digits, in the middle of their places; its last digits if there are more.
void ShowDigits(const std::vector<Ref<Sprite>>& places, const std::vector<PicturePtr>& digits,
                std::string_view number);

}  // namespace quorvel
