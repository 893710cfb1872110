/*
 * Steps currentIndex through optionObjs and keeps one option active at a time. Started binds the
 * buttons and selects the first option. Next and Previous work out the new index, let Show switch
 * the objects, and only then call their callback, which so receives the index already in effect.
 */
#include "ui/widgets/custom_select_option_ui.h"

namespace quorvel {

REGISTER(CustomSelectOptionUI, Next, Previous, SetCurrentSelection)

void CustomSelectOptionUI::Started() {
  auto bind = [this](const Ref<Button>& button, void (CustomSelectOptionUI::*action)()) {
    if (!button) return;
    button->onTap.Clear();
    button->onTap.Add(this, [this, action] { (this->*action)(); });
  };
  bind(btnNext, &CustomSelectOptionUI::Next);
  bind(btnPrevious, &CustomSelectOptionUI::Previous);
  bind(btnSelection, &CustomSelectOptionUI::Next);
  SetCurrentSelection(0);
}

void CustomSelectOptionUI::Next() {
  if (!isCircleLoop && currentIndex >= OptionCount() - 1) return;
  Show(currentIndex + 1 == OptionCount() ? 0 : currentIndex + 1);
  if (onNextAction) onNextAction(currentIndex);
}

void CustomSelectOptionUI::Previous() {
  if (!isCircleLoop && currentIndex <= 0) return;
  Show(currentIndex <= 0 ? OptionCount() - 1 : currentIndex - 1);
  if (onPreviousAction) onPreviousAction(currentIndex);
}

void CustomSelectOptionUI::SetCurrentSelection(int index) {
  // currentIndex starts at -1, so a first call with 0 still differs from it and gets to Show.
  if (index >= 0 && index < OptionCount() && index != currentIndex) Show(index);
}

void CustomSelectOptionUI::Show(int index) {
  currentIndex = index;
  for (int option = 0; option < OptionCount(); ++option)
    optionObjs[option]->SetActive(option == currentIndex);
  // A loop has no ends, so the arrows are left as they are.
  if (isCircleLoop) return;
  btnNext->Owner().SetActive(currentIndex < OptionCount() - 1);
  btnPrevious->Owner().SetActive(currentIndex > 0);
}

}  // namespace quorvel
