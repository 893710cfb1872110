/*
 * Fills and shows the one message box. The Show variants all end in the last ShowWithIcon, and
 * those with answers pass through SetAnswers first, so the buttons are ready before the box
 * appears. A tap gives its index to Choose, which runs the action stored at that place or, without
 * one, hides the box.
 */
#include "ui/popups/common_popup.h"

#include "engine/draw/label.h"
#include "engine/objects/scene.h"
#include "engine/widgets/canvas.h"

namespace quorvel {

REGISTER(CommonPopup, Hide, OnClickButton1, OnClickButton2, OnClickButton3, OnClickButton4,
         OnClickOutContainer)

void CommonPopup::Created() {
  SharedView::Created();
  // The depth from the scene is what ResetSortingOrder goes back to.
  savedSortingOrder = canvas->depth;
  // Whoever asked is gone with the old scene, and so is what the answers would do.
  Scenes::changing.Add(*this, [this](const std::string&) {
    actions.clear();
    Hide();
  });
}

void CommonPopup::Show(const std::string& title, const std::string& message, Answers answers, bool closes) {
  ShowWithIcon(title, message, nullptr, std::move(answers), closes);
}

void CommonPopup::Show(const std::string& title, const std::string& message, bool closes) {
  ShowWithIcon(title, message, nullptr, closes);
}

void CommonPopup::ShowWithIcon(const std::string& title, const std::string& message, PicturePtr picture,
                               Answers answers, bool closes) {
  SetAnswers(std::move(answers));
  ShowWithIcon(title, message, std::move(picture), closes);
}

void CommonPopup::ShowWithIcon(const std::string& title, const std::string& message, PicturePtr picture,
                               bool closes) {
  icon->picture = picture;
  icon->Owner().SetActive(bool(picture));
  titleText->SetText(title);
  titlePlace->SetActive(!title.empty());
  messageText->SetText(message);
  closeWhenTouchOut = closes;
  container->Show();
}

void CommonPopup::SetAnswers(Answers answers) {
  const Ref<Label> texts[] = {button1Text, button2Text, button3Text, button4Text};
  auto buttons = Buttons();
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    // Answer i belongs to button i; with two answers the third and fourth button are switched off.
    const bool used = i < answers.size();
    buttons[i]->Owner().SetActive(used);
    if (used) texts[i]->SetText(answers[i].label);
  }
  answersPlace->way = answers.size() > 2 ? Way::column : Way::row;
  actions = std::move(answers);
}

void CommonPopup::Choose(std::size_t answer) {
  // The actions may have been cleared by a change of scene while the buttons can still be tapped.
  if (answer >= actions.size()) return;
  if (auto action = actions[answer].action) return action();  // a copy: it may show the next message
  Hide();
}

bool CommonPopup::Shows(const std::string& message) const {
  return IsShown() && messageText->text == message;
}

void CommonPopup::OnClickOutContainer() {
  if (closeWhenTouchOut) Hide();
}

void CommonPopup::Hide() {
  container->Hide();
  // Ends what SetBGEnable(false) did, so the next message dims the screen again.
  bg->SetActive(true);
}

void CommonPopup::SetSortingOrder(int order) {
  // The camera moves by the same step as the canvas: from 1002 to 1010 both gain 8. It has to come
  // first, for afterwards the difference would be 0.
  canvas->Owner().Get<Camera>()->depth += order - canvas->depth;
  canvas->depth = order;
}

}  // namespace quorvel
