// The one message box of the game.
#pragma once
#include "engine/widgets/button.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/flow.h"
#include "ui/popups/shared_view.h"
#include "ui/widgets/reveal.h"

namespace engine {
class Label;
}

namespace quorvel {

// CommonPopup::ins().Show("", message, {{"Yes", [] { ... CommonPopup::ins().Hide(); }}, {"No"}}, true);
//
// Texts come translated. A new message takes the place of the one that shows.
class CommonPopup : public SharedView<CommonPopup> {
 public:
  static constexpr const char* path = "ui/CommonPopup";
  static CommonPopup& ins() { return Instance(); }

  struct Answer {
    std::string label;
    std::function<void()> action;  // it hides the popup itself; none: hiding is all it does
  };
  using Answers = std::vector<Answer>;  // at most four

  void Show(const std::string& title, const std::string& message, Answers answers, bool closeWhenTouchOut);
  void Show(const std::string& title, const std::string& message, bool closeWhenTouchOut);  // answers stay
  void ShowWithIcon(const std::string& title, const std::string& message, PicturePtr picture, Answers answers,
                    bool closeWhenTouchOut);
  void ShowWithIcon(const std::string& title, const std::string& message, PicturePtr picture,
                    bool closeWhenTouchOut);
  void Hide();
  bool IsShown() const { return container->IsShown(); }
  bool Shows(const std::string& message) const;  // and no other one that has come since

  void SetBGEnable(bool on) { bg->SetActive(on); }  // for one showing
  void SetSortingOrder(int order);
  void ResetSortingOrder() { SetSortingOrder(savedSortingOrder); }

  void OnClickButton1() { Choose(0); }
  void OnClickButton2() { Choose(1); }
  void OnClickButton3() { Choose(2); }
  void OnClickButton4() { Choose(3); }
  void OnClickOutContainer();

  PicturePtr iconNoWifi, iconGame;  // for callers

 private:
  void Created() override;
  void Choose(std::size_t answer);
  void SetAnswers(Answers answers);
  std::vector<Ref<Button>> Buttons() const { return {button1, button2, button3, button4}; }

  Ref<Canvas> canvas;
  Ref<Object> bg;         // dims the screen
  Ref<Reveal> container;  // the box with all around it
  Ref<Label> titleText, messageText;
  Ref<Object> titlePlace;  // hidden when there is no title
  Ref<Flow> answersPlace;  // two stand side by side, more below each other
  Ref<Button> button1, button2, button3, button4;
  Ref<Label> button1Text, button2Text, button3Text, button4Text;
  Ref<Image> icon;

  Answers actions;
  bool closeWhenTouchOut = false;
  int savedSortingOrder = 1002;

  FIELDS(CommonPopup, Component, canvas, bg, container, titleText, messageText, titlePlace, answersPlace,
         button1, button2, button3, button4, button1Text, button2Text, button3Text, button4Text, icon,
         iconNoWifi, iconGame)
};

}  // namespace quorvel
