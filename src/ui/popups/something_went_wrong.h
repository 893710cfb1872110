// A message box of a template's own: {"on": "/Warning", "do": "SomethingWentWrong.ShowWarning", "with": "No
// way!"} Where a template has none, CommonPopup speaks.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"

namespace quorvel {

class SomethingWentWrong : public Component {
 public:
  void ShowWarning(const std::string& text);  // in the player's language
  void Hide() { Owner().SetActive(false); }

 private:
  Ref<Label> txtContent;

  FIELDS(SomethingWentWrong, Component, txtContent)
};

}  // namespace quorvel
