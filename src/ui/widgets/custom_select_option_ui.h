// One of several things, with arrows to the next and the previous one.
#pragma once
#include <functional>

#include "core/quorvel.h"
#include "engine/widgets/button.h"

namespace quorvel {

class CustomSelectOptionUI : public Component {
 public:
  void Next();
  void Previous();
  int GetCurrentSelection() const { return currentIndex; }
  void SetCurrentSelection(int index);  // tells nobody

  std::vector<Ref<Object>> optionObjs;  // one of them shows
  Ref<Button> btnNext, btnPrevious;
  Ref<Button> btnSelection;  // leads on, too
  bool isCircleLoop = false;
  std::function<void(int)> onNextAction, onPreviousAction;

 private:
  void Started() override;
  int OptionCount() const { return int(optionObjs.size()); }
  void Show(int index);

  int currentIndex = -1;

  FIELDS(CustomSelectOptionUI, Component, optionObjs, btnNext, btnPrevious, btnSelection, isCircleLoop)
};

}  // namespace quorvel
