// A short puzzle that a stage opens while the player rests: the letters of a word lie in disorder, and are
// tapped in their order before time is out. What follows is up to the stage, which hears of it.
#pragma once
#include "engine/draw/label.h"
#include "modes/word_game/word_puzzle.h"
#include "ui/widgets/image_animate.h"

namespace quorvel {

class GameController;
class OnTapSprite;
class TimeCountDown;

class TextGameController : public Component {
 public:
  static inline Ref<TextGameController> ins;  // of the running stage; none: it has no such game

  void Play(int maxTime);  // does nothing if somebody had notes to hit meanwhile
  void Close();
  void OnTapSpriteDown(Ref<OnTapSprite> button);  // a letter is tapped

  Event<> onCompleteText, onOutOfTime, onWrongText, onTrueText, onClose;

 private:
  void Created() override;
  void Started() override;
  void Frame() override;
  void Destroyed() override;

  static Ref<Object> FirstChild(const Object& of);  // none: the stage brings none
  Ref<Object> Panel() const { return FirstChild(Owner()); }
  bool IsOpen() const { return Panel() && Panel()->IsActive(); }
  bool AreHandsFree(float seconds) const;
  void FillScreen();
  void Show();
  void ShowLetter(std::size_t place, char letter);
  void ReadKeys();
  void TapLetter(Label& button);
  void LetLanesHear(bool on);

  std::vector<TextGameTextList> dataConfig;
  Ref<TimeCountDown> timeCountDown;
  std::vector<ImageAnimateData> missingAlphaBet;   // each letter by its name; "1QUESTION" is a question mark
  std::vector<Ref<ImageAnimate>> missingTextList;  // the letters' places; the first child of each covers it
  std::vector<Ref<Label>> textList;                // the buttons. The first four can be pressed as lanes are
  std::vector<Vec3> places_;                       // of the buttons
  WordPuzzle puzzle_{"TEST", 4};

  FIELDS(TextGameController, Component, dataConfig, timeCountDown, missingAlphaBet, missingTextList, textList,
         onCompleteText, onOutOfTime, onWrongText, onTrueText, onClose)
};

}  // namespace quorvel
